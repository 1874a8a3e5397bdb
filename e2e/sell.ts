import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { storeOnPhone } from './phone-storage.ts';
import { amountIn } from './screen.ts';
import { signIn } from './sign-in.ts';

/** Customers of the demo's salesperson, by their documents. */
export const boaVista = '90100203000142';
export const lagoaAzul = '90100204000197';
export const barDoTiao = '90100205000131';
export const quitanda = '90100206000186';
export const sonia = '10020031211';

interface Sale {
  /** The checkout's name in its address. */
  checkout: string;
  market: number;
  customer: number;
  /** Item and quantity. */
  items: [number, number][];
}

/** Fills a customer's cart and opens its checkout, on a phone that has stored him and his credit. */
export async function openSale(page: Page, servers: Servers, name: string, sale: Sale) {
  const { world } = servers;
  const { market } = sale;
  const customer = world.customers.find(({ id }) => id === sale.customer)!;
  const { document, external_id } = customer;
  for (const [item, quantity] of sale.items) world.putInCart(name, { market, item, quantity, document });
  const cart = world.cart(name, market, document);
  const { user, token } = world.person(name);
  const credit = await page.request.get(
    `/commerce/api/gateway/boleto/user_balance/?bxcore_id=${external_id}`,
    {
      headers: { Authorization: `token ${token}` },
    },
  );
  const stored = {
    customer,
    externalProfile: user.external_sale_profile,
    balance: (await credit.json()) as object,
  };
  await signIn(page, servers, name);
  await storeOnPhone(page, stored);
  const orders = ordersFromNow(servers);
  await page.goto(`/tabs/market/${sale.checkout}/${market}/cart/${cart.id}/CALL_ME`);
  return { cart, orders };
}

/** Writes a phone into the record of a customer. */
export function recordPhone({ world }: Servers, customer: number, phone: string): void {
  Object.assign(
    world.customers.find(({ id }) => id === customer)!,
    { phone },
  );
}

/** Tells, whenever it is asked, the orders that were placed since this call. */
export function ordersFromNow({ world }: Servers) {
  const before = world.orders.length;
  return () => world.orders.slice(before).map(({ record }) => world.order(record.id));
}

/** What the customer may still spend by bank slip, as the phone knows it. */
export function knownCredit(page: Page): Promise<number> {
  return page.evaluate(() => {
    const { tolerance_limit } = JSON.parse(localStorage['vendaro.balance'] as string) as {
      tolerance_limit: number;
    };
    return tolerance_limit;
  });
}

/** The total under a step, in reais. */
export async function shownTotal(page: Page): Promise<number> {
  return amountIn(await page.locator('app-total-dock .v-total:visible').innerText());
}
