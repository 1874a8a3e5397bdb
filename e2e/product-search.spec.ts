/*
 * Drives the product search in a browser: results grouped by store, adding a product to a cart,
 * the checks before an add, failed and late answers, and the ways out of a result. The tests take
 * a page and a servers object from the fixture: answerNext prepares an answer, receivedAt lists
 * the requests that arrived, and world holds the state that the assertions compare with. A
 * prepared answer has to be set before the action that sends its request. The locators at the
 * bottom narrow from a store to a tile to its button.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { button, reais, tab } from './screen.ts';
import { signIn } from './sign-in.ts';

const searches = '/commerce/api/products/products/';
const adds = '/commerce/api/cart/add-items';
const searchFailed = 'Ops! Houve um erro ao buscar um produto.';

test('a search from the home tab shows products store by store, and one tap fills a cart', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await search(page, 'café');
  const tile = tileIn(page, 'Borcelo Centro', 'Café torrado');
  await expect(tile).toContainText(/R\$ 18,90\s*R\$ 16,90\s*unidade/);
  await expect(store(page, 'Borcelo Centro')).toContainText(
    /Aberto\s*Delivery até 12Km\s*Retirada\s*• 2.8 Km de você/,
  );
  await expect(page.locator('search-product-list article').last()).toContainText(/Borcelo Noturno\s*Fechado/);
  // These stores show no add button at all, rather than a disabled one.
  for (const name of ['Borcelo Noturno', 'Clube Borcelo'])
    await expect(addButton(store(page, name))).toHaveCount(0);
  // Comparing the whole list proves two things at once: the search cost one request, and its query
  // carried nothing besides the city and the text.
  expect(servers.receivedAt('GET', searches).map(({ query }) => query)).toEqual([
    { city: '1', search: 'café' },
  ]);

  // The delay keeps the add under way while the second click of the double click lands. One item
  // with quantity 1 in the cart means that this click added nothing, and 16.9 is the offer, not
  // the 18,90 shown before it.
  servers.answerNext({ path: adds, delay: 300 });
  // This request fails, yet the cart page opens: the way to the cart must not depend on it.
  servers.answerNext({ path: '/search/1/events', status: 500 });
  await addButton(tile).dblclick();
  await expect(page).toHaveURL('/tabs/market/cart-detail/101?originPage=searchPage');
  expect(servers.world.cart('marina', 101).items).toMatchObject([{ quantity: 1, price: 16.9 }]);
  await expect.poll(() => servers.receivedAt('POST', '/search/1/events')).toHaveLength(1);
});

// A row names its customer only where that matters, as for the company's tax; the others fall back
// to the default. The quantity is what a single tap has to put in the cart.
for (const { what, who = 'marina', name, market, text, quantity, price } of [
  {
    what: 'a wholesale minimum',
    name: 'Galpori São Luís',
    market: 106,
    text: 'Farinha de trigo',
    quantity: 6,
    price: 5.29,
  },
  {
    what: 'a minimum that the cart demands',
    name: 'Borcelo Centro',
    market: 101,
    text: 'Sal refinado',
    quantity: 2,
    price: 2.29,
  },
  {
    what: "a store that sells another's products",
    name: 'Borcelo Praia',
    market: 103,
    text: 'Arroz branco',
    quantity: 1,
    price: 27.9,
  },
  {
    what: 'an offer that no longer holds',
    name: 'Borcelo Centro',
    market: 101,
    text: 'Farofa temperada',
    quantity: 1,
    price: 6.9,
  },
  {
    what: "a company's tax",
    who: 'otavio',
    name: 'Galpori São Luís',
    market: 106,
    text: 'Azeite extravirgem',
    quantity: 1,
    price: 45.9,
  },
]) {
  test(`an add respects ${what}`, async ({ page, servers }) => {
    await signIn(page, servers, who);
    await page.goto(addressOf(text));
    const tile = tileIn(page, name, text);
    await expect(tile.locator('.v-price')).toHaveText(reais(price));
    await addButton(tile).click();
    await expect(page).toHaveURL(new RegExp(`cart-detail/${market}`));
    // Rounded to cents, because a floating point product can be slightly off: 6 at 5.29 make
    // 31.74, and 2 at 2.29 make 4.58. The cart is read without retrying, so the wait for the
    // address has to come first.
    const total_price = Number((quantity * price).toFixed(2));
    expect(servers.world.cart(who, market).items).toMatchObject([{ quantity, total_price }]);
  });
}

test('services are asked for first, and a refused add leaves the customer with his results', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto(addressOf('Espumante'));
  const add = addButton(tileIn(page, 'Borcelo Centro', 'Espumante'));
  const services = page.locator('orvo-product-additional-modal');
  await add.click();
  await button(services, 'Voltar').click();
  await expect(add).toHaveText('Adicionar');
  // Leaving the services with 'Voltar' cancels the add before any request goes out.
  expect(servers.receivedAt('POST', adds)).toEqual([]);

  servers.answerNext({ path: adds, status: 500 });
  await add.click();
  await button(services, 'Continuar sem o adicional').click();
  await expect(page.getByText('Ops! Erro ao adicionar produto no carrinho')).toBeVisible();
  await expect(add).toHaveText('Adicionar');

  // The prepared failure was used up by the tap before. The single item proves that the refused
  // add left nothing in the cart, and the ticked service accounts for the 6.5.
  await add.click();
  await services.getByRole('checkbox').click();
  await button(services, 'Continuar').click();
  await expect(page).toHaveURL(/cart-detail\/101/);
  expect(servers.world.cart('marina', 101)).toMatchObject({
    total_additionals: 6.5,
    items: [{ quantity: 1 }],
  });
});

test('nothing is added for a visitor or without a verified phone', async ({ page, servers }) => {
  // Locators are looked up anew at each use, so this one can be built before the page is opened
  // and serves both visits.
  const add = addButton(tileIn(page, 'Borcelo Centro', 'Café torrado'));
  await page.goto(addressOf('café'));
  await add.click();
  // The address in next still holds the search, so the sign-in can lead back to the same results.
  await expect(page).toHaveURL(/\/auth\?next=.*menuSearch/);

  await signIn(page, servers, 'caio');
  await page.goto(addressOf('café'));
  await add.click();
  await expect(page.locator('vendaro-phone-validation-confirm-code-modal')).toBeVisible();
  expect(servers.receivedAt('POST', adds)).toEqual([]);
});

test('a failed search never looks like an empty one, and keeps what was found before', async ({
  page,
  servers,
}) => {
  servers.answerNext({ path: searches, status: 500 });
  await page.goto(addressOf('café'));
  await expect(page.getByText(searchFailed)).toBeVisible();
  await button(page, 'Tentar novamente').click();
  const coffee = tileIn(page, 'Borcelo Centro', 'Café torrado');
  await expect(coffee).toBeVisible();
  await expect(page.getByText(searchFailed)).toBeHidden();

  // This failure meets a page that already has results: the message appears and the coffee stays.
  // The last search shows the third case, an answer without products, which has words of its own.
  servers.answerNext({ path: searches, status: 500 });
  await search(page, 'arroz');
  await expect(page.getByText(searchFailed)).toBeVisible();
  await expect(coffee).toBeVisible();

  await search(page, 'guindaste');
  await expect(page.getByText('Nenhum produto encontrado.')).toBeVisible();
});

test('the bar says what the results are for, on whichever way the customer comes back', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await search(page, 'arroz');
  const bar = page.locator('vendaro-search').getByRole('searchbox');
  await expect(bar).toHaveValue('arroz');
  await search(page, 'leite');
  const milk = tileIn(page, 'Borcelo Centro', 'Leite integral');
  await button(milk, /^Ver /).click();
  await expect(page).toHaveURL(/product-expand-detail/);
  await page.goBack();
  await expect(milk).toBeVisible();
  await expect(bar).toHaveValue('leite');

  // The bar follows the tab: empty on the stores, and 'leite' again on the products, whose results
  // are still there.
  await tab(page, 'Estabelecimentos').click();
  await expect(bar).toHaveValue('');
  await tab(page, 'Produtos').click();
  await expect(milk).toBeVisible();
  await expect(bar).toHaveValue('leite');
});

test('a slow answer does not replace that to a newer search', async ({ page, servers }) => {
  await page.goto('/tabs/market');
  // Text that was typed but not submitted is no search, so it must not turn up in the bar of the
  // products.
  await page.getByRole('searchbox').fill('never searched');
  await tab(page, 'Produtos').click();
  await expect(store(page, 'Borcelo Centro')).toBeVisible();
  await expect(page.getByRole('searchbox')).toHaveValue('');

  // The answer for 'café' is held back for 1500 ms, and 'Buscando' proves that its request is
  // under way before 'arroz' is searched.
  servers.answerNext({ path: searches, delay: 1500 });
  await search(page, 'café');
  await expect(page.getByText('Buscando')).toBeVisible();
  await search(page, 'arroz');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(store(page, 'Borcelo Centro').locator('vendaro-product-list-item').first()).toContainText(
    'Arroz',
  );
});

test('a search finds its place again once the phone has a network', async ({ page }) => {
  // Aborted requests fail without any status, as they do without a network, unlike the prepared
  // 500.
  await page.route('**/commerce/**', (route) => route.abort());
  await page.goto('/');
  await search(page, 'café');
  // The home tab has a search of its own, and says the same of its store.
  const results = page.locator('vendaro-search');
  await expect(button(results, 'Tentar novamente')).toBeVisible();
  await page.unroute('**/commerce/**');
  // The text is still in the bar, so Enter alone repeats the search.
  await results.getByRole('searchbox').press('Enter');
  await expect(tileIn(page, 'Borcelo Centro', 'Café torrado')).toBeVisible();
});

test("results lead to a product's page, a store's facts and its front", async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto(addressOf('café'));
  await button(page, 'Informações da loja Borcelo Centro').click();
  const facts = page.locator('orvo-market-detail-modal');
  await button(facts, 'Fechar').click();

  await button(tileIn(page, 'Borcelo Centro', 'Café torrado'), /^Ver /).click();
  await expect(page).toHaveURL(
    '/tabs/market/product/product-expand-detail;marketId=101?result_all_search=true',
  );
  await page.goBack();

  await button(store(page, 'Galpori São Luís'), 'Entrar').click();
  await expect(page).toHaveURL('/tabs/market/market-detail/106');
  expect(servers.receivedAt('GET', '/commerce/voderozoze/product/')).toHaveLength(1);
  // One search in all: coming back from the product's page takes up the earlier results without
  // asking the server again.
  expect(servers.receivedAt('GET', searches)).toHaveLength(1);
});

/**
 * Opening this address runs the search without the bar. The text is encoded since it stands inside
 * a query: 'café' becomes 'caf%C3%A9'.
 */
function addressOf(text: string): string {
  return `/tabs/market?searchType=menuSearch&searchString=${encodeURIComponent(text)}`;
}

async function search(page: Page, text: string): Promise<void> {
  // Pages left behind can stay in the DOM with their own bars, so the visible one is taken.
  // Filling it starts nothing; Enter does.
  const bar = page.locator('input[type=search]:visible');
  await bar.fill(text);
  await bar.press('Enter');
}

function store(page: Page, name: string): Locator {
  // Matching the heading alone keeps a store from being found by a name that appears elsewhere in
  // its article.
  return page.locator('search-product-list article').filter({ has: page.locator('h2', { hasText: name }) });
}

function tileIn(page: Page, storeName: string, product: string): Locator {
  // Several products can contain the text, and an action on more than one match would fail, so the
  // first is taken.
  return store(page, storeName).locator('vendaro-product-list-item', { hasText: product }).first();
}

function addButton(within: Locator): Locator {
  // Both labels count, so the button is still found while it reads 'Adicionando', and a test can
  // wait for 'Adicionar' to return.
  return within.locator('button', { hasText: /Adicionar|Adicionando/ });
}
