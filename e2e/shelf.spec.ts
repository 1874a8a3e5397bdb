/*
 * Drives the product cards of a store's front and checks them against the carts and requests that
 * the test servers recorded. Most tests sign in and open a store through enter, bring a card into
 * the page with reach, and press its buttons with tap or burst. The stepper's writes reach the
 * server later than the taps, so cart contents are mostly polled rather than read once. Answers
 * queued with answerNext are taken by the next matching request, so each must be queued just
 * before the step that should meet it.
 */
import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { button, buttonWith, field, reais } from './screen.ts';
import { signIn } from './sign-in.ts';

const index = '/search/1/indexes/*/query';
const adds = '/commerce/api/cart/add-items';
const cartPaths = '/commerce/api/cart/*';

test('each price and campaign has its words on the card, and a tap finds its page', async ({
  page,
  servers,
}) => {
  await enter(page, servers);
  const forms = [
    ['Arroz branco', 'Babaçu Novo Arroz branco tipo 1 5 Kg R$ 27,90 unid.'],
    ['Arroz parboilizado', 'R$ 6,49 R$ 5,49 unid.'],
    ['Farofa temperada', '400 g R$ 6,90 unid.'],
    ['Macarrão parafuso', 'R$ 4,39 unid. O Preço pode chegar até R$ 3,73 unid. a partir de 12 unid.'],
    ['Extrato de tomate', 'R$ 4,79 unid. A partir de 3 unid. por: R$ 4,31 / unid. Até 10 unid. por CPF'],
    ['Maionese caseira', 'R$ 8,90 unid. A 3ª unidade por: R$ 1,00 / unid. Até 2 unid. por CPF'],
    ['Catchup suave', 'R$ 7,49 unid. A 2ª unidade por: R$ 3,74 / unid. Até 5 unid. por CPF'],
    ['Bolacha de maisena', 'R$ 5,99 unid. A partir de 6 unid. por: R$ 5,09 / unid.'],
    ['Granola', 'Granola com castanha... 800 g R$ 24,90 unid.'],
    ['Óleo de soja', 'Caixa com: 20 unid. a partir de 6 unid. 7,29 unid. Caixa com 20 unid.'],
    ['Sal refinado', 'R$ 2,29 unid. Compra mín. 2 unid.'],
    ['Pimenta-do-reino', '30 g R$ 4,59 unid.'],
  ];
  for (const [name, words] of forms) {
    // The line breaks between a card's parts become single spaces, so the expected words can stand
    // in one line.
    const text = (await (await reach(page, name)).innerText()).replace(/\s+/g, ' ').trim();
    // Compares the end of the text alone, as a card may begin with more than the row lists. A soft
    // check lets the loop go on, so one run reports every card that differs.
    expect.soft(text.slice(-words.length)).toBe(words);
  }
  await expect((await reach(page, 'Pimenta-do-reino')).locator('img').first()).toHaveAttribute(
    'src',
    /notImage/,
  );
  await expect(await reach(page, 'Cebola branca')).toContainText(/Porção de 500 g\s*R\$ 3,25\s*porção/);
  // By now the list has been scrolled through many cards, yet the campaigns must have been asked
  // for just once.
  expect(servers.receivedAt('POST', '/commerce/api/campaigns/on/api/v1/campaign_item/list/')).toHaveLength(1);

  await (await reach(page, 'Coxa e sobrecoxa')).locator('.v-price').click();
  await expect(page).toHaveURL(/product\/segmented-product;marketId=101\?cart=/);
});

test('a company in a wholesale store pays what its cards show', async ({ page, servers }) => {
  await signIn(page, servers, 'otavio');
  await page.goto('/tabs/market/category/atacado');
  await buttonWith(page.locator('vendaro-market-card'), 'Galpori São Luís').first().click();
  const prices = { 'Óleo de girassol': 14.74, 'Desinfetante lavanda': 8.49, 'Água sanitária': 5.19 };
  for (const [name, price] of Object.entries(prices)) {
    const card = await reach(page, name);
    await expect(card.locator('.v-price')).toHaveText(reais(price));
    await tap(card, 'Adicionar');
  }
  const lines = () => servers.world.cartsOf('otavio', 106).flatMap(({ items }) => items);
  // One unit of each product was added, so a line's total equals the price on its card. Polled,
  // since the last add may still be on its way.
  await expect
    .poll(() => Object.fromEntries(lines().map((line) => [line.product.name, line.total_price])))
    .toEqual(prices);
});

test('a loyalty offer goes into the cart with its price', async ({ page, servers }) => {
  await enter(page, servers);
  await button(page, 'Cliente Vendaro').first().click();
  const card = page.locator('vendaro-product-category-list product-list-item', { hasText: 'Arroz integral' });
  await expect(card).toContainText(/R\$ 8,90\s*R\$ 7,90/);
  await tap(card, 'Adicionar');
  await expect.poll(() => quantitiesInCart(servers)).toEqual([1]);
  // The line keeps the full 8,90 and carries the discount apart: 8,90 less 1,00 is the 7,90 on the
  // card.
  expect(servers.world.cart('marina', 101).items[0]).toMatchObject({ total_price: 8.9, total_discount: 1 });
});

test('the electronics store has no steppers', async ({ page, servers }) => {
  await enter(page, servers, 'marina', 110);
  await expect(page.locator('button-add-card')).toHaveCount(0);
  await page.locator('product-list-item img').first().click();
  await expect(page).toHaveURL(/product-dover-eletro;marketId=110\?dover=true/);
});

test('fast taps on plus, minus and trash leave in the cart what the card shows', async ({
  page,
  servers,
}) => {
  // Has to come before the page loads, so that the app's timers run on this clock. Time still
  // passes by itself until runFor moves it ahead.
  await page.clock.install();
  await enter(page, servers);
  const rice = await reach(page, 'Arroz branco');
  // Waits for the cart, then for the card, and compares the writes last, when they have settled.
  // The list of writes covers the whole test so far, so each call repeats the earlier ones. An
  // empty array means that the card shows no quantity at all.
  const holds = async (quantity: number, writes: string[]) => {
    await expect.poll(() => quantitiesInCart(servers)).toEqual(quantity ? [quantity] : []);
    await expect(shown(rice)).toHaveText(quantity ? [String(quantity)] : []);
    expect(writesOf(servers)).toEqual(writes);
  };

  // Three taps lead to 3 units but a single POST, because the stepper gathers fast taps into one
  // write.
  await burst(rice, 'Adicionar', 'Aumentar', 'Aumentar');
  await holds(3, ['POST']);
  // 3 + 1 - 3 leaves 1, sent as one PATCH with the final quantity.
  await burst(rice, 'Aumentar', 'Diminuir', 'Diminuir', 'Diminuir');
  await holds(1, ['POST', 'PATCH']);
  await burst(rice, 'Aumentar', 'Diminuir', 'Remover');
  await holds(0, ['POST', 'PATCH', 'DELETE']);

  await test.step('the trash takes back an add that was never sent', async () => {
    await burst(rice, 'Adicionar', 'Remover');
    // The cart is empty before and after these taps, so the checks below would pass at once.
    // Moving the clock on gives a postponed write the time to show up.
    await page.clock.runFor(900);
    await holds(0, ['POST', 'PATCH', 'DELETE']);
    await expect(page.locator('ion-toast')).toHaveCount(0);
  });

  await test.step('taps during a slow add follow it as an update', async () => {
    servers.answerNext({ path: adds, delay: 2000 });
    await tap(rice, 'Adicionar');
    // The fourth write is the slow add. Without this wait the next taps could come before it was
    // sent and be merged into it.
    await expect.poll(() => writesOf(servers)).toHaveLength(4);
    // Three more on top of the one under way make 4, and they go out as one PATCH after the POST.
    await burst(rice, 'Aumentar', 'Aumentar', 'Aumentar');
    await holds(4, ['POST', 'PATCH', 'DELETE', 'POST', 'PATCH']);
  });
});

test('the card tells the truth after a lost answer and after refusals', async ({ page, servers }) => {
  await enter(page, servers);
  const rice = await reach(page, 'Arroz branco');

  servers.answerNext({ path: adds, lose: true });
  await tap(rice, 'Adicionar');
  await expect(page.locator('.v-cartbar')).toContainText('27,90');
  await expect(shown(rice)).toHaveText('1');
  await expect(page.locator('ion-toast')).toHaveCount(0);

  // The refusal's detail turns up in the message, and the card falls back from 2 to the 1 that the
  // cart still holds.
  servers.answerNext({ method: 'PATCH', path: cartPaths, status: 400, body: { detail: 'Sem estoque' } });
  await tap(rice, 'Aumentar');
  await expect(page.getByText('Ops! Sem estoque.')).toBeVisible();
  await expect(shown(rice)).toHaveText('1');

  // This answer has no detail, so a fixed message is expected, and the removed unit must come back
  // on the card.
  servers.answerNext({ method: 'DELETE', path: cartPaths, status: 500 });
  await tap(rice, 'Remover');
  await expect(page.getByText('Não foi possível remover o item do carrinho')).toBeVisible();
  await expect(shown(rice)).toHaveText('1');
  expect(quantitiesInCart(servers)).toEqual([1]);
});

test('a plus before the carts are read adds to what they hold', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 5 });
  // Set up before the page opens, or the carts could be read before the first tap.
  const carts = await holdRequests(page, '**/api/cart/market/*');
  await enter(page, servers);
  const rice = await reach(page, 'Arroz branco');
  await tap(rice, 'Adicionar');
  // With the carts still unread the card counts from nothing; after the release the tap is added
  // to the 5 in the cart, which gives 6.
  await expect(shown(rice)).toHaveText('1');
  carts.release();
  await expect(shown(rice)).toHaveText('6');
  await expect(page.getByText('Seu carrinho já tem 6 unidades deste produto.')).toBeVisible();
  expect(quantitiesInCart(servers)).toEqual([6]);
});

test('stock, limit, multiples and minimum hold, also for a typed quantity', async ({ page, servers }) => {
  await enter(page, servers);
  await tap(await reach(page, 'Feijão-fradinho'), 'Adicionar');
  await expect(page.getByText('Ops! Limite em estoque atingido.')).toBeVisible();

  // Typed quantities are brought to the nearest one allowed below or above: 15 in steps of 6
  // becomes 12, 11 is cut to 10, and 1 is raised to the minimum of 2. An empty field takes the
  // product out of the cart.
  const typings = [
    { name: 'Feijão preto', starts: 1, typed: '9', ends: 5 },
    { name: 'Macarrão instantâneo', starts: 6, typed: '15', ends: 12 },
    { name: 'Molho de tomate', starts: 1, typed: '11', ends: 10 },
    { name: 'Sal refinado', starts: 2, typed: '1', ends: 2 },
    { name: 'Açúcar demerara', starts: 1, typed: '', ends: 0 },
  ];
  for (const { name, starts, typed, ends } of typings) {
    const card = await reach(page, name);
    await tap(card, 'Adicionar');
    await shown(card).click();
    const quantity = page.locator('ion-alert').getByRole('textbox');
    await expect(quantity).toHaveValue(String(starts));
    await quantity.fill(typed);
    await button(page, 'Confirmar').click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await expect(shown(card)).toHaveText(ends ? [String(ends)] : []);
  }
  // Four numbers for five products, as the emptied one has no line left. The comparison by value
  // matters: a plain sort would put 10 before 2.
  await expect
    .poll(() => quantitiesInCart(servers).sort((one, other) => one - other))
    .toEqual([2, 5, 10, 12]);
});

test('a service reaches the line, also when it is chosen with a later unit', async ({ page, servers }) => {
  // One unit lies in the cart without a service, so the tap on plus is the later unit that brings
  // up the choice.
  servers.world.putInCart('marina', { market: 101, item: 56, quantity: 1 });
  await enter(page, servers);
  const wine = await reach(page, 'Espumante');
  await tap(wine, 'Aumentar');
  await page.getByRole('checkbox').click();
  await button(page, 'Continuar').click();
  await expect(shown(wine)).toHaveText('2');
  await expect.poll(() => quantitiesInCart(servers)).toEqual([2]);
  expect(servers.world.cart('marina', 101).items[0].additionals).toHaveLength(1);
});

test("a seller's own price is what the card shows and the cart gets", async ({ page, servers }) => {
  await enter(page, servers, 'julia', 102);
  const coffee = await reach(page, 'Café em grãos');
  // Gives undefined while there is no cart yet, so the poll keeps trying instead of throwing.
  const total = () => servers.world.cartsOf('julia', 102).at(0)?.total_price;
  const ask = async (price: string) => {
    await coffee.locator('.v-price').click();
    await page.getByRole('textbox', { name: 'Valor atual' }).fill(price);
    await button(page, 'Alterar valor').click();
    await expect(coffee.locator('.v-price')).toHaveText(`R$ ${price}`);
  };

  await ask('60,00');
  await tap(coffee, 'Adicionar');
  await expect.poll(total).toBe(60);
  await tap(coffee, 'Aumentar');
  await ask('61,50');
  // The new price counts for both units, also the one added at 60,00: 2 × 61,50 = 123.
  await expect.poll(total).toBe(123);
  await coffee.locator('.v-unit').click();
  await expect(page).toHaveURL(/product-expand-detail/);
});

test('a failed list says so, an empty one takes a suggestion', async ({ page, servers }) => {
  const suggestions = '/commerce/feedbacks/product_suggestion';
  await signIn(page, servers, 'marina');
  // Queued before the page opens: its first query takes the failure, and the retry takes the empty
  // list.
  servers.answerNext({ path: index, status: 500 });
  servers.answerNext({ path: index, status: 200, body: { hits: [], nbHits: 0 } });
  await page.goto('/tabs/market/market-detail/101');
  await button(page.locator('app-product-list'), 'Tentar novamente').click();
  await button(page, 'Sugerir item').click();

  const send = button(page, 'Enviar sugestão');
  await expect(send).toBeDisabled();
  await field(page, 'Produto').fill('Juçara');
  servers.answerNext({ path: suggestions, status: 500 });
  await send.click();
  await expect(page.getByText('Ocorreu um erro, tente novamente!')).toBeVisible();
  // The failed attempt must leave the form filled in, since this second tap sends the same body
  // again.
  await send.click();
  await expect(page.getByText('Sugestão enviada com sucesso :)')).toBeVisible();
  await expect(send).toBeHidden();
  const body = { product_name: 'Juçara', brand: '', measure: '', description: '', market: 101 };
  expect(servers.receivedAt('POST', suggestions).map((request) => request.body)).toEqual([body, body]);
});

test('a long list says where it is cut off, and goes on from there', async ({ page, servers }) => {
  await enter(page, servers);
  // Queued after enter, so that the first cards load and a later query of the list fails.
  servers.answerNext({ path: index, status: 500 });
  const end = page.locator('app-more-pages');
  const scroll = () => end.evaluate((element) => element.scrollIntoView());
  // Scrolls anew on each try, because cards that load meanwhile push the end further down. The
  // short timeout keeps one try from using up the time for the next.
  await expect(async () => {
    await scroll();
    await expect(button(end, 'Tentar novamente')).toBeVisible({ timeout: 500 });
  }).toPass();
  await button(end, 'Tentar novamente').click();
  await expect(end.getByRole('button')).toHaveCount(0);
  await reach(page, 'Espumante');
});

test('a slow answer to an older choice is dropped, and the store front below stays as it was', async ({
  page,
  servers,
}) => {
  await enter(page, servers);
  await buttonWith(page.locator('app-category-select'), 'Bebidas').click();
  const category = page.locator('vendaro-product-category-list');
  await expect(category.locator('product-list-item').first()).toContainText('Água mineral sem gás');

  servers.answerNext({ path: index, delay: 1500 });
  // Listening starts before the tap, or the request could be gone before anyone waits for it.
  const beers = page.waitForRequest('**/indexes/*/query*');
  await button(category, 'Cervejas').click();
  // The store front, Bebidas and Cervejas make three queries. The third must have arrived before
  // the next tap, or the delayed answer could go to Sucos instead.
  await expect.poll(() => servers.receivedAt('POST', index)).toHaveLength(3);
  await button(category, 'Sucos').click();
  const juices = [/Suco de caju/, /Suco integral/, /Suco de cajá/];
  await expect(category.locator('product-list-item')).toHaveText(juices);
  // Only once the late answer has come in full does the second look at the list prove that it was
  // dropped.
  await (await (await beers).response())?.finished();
  await expect(category.locator('product-list-item')).toHaveText(juices);

  await page.goBack();
  await expect(cards(page).first()).toContainText('Arroz branco');
  // Sucos was the fourth query; going back must not cause a fifth.
  expect(servers.receivedAt('POST', index)).toHaveLength(4);
});

test('a long list keeps few cards, and its place on the way back from a product', async ({
  page,
  servers,
}) => {
  test.slow();
  servers.world.crowd();
  await enter(page, servers);
  const far = await reach(page, 'lote 300');
  expect(await cards(page).count()).toBeLessThanOrEqual(150);

  // The place is measured after the card is centred and the network is quiet, since late content
  // could still move it and the comparison after the return is exact.
  await far.evaluate((card) => card.scrollIntoView({ block: 'center' }));
  await page.waitForLoadState('networkidle');
  const place = await far.boundingBox();
  await far.locator('img').first().click();
  await expect(far).toBeHidden();
  await page.goBack();
  await expect.poll(() => far.boundingBox()).toEqual(place);

  await page
    .locator('app-card-block')
    .first()
    .evaluate((block) => block.scrollIntoView());
  await expect(cards(page).first()).toContainText('Arroz branco');
  await expect(far).toHaveCount(0);
});

/**
 * Signs in before opening the store and returns once a card is visible, so the first query of the
 * list has been answered by then.
 */
async function enter(page: Page, servers: Servers, name = 'marina', store = 101): Promise<void> {
  await signIn(page, servers, name);
  await page.goto(`/tabs/market/market-detail/${store}`);
  await expect(cards(page).first()).toBeVisible();
}

function cards(page: Page): Locator {
  return page.locator('orvo-market-detail product-list-item');
}

/** Scrolls down the store front until the product's card is there. */
async function reach(page: Page, name: string): Promise<Locator> {
  // Matches the name as text or as the end of a label; the first match wins if several cards fit.
  const card = cards(page)
    .filter({ has: page.locator(`.name:has-text("${name}"), [aria-label$="${name}"]`) })
    .first();
  await expect(async () => {
    // One that is still far away may go again just as it is found.
    const isShown = await card.evaluateAll(([found]) => {
      found?.scrollIntoView({ block: 'center' });
      return !!found?.isConnected;
    });
    if (isShown) return;
    // A longer step could miss the card: the list drops those that lie more than two screens away.
    await page.locator('orvo-market-detail ion-content').evaluate((content) => {
      const list = content as HTMLElement & {
        scrollByPoint(x: number, y: number, time: number): Promise<void>;
      };
      return list.scrollByPoint(0, 2 * list.clientHeight, 0);
    });
    // The error is what makes toPass try again after 150 ms; returning without one ends the
    // search.
    throw new Error(`No card of ${name} yet`);
  }).toPass({ intervals: [150] });
  // The locator looks the card up afresh at each use, so it holds as long as the list keeps that
  // card. After scrolling far away, reach it again.
  return card;
}

function tap(card: Locator, button: string): Promise<void> {
  return buttonWith(card, button).click();
}

/** Taps one button a frame, which is faster than the stepper sends its changes, however busy the machine. */
function burst(card: Locator, ...buttons: string[]): Promise<void> {
  return card.evaluate(async (element, names) => {
    for (const name of names) {
      // Clicks inside the page, without Playwright's waiting. A button that isn't there makes the
      // call fail, so each name must fit the state that the tap before it left.
      element.querySelector<HTMLElement>(`[aria-label^="${name}"]`)!.click();
      // Waits for a frame and the task after it, so that the card can redraw and offer the next
      // button.
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    }
  }, buttons);
}

/**
 * The button that bears the quantity as its text. A card whose product isn't in the cart has none,
 * which tests check with an empty array.
 */
function shown(card: Locator): Locator {
  return buttonWith(card, 'Quantidade');
}

/**
 * One number per cart line, for marina in store 101 alone; tests with another customer or store
 * have to read the cart themselves.
 */
function quantitiesInCart({ world }: Servers): number[] {
  return world.cartsOf('marina', 101).flatMap(({ items }) => items.map(({ quantity }) => quantity));
}

/**
 * The methods in the order in which the server received them, without the reads, so a test can
 * tell how taps were gathered into writes.
 */
function writesOf({ received }: Servers): string[] {
  return received
    .filter(({ method, path }) => method !== 'GET' && path.includes('/api/cart/'))
    .map(({ method }) => method);
}
