/*
 * Follows customers and salespeople through a store's front: its departments, search, banners,
 * cart bar and the box that names a salesperson's customer. Most tests enter through openFront,
 * which returns once cards and departments are shown, and then compare the page with the requests
 * the servers have received. Several hold or fail an answer to fix the order in which things
 * arrive. Pages left behind can stay in the document under the current one, so the locators here
 * differ in whether they see covered pages. That matters wherever a message leads from one store
 * into another.
 */
import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { holdAnswers, holdRequests } from './hold.ts';
import { storedOnPhone, storeOnPhone } from './phone-storage.ts';
import { button, buttonWith, searchFor } from './screen.ts';
import { barDoTiao, boaVista } from './sell.ts';
import { signIn } from './sign-in.ts';
import { tapMessage } from './visits.ts';

/**
 * The asterisks stand for the parts of a path that vary, such as the store's number, so one
 * pattern gathers the requests of all stores.
 */
const details = '/commerce/api/products/market-detail/*';
const departmentTrees = '/commerce/api/products/departments/*';
/**
 * Differs from the suggestions' path in its last word alone. Keeping the two apart lets a test
 * count product searches without those made while typing.
 */
const productIndex = '/search/1/indexes/*/query';
const suggestions = '/search/1/indexes/*/queries';

/**
 * Limited to the visible front, because the front of a former store may still lie underneath.
 * While a department covers the front, this finds nothing.
 */
const front = (page: Page) => page.locator('orvo-market-detail:visible');
/**
 * Matches covered lists too. A test that has gone through two stores must filter by visibility, or
 * it may meet the former store's list.
 */
const category = (page: Page) => page.locator('vendaro-product-category-list');
const results = (page: Page) => page.locator('app-product-list-seach');
const departments = (page: Page) => front(page).locator('app-category-select .v-strip button');
const cards = (list: Locator) => list.locator('product-list-item');

// Each row is a store as one customer sees it. Store 105 appears twice because marina is shown
// "Dinheiro de volta" there and otavio is not. The shown names must come in this order, but other
// departments may stand between them.
for (const { id, who, name, shown, hidden } of [
  { id: 101, who: 'marina', name: 'Borcelo Centro', shown: ['Ofertas', 'Cliente Vendaro', 'Mercearia'] },
  {
    id: 101,
    who: 'bruno',
    name: 'Borcelo Centro',
    shown: ['Cliente Vendaro', 'Compre novamente', 'Mercearia'],
  },
  { id: 103, who: 'marina', name: 'Borcelo Praia', shown: ['Ofertas', 'Mercearia'] },
  { id: 105, who: 'marina', name: 'Clube Borcelo', shown: ['Dinheiro de volta'] },
  { id: 105, who: 'otavio', name: 'Clube Borcelo', shown: ['Ofertas'], hidden: 'Dinheiro de volta' },
  { id: 106, who: 'otavio', name: 'Galpori São Luís', shown: ['Mercearia'] },
  { id: 108, who: 'marina', name: 'Galpori Distribuição', shown: ['Mercearia'] },
  { id: 109, who: 'renata', name: 'Borcelo Empresas', shown: ['Mercearia', 'Limpeza'], hidden: 'Açougue' },
  { id: 110, who: 'marina', name: 'Borcelo Eletro', shown: ['Eletro'] },
  { id: 111, who: 'marina', name: 'Galpori Pet', shown: ['Club Galpori Pet'] },
  { id: 112, who: 'julia', name: 'Borcelo Parceiros', shown: ['Mercearia'] },
]) {
  test(`${name} opens by its address for ${who}, and so does its last department`, async ({
    page,
    servers,
  }) => {
    await openFront(page, servers, who, id);
    await expect(front(page).getByRole('heading', { name })).toBeVisible();
    // Store 108 is the exception: its front must show no delivery line.
    await expect(front(page).getByText('Entrega:')).toBeVisible({ visible: id !== 108 });
    await expect(departments(page)).toContainText(shown);
    if (hidden) await expect(departments(page).filter({ hasText: hidden })).toHaveCount(0);

    // Read before the tap, as the front is covered afterwards. The check above has already waited
    // for the expected departments, so the strip isn't read while still empty.
    const last = await departments(page).last().innerText();
    await departments(page).last().click();
    await expect(category(page).locator('ion-title')).toHaveText(last);
    await expect(cards(category(page)).first()).toBeVisible();
    await expect(page).toHaveURL(new RegExp(`marketId=${id}&is_vendaro=false`));
  });
}

test('a store that shows the products of another asks for the departments of that one', async ({
  page,
  servers,
}) => {
  await openFront(page, servers, 'marina', 103);
  // A plain string must match the whole text, so no date may follow the colon here.
  await expect(front(page).getByText('Entrega:')).toHaveText('Entrega:');
  // Store 103 shows the products of 101, so both the path and the query name 101. The cart is
  // still asked for under 103.
  expect(servers.receivedAt('GET', departmentTrees).map(({ url }) => url)).toEqual([
    '/commerce/api/products/departments/101/?product_markets[]=101',
  ]);
  expect(servers.receivedAt('GET', '/commerce/api/cart/market/103')).toHaveLength(1);
});

test('the cards wait for no other read, and the full record of the store asks nothing again', async ({
  page,
  servers,
}) => {
  // Two of item 19 give the 33,80 that the cart bar has to show before the store's record has
  // arrived.
  servers.world.putInCart('marina', { market: 101, item: 19, quantity: 2 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  const store = button(page.locator('vendaro-market-card'), 'Borcelo Centro');
  await store.waitFor();
  // Set after the list of stores has been drawn, so the date can reach the page only with a later
  // read. Its appearance below proves that the held record was taken in.
  servers.world.store(101).delivery_day = { description: 'Dia', date: '2027-03-07' };
  const storeRecord = await holdRequests(page, /products\/(market-detail|departments)\//);

  await store.click();
  await expect(cards(front(page)).first()).toBeVisible();
  await expect(front(page).locator('.v-cartbar')).toContainText('Total: R$ 33,80');
  // Counted before the release and compared after the date has appeared. Compared any earlier, the
  // numbers would agree simply because the record had not arrived yet.
  const asked = servers.receivedAt('POST', productIndex).length;
  storeRecord.release();

  await expect(front(page).getByText('Entrega: 07/03')).toBeVisible();
  await expect(departments(page)).toContainText(['Cliente Vendaro']);
  expect(servers.receivedAt('POST', productIndex)).toHaveLength(asked);
  // One read each for the whole visit: the full record must not set off the departments or the
  // selections a second time.
  for (const path of [departmentTrees, '*/campaigns/selections/']) {
    expect(servers.receivedAt('GET', path)).toHaveLength(1);
  }

  await button(front(page), 'Borcelo Centro').click();
  await button(page.locator('vendaro-market-info-modal'), 'Fechar').click();
  // The info window is closed first, so this button leaves the store. It returns to the list from
  // which the store was entered, with the tab bar in place.
  await button(front(page), 'Voltar').click();
  await expect(page).toHaveURL('/tabs/market/category/supermercados');
  await expect(page.locator('ion-tab-bar')).toBeVisible();
});

test('what fails leaves the rest of the store, and can be tried again', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  // Four reads fail once each: the store's record, its departments, its selections and its offers.
  // The cards and the store's name must appear regardless, and a retry brings the departments.
  for (const path of [details, departmentTrees, '*/campaigns/selections/', '*/list/crm/']) {
    servers.answerNext({ path, status: 500 });
  }
  await page.getByText('Compre online').click();
  await expect(cards(front(page)).first()).toBeVisible();
  await expect(front(page).getByRole('heading', { name: 'Borcelo Centro' })).toBeVisible();
  await button(front(page), 'Tentar novamente').click();
  await expect(departments(page)).toContainText(['Ofertas', 'Mercearia']);

  // After a reload the app can't lean on the page it came from. The same failure is met again, and
  // the retry has to lead to the cards.
  servers.answerNext({ path: details, status: 500 });
  await page.reload();
  await button(front(page), 'Tentar novamente').click();
  await expect(cards(front(page)).first()).toBeVisible();
});

test('a store front is its own store again after a message led through another', async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 19, quantity: 2 });
  await openFront(page, servers, 'marina', 101);
  // The message is tapped once the app has made its own notification request, not while it is
  // still starting.
  await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).toHaveLength(1);
  await tapMessage(page, { type: 'HomeMarket', key: `${servers.world.store(106).slug}/` });
  await expect(page.getByRole('heading', { name: 'Galpori São Luís' })).toBeVisible();
  // Two stores have been opened by now, but the front in view must carry a single cart bar.
  await expect(front(page).locator('.v-cartbar')).toHaveCount(1);

  // Back must restore the first store with its own cart: the 33,80 belong to store 101, not to the
  // one the message opened. Forward then has to reach the second store again.
  await page.goBack();
  await expect(page.getByRole('heading', { name: 'Borcelo Centro' })).toBeVisible();
  await expect(front(page).locator('.v-cartbar')).toHaveCount(1);
  await expect(front(page).locator('.v-cartbar')).toContainText('Total: R$ 33,80');

  await page.goForward();
  await expect(page.getByRole('heading', { name: 'Galpori São Luís' })).toBeVisible();
});

test("a store that a message opened shows its own department, not the former store's", async ({
  page,
  servers,
}) => {
  await openFront(page, servers, 'marina', 101);
  await departments(page).filter({ hasText: 'Mercearia' }).click();
  // The department now covers the front, so the message arrives while a list of store 101 is open.
  await expect(front(page)).toHaveCount(0);
  await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).toHaveLength(1);
  await tapMessage(page, { type: 'HomeMarket', key: `${servers.world.store(106).slug}/` });
  await expect(page.getByRole('heading', { name: 'Galpori São Luís' })).toBeVisible();
  // The list of store 101 must not stay on top of the store that the message opened.
  await expect(category(page)).toBeHidden();

  await departments(page).filter({ hasText: 'Bebidas' }).click();

  // The former store's list lies under this one, for the way back.
  await expect(category(page).filter({ visible: true }).locator('ion-title')).toHaveText('Bebidas');
});

test("a salesperson's customer stays with the store that he was chosen in", async ({ page, servers }) => {
  const mine = '*/cart/market/109';
  const other = '*/cart/market/101';
  // Makes store 109 the one that "Compre online" opens. The key is the document under which this
  // salesperson's cart is read when no customer is chosen.
  servers.world.favoriteStores['10020030592'] = 109;
  await signIn(page, servers, 'renata');
  await page.goto('/');
  await page.getByText('Compre online').click();
  await buttonWith(page, 'Mercadinho Boa Vista').click();
  const box = front(page).locator('app-customer-box');
  await expect(box).toContainText('R$ 7.500,00');

  // Store 101 is not where the customer was chosen. Once its cart has been asked for, the customer
  // must be gone from the phone and the box from the front.
  await tapMessage(page, { type: 'HomeMarket', key: `${servers.world.store(101).slug}/` });
  await expect.poll(() => servers.receivedAt('GET', other)).not.toHaveLength(0);
  await expect.poll(() => storedOnPhone(page, 'customer')).toBeNull();
  await expect(box).toHaveCount(0);

  // The number of reads so far is also the index of the next one. With two reads made, at(2) is
  // the third, the first after the way back, and it must carry the customer's document. Until it
  // arrives the poll sees undefined and goes on.
  const asked = servers.receivedAt('GET', mine).length;
  await page.goBack();
  await expect(box).toContainText(/Mercadinho Boa Vista.*R\$ 7\.500,00/);
  await expect.poll(() => servers.receivedAt('GET', mine).at(asked)?.query).toEqual({ document: boaVista });
  await page.reload();
  await expect(box).toContainText('Mercadinho Boa Vista');

  // Opening another store's cart by its address must drop the customer as well, without passing
  // through a front.
  await page.goto('/tabs/market/cart-detail/101');
  await expect.poll(() => storedOnPhone(page, 'customer')).toBeNull();
});

test('campaign prices outlast a reload, but not the way to another store', async ({ page, servers }) => {
  // The beans cost 6,99, and in the wholesale store 5,99 each from two on.
  servers.world.item(4).rules['stored'] = '2:5.99';
  await signIn(page, servers, 'otavio');
  await page.goto('/tabs/market/category/atacado');
  await button(page.locator('vendaro-market-card'), 'Galpori São Luís').click();
  await expect(cards(front(page)).first()).toBeVisible();
  await page.reload();
  // The first pass stays on the reloaded wholesale front, where two beans cost 5,99 each. The
  // second goes to store 101, where the same two must cost 6,99, so the campaign has not travelled
  // along.
  for (const [store, price] of [
    [106, 5.99],
    [101, 6.99],
  ]) {
    if (store === 101) await page.goto('/tabs/market/market-detail/101');
    const beans = cards(front(page)).filter({ hasText: 'Feijão carioca' });
    await button(beans, /^Adicionar/).click();
    await button(beans, 'Aumentar').click();
    // Lines from all of the customer's carts in that store are put together. The expected array
    // has one entry, so a second line for the beans would fail as well.
    const lines = () => servers.world.cartsOf('otavio', store).flatMap(({ items }) => items);
    await expect.poll(lines).toMatchObject([{ quantity: 2, price }]);
  }
});

test('the way back from the one store of its kind leads home', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await buttonWith(page, 'Eletrônicos').click();
  // This kind has a single store and its list was skipped on the way in, so back leads to the menu
  // and not to a list of one.
  await button(front(page), 'Voltar').click();
  await expect(page).toHaveURL('/tabs/menu');
});

test('a customer follows a suggestion, sorts the results and searches anew', async ({ page, servers }) => {
  await openFront(page, servers, 'marina', 101);
  const search = front(page).locator('app-store-search');
  await search.getByRole('searchbox').click();
  // The box opens on an empty field and already says that there is nothing to show.
  await expect(search).toContainText('Não conseguimos encontrar o que procura');
  // Typed key by key, since the next check wants the three letters to cause one request for
  // suggestions, not three.
  await search.getByRole('searchbox').pressSequentially('arr');
  await expect(search.locator('strong').first()).toHaveText('arr');
  expect(servers.receivedAt('POST', suggestions)).toHaveLength(1);

  await button(search, 'Limpar busca').click();
  await expect(search.locator('.box')).toBeHidden();
  await search.getByRole('searchbox').pressSequentially('arr');
  await button(search, 'arroz integral').click();

  await expect(results(page).locator('ion-title')).toHaveText('arroz integral');
  // Parameters without a value must be left out of the address, not written as the words null or
  // undefined.
  await expect(page).not.toHaveURL(/null|undefined/);
  await expect(results(page).getByRole('searchbox')).toHaveValue('');
  await expect(cards(results(page)).first()).toContainText(/arroz/i);
  // Here the count must equal the number of cards. The cards are counted at once, without
  // retrying, which is why the first card is awaited before.
  await expect(results(page).getByText(`Resultados: ${await cards(results(page)).count()}`)).toBeVisible();

  await sortBy(results(page), 'Maior preço');
  const lastIndex = () => servers.receivedAt('POST', productIndex).at(-1)?.path;
  await expect.poll(lastIndex).toMatch(/price.*desc/i);
  // Choosing the same order again takes it off, so the last search goes back to an index without a
  // price order.
  await sortBy(results(page), 'Maior preço');
  await expect.poll(lastIndex).not.toMatch(/price/i);

  await searchFor(results(page), 'xyz');
  await expect(results(page).locator('ion-title')).toHaveText('xyz');
  await expect(results(page).getByText('Resultados: 0')).toBeVisible();

  // The search for "xyz" was made inside the results and doesn't outlast the reload, which shows
  // rice again.
  await page.reload();
  await expect(cards(results(page)).first()).toContainText(/arroz/i);
});

test('a customer picks a department, narrows it, and finds the store front as he left it', async ({
  page,
  servers,
}) => {
  await openFront(page, servers, 'marina', 101);
  // Kept to compare with the front on the way back, at the end of this test.
  const first = await cards(front(page)).first().innerText();
  await button(front(page), 'Ver todas').click();
  const picker = page.locator('vendaro-category-list-modal');
  await picker.getByRole('searchbox').fill('zzz');
  await expect(picker).toContainText('Não conseguimos encontrar o que você buscou: zzz.');
  // Capitals and part of a word are enough: "BEB" must leave just "Bebidas" in the list.
  await picker.getByRole('searchbox').fill('BEB');
  await expect(picker.locator('.v-kind')).toHaveText(['Bebidas']);
  await button(picker, 'Bebidas').click();

  const list = category(page);
  const count = list.getByText(/Resultados: \d/);
  const all = await count.innerText();
  await list.locator('.v-strip button').nth(1).click();
  await expect(count).not.toHaveText(all);
  await button(list, 'Todos').click();
  await expect(count).toHaveText(all);

  await test.step('the department stays chosen through a tap on the title, a sort and a search', async () => {
    await list.locator('ion-title').click();
    await sortBy(list, 'Ordenar de Z a A');
    // Rice isn't among the drinks, so zero results show that the search stayed inside the
    // department. Clearing it must bring back the department's count, not the store's.
    await searchFor(list, 'arroz');
    await expect(count).toHaveText('Resultados: 0');
    await button(list, 'Limpar busca').click();
    await expect(count).toHaveText(all);
  });

  await test.step('a search can be cancelled while its field has the focus', async () => {
    const cancel = button(list, 'Cancelar');
    await searchFor(list, 'arroz');
    await expect(count).toHaveText('Resultados: 0');
    await expect(cancel).toBeHidden();
    // "Cancelar" is there while the field has the focus, and hidden again after the search was
    // sent. The tap on the field brings it back; using it must empty the field and undo the
    // search.
    await list.getByRole('searchbox').click();
    await cancel.click();
    await expect(cancel).toBeHidden();
    await expect(list.getByRole('searchbox')).toHaveValue('');
    await expect(count).toHaveText(all);
  });

  const asked = servers.receivedAt('POST', productIndex).length;
  await button(list, 'Voltar').click();
  await expect(list).toHaveCount(0);
  expect(await cards(front(page)).first().innerText()).toBe(first);
  // No product search was made on the way back and the first card is the same, so the front was
  // kept as it was and not loaded anew.
  expect(servers.receivedAt('POST', productIndex)).toHaveLength(asked);
});

test('a department counts its own products, whatever the store front still reads', async ({
  page,
  servers,
}) => {
  await openFront(page, servers, 'marina', 101);
  // The front's next page of products is answered two seconds late, so that it is still under way
  // when the department opens.
  servers.answerNext({ path: productIndex, delay: 2000 });
  const late = page.waitForResponse('**/indexes/*/query*');
  const further = front(page).locator('app-more-pages');
  // Scrolling to the end is repeated until the second product search has been received, the first
  // having filled the front. One scroll could come before the page is ready to react.
  await expect(async () => {
    await further.evaluate((end) => end.scrollIntoView());
    expect(servers.receivedAt('POST', productIndex)).toHaveLength(2);
  }).toPass();
  await button(front(page), 'Bebidas').click();
  const count = category(page).getByText(/Resultados: \d/);
  const own = await count.innerText();
  await (await late).finished();
  await expect(count).toHaveText(own);
});

test('the results of a search in a store open by their address', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/product/product-list-search?name_product=arroz&marketId=101');
  await expect(results(page).locator('ion-title')).toHaveText('arroz');
  await expect(cards(results(page)).first()).toContainText('Arroz');
});

test('a reload of the list to which an add has led back stays in its store', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  // The address names a store but no department, so the list takes the store's name as its title
  // and shows products.
  await page.goto('/tabs/market/product/product-category-list;marketId=101');
  await expect(category(page).locator('ion-title')).toHaveText('Borcelo Centro');
  await expect(cards(category(page)).first()).toBeVisible();
});

for (const { who, id, name } of [
  { who: 'bruno', id: 101, name: 'Compre novamente' },
  { who: 'marina', id: 101, name: 'Cliente Vendaro' },
  { who: 'marina', id: 111, name: 'Club Galpori Pet' },
]) {
  test(`"Todos" of ${name} keeps its products, and a reload shows the store`, async ({ page, servers }) => {
    await openFront(page, servers, who, id);
    await button(front(page), name).click();
    // The pattern asks for a first digit from 1 to 9, so a zero shown while loading isn't taken
    // for the group's count.
    const count = category(page).getByText(/Resultados: [1-9]/);
    const own = await count.innerText();
    await button(category(page), 'Todos').click();
    await sortBy(category(page), 'Menor preço');
    await expect(cards(category(page)).first()).toBeVisible();
    await expect(count).toHaveText(own);

    // After a reload the group is no longer known and the store's products take its place, so the
    // count must change. Back then leads to the front of the same store.
    await page.reload();
    await expect(count).not.toHaveText(own);
    await button(category(page), 'Voltar').click();
    await expect(page).toHaveURL(`/tabs/market/market-detail/${id}`);
  });
}

test('a finger that comes down as the departments move aside opens none of them', async ({
  page,
  servers,
}) => {
  // With the offers held, the strip is drawn without them. Their release adds a button to the
  // strip and pushes the others aside, which is the moment this test is about.
  const offers = await holdAnswers(page, '**/campaign_item/list/crm/**');
  await openFront(page, servers, 'marina', 101);
  const aimedAt = button(front(page), 'Mercearia');
  // The point is measured before the strip moves and tested after it has. The promise comes back
  // inside an object because evaluateHandle would wait for a bare promise, and this one can't
  // settle until the offers are released further down.
  const finger = await aimedAt.evaluateHandle((department) => {
    const { x, y, width } = department.getBoundingClientRect();
    const hits = () => document.elementFromPoint(x + width / 2, y + 20)?.closest('button')?.innerText;
    const comesDown = new Promise((resolve) => {
      // Runs when buttons are added to the strip or taken from it. The timeout puts the look at
      // the point into a later task, after the code that changed the strip has finished.
      const strip = new MutationObserver(() => setTimeout(() => resolve(hits())));
      strip.observe(department.parentElement!, { childList: true });
    });
    return { comesDown };
  });
  await offers.release();
  // Undefined means that no button lies under the finger at that moment, so a tap can't open a
  // department that has just slid there.
  expect(await finger.evaluate(({ comesDown }) => comesDown)).toBeUndefined();

  // The protection has to be short: an ordinary tap soon reaches the department again.
  await aimedAt.click();
  await expect(category(page).locator('ion-title')).toHaveText('Mercearia');
});

test('banners count down to the hour of their end, and lead to their selection or outside', async ({
  page,
  servers,
}) => {
  const banner = (id: number, end_hour: string, external_link = '') => ({
    id,
    banner_mobile: '/img/banner/cafe.svg',
    countdown: 1,
    end_date: '2027-03-07',
    end_hour,
    external_link,
  });
  const body = [banner(1, '18:00:00'), banner(2, '12:00:00', `${servers.origin}/site/receitas`)];
  servers.answerNext({ path: '*/campaigns/selections/', status: 200, body });
  // Months count from zero, so 2 is March. The date is built inside the page to use the browser's
  // time zone: from 11:30 it is 6 hours 30 to 18:00 and 30 minutes to 12:00.
  const now = await page.evaluate(() => new Date(2027, 2, 7, 11, 30).getTime());
  await page.clock.setFixedTime(now);
  await openFront(page, servers, 'marina', 101);
  const timers = front(page).getByRole('timer');
  await expect(timers).toHaveText(['Termina em: 06:30:00', 'Termina em: 00:30:00']);
  await page.clock.setFixedTime(now + 31 * 60_000);
  await expect(timers).toHaveCount(0);

  // The wait for the new window starts before the click, or a window that opens quickly could be
  // missed.
  const outside = page.waitForEvent('popup');
  // The event is sent to the banner directly, so it needn't be in view or uncovered as for a real
  // tap.
  await button(front(page), 'Banner 2').dispatchEvent('click');
  await expect(await outside).toHaveURL(/site\/receitas/);
  await button(front(page), 'Banner 1').click();
  await expect(page).toHaveURL('/tabs/market/101/selection/1?codFilial=101');
});

test('a banner of an external-sale store tells where the order goes', async ({ page, servers }) => {
  const [{ id }] = servers.world.person('marina').addresses;
  // Put on the phone before signing in, so the front of store 108 finds the chosen address from
  // the start.
  await storeOnPhone(page, { extAdddress108: id });
  await openFront(page, servers, 'marina', 108);
  await button(front(page), 'Para o seu estoque').click();
  // The place in the query is that of the stored address. The expected address is encoded because
  // the city has an accent and a space.
  await expect(page).toHaveURL(encodeURI('/tabs/market/108/selection/6?state=MA&city=São Luís'));

  await test.step('so does the address that a push message opens', async () => {
    // This address names the store but no state or city. The selection must still list its three
    // products.
    await page.goto('/tabs/market/108/selection/6?codFilial=108');
    await expect(page.locator('product-list-item')).toHaveCount(3);
  });
});

test("a salesperson changes his customer, and sees each one's own credit and cart", async ({
  page,
  servers,
}) => {
  servers.world.favoriteStores['10020030592'] = 109;
  // This cart is kept under one customer's document, so its amount may appear for that customer
  // and for none of the others below.
  servers.world.putInCart('renata', { market: 109, item: 1, quantity: 2, document: boaVista });
  await signIn(page, servers, 'renata');
  await page.goto('/');
  await page.getByText('Compre online').click();
  const picker = page.locator('app-modal-user-dark');
  const box = front(page).locator('app-customer-box');
  const bar = front(page).locator('.v-cartbar');
  const change = async (name: string) => {
    await button(box, 'Trocar cliente').click();
    await buttonWith(picker, name).click();
    // Waiting for the picker to close makes the checks that follow read the front after the
    // change.
    await expect(picker).toBeHidden();
  };

  await buttonWith(picker, 'Mercadinho Boa Vista').click();
  await expect(box).toContainText(/Mercadinho Boa Vista.*Saldo disponível\s*R\$ 7\.500,00/);
  await expect(bar).not.toContainText('R$ 0,00');

  await change('Sônia Vale');
  // For this customer the credit can't be read. The name must appear without an amount, so that
  // the 7.500,00 of the former customer isn't mistaken for hers, and the cart bar falls to zero.
  await expect(page.getByText('Serviço temporariamente indisponível')).toBeVisible();
  await expect(box).toContainText('Sônia Vale');
  await expect(box).not.toContainText('R$');
  await expect(bar).toContainText('R$ 0,00');

  // The balance gives a limit of 900 but marks the customer as inactive. The mark decides: the box
  // must speak of a customer without a limit.
  const inactive = { tolerance_limit: 900, user_active: '0' };
  servers.answerNext({ path: '*/user_balance/', status: 200, body: inactive });
  await change('Bar do Tião');
  await expect(box).toContainText(/Bar do Tião.*Cliente sem limite/);
  // The products bought before must be asked for again under the new customer, not kept from the
  // last one.
  expect(servers.receivedAt('POST', '*/buy-again').at(-1)?.body).toEqual({
    market: 109,
    client_id: barDoTiao,
  });

  // A sale without a customer empties the box, and the cart is read under the salesperson's own
  // document instead.
  await change('Venda avulsa');
  await expect(box).toBeEmpty();
  await expect
    .poll(() => servers.receivedAt('GET', '*/cart/market/109').at(-1)?.query)
    .toEqual({ document: '10020030592' });

  await button(front(page), 'Voltar').click();
  // Leaving the store also ends the sale without a customer on the phone.
  await expect.poll(() => storedOnPhone(page, 'vendaAvulsa')).toBeNull();
});

/**
 * Enters a store by its address, not through a list. Cards and departments come from separate
 * reads, so both are awaited before a caller taps or counts requests.
 */
async function openFront(page: Page, servers: Servers, who: string, id: number): Promise<void> {
  await signIn(page, servers, who);
  await page.goto(`/tabs/market/market-detail/${id}`);
  await expect(cards(front(page)).first()).toBeVisible();
  await expect(departments(page).first()).toBeVisible();
}

/**
 * Picks an order from the filter and waits until the choices have closed, so the next tap isn't
 * caught by them. Called twice with the same order, it sets the order and takes it off again.
 */
async function sortBy(list: Locator, order: string): Promise<void> {
  await button(list, 'Filtrar').click();
  await button(list, order).click();
  await expect(button(list, order)).toBeHidden();
}
