/*
 * Drives the market list, the store chooser and the store page in a browser, against servers whose
 * world a test can change before or during its run. A signed-in test names a person of that world,
 * opens a route, taps a card through `store` and checks with `expectInside` that the store page
 * came up; `back` leaves it again. Faults are staged with `servers.answerNext` or `holdAnswers`,
 * and `servers.receivedAt` tells which requests arrived and with what query. Staging has to come
 * before the tap or navigation that sends the request, and a script added for the page before the
 * load it should affect.
 */
import type { Page } from '@playwright/test';
import { addressAt, cities } from '../servers/world/places.ts';
import { expect, test } from './fixture.ts';
import { holdAnswers } from './hold.ts';
import { storedOnPhone } from './phone-storage.ts';
import { button, buttonWith, searchFor, tab } from './screen.ts';
import { signIn } from './sign-in.ts';

const index = '/search/1/indexes/*/query';
/**
 * The query follows this path directly, so tests that hold the route put `**` before it and `*`
 * after it.
 */
const campaignPrices = '/commerce/voderozoze/product/';
const imperatriz = { latitude: -5.5265, longitude: -47.4765 };

test('a visitor sees the stores of the default city and signs in to enter one', async ({ page }) => {
  await page.goto('/tabs/market');
  await expect(buttonWith(page, 'São Luís, MA')).toBeVisible();
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  // A visitor has given neither address nor position, so there is nothing to measure a distance
  // from and no text may claim one.
  await expect(page.getByText('de você')).toHaveCount(0);

  await store(page, 'Borcelo Centro').click();
  // The store's own path travels inside `next` in encoded form, hence `%2F` where a slash would
  // stand.
  await expect(page).toHaveURL(/\/auth\?next=.*market-detail%2F101/);
});

test('a visitor signs in before an external-sale store asks where to deliver', async ({ page }) => {
  await page.goto('/tabs/market/category/atacado');
  await store(page, 'Galpori Distribuição').click();
  await expect(page).toHaveURL(/\/tabs\/profile\/auth/);
  await expect(page.locator('ion-tab-bar')).toBeHidden();
});

test('a customer sees the stores near the default address and enters them', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  await expect(page.getByRole('heading', { name: 'Lojas perto de você' })).toBeVisible();
  await expect(page.locator('vendaro-market-card').first()).toContainText('1.6 Km de você');

  await test.step('an ordinary store opens at once', async () => {
    await store(page, 'Borcelo Centro').click();
    await expectInside(page, 'Borcelo Centro');
    await expect(page).toHaveURL(/market-detail\/101;selectedCategory=supermercados;modalC2C=false/);
    // This check doesn't wait, so it stands after the store page has opened. An ordinary store
    // must get that far without asking for campaign prices.
    expect(servers.receivedAt('GET', campaignPrices)).toEqual([]);
    await back(page);
  });

  await test.step('a wholesale store brings the campaign prices of its branch', async () => {
    await button(page, 'Atacado').click();
    await store(page, 'Galpori São Luís').click();
    await expectInside(page, 'Galpori São Luís');
    // The step before found no such request, so the first one here belongs to this store.
    const [prices] = servers.receivedAt('GET', campaignPrices);
    expect(prices.query).toEqual({ id_filial: '106' });
    await back(page);
  });

  await test.step('a closed store tells its hours and stays shut', async () => {
    await button(page, 'Supermercados').click();
    await store(page, 'Borcelo Noturno').click();
    const sheet = page.locator('orvo-market-detail-modal');
    await expect(sheet).toContainText('Fechado');
    await expect(sheet).toContainText('Horário de atendimento');
    await button(sheet, 'Fechar').click();
    await expect(sheet).toBeHidden();
    await expect(store(page, 'Borcelo Noturno')).toBeVisible();
  });
});

test('an external-sale store delivers where a distribution centre serves', async ({ page, servers }) => {
  const far = addressAt('14000-101', { id: 900, nickname: 'Casa da praia' });
  // Pushed into the world before she signs in, so that the app already finds this second address
  // when it reads them.
  servers.world.person('marina').addresses.push(far);
  // The refusal is an init script and works only in documents loaded later, so it must come before
  // the market page is opened.
  await refusePosition(page);
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/category/atacado');
  const sheet = page.locator('vendaro-market-address-modal');
  // The offer to open the settings comes up at each tap on this store, not only the first, so both
  // attempts have to decline it before they can use the address sheet.
  const chooseStore = async () => {
    await store(page, 'Galpori Distribuição').click();
    await keepPositionSecret(page);
  };

  await chooseStore();
  await button(sheet, 'Trocar endereço').click();
  await sheet.getByText('Casa da praia').click();
  await expect(page.getByText('Infelizmente ainda não atendemos neste endereço!')).toBeVisible();
  await button(page, 'Fechar').click();

  await chooseStore();
  await sheet.getByText('Avenida dos Guarás').click();
  await expectInside(page, 'Galpori Distribuição');
  // Takes the first request of the whole test. Had the refused address already asked for prices,
  // its query would stand here instead of the one for São Luís.
  const [prices] = servers.receivedAt('GET', campaignPrices);
  expect(prices.query).toEqual({ state: 'MA', city: 'São Luís' });
});

test('a salesperson says for whom he buys, and the next store forgets it', async ({ page, servers }) => {
  await signIn(page, servers, 'renata');
  await page.goto('/tabs/market/category/empresas');
  const customers = page.locator('app-modal-user-dark');

  await store(page, 'Borcelo Empresas').click();
  await customers.getByRole('searchbox').fill('emporio');
  // Waits until the search has narrowed the list to one line, so that the next click can't hit a
  // list that is still changing.
  await expect(customers.locator('.v-line')).toHaveCount(1);
  await customers.getByText('C602').click();
  await expectInside(page, 'Borcelo Empresas');
  const [credit] = servers.receivedAt('GET', '/commerce/api/gateway/boleto/user_balance/');
  expect(credit.query).toEqual({ filial_id: '777', bxcore_id: 'C602' });
  // Both entries must be there once she is inside; the rest of the test relies on them to show
  // that the next tap on a store removes them.
  expect(await kept(page)).toEqual(['balance', 'customer']);
  await back(page);

  await store(page, 'Borcelo Empresas').click();
  await button(customers, 'Voltar').click();
  await expect(customers).toBeHidden();
  // She left the dialog without choosing, yet the earlier customer is gone: the tap on the store
  // clears him, not the new choice.
  expect(await kept(page)).toEqual([]);

  await store(page, 'Borcelo Empresas').click();
  await button(customers, 'Venda avulsa').click();
  await expectInside(page, 'Borcelo Empresas');
  // A sale without a customer leaves its own mark and neither a customer nor a balance.
  expect(await kept(page)).toEqual(['vendaAvulsa']);
});

test('a salesperson whose customers could not be read tries again where she chooses one', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'renata');
  // After two failures the server answers normally again, so C602 can only come from the retry in
  // the dialog.
  servers.answerNext({ path: '/commerce/api/accounts/customers/', status: 500, times: 2 });
  await page.goto('/tabs/market/category/empresas');
  await store(page, 'Borcelo Empresas').click();
  const customers = page.locator('app-modal-user-dark');
  await button(customers, 'Tentar novamente').click();
  await customers.getByText('C602').click();
  await expectInside(page, 'Borcelo Empresas');
});

test('a company enters a salesperson store without a question', async ({ page, servers }) => {
  await signIn(page, servers, 'otavio');
  await page.goto('/tabs/market/category/empresas');
  await store(page, 'Borcelo Empresas').click();
  await expectInside(page, 'Borcelo Empresas');
});

test('a partner chooses the store in which he sells', async ({ page, servers }) => {
  await signIn(page, servers, 'julia');
  await page.goto('/tabs/menu');
  await page.getByText('acesse a sua área de').click();
  const chooser = page.locator('app-modal-escolha-dover-eletro');
  await expect(chooser.locator('vendaro-market-card')).toHaveCount(1);
  await store(page, 'Borcelo Parceiros').click();
  await expectInside(page, 'Borcelo Parceiros');
  await expect(chooser).toBeHidden();

  await back(page);
  await tab(page, 'Busca').click();
  // Ionic keeps pages in the DOM after they are left, so hidden copies of the text may exist; only
  // the visible one counts.
  await expect(page.getByText('Comissão').filter({ visible: true })).toHaveCount(1);
});

test.describe('where the phone is', () => {
  test.use({ geolocation: imperatriz, permissions: ['geolocation'] });

  test('a customer without an address scrolls, searches and refreshes', async ({ page, servers }) => {
    await signIn(page, servers, 'lia');
    await page.goto('/tabs/market');
    const cards = page.locator('vendaro-market-card');
    await expect(buttonWith(page, 'Rua dos Buritis, Centro')).toBeVisible();
    // The list comes in portions: 30 cards first, and scrolling to the last one brings the
    // remaining 6, which makes 36.
    await expect(cards).toHaveCount(30);
    await cards.last().scrollIntoViewIfNeeded();
    await expect(cards).toHaveCount(36);

    const bar = page.getByRole('searchbox');
    await bar.fill('bairro 36');
    await bar.press('Enter');
    await expect(cards).toHaveCount(1);
    await button(cards, 'Borcelo Bairro 36').click();
    await expectInside(page, 'Bairro 36');
    await page.goBack();
    await expect(page.locator('orvo-market-detail')).toBeHidden();
    await expect(bar, 'what narrows the list stands in the search bar').toHaveValue('bairro 36');
    await expect(cards).toHaveCount(1);
    await bar.fill('padaria');
    await bar.press('Enter');
    await expect(page.getByText('Nenhum mercado foi encontrado')).toBeVisible();
    // Choosing a kind of store drops the search as well: the bar is emptied and the first portion
    // of 30 is back.
    await button(page, 'Supermercados').click();
    await expect(bar).toHaveValue('');
    await expect(cards).toHaveCount(30);

    // Renamed only after the list was loaded, so the new name can reach the screen only if the
    // pull really reads the list again.
    servers.world.store(1001).company_name = 'Borcelo Novo';
    await pullDown(page);
    await expect(store(page, 'Borcelo Novo')).toBeVisible();
  });

  test('a kind of store that this city lacks leads to its others, and the home tab follows', async ({
    page,
    servers,
  }) => {
    await signIn(page, servers, 'lia');
    await page.goto('/');
    await button(page, 'Atacado').click();
    // The tap asked for "Atacado", but the list must settle on a kind that the city has and show
    // it as pressed.
    const chosen = button(page.locator('search-market-list'), 'Supermercados');
    await expect(chosen).toHaveAttribute('aria-pressed', 'true');
    await expect(page.locator('vendaro-market-card')).toHaveCount(30);
    await tab(page, 'Inicio').click();
    // The search tab may stay in the DOM with buttons of the same names, so the checks are
    // confined to the home tab's own list.
    const homeTab = page.locator('app-category-list-home');
    await expect(button(homeTab, 'Supermercados')).toBeVisible();
    await expect(buttonWith(homeTab, 'Atacado')).toHaveCount(0);
  });
});

test('who lives where there are no stores is led to another place', async ({ page, servers }) => {
  const [home] = servers.world.person('marina').addresses;
  // Changes the address object of the world in place, so the servers report the new city while its
  // other fields stay as they were.
  Object.assign(home, { city: 'Parnaíba', state: 'PI' });
  // Covers two ways of having no usable place. Cities not named here get `undefined`, which
  // replaces their coordinates and is dropped when the body becomes JSON.
  const coordinatesOf: Record<string, string | null> = { 'São Luís': null, Imperatriz: 'POINT EMPTY' };
  const body = cities.map((city) => ({ ...city, coordinates: coordinatesOf[city.name] }));
  // Repeated without end, because the city list may be read more than once before the test is
  // over.
  servers.answerNext({ path: '/commerce/api/products/city/', status: 200, body, times: Infinity });
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await button(page, 'Atacado').click();
  await expect(page.getByText('Ainda não temos lojas por aqui.')).toBeVisible();
  await tab(page, 'Produtos').click();
  await button(page, 'Escolher outro local').click();
  await button(page, 'Filtrar por cidade').click();
  // A city without coordinates can be chosen, one with odd coordinates can't.
  await page.locator('ion-modal').getByText('Imperatriz').click();
  // This click needs the list of cities to be still open, which shows that the one on Imperatriz
  // chose nothing.
  await page.locator('ion-modal').getByText('São Luís').click();
  // A locator is looked up anew at each use, so the same one can later prove that these products
  // are gone.
  const results = page.locator('search-product-list article');
  await expect(results.first()).toBeVisible();
  await tab(page, 'Estabelecimentos').click();
  await expect(store(page, 'Galpori São Luís')).toBeVisible();

  await tab(page, 'Produtos').click();
  await button(page, 'São Luís, MA').click();
  // Back at the default address in Parnaíba, the products of São Luís must not linger beside the
  // message that there are no stores.
  await buttonWith(page, 'Endereço Padrão').click();
  await expect(page.getByText('Ainda não temos lojas por aqui.')).toBeVisible();
  await expect(results, 'found in São Luís').toHaveCount(0);
  await expect(page.getByText('Houve um erro')).toBeHidden();
});

test('a late answer to an older choice changes nothing', async ({ page, servers }) => {
  await page.goto('/tabs/market');
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  // Delays one answer only. "Atacado" is tapped first and gets it, while "Cashback" is answered at
  // once and so overtakes it.
  servers.answerNext({ path: index, delay: 1500 });
  // Starts listening before the tap, and tells the older query from the newer by its body. A
  // request without a body gives null, which `?? false` turns into no match.
  const late = page.waitForResponse((answer) => answer.request().postData()?.includes('atacado') ?? false);
  await button(page, 'Atacado').click();
  await button(page, 'Cashback').click();
  await expect(store(page, 'Clube Borcelo')).toBeVisible();
  // Without this wait the count below could pass before the late answer had arrived, and would
  // prove nothing.
  await late;
  await expect(page.locator('vendaro-market-card')).toHaveCount(1);
});

test('odd entries cost their lines, and an answer that is no list counts as a failure', async ({
  page,
  servers,
}) => {
  // Only the third entry can be shown: the first is no object and the second has no text for a
  // name. Null coordinates cost the third its distance, not its card.
  const hits = [
    null,
    { objectID: '7', company_name: { odd: 7 } },
    { objectID: '8', company_name: 'Loja Sem Lugar', location: { lat: null, lng: null } },
  ];
  servers.answerNext({ path: index, status: 200, body: { hits, nbHits: 3 }, times: 9 });
  servers.answerNext({ path: '*/market/category/list/*', status: 200, body: { odd: 1 }, times: 9 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  // Given an array, `toHaveText` compares the number of cards and the full text of each, so a
  // distance on the card would fail it too.
  await expect(page.locator('vendaro-market-card')).toHaveText(['Loja Sem Lugar']);

  // Staged after the list has appeared, so that it meets the read made for the address sheet. It
  // holds once, and the retry gets the real list.
  servers.answerNext({ path: '*/shipping-address/', status: 200, body: { odd: 1 } });
  await buttonWith(page, 'Avenida dos Guarás').click();
  await button(page, 'Tentar novamente').click();
  await expect(page.getByText('Endereço Padrão')).toBeVisible();
});

test('a list that is old is read again when the customer comes back to it', async ({ page, servers }) => {
  // Installed before the app loads, so that its timers and its idea of the time follow the test's
  // clock.
  await page.clock.install();
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  const card = page.locator('vendaro-market-card').filter({ hasText: 'Borcelo Noturno' });
  await expect(card).toContainText('Fechado');
  servers.world.store(104).disabled = false;
  const comeBack = async () => {
    await tab(page, 'Inicio').click();
    await tab(page, 'Busca').click();
    await expect(card).toBeVisible();
  };
  // Counts the queries sent so far. An early return must add none, and the card therefore still
  // shows the old state.
  const asked = servers.receivedAt('POST', index).length;
  await comeBack();
  expect(servers.receivedAt('POST', index)).toHaveLength(asked);

  // The format is minutes and seconds, so this skips six minutes, after which the return has to
  // fetch the list again.
  await page.clock.fastForward('06:00');
  await comeBack();
  await expect(card).not.toContainText('Fechado');
});

test('a failed list says so, lets the tabs lead out and is read again', async ({ page, servers }) => {
  servers.answerNext({ path: index, status: 500 });
  await page.goto('/tabs/market');
  await expect(page.getByText('Houve um problema ao tentar carregar')).toBeVisible();
  await tab(page, 'Inicio').click();
  await tab(page, 'Busca').click();
  // The tabs were left and entered again without a new load, so the failure and its button are
  // still there.
  await button(page, 'Tentar novamente').click();
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
});

test('kinds of store that could not be read come with the next visit', async ({ page, servers }) => {
  servers.answerNext({ path: '*/market/category/list/*', status: 500 });
  const failed = page.waitForResponse('**/market/category/list/**');
  await page.goto('/tabs/market');
  await failed;
  // The failed answer has been awaited, so the missing buttons are a result and not just a page
  // that is still loading.
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  await expect(button(page, 'Supermercados')).toHaveCount(0);
  await tab(page, 'Descontos').click();
  await expect(page).toHaveURL('/tabs/discount');
  await tab(page, 'Busca').click();
  await expect(button(page, 'Supermercados')).toBeVisible();
});

test('back with a new address, the store asks once more where to deliver', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await refusePosition(page);
  // The query alone opens the address sheet for store 108; no card is tapped here.
  await page.goto('/tabs/market/?addressAdded=true&marketId=108');
  const sheet = page.locator('vendaro-market-address-modal');
  await expect(sheet).toBeVisible();
  await keepPositionSecret(page);
  await sheet.getByText('Avenida dos Guarás').click();
  await expectInside(page, 'Galpori Distribuição');
  await page.goBack();
  await expect(page.locator('orvo-market-detail')).toBeHidden();
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  // Going back from the store must not raise the question a second time, although the list was
  // first opened with that query.
  await expect(sheet).toBeHidden();
});

test('a search in the chooser of a partner leaves what his store has stored', async ({ page, servers }) => {
  // Makes the partner's store a wholesale one, so that entering it leaves campaign products on the
  // phone for the last check to find.
  servers.world.store(112).is_wholesale = true;
  await signIn(page, servers, 'julia');
  await page.goto('/tabs/market');
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  await tab(page, 'Inicio').click();
  await page.getByText('acesse a sua área de').click();
  const chooser = page.locator('app-modal-escolha-dover-eletro');
  await searchFor(chooser, 'Parceiros');
  await chooser.getByText('Borcelo Parceiros').click();
  await expectInside(page, 'Borcelo Parceiros');
  await expect(chooser).toHaveCount(0);
  expect(await storedOnPhone(page, 'campaignProducts')).not.toBeNull();
});

test('the late customers of a salesperson who was signed out reach nobody', async ({ page, servers }) => {
  // The registration is held in the browser while the server is set to refuse it, so the test
  // decides when the 401 arrives and thereby when the session ends.
  const registration = await holdAnswers(page, '**/auth/notification');
  servers.answerNext({ path: '*/auth/notification', status: 401 });
  await signIn(page, servers, 'renata');
  const registering = page.waitForRequest('**/auth/notification');
  await page.goto('/tabs/market/category/empresas');
  await registering;
  // Keeps the store waiting for its customers, so that the sign-out falls in the middle of opening
  // it.
  await holdAnswers(page, '**/api/accounts/customers/');
  await store(page, 'Borcelo Empresas').click();
  await expect(page.getByText('Carregando...')).toBeVisible();

  await registration.release();
  await expect(page).toHaveURL('/auth');
  await expect(page.getByText('Seu acesso expirou')).toBeVisible();
  await page.goBack();
  // Tapped again, the store must treat her as a visitor: it leads to sign-in and opens no customer
  // dialog.
  await store(page, 'Borcelo Empresas').click();
  await expect(page).toHaveURL(/\/auth\?next=/);
  await expect(page.locator('app-modal-user-dark')).toHaveCount(0);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('Renata');
});

test('a store whose server hangs keeps no other shut, and calls nobody back', async ({ page, servers }) => {
  await page.clock.install();
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await button(page, 'Atacado').click();
  const prices = await holdAnswers(page, `**${campaignPrices}*`);
  await store(page, 'Galpori São Luís').click();
  await expect(page.getByText('Carregando...')).toBeVisible();
  // The customer leaves while the prices are still held. Neither the end of the wait nor the late
  // answer may move him from the menu afterwards.
  await page.goBack();
  await expect(page).toHaveURL('/tabs/menu');
  await page.clock.fastForward(31_000);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await prices.release();
  await expect(page).toHaveURL('/tabs/menu');

  await page.getByText('Compre online').click();
  await expectInside(page, 'Borcelo Centro');
  // The late prices of the store he gave up must not have been stored for the one he is in now.
  expect(await storedOnPhone(page, 'campaignProducts')).toBeNull();
});

test("a company's own prices are waited for", async ({ page, servers }) => {
  servers.world.item(1).rules['stored'] = '1:24.90';
  await page.clock.install();
  await signIn(page, servers, 'otavio');
  await page.goto('/tabs/market/category/atacado');
  const prices = await holdAnswers(page, `**${campaignPrices}*`);
  await store(page, 'Galpori São Luís').click();
  await expect(page.getByText('Carregando...')).toBeVisible();
  // Twelve seconds without an answer must not make the app go on with other prices: the released
  // answer still has to give the 24.90 set above, shown as "R$ 24,90".
  await page.clock.fastForward(12_000);
  await prices.release();
  const rice = page.locator('product-list-item', { hasText: servers.world.item(1).name });
  await expect(rice.locator('.v-price')).toHaveText('R$ 24,90');
});

for (const path of ['shipping-address', 'category/list', 'indexes']) {
  test(`the placeholders of the list end while ${path} hangs`, async ({ page, servers }) => {
    await page.clock.install();
    let requests = 0;
    // `requests++` yields the old count. The first request gives 0, so its route is never
    // continued and it hangs; the second gives 1 and goes through, which lets the retry succeed.
    await page.route(new RegExp(path), (route) => (requests++ ? route.continue() : undefined));
    // Listens from before the sign-in, because that may already send the request that hangs.
    const asked = page.waitForRequest(new RegExp(path));
    await signIn(page, servers, 'marina');
    await page.goto('/tabs/market');
    await asked;
    await page.clock.fastForward(31_000);
    await button(page, 'Tentar novamente').click();
    await expect(store(page, 'Borcelo Centro')).toBeVisible();
  });
}

test('a wholesale store opens on a phone whose store is full', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  // Replaced after the sign-in, for the loads that follow. Reading still works, but each write
  // throws what a browser throws when its quota is used up.
  await page.addInitScript(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await page.goto('/tabs/market/category/atacado');
  await store(page, 'Galpori São Luís').click();
  await expectInside(page, 'Galpori São Luís');
});

test('the list follows a default address that was moved, and gives up a deleted one', async ({
  page,
  servers,
}) => {
  const marina = servers.world.person('marina');
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  await expect(page.locator('vendaro-market-card').first()).toContainText('1.6 Km de você');
  // Going home is what makes the app read the addresses again. Waiting for the whole answer
  // ensures that the list is entered with the new address known.
  const comeBack = async () => {
    const read = page.waitForResponse('**/shipping-address/');
    await tab(page, 'Inicio').click();
    await (await read).finished();
    await tab(page, 'Busca').click();
  };

  // The address keeps its id and changes only its place, so an app that compared ids alone would
  // go on showing São Luís.
  marina.addresses = [addressAt('64000-101', { id: marina.addresses[0].id, default: true })];
  await comeBack();
  await expect(buttonWith(page, 'Rua das Carnaúbas')).toBeVisible();
  await expect(buttonWith(page.locator('search-market-list'), 'Pet')).toBeVisible();

  // With no address left, the list returns to the default city and stops naming distances.
  marina.addresses = [];
  await comeBack();
  await expect(buttonWith(page, 'São Luís, MA')).toBeVisible();
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  await expect(page.locator('search-market-list')).not.toContainText('de você');
});

// A position that is given wins over the default address; with `null` the request is refused and
// the address in Teresina decides.
for (const { answer, place } of [
  { answer: imperatriz, place: { state: 'MA', city: 'Imperatriz' } },
  { answer: null, place: { state: 'PI', city: 'Teresina' } },
]) {
  test(`asked for the position, a customer of Teresina gets the wholesale prices of ${place.city}`, async ({
    page,
    servers,
  }) => {
    await page.addInitScript((coords) => {
      // Answers at once and without a prompt. Code 1 is the standard's "permission denied".
      navigator.geolocation.getCurrentPosition = (allow, refuse) =>
        coords ? allow({ coords } as GeolocationPosition) : refuse?.({ code: 1 } as GeolocationPositionError);
    }, answer);
    servers.world.person('marina').addresses = [addressAt('64000-101', { id: 900, default: true })];
    await signIn(page, servers, 'marina');
    await page.goto('/tabs/market/category/atacado');
    // The list may show before the position is known.
    await expect(async () => {
      await store(page, 'Galpori Teresina').click();
      await back(page);
      // Looks at the latest request, since earlier rounds may have asked without the position.
      // Each round leaves the store again so that the next can enter it.
      expect(servers.receivedAt('GET', campaignPrices).at(-1)?.query).toEqual(place);
    }).toPass();
  });
}

function store(page: Page, name: string) {
  // The name has to fit a single card, as Playwright refuses to click when a locator matches
  // several.
  return button(page.locator('vendaro-market-card'), name);
}

async function expectInside(page: Page, name: string): Promise<void> {
  // A part of the heading is enough, so "Bairro 36" also finds "Borcelo Bairro 36". The search
  // stays within the store page because the list beneath has the same names.
  await expect(page.locator('orvo-market-detail').getByRole('heading', { name })).toBeVisible();
}

/** As if the customer had said no when the phone asked for his position. */
async function refusePosition(page: Page): Promise<void> {
  await page.addInitScript(() => {
    // Every permission asked about counts as denied, not only the position.
    navigator.permissions.query = () => Promise.resolve({ state: 'denied' } as PermissionStatus);
  });
}

/** Declines the app's offer to open the phone's settings, where he could still allow it. */
async function keepPositionSecret(page: Page): Promise<void> {
  const offer = page.locator('.vendaro-location-switch-confirmation-modal');
  // The click waits for the offer, so a test also fails here if the app never makes it.
  await button(offer, 'Voltar').click();
}

async function back(page: Page): Promise<void> {
  await button(page.locator('orvo-market-detail'), 'Voltar').click();
  // Waits until the page is gone, so that the next tap lands on the list and not on the page that
  // is leaving.
  await expect(page.locator('orvo-market-detail')).toBeHidden();
}

/** What the phone keeps of a salesperson's customer. */
async function kept(page: Page): Promise<string[]> {
  const keys = await page.evaluate(() => Object.keys(localStorage));
  // The result follows the order of this array and not that of the storage: `vendaro.customer` and
  // `vendaro.balance` give `['balance', 'customer']`.
  return ['balance', 'customer', 'vendaAvulsa'].filter((key) => keys.includes(`vendaro.${key}`));
}

async function pullDown(page: Page): Promise<void> {
  // The pull refreshes only from the top of the list, so it is scrolled there first.
  await page
    .locator('ion-content')
    .evaluate((content) => (content as HTMLElement & { scrollToTop(): Promise<void> }).scrollToTop());
  await page.mouse.move(200, 350);
  await page.mouse.down();
  // Moves 400 pixels in 20 steps of 20, because a single jump would not look like a drag to the
  // gesture.
  await page.mouse.move(200, 750, { steps: 20 });
  await page.mouse.up();
}
