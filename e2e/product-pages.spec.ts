import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { storeOnPhone } from './phone-storage.ts';
import { button, buttonWith, reais } from './screen.ts';
import { add, dock, findProduct, tap, tapCard } from './shop.ts';
import { signIn } from './sign-in.ts';

const adds = '/commerce/api/cart/add-items';
const updates = '/commerce/api/cart/*';
const details = '/commerce/api/products/product-detail/*';
const limits = '/commerce/online-campaigns/product-limits/';
const events = '/search/1/events';

interface Purchase {
  item: number;
  typed?: number;
  says?: string;
  total: string;
  /** What the cart charges, where the page's total leaves out a discount or a tax that it names. */
  charged?: string;
}

const purchases: [kind: string, who: string, store: number, Purchase[]][] = [
  [
    'a percentage from 3 units on',
    'marina',
    101,
    [
      { item: 11, typed: 2, says: 'Falta 1 unidade para ganhar 10% de desconto', total: '8,58' },
      { item: 11, typed: 3, says: 'Você ganhou: 10% de desconto', total: '12,87', charged: '11,58' },
    ],
  ],
  [
    'a percentage from 50 reais on',
    'marina',
    101,
    [
      { item: 87, typed: 4, says: 'Faltam R$ 0,04 para ganhar', total: '49,96' },
      { item: 87, typed: 5, says: 'Parabéns!', total: '62,45', charged: '56,20' },
    ],
  ],
  [
    'a gift for an amount',
    'marina',
    101,
    [
      { item: 94, typed: 2, says: 'Faltam R$ 2,20 para ganhar 1 produto grátis', total: '27,80' },
      { item: 94, typed: 3, says: 'para ganhar 2 produtos grátis', total: '41,70' },
    ],
  ],
  [
    "free units, up to the customer's limit",
    'marina',
    101,
    [
      { item: 9, typed: 2, says: 'Falta 1 unidade para ganhar 1 produto grátis', total: '5,18' },
      { item: 9, typed: 3, says: 'Desconto ativo R$ 2,59', total: '5,18' },
      { item: 9, typed: 21, says: 'Você ganhou: 5 produtos grátis', total: '41,44' },
    ],
  ],
  [
    'a progressive discount',
    'marina',
    101,
    [
      { item: 12, typed: 2, says: '3 und(s) R$ 4,17 cada', total: '8,78' },
      { item: 12, typed: 6, says: 'Desconto R$ 2,64', total: '23,70' },
    ],
  ],
  [
    "a customer's own price",
    'marina',
    101,
    [
      { item: 16, typed: 2, says: 'Falta 1 unid. para ganhar o desconto', total: '9,58' },
      { item: 16, typed: 3, says: 'Você atingiu o novo valor', total: '12,93' },
      { item: 16, typed: 12, total: '52,68' },
    ],
  ],
  [
    "a customer's own price by weight",
    'marina',
    101,
    [
      { item: 66, says: 'Faltam 2 Porções para ganhar o desconto', total: '4,99' },
      { item: 66, typed: 3, says: '3 porções', total: '13,47' },
    ],
  ],
  [
    'take more, pay less',
    'marina',
    101,
    [
      { item: 17, typed: 2, says: 'Falta 1 unid.', total: '17,80' },
      { item: 17, typed: 3, says: 'Desconto ativo R$ 7,90', total: '18,80' },
      { item: 18, typed: 2, total: '11,23' },
    ],
  ],
  [
    'weight, multiples and minimums',
    'marina',
    101,
    [
      { item: 57, typed: 3, total: '10,47' },
      { item: 13, says: '6 unidades', total: '11,94' },
      { item: 92, typed: 1, says: '3 unidades', total: '34,47' },
    ],
  ],
  [
    'taxes',
    'otavio',
    106,
    [
      { item: 32, typed: 3, total: '44,22' },
      { item: 45, typed: 2, says: 'Valor ST + R$ 2,12', total: '16,98', charged: '19,10' },
      { item: 46, typed: 3, says: 'Valor ST + R$ 1,23', total: '6,58', charged: '7,81' },
    ],
  ],
  [
    "a wholesale store's prices",
    'otavio',
    106,
    [
      { item: 36, typed: 5, says: 'Falta 1 unidade para atingir o novo valor R$ 8,19', total: '44,95' },
      { item: 36, typed: 6, says: 'Parabéns!', total: '49,14' },
      { item: 98, typed: 2, total: '10,38' },
      { item: 31, typed: 6, total: '43,74' },
    ],
  ],
  [
    'packages of a distributor',
    'otavio',
    108,
    [
      { item: 38, typed: 2, says: 'Parabéns!', total: '45,36' },
      { item: 32, says: 'Valor ICMS + R$ 2,25', total: '12,49', charged: '14,74' },
    ],
  ],
];

for (const [kind, who, store, steps] of purchases) {
  test(`the cart holds what the page promised: ${kind}`, async ({ page, servers }) => {
    await enter(page, servers, who, store);
    for (const step of steps) {
      await findProduct(page, servers, step.item);
      await buy(page, servers, step, who, store);
    }
  });
}

test('a loyalty price holds between its minimum and its maximum, whatever the detail says', async ({
  page,
  servers,
}) => {
  await enter(page, servers);
  await button(page, 'Cliente Vendaro').first().click();
  for (const step of [
    { item: 72, total: '17,45' },
    { item: 72, typed: 2, total: '29,90' },
    { item: 19, typed: 7, total: '108,30' },
  ]) {
    const detail = page.waitForResponse(/product-detail/);
    await tapCard(page, servers, step.item);
    await detail;
    await expect(page.locator('app-product-price .v-price')).toHaveText(
      step.item === 72 ? 'R$ 14,95' : 'R$ 14,90',
    );
    await buy(page, servers, step);
    await expect(page).toHaveURL(/product-category-list/);
  }
});

test('a service and a model go with their product, and a way back from the services adds nothing', async ({
  page,
  servers,
}) => {
  await enter(page, servers);
  await findProduct(page, servers, 56);
  await tap(page, 'Adicionar');
  await button(page.locator('orvo-product-additional-modal'), 'Voltar').click();
  await tap(page, 'Adicionar');
  await page.getByRole('checkbox', { name: 'Embalagem para presente' }).click();
  await button(page, 'Continuar').click();
  await expect(dock(page)).toHaveCount(0);
  for (const model of ['Rosa', 'Verde']) {
    await findProduct(page, servers, 113);
    await buttonWith(page, model).click();
    await add(page);
  }
  expect(servers.world.cart('marina', 101).items).toMatchObject([
    { quantity: 1, additionals: [{ price: 6.5 }] },
    { quantity: 1, reference: { reference_description: 'Rosa' } },
    { quantity: 1, reference: { reference_description: 'Verde' } },
  ]);
});

test("the store's last units lead to the distribution centre, whose box sends what it shows", async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 5, quantity: 4 });
  await enter(page, servers);
  await findProduct(page, servers, 5);
  await expect(dock(page)).toContainText('4 unidades');
  await tap(page, 'Aumentar');
  await expect(page.getByText('Ops! Você atingiu o estoque máximo desta loja.')).toBeVisible();
  const box = page.getByRole('region', { name: 'Centro de distribuição' });
  await expect(box).toContainText('Compre mais produtos direto do Galpori CD São Luís.');
  await button(box, 'Aumentar').click();
  await add(page);
  expect(linesOf(servers).map(({ product, quantity }) => [product.id, quantity])).toEqual([
    [101005, 5],
    [301005, 2],
  ]);
  expect(servers.receivedAt('PATCH', updates).map(({ body }) => body)).toEqual([
    { id: linesOf(servers)[0].id, quantity: 5, validation: null },
  ]);
});

test('a product of the same campaign has its own line', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 28, quantity: 3 });
  servers.world.putInCart('marina', { market: 101, item: 116, quantity: 2 });
  const results = [101028, 101116].map((id) => servers.world.product(id));
  servers.answerNext({ path: '/commerce/market/101/product/', status: 200, body: { results } });
  await enter(page, servers);
  await findProduct(page, servers, 28);
  await expect(page.getByText('Campanha Nº C11')).toBeVisible();
  await buttonWith(page.locator('app-same-campaign'), 'Lenço umedecido').click();
  await expect(dock(page)).toContainText('2 unidades');
  await type(page, 5);
  await add(page);
  expect(linesOf(servers).map(({ quantity }) => quantity)).toEqual([3, 5]);
});

test("a model that a campaign's line can't carry leaves the page on that line", async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 108, quantity: 2 });
  await enter(page, servers);
  await findProduct(page, servers, 108);
  await buttonWith(page, 'Rosa').click();
  await buy(page, servers, { item: 108, typed: 3, total: '4,98' });
});

test('an add before the cart is known takes no units from its line', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 4 });
  const carts = await holdRequests(page, '**/api/cart/market/**');
  await enter(page, servers);
  await findProduct(page, servers, 1);
  await tap(page, 'Adicionar');
  await expect(dock(page)).toContainText('Adicionando...');
  carts.release();
  await expect(dock(page)).toHaveCount(0);
  expect(linesOf(servers).map(({ quantity }) => quantity)).toEqual([5]);
});

test('no failure of detail, limits or statistics stops an add; a refused one stays, two taps send one', async ({
  page,
  servers,
}) => {
  for (const path of [details, limits, events]) servers.answerNext({ path, status: 500, times: 9 });
  await enter(page, servers);
  await findProduct(page, servers, 1);
  servers.answerNext({ path: adds, status: 400, body: { detail: 'Produto sem estoque' } });
  await tap(page, 'Adicionar');
  await expect(page.locator('ion-toast')).toBeVisible();
  servers.answerNext({ path: adds, delay: 800 });
  await button(dock(page), 'Adicionar').dblclick();
  await expect(dock(page)).toHaveCount(0);

  await findProduct(page, servers, 11);
  await add(page);
  expect(linesOf(servers).map(({ quantity }) => quantity)).toEqual([1, 1]);
  expect(servers.receivedAt('POST', adds).at(-1)?.body).toMatchObject({
    products: [{ is_campaign: true, bonus_limit_per_campaign: 0 }],
  });
});

test('who goes back during a slow add is taken no further', async ({ page, servers }) => {
  await enter(page, servers);
  await findProduct(page, servers, 1);
  servers.answerNext({ path: adds, delay: 1500 });
  await tap(page, 'Adicionar');
  await button(page.locator('app-product-frame'), 'Voltar').click();
  await expect(page.locator('app-product-list-seach .v-cartbar')).toContainText('27,90');
  await expect(page).toHaveURL(/product-list-search/);
});

test('a wholesale minimum and an order limit are told', async ({ page, servers }) => {
  await enter(page, servers);
  await findProduct(page, servers, 8);
  await tap(page, 'Diminuir');
  await tap(page, 'Adicionar');
  await expect(
    page.getByText('A quantidade mínima para compra deste produto é de 6 unidade(s)'),
  ).toBeVisible();
  await page.goBack();
  await findProduct(page, servers, 15);
  await type(page, 11);
  await expect(page.getByText('Ops! Você atingiu a quantidade máxima permitida por pedido.')).toBeVisible();
  await expect(dock(page)).toContainText('10 unidades');
  expect(linesOf(servers)).toEqual([]);
});

test('an unverified phone is asked for its code first', async ({ page, servers }) => {
  await enter(page, servers, 'caio');
  await findProduct(page, servers, 1);
  await tap(page, 'Adicionar');
  await expect(button(page, 'Validar Código')).toBeVisible();
  expect(servers.receivedAt('POST', adds)).toEqual([]);
});

test("the end of a customer's discount is told by itself, also in a wide window, and takes no tap", async ({
  page,
  servers,
}) => {
  await page.setViewportSize({ width: 1280, height: 720 });
  await enter(page, servers);
  await findProduct(page, servers, 16);
  await type(page, 10);
  const word = page.getByText('Você atingiu o limite de desconto desse produto.');
  await expect(word).toBeInViewport({ ratio: 0.99 });

  await add(page);
  await expect(word).toHaveCount(0);
  expect(linesOf(servers)).toMatchObject([{ quantity: 10 }]);
});

test('in large letters a long bar shows its total and its button first', async ({ page, servers }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await enter(page, servers);
  await findProduct(page, servers, 12);
  await page.addStyleTag({ content: 'html { font-size: 200% !important }' });
  await expect(buttonWith(dock(page), 'Adicionar')).toBeInViewport({ ratio: 0.99 });
  await expect(dock(page).locator('.v-total')).toBeInViewport({ ratio: 0.99 });

  const title = dock(page).getByText('Desconto progressivo');
  await title.scrollIntoViewIfNeeded();
  await expect(title).toBeInViewport({ ratio: 0.99 });
});

test("a seller's price is shown and charged", async ({ page, servers }) => {
  await enter(page, servers, 'julia', 102);
  await findProduct(page, servers, 20);
  await page.locator('app-product-price').click();
  await page.getByRole('textbox', { name: 'Valor atual' }).fill('60,00');
  await button(page.getByRole('dialog').or(page.locator('app-sheet')), 'Alterar valor').click();
  await buy(page, servers, { item: 20, typed: 2, total: '120,00' }, 'julia', 102);
});

test('a cashback store only shows its products, and a reload leads out of the page', async ({
  page,
  servers,
}) => {
  await enter(page, servers, 'marina', 105);
  await findProduct(page, servers, 28);
  await expect(dock(page)).toHaveCount(0);
  await page.reload();
  await expect(page).toHaveURL(/tabs\/menu|market-detail\/105/);
});

async function enter(page: Page, servers: Servers, who = 'marina', store = 101): Promise<void> {
  await signIn(page, servers, who);
  if ([106, 108].includes(store)) {
    // A customer who chooses such a store from the list has its campaign prices on the phone.
    const prices = await page.request.get('/commerce/voderozoze/product/?id_filial=106');
    await storeOnPhone(page, { campaignProducts: await prices.json() });
  }
  await page.goto(`/tabs/market/market-detail/${store}`);
  await expect(page.locator('product-list-item').first()).toBeVisible();
}

async function buy(page: Page, servers: Servers, step: Purchase, who = 'marina', store = 101): Promise<void> {
  if (step.typed) await type(page, step.typed);
  await expect(dock(page).locator('.v-total')).toContainText(`R$ ${step.total}`);
  if (step.says) await expect(dock(page)).toContainText(step.says, { useInnerText: true });
  await add(page);
  const { sku } = servers.world.item(step.item);
  const charged = linesOf(servers, who, store)
    .filter((line) => line.sku === sku)
    .map((line) => reais(line.total_price - line.total_discount));
  expect(charged).toEqual([`R$ ${step.charged ?? step.total}`]);
}

async function type(page: Page, quantity: number): Promise<void> {
  await buttonWith(dock(page), 'Quantidade').click();
  await page.getByRole('textbox', { name: 'Quantidade' }).fill(String(quantity));
  await button(page, 'Confirmar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
}

function linesOf({ world }: Servers, who = 'marina', store = 101) {
  return world.cartsOf(who, store).flatMap(({ items }) => items);
}
