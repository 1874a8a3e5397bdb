/*
 * Buys coffee twice as the same customer and compares what the screens say with what the test
 * servers hold. buyCoffee walks one whole purchase and returns the server's order, so the test can
 * later match both orders against the customer's list. It has to start on the store's front, which
 * is why the test goes back there between the two runs. The second run also depends on the first
 * having left an empty cart.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { answerInvoice, confirmFor, pageUnderLayer, reviewWithPix } from './buy.ts';
import { expect, test } from './fixture.ts';
import { button } from './screen.ts';
import { add, dock, tapCard } from './shop.ts';
import { signIn } from './sign-in.ts';

const coffee = 20;
const cartBar = (page: Page) => page.locator('orvo-market-detail .v-cartbar:visible');

/** From the store's front to the order's detail. */
async function buyCoffee(page: Page, servers: Servers, bags: number, products: string, total: string) {
  await tapCard(page, servers, coffee);
  // The count starts at one bag, so one bag needs no tap here and two bags need one.
  for (let bag = 1; bag < bags; bag++) await button(dock(page), 'Aumentar').click();
  await expect(dock(page).locator('.v-total')).toContainText(`R$ ${products}`);
  await add(page);

  await expect(cartBar(page)).toContainText(`Total: R$ ${products}`);
  await cartBar(page).click();
  await expect(page.locator('orvo-cart .v-total:visible')).toHaveText(`Valor total: R$ ${products}`);
  await button(page, 'Ir para pagamento').click();
  await page.locator('vendaro-of-product').getByText('Receber ligação').click();
  await page.locator('vendaro-of-product vendaro-button').first().click();

  await reviewWithPix(page);
  await answerInvoice(page, 'Não');
  // Started before the confirmation and awaited after it, so that both run at once; awaiting it
  // here would hold the confirmation back until it had settled.
  const underLayer = pageUnderLayer(page);
  const order = await confirmFor(page, servers, total);
  expect(await underLayer).toBe('thanks');
  expect(order.items).toMatchObject([{ name: servers.world.item(coffee).name, quantity: bags }]);
  await expect(page.getByText(`Pague R$ ${total} via Pix`)).toBeVisible();
  await button(page, 'Fechar').click();

  await button(page, 'Acompanhar Pedido').click();
  const detail = page.locator('app-order-detail:visible', { hasText: `Pedido: ${order.order_number}` });
  await expect(detail.locator('.v-sum dd').first()).toHaveText(`R$ ${products}`);
  await expect(detail.locator('.is-total dd')).toHaveText(`R$ ${total}`);
  await expect(page.locator('app-success-page')).toHaveCount(0);
  return order;
}

test('from the home tab to the order by taps alone, and once more with an empty cart', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two whole purchases');
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await page.locator('app-select-store vendaro-button').click();
  // 54,90 and 7,90 for the delivery make 62,80; the other 3,90 is in both totals: 109,80 + 4,90 +
  // 3,90 = 118,60.
  const first = await buyCoffee(page, servers, 1, '54,90', '66,70');

  await button(page, 'Visitar loja').click();
  await expect(page.locator('orvo-market-detail product-list-item:visible').first()).toBeVisible();
  await expect(cartBar(page)).toContainText('Total: R$ 0,00 / 0 itens');
  expect(servers.world.cartsOf('marina', 101)).toEqual([]);

  // From R$ 100 on, the delivery costs 4,90 instead of 7,90.
  const second = await buyCoffee(page, servers, 2, '109,80', '118,60');
  // Sets compare the orders by content, whatever their sequence in the list.
  expect(new Set(servers.world.ordersOf('marina'))).toEqual(new Set([first, second]));
});
