import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { answerInvoice, confirmButton, nextButton, openCheckout, reviewWithPix } from './buy.ts';
import { expect, test } from './fixture.ts';
import { button, openSale, ordersFromNow, phoneField, shownTotal } from './sell.ts';
import { signIn } from './sign-in.ts';
import { tapInto } from './wholesale.ts';

/** One way to the last tap before an order, with an item of its cart. */
interface Road {
  who: string;
  market: number;
  item: number;
  /** Answers the button that confirms. */
  walk: (page: Page, servers: Servers) => Promise<Locator>;
  fee?: (servers: Servers) => void;
  /** The total on the screen. */
  total?: (page: Page) => Promise<number>;
  document?: (servers: Servers) => string;
}

const customer = ({ world }: Servers) => world.customers[0].document;

const roads: Record<string, Road> = {
  "a customer's": {
    who: 'marina',
    market: 101,
    item: 20,
    async walk(page, servers) {
      await openCheckout(page, servers, 'marina', { items: [[20, 1]] });
      await reviewWithPix(page);
      await answerInvoice(page, 'Não');
      return confirmButton(page);
    },
  },
  "a partner's": {
    who: 'julia',
    market: 112,
    item: 20,
    async walk(page, servers) {
      await openCheckout(page, servers, 'julia', { market: 112, stored: { socinda: { c2c_enabled: true } } });
      await button(page, 'Vender').click();
      const sheet = page.locator('app-modal-handle-method-payment');
      await button(sheet, 'Link de pagamento').click();
      await button(sheet, 'Avançar').click();
      await expect(sheet).toHaveCount(0);
      await phoneField(page).fill('98912345678');
      await nextButton(page, 'delivery').click();
      return confirmButton(page);
    },
  },
  "a salesperson's in a store": {
    who: 'renata',
    market: 109,
    item: 1,
    document: customer,
    async walk(page, servers) {
      const sale = {
        checkout: 'checkout',
        market: 109,
        customer: 601,
        items: [[1, 4]] as [number, number][],
      };
      await openSale(page, servers, 'renata', sale);
      await button(page, 'Link de pagamento').click();
      await button(page.locator('app-sheet'), 'Avançar').click();
      await nextButton(page, 'delivery').click();
      await page.getByRole('radio', { name: 'Sim' }).click();
      return button(page, 'Confirmar venda');
    },
  },
  "a salesperson's at a centre": {
    who: 'renata',
    market: 301,
    item: 1,
    document: customer,
    async walk(page, servers) {
      const items: [number, number][] = [[1, 4]];
      const sale = { checkout: 'checkout-sales-force', market: 301, customer: 601, items };
      await openSale(page, servers, 'renata', sale);
      await tapInto(page, 'Avançar', 'Pagamento');
      await tapInto(page, 'Continuar', 'Revisão');
      return button(page, 'Confirmar Venda');
    },
  },
  "a company's at a centre": {
    who: 'davi',
    market: 301,
    item: 1,
    document: ({ world }) => world.customers.find(({ id }) => id === 606)!.document,
    async walk(page, servers) {
      const items: [number, number][] = [[1, 4]];
      const sale = { checkout: 'checkout-sales-force-customer', market: 301, customer: 606, items };
      await openSale(page, servers, 'davi', sale);
      await tapInto(page, 'Avançar', 'Pagamento');
      await button(page, 'Pagamento via Pix').click();
      await tapInto(page, 'Continuar', 'Revisão');
      return button(page, 'Finalizar compra');
    },
  },
  'an electronics package': {
    who: 'marina',
    market: 110,
    item: 136,
    async walk(page, servers) {
      const line = { market: 110, item: 136, from: 401, quantity: 1, deliveryType: 'delivery' as const };
      const { id } = servers.world.putInCart('marina', line);
      await signIn(page, servers, 'marina');
      await page.goto(`/tabs/market/checkout-dover-eletro/110/cart/${id}/`);
      await button(page, 'Ir para pagamento').click();
      await button(page, 'Selecione o método de pagamento').click();
      await page.locator('app-choose-payment').getByRole('button', { name: 'Pagamento via pix' }).click();
      await expect(page.locator('ion-modal')).toHaveCount(0);
      return button(page, 'Realizar pagamento');
    },
    fee: ({ world }) => void (world.electronicsFee += 5),
    total: async (page) => reaisOf(await page.locator('app-data-purchase .is-total dd').innerText()),
  },
};

const reaisOf = (text: string) => Number(text.replace(/\D/g, '')) / 100;

/** The new total of which a message speaks. */
const told = async (page: Page) =>
  reaisOf(
    await page
      .getByText(/^O total do pedido mudou para R\$ /)
      .last()
      .innerText(),
  );

/** What a review says that its total is made of. */
async function sumOfLines(page: Page): Promise<number> {
  const lines = page.locator('app-amounts dd, app-data-resume div:not(.is-total) dd');
  const cents = (await lines.allInnerTexts()).map((text) => Number(text.replace(/[^\d-]/g, '')));
  return cents.reduce((sum, amount) => sum + amount) / 100;
}

const changes: Record<string, (servers: Servers, road: Road) => void> = {
  'a fee': (servers, { market, fee }) => {
    if (fee) fee(servers);
    else servers.world.store(market).service_fee += 5;
  },
  'a price': ({ world }, { item }) => {
    world.item(item).price += 3;
    if (world.item(item).low_price) world.item(item).low_price! += 3;
  },
  'the cart': (servers, { who, market, item, document }) => {
    const from = market === 110 ? 401 : undefined;
    const more = { market, item, from, quantity: 2, document: document?.(servers) };
    servers.world.putInCart(who, more);
  },
};

for (const [whose, road] of Object.entries(roads)) {
  test(`${whose} order costs what the last screen said, whatever changed meanwhile`, async ({
    page,
    servers,
  }) => {
    test.slow(true, 'One change after the other');
    await page.clock.install();
    const confirm = await road.walk(page, servers);
    const orders = ordersFromNow(servers);
    const total = road.total ?? shownTotal;

    for (const [what, change] of Object.entries(changes)) {
      await test.step(`${what} has changed`, async () => {
        const before = await total(page);
        change(servers, road);
        await page.clock.fastForward(61_000);
        await confirm.click();
        await expect.poll(() => told(page)).not.toBe(before);
        await expect.poll(() => total(page)).toBe(await told(page));
        await expect(page.locator('ion-loading, ion-modal')).toHaveCount(0);
        expect(orders()).toEqual([]);
      });
    }

    const last = await total(page);
    await expect.poll(() => sumOfLines(page)).toBe(last);
    await confirm.click();
    await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([last]);
  });
}

test('a refusal reads the amounts again, and a fresh purchase costs no request more', async ({
  page,
  servers,
}) => {
  const confirm = await roads["a customer's"].walk(page, servers);
  const orders = ordersFromNow(servers);
  servers.world.item(20).price += 3;
  const before = servers.received.length;
  await confirm.click();
  await expect(page.getByText('O total do pedido mudou para R$ 69,70')).toBeVisible();
  await expect(page.getByText('Ocorreu um erro')).toBeHidden();
  expect(servers.received[before].path).toMatch(/\/checkout\/$/);

  await confirm.click();
  await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([69.7]);
});
