/*
 * Takes orders at a distribution centre through the whole checkout, first as a salesperson, then
 * as the customer himself. Carts are filled beforehand and failures are laid out just before the
 * tap that meets them. At the end the tests compare the total on the screen, the orders stored and
 * the bodies posted. toMatchObject wants an array of the same length, so a list with one entry
 * also proves that nothing was ordered twice.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { pageUnderLayer } from './buy.ts';
import { expect, test } from './fixture.ts';
import { button, closeSheetBy, field, uncovered } from './screen.ts';
import { knownCredit, openSale, ordersFromNow, recordPhone, shownTotal } from './sell.ts';
import { signIn } from './sign-in.ts';
import { front, ways } from './visits.ts';
import { chooseCustomer, openPicker, tapInto, withoutPopUps } from './wholesale.ts';

/** Each item and its quantity. Six of the second earn a campaign's discount. */
const items: [number, number][] = [
  [1, 4],
  [11, 6],
];
const title = (page: Page, name: string) => page.getByRole('heading', { name, level: 1, exact: true });

/**
 * Ends by waiting for a text of the checkout, so callers can go on at once with its first step.
 */
async function payFromFront(page: Page): Promise<void> {
  await front(page).locator('.v-cartbar').click();
  await button(page, 'Ir para pagamento').click();
  await expect(page.getByText('Receber do entregador')).toBeVisible();
}

test.describe('a salesperson at a centre', () => {
  // Holds the bodies of the posts so far in order, including those that were answered with a
  // failure.
  const posts = (servers: Servers) => servers.receivedAt('POST', '*/sales-force').map(({ body }) => body);
  const sell = (page: Page, servers: Servers, customer = 601) =>
    openSale(page, servers, 'renata', { checkout: 'checkout-sales-force', market: 301, customer, items });

  test('sells by bank slip at the total shown, once, and follows the order', async ({ page, servers }) => {
    test.slow(true, 'The whole road from the home tab');
    const { world } = servers;
    // The second customer, 602, is the one served. The first gets a cart at the same centre, which
    // must still be there at the end: selling one customer's cart leaves the other's alone.
    const [other, { document }] = world.customers;
    world.putInCart('renata', { market: 301, item: 2, quantity: 1, document: other.document });
    for (const [item, quantity] of items)
      world.putInCart('renata', { market: 301, item, quantity, document });
    // Taken before the sale, as orders() is to give just what is added from here on.
    const orders = ordersFromNow(servers);
    world.store(301).service_fee = 2.35;
    withoutPopUps(servers);
    await openPicker(page, servers);
    // The credit can't be read while the customer is chosen. The payment step has to show 2.000,00
    // all the same, so the checkout can't rest on this first reading.
    servers.answerNext({ path: '*/user_balance/', status: 500 });
    await chooseCustomer(page, 'Empório Lagoa Azul', 'Galpori CD São Luís');
    servers.answerNext({ path: '*/servicetax/', status: 500 });
    await payFromFront(page);
    await expect(page.getByText('Rua do Comércio, 602 - Centro, Teresina - PI')).toBeVisible();
    await tapInto(page, 'Avançar', 'Pagamento');

    await test.step('a term has to be tapped, and outlasts a look at Pix', async () => {
      await button(page, 'Boleto').click();
      await expect(page.getByRole('radio')).toHaveCount(3);
      await expect(page.locator('app-credit-bar')).toContainText('R$ 2.000,00');
      // None of the three terms is ticked beforehand, so Continuar stays disabled until one is
      // tapped.
      await expect(button(page, 'Continuar')).toBeDisabled();
      await page.getByRole('radio', { name: '28 dias' }).click();
      await button(page, 'Pagamento via Pix').click();
      await button(page, 'Boleto').click();
      await expect(page.getByRole('radio', { name: '28 dias' })).toBeChecked();
      await tapInto(page, 'Continuar', 'Revisão');
    });

    await test.step('nothing is sold before the service fee is known', async () => {
      // Reading the fee failed with the 500 laid out above. A total without it would be too low,
      // so the button stays disabled until the retry brings in the 2,35.
      await expect(button(page, 'Confirmar Venda')).toBeDisabled();
      await button(page, 'Tentar novamente').click();
      await expect(page.locator('app-amounts')).toContainText(/Descontos.*Taxa de serviçoR\$ 2,35/);
    });

    const total = await shownTotal(page);
    // Not awaited here: the watch has to run while the sale is made, and its result is read after
    // the tap.
    const underLayer = pageUnderLayer(page);
    await button(page, 'Confirmar Venda').dblclick();
    expect(await underLayer).toBe('thanks');
    const success = title(page, 'O pedido foi realizado com sucesso.');
    await expect(success).toBeVisible();
    await closeSheetBy(button(page, 'Fechar'));
    // Tapping again after the layer was closed must bring back the way to the order, not sell
    // again. With the double tap above, that makes three taps for the single order and the single
    // post checked below.
    await button(page, 'Confirmar Venda').click();
    await button(page, 'Acompanhar pedido').click();

    await expect(page).toHaveURL(`/tabs/orders/${orders()[0].id}`);
    await expect(success).toBeHidden();
    expect(orders()).toMatchObject([{ payed_amount: total }]);
    expect(posts(servers)).toMatchObject([{ customer: 602, payment_data: { installments: 32 } }]);
    expect(world.cartsOf('renata', 301, other.document)).toHaveLength(1);
    // The limit was 2.000,00, and the slip uses up the total. It is polled because the new credit
    // may come in after the page has changed, and compared loosely because amounts are subtracted
    // as floating point numbers.
    await expect.poll(() => knownCredit(page)).toBeCloseTo(2000 - total);
  });

  test('starts again after a sale that failed, and sells by link, which the line asks for twice', async ({
    page,
    servers,
  }) => {
    recordPhone(servers, 604, '5598900000604');
    const { orders } = await sell(page, servers, 604);
    await tapInto(page, 'Avançar', 'Pagamento');
    await button(page, 'Pagamento via Pix').click();
    // These ten digits are too few. Of the twelve typed next, 989000006991, the first eleven
    // count: the first post below carries 98900000699.
    await field(page, 'Contato').fill('9890000069');
    await expect(page.getByText('Número inválido.')).toBeVisible();
    await expect(button(page, 'Continuar')).toBeDisabled();
    await field(page, 'Contato').fill('989000006991');
    await tapInto(page, 'Continuar', 'Revisão');
    servers.answerNext({ path: '*/sales-force', status: 500 });
    await button(page, 'Confirmar Venda').click();
    await expect(page.getByText('Houve um problema ao tentar finalizar o pedido')).toBeVisible();

    // After the failure the checkout stands at its first step again, and the typed phone is gone.
    // No number is entered this time, so the later posts carry the recorded 5598900000604, without
    // its 55, as (98) 90000-0604.
    await tapInto(page, 'Avançar', 'Pagamento');
    await tapInto(page, 'Continuar', 'Revisão');
    const total = await shownTotal(page);
    // This sale reaches the server twice. Three posts in all, one failed and two from here, must
    // leave one order.
    servers.answerNext({ path: '*/sales-force', repeat: true });
    await button(page, 'Confirmar Venda').click();

    await expect(button(page, 'Acompanhar pedido')).toBeVisible();
    expect(orders()).toMatchObject([{ payed_amount: total }]);
    expect(posts(servers)).toMatchObject([
      { initial_phone: '98900000699' },
      { initial_phone: '(98) 90000-0604' },
      { initial_phone: '(98) 90000-0604' },
    ]);
  });
});

test.describe('a customer of the sales force', () => {
  const posts = (servers: Servers) => servers.receivedAt('POST', '*/checkout/').map(({ body }) => body);
  const buy = (page: Page, servers: Servers) =>
    openSale(page, servers, 'davi', {
      checkout: 'checkout-sales-force-customer',
      market: 301,
      customer: 606,
      items,
    });

  // Fills in the card's sheet, chooses two instalments and ends on the review. Nothing in here
  // opens the sheet: the caller has to do that first, by Continuar or by tapping the card.
  async function giveCode(page: Page, code: string): Promise<void> {
    const sheet = page.locator('installments-select-modal');
    await field(sheet, 'CVV').fill(code);
    await button(sheet, /^Em 2x/).click();
    await button(sheet, 'Avançar').click();
    await expect(title(page, 'Revisão')).toBeVisible();
  }

  test('pays with another card, and its own code, after the first was refused', async ({ page, servers }) => {
    const { cards } = servers.world.person('davi');
    // A copy of the first card with its own id and digits. It isn't the default, so it has to be
    // chosen by hand.
    cards.push({ ...cards[0], id: 62, token: 'second', card_number: '**** **** **** 7777', default: false });
    const { cart, orders } = await buy(page, servers);
    await tapInto(page, 'Avançar', 'Pagamento');
    await expect(button(page, /Cartão de Crédito.*\d{4}/)).toBeVisible();
    await button(page, 'Continuar').click();
    await giveCode(page, '000');
    await button(page, 'Finalizar compra').click();
    await expect(page.getByText('Pagamento não autorizado')).toBeVisible();

    await tapInto(page, 'Continuar', 'Pagamento');
    await button(page, 'Trocar').click();
    await button(page.locator('app-sheet'), /7777/).click();
    await button(page, /Cartão de Crédito.*7777/).click();
    // The 000 given for the first card must not be carried over to the second.
    await expect(field(page, 'CVV')).toHaveValue('');
    await giveCode(page, '123');
    const total = await shownTotal(page);
    expect(total).toBeLessThan(cart.total_price);
    await button(page, 'Finalizar compra').dblclick();

    await expect(title(page, 'Obrigado, Davi!')).toBeVisible();
    expect(orders()).toMatchObject([{ payed_amount: total }]);
    // One post for each try, with none added by the double tap. The payment's amount is the cart's
    // full price, while the order is stored at the lower total that the review showed.
    expect(posts(servers)).toMatchObject([
      { payments: [{ id: 61, cvv: '000' }] },
      { shipping_address: 61, payments: [{ id: 62, cvv: '123', installments: 2, amount: cart.total_price }] },
    ]);

    withoutPopUps(servers);
    await button(page, 'Voltar para a loja').click();
    await expect(front(page)).toBeVisible();
  });

  test('has less credit for the next order by bank slip, which waits for his address', async ({
    page,
    servers,
  }) => {
    // Each reading of the address takes 12 seconds, so the last tap may come before it is known.
    // The post must hold address 61 all the same, and the wait for the thanks is stretched to 20
    // seconds to leave room for the delay.
    servers.answerNext({ path: '/commerce/auth/me/shipping-address/', delay: 12_000, times: Infinity });
    await buy(page, servers);
    const before = await knownCredit(page);
    await tapInto(page, 'Avançar', 'Pagamento');
    await button(page, 'Boleto').click();
    // Unlike the salesperson, he finds a term ticked already.
    await expect(page.getByRole('radio', { name: '14 dias' })).toBeChecked();
    await tapInto(page, 'Continuar', 'Revisão');
    const total = await shownTotal(page);
    await button(page, 'Finalizar compra').click();

    await expect(title(page, 'Obrigado, Davi!')).toBeVisible({ timeout: 20_000 });
    expect(posts(servers)).toMatchObject([{ shipping_address: 61 }]);
    await expect.poll(() => knownCredit(page)).toBeCloseTo(before - total);
  });

  test('finds an order by bank slip again whose answer was lost', async ({ page, servers }) => {
    test.slow(true, 'The whole road from a former order');
    const orders = ordersFromNow(servers);
    withoutPopUps(servers);
    await signIn(page, servers, 'davi');
    await page.goto(`/tabs/orders/${servers.world.ordersOf('davi')[0].id}`);
    await button(page, 'Comprar novamente').click();
    await button(page, 'Manter o mesmo cliente do pedido').click();
    await expect(front(page)).toBeVisible();
    await uncovered(page);
    await payFromFront(page);
    await tapInto(page, 'Avançar', 'Pagamento');
    // Without the terms he can't go on: Continuar stays disabled until the retry has read them.
    servers.answerNext({ path: '*/deadlines/', status: 500 });
    await button(page, 'Boleto').click();
    await expect(button(page, 'Continuar')).toBeDisabled();
    await button(page, 'Tentar novamente').click();
    await expect(page.getByRole('radio', { name: '14 dias' })).toBeChecked();
    await tapInto(page, 'Continuar', 'Revisão');
    const total = await shownTotal(page);

    // The server takes the order, but its answer is lost. One post and one new order show that the
    // app found the order again instead of sending it a second time.
    servers.answerNext({ path: '*/checkout/', lose: true });
    await button(page, 'Finalizar compra').click();
    await button(page, 'Acompanhar Pedido').click();

    await expect(page).toHaveURL(/\/tabs\/orders\/\d+/);
    expect(posts(servers)).toMatchObject([{ payments: [{ installments: 31, payment_deadline: 501 }] }]);
    expect(orders()).toMatchObject([{ payed_amount: total }]);
  });

  test("doesn't enter as an ordinary customer while his company can't be read", async ({ page, servers }) => {
    const { external_sale_profile } = servers.world.person('davi').user;
    // Takes the company off his profile, so the app has to read it by its document. The three
    // failures below hit that request one after another.
    external_sale_profile!.customer = null;
    const company = external_sale_profile!.document;
    servers.world.putInCart('davi', { market: 301, item: 1, quantity: 4, document: company });
    const fail = (status = 500) => servers.answerNext({ path: `*/accounts/customers/${company}/`, status });
    withoutPopUps(servers);
    await signIn(page, servers, 'davi');

    fail(429);
    await ways.favourite({ page, servers, who: 'davi', store: 301 });
    await expect(page.getByText('Não foi possível abrir a loja')).toBeVisible();
    // A 404 has a message of its own: the company isn't registered. The 429 before it and the 500
    // after it say that it couldn't be read, and the last one is followed by a retry.
    fail(404);
    await ways.favourite({ page, servers, who: 'davi', store: 301 });
    await expect(page.getByText('Não encontramos o cadastro da sua empresa.')).toBeVisible();
    fail();
    await page.goto('/tabs/market/market-detail/301');
    await button(page, 'Tentar novamente').click();
    await payFromFront(page);
    // The four units put in the cart come to 4 x 27,90 = 111,60. They are found because the cart
    // was kept under the company's document, not as his own.
    expect(await shownTotal(page)).toBe(111.6);
  });

  test('is offered no voucher as his card, and gets the code of a Pix', async ({ page, servers }) => {
    const [card] = servers.world.person('davi').cards;
    // Turns his card into a voucher before the checkout reads it. Continuar then opens the list of
    // cards instead of accepting this one.
    Object.assign(card, { provider: 'vr', brand: 'Vr', is_vr: true });
    const { orders } = await buy(page, servers);
    await tapInto(page, 'Avançar', 'Pagamento');
    await button(page, 'Continuar').click();
    await expect(page.getByRole('heading', { name: 'Meus cartões' })).toBeVisible();
    await button(page, 'Fechar').click();
    await expect(button(page, 'Cartão de Crédito')).toBeVisible();

    await button(page, 'Pagamento via Pix').click();
    await tapInto(page, 'Continuar', 'Revisão');
    const total = await shownTotal(page);
    await button(page, 'Finalizar compra').click();

    await expect(page).toHaveURL(/checkout-success\/301\/\d+\/Davi\/true/);
    await expect(page.locator('ion-modal app-qr-code')).toBeVisible();
    expect(orders()).toMatchObject([{ payed_amount: total }]);
  });
});
