/*
 * Follows orders and sales whose answers come late, get lost or use other words, from the
 * confirming click to what the buyer or seller is told. The dialects and prepared answers go in
 * before the click that uses them. Where an answer is lost, the tests compare two sides: the page
 * has to report the outcome, and the requests or orders counted on the server have to show that
 * nothing was sent or made twice.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../../servers/start-servers.ts';
import { advanceIn, answerInvoice, byCard, confirmButton, openCheckout, reviewWithPix } from '../buy.ts';
import { dialects } from '../dialects.ts';
import { expect, test } from '../fixture.ts';
import { button, field, reais } from '../screen.ts';
import { ordersFromNow } from '../sell.ts';
import { signIn } from '../sign-in.ts';
import { roads } from '../ways-to-buy.ts';

const orderPosts = '/commerce/cart/*';
const changePosts = '*/change-payment-methods/';
const charges = '*/pix-qrcode/';
const pixCode = (page: Page) => field(page, 'Código Pix');

/**
 * Returns right after the confirming click without waiting for a result, so callers prepare the
 * answers beforehand and wait for the outcome themselves.
 */
async function orderByPix(page: Page, servers: Servers): Promise<void> {
  await openCheckout(page, servers, 'marina');
  await reviewWithPix(page);
  await answerInvoice(page, 'Não');
  await confirmButton(page).click();
}

/** The server makes a Pix charge only some seconds after the order, and its code later still. */
function lateCode(servers: Servers): void {
  // The answers are used up in this order: the first request finds no charge, the second a charge
  // without a code, and later ones get what the server really has.
  servers.answerNext({ path: charges, status: 404 });
  servers.answerNext({ path: charges, status: 200, body: { pix_qrcode: null, amount: 66.7, status: 1 } });
}

test('a Pix order shows its code and takes another payment, whatever its statuses are called', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two payments');
  dialects['statuses of their own'](servers);
  lateCode(servers);
  // Taken before the order, so that `orders()` tells of what this test has made.
  const orders = ordersFromNow(servers);
  await orderByPix(page, servers);
  await expect(pixCode(page)).toHaveValue(/VENDARO/, { timeout: 20_000 });

  await button(page, 'Trocar forma de pagamento').click();
  await expect(page.getByText('Detalhes do pedido')).toBeVisible();
  await byCard(page);
  await advanceIn(page, 'vendaro-of-product');
  await expect(page).toHaveURL(/checkout-success.*false\?orderId=/);
  // The array must match in length as well, so the card has replaced the Pix payment on the same
  // order and no second order was made.
  expect(orders()).toMatchObject([{ payed_amount: 66.7, payments: [{ provider: 'cielo' }] }]);
});

test('a package of electronics waits for its code, too', async ({ page, servers }) => {
  dialects['statuses of their own'](servers);
  lateCode(servers);
  await (await roads['an electronics package'].walk(page, servers)).click();
  const paid = page.locator('app-follow-order-item');
  await expect(paid).toContainText('VENDARO.DEMO.PIX', { timeout: 20_000 });
  await expect(paid).toContainText('Pagamento pendente');
});

test('an order whose answer gets lost is found, though the carts are a minute behind and no list names its cart', async ({
  page,
  servers,
}) => {
  dialects['short orders'](servers);
  // The lag of 60,000 ms outlasts the 20 seconds allowed below for the code, so waiting for the
  // carts to catch up cannot pass the test.
  servers.lag('*/cart/market/*', 60_000);
  // The order is made all the same; just its answer never reaches the page, which has to find out
  // by reading.
  servers.answerNext({ method: 'POST', path: orderPosts, lose: true });
  const orders = ordersFromNow(servers);
  await orderByPix(page, servers);
  await expect(pixCode(page)).toBeVisible({ timeout: 20_000 });
  await button(page, 'Fechar').click();
  // The cart that was just bought is no second one.
  await expect(page.getByText('Gostaria de sugerir algum produto?')).toBeVisible();
  await expect(page.getByText('Obrigado, Marina!')).toBeVisible();
  // A second POST would mean that the page had ordered again instead of looking for the lost
  // order.
  expect(servers.receivedAt('POST', orderPosts)).toHaveLength(1);

  const [{ order_number, payed_amount }] = orders();
  await page.goto('/tabs/orders');
  const card = page.getByRole('group', { name: `Pedido ${order_number}` });
  await expect(card).toContainText(reais(payed_amount));
});

for (const whose of ["a salesperson's in a store", "a salesperson's at a centre"] as const) {
  test(`the sale of ${whose} is known, though no list of orders names it`, async ({ page, servers }) => {
    dialects['short orders'](servers);
    const confirm = await roads[whose].walk(page, servers);
    // The walk ends before the sale is confirmed, so counting starts here and the lost answer
    // meets the confirming click.
    const orders = ordersFromNow(servers);
    servers.answerNext({ method: 'POST', path: orderPosts, lose: true });
    await confirm.click();
    await expect(page.getByText('Venda feita. Confira com o cliente')).toBeVisible({ timeout: 20_000 });
    await button(page, /^(Meus pedidos|Acompanhar pedido)$/).click();
    await expect(page).toHaveURL('/tabs/orders');
    expect(orders()).toHaveLength(1);
  });
}

test('nobody pays an order twice whose new card is still being charged', async ({ page, servers }) => {
  test.slow(true, 'The server is asked for a while');
  const { id, external_cart_id } = servers.world.putOrder('marina', { status: 22 });
  const former = servers.world.order(id);
  // While this is false, the order is told with its former payments, as if the change had not come
  // through yet; once true, the payments are those the server holds now.
  let namesCard = false;
  servers.retell('GET', `/commerce/v3/accounts/orders/${id}`, ({ payments }: typeof former) => ({
    ...former,
    payments: namesCard ? payments : former.payments,
  }));
  await signIn(page, servers, 'marina');
  await page.goto(`/tabs/market/change-payment/101/cart/${external_cart_id}?orderId=${id}`);
  await byCard(page);
  servers.answerNext({ path: changePosts, lose: true });
  await advanceIn(page, 'vendaro-of-product');
  await expect(page.getByText('Não sabemos se a forma de pagamento foi trocada.')).toBeVisible({
    timeout: 40_000,
  });

  // From here on reading the order shows the new card, so the second attempt can end well without
  // another charge.
  namesCard = true;
  await byCard(page);
  await advanceIn(page, 'vendaro-of-product');
  await expect(page.getByText('O pagamento do pedido foi atualizado.')).toBeVisible();
  // Two attempts, one POST: the second was settled by what the order already said.
  expect(servers.receivedAt('POST', changePosts)).toHaveLength(1);
});
