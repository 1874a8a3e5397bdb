import { answerInvoice, confirmFor, nextButton, reviewWithPix, step } from './buy.ts';
import { expect, test } from './fixture.ts';
import { amountIn, button, buttonWith, field } from './screen.ts';
import { lagoaAzul, ordersFromNow } from './sell.ts';
import {
  addProduct,
  answerQuestions,
  awayAndBack,
  beginAnew,
  type Buyer,
  expectCart,
  front,
  openCart,
  openProduct,
  ownWays,
  passWarning,
  reload,
  title,
  type Visit,
  type Way,
  ways,
} from './visits.ts';

test.use({ geolocation: { latitude: -2.5307, longitude: -44.3028 }, permissions: ['geolocation'] });
// Each test is a long road.
test.slow();

/** The ways into a store. One test takes all of a group that its customer can take. */
const roads: [name: string, ways: Way[]][] = [
  ['the lists of stores', ['list', 'favourite', 'category', 'favourites']],
  ['its address, a search and the map', ['address', 'search', 'tile', 'map']],
  ['a former order', ['order', 'repurchase', 'savedOrder']],
  ['a message', ['storeMessage', 'productMessage']],
];
/** Left out where a store asks nothing and keeps nothing: there one way of each group is enough. */
const alike = (Object.keys(ways) as Way[]).filter(
  (way) => !['list', 'search', 'repurchase', 'storeMessage'].includes(way),
);
/** Ways that lead to the listed stores only, and to no distribution centre. */
const notToCentres: Way[] = ['list', 'favourite', 'category', 'favourites', 'search', 'tile', 'map'];

const rows: (Buyer & { never?: Way[] })[] = [
  { who: 'marina', store: 101, price: '27,90' },
  { who: 'otavio', store: 106, price: '29,38' },
  { who: 'marina', store: 108, price: '24,90' },
  // An order that was saved under a name doesn't say for which customer it was.
  { who: 'renata', store: 109, price: '32,92', soldTo: lagoaAzul, never: ['savedOrder'] },
  // Renata and Davi buy for customers and companies elsewhere, but here for themselves.
  { who: 'renata', store: 101, price: '27,90', never: alike },
  { who: 'davi', store: 109, price: '27,90', never: alike },
  { who: 'davi', store: 301, price: '27,90', never: notToCentres },
  // Both ways open the ordinary page of a product, which offers no delivery by its seller.
  { who: 'marina', store: 110, price: '129,90', never: ['tile', 'productMessage'] },
  // At a centre Renata must have a customer, whom neither a message nor an address names.
  {
    who: 'renata',
    store: 301,
    price: '32,92',
    soldTo: lagoaAzul,
    never: [...notToCentres, 'address', 'savedOrder', 'storeMessage', 'productMessage'],
  },
];

for (const { never = [], ...buyer } of rows) {
  for (const [name, all] of roads) {
    const taken = all.filter((way) => !never.includes(way));
    if (taken.length === 0) continue;
    test(`${buyer.who} pays ${buyer.price} in ${buyer.store}, by ${name}`, async ({ page, servers }) => {
      const visit = { ...buyer, page, servers };
      for (const way of taken) {
        await test.step(way, async () => {
          await beginAnew(visit);
          await ways[way](visit);
          await answerQuestions(visit, way);
          if (way !== 'tile' && way !== 'productMessage') await openProduct(visit, way);
          await addProduct(visit, way);
          await openCart(visit);
        });
      }
    });
  }
}

interface Purchase extends Buyer {
  enter: keyof typeof ways | keyof typeof ownWays;
  /** Another kind of store, into which messages lead in the middle of the purchase. */
  other: number;
  /** From the checkout's first step to the order. */
  pay: (visit: Visit, total: string, interrupt: () => Promise<void>) => Promise<void>;
  total: string;
}

const purchases: Purchase[] = [
  { who: 'marina', store: 101, price: '27,90', enter: 'list', other: 106, pay: asCustomer, total: '39,70' },
  { who: 'otavio', store: 106, price: '29,38', enter: 'list', other: 101, pay: asCustomer, total: '42,28' },
  { who: 'marina', store: 108, price: '24,90', enter: 'list', other: 106, pay: asCustomer, total: '54,80' },
  { who: 'davi', store: 109, price: '27,90', enter: 'list', other: 106, pay: asCustomer, total: '57,80' },
  { who: 'davi', store: 301, price: '27,90', enter: 'order', other: 101, pay: atCentre, total: '27,90' },
  {
    who: 'renata',
    store: 109,
    price: '32,92',
    soldTo: lagoaAzul,
    enter: 'list',
    other: 101,
    pay: asSeller,
    total: '32,92',
  },
  {
    who: 'renata',
    store: 301,
    price: '32,92',
    soldTo: lagoaAzul,
    enter: 'greeting',
    other: 101,
    pay: atCentre,
    total: '32,92',
  },
  {
    who: 'julia',
    store: 112,
    price: '27,90',
    enter: 'partnerArea',
    other: 106,
    pay: asPartner,
    total: '40,80',
  },
  {
    who: 'marina',
    store: 110,
    price: '129,90',
    enter: 'repurchase',
    other: 101,
    pay: forPackage,
    total: '284,70',
  },
];

for (const { enter, other, pay, total, ...buyer } of purchases) {
  test(`${buyer.who} buys in ${buyer.store} for ${total}, whatever messages open in between`, async ({
    page,
    servers,
  }) => {
    const visit = { ...buyer, page, servers };
    const interrupt = () => awayAndBack(visit, other);
    await beginAnew(visit);
    await { ...ways, ...ownWays }[enter](visit);
    if (enter === 'list') await answerQuestions(visit, enter);

    await test.step('the front', async () => {
      await expect(front(page).locator('product-list-item').first()).toBeVisible();
      await interrupt();
      await openProduct(visit);
    });
    await test.step("the product's page", async () => {
      await expect(page.locator('app-product-frame')).toBeVisible();
      await interrupt();
      await addProduct(visit);
    });
    await test.step('the cart', async () => {
      await openCart(visit);
      await interrupt();
      await expectCart(visit);
      // The app remembers only while it runs that a partner sells here.
      if (enter !== 'partnerArea') await reload(page);
      await expectCart(visit);
      await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
    });
    await test.step('the checkout', () => pay(visit, total, interrupt));
  });
}

async function asCustomer(visit: Visit, total: string, interrupt: () => Promise<void>): Promise<void> {
  const { page, servers, store } = visit;
  await passWarning(page);
  await expect(step(page, 'delivery')).toBeVisible();
  await interrupt();
  await reviewWithPix(page);
  if (servers.world.store(store).is_nf_request) await answerInvoice(page, 'Não');
  await confirmFor(page, servers, total);
  await button(page.locator('ion-modal'), 'Fechar').click();
  await button(page, 'Voltar para a loja').click();
  await expect(title(visit)).toBeVisible();
}

/** A salesperson sends a link by which her customer pays. */
async function asSeller({ page, servers }: Visit, total: string, interrupt: () => Promise<void>) {
  const orders = ordersFromNow(servers);
  await passWarning(page);
  await button(page, 'Link de pagamento').click();
  await button(page.locator('app-sheet'), 'Avançar').click();
  await expect(step(page, 'delivery')).toBeVisible();
  await interrupt();
  await nextButton(page, 'delivery').click();
  await page.getByRole('radio', { name: 'Não' }).click();
  await expect(page.locator('app-total-dock .v-total:visible')).toContainText(total);
  await button(page, 'Confirmar venda').click();
  await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([amountIn(total)]);
}

async function asPartner({ page, servers }: Visit, total: string, interrupt: () => Promise<void>) {
  await passWarning(page);
  await button(page, 'Link de pagamento').click();
  await button(page.locator('app-sheet'), 'Avançar').click();
  await interrupt();
  await field(page, 'Contato').fill('98912345678');
  await nextButton(page, 'delivery').click();
  await confirmFor(page, servers, total);
}

/** Distribution centres have a checkout of their own for companies and salespeople. */
async function atCentre({ page, servers }: Visit, total: string, interrupt: () => Promise<void>) {
  const orders = ordersFromNow(servers);
  const next = (name: string) => button(page.locator('app-total-dock'), name);
  await expect(next('Avançar')).toBeVisible();
  await interrupt();
  await next('Avançar').click();
  await button(page, 'Pagamento via Pix').click();
  await next('Continuar').click();
  await expect(page.locator('app-total-dock .v-total')).toContainText(total);
  await button(page, /^(Finalizar compra|Confirmar Venda)$/).click();
  await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([amountIn(total)]);
}

/** Pays two electronics of one seller, which make one package. */
async function forPackage({ page, servers }: Visit, total: string, interrupt: () => Promise<void>) {
  const orders = ordersFromNow(servers);
  const delivery = page.locator('app-checkout-dover-eletro');
  await expect(delivery.locator('app-product-item')).toHaveCount(2);
  await interrupt();
  await button(delivery, 'Ir para pagamento').click();
  await button(page, 'Selecione o método de pagamento').click();
  await buttonWith(page.locator('app-choose-payment'), 'Pagamento via pix').click();
  await button(page, 'Realizar pagamento').click();
  await expect(page.getByText(`Pague R$ ${total} via PIX`)).toBeVisible();
  expect(orders().map(({ payed_amount }) => payed_amount)).toEqual([amountIn(total)]);
}
