import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect } from './fixture.ts';
import { storeOnPhone } from './phone-storage.ts';
import { amountIn, button, buttonWith, chooseOption, field } from './screen.ts';
import { signIn } from './sign-in.ts';

const elements = {
  delivery: 'vendaro-delivery-forms',
  payment: 'vendaro-payment-forms',
  billet: 'vendaro-billet',
  revision: 'vendaro-revision',
};
export type Step = keyof typeof elements;

export interface Basket {
  market?: number;
  /** Item and quantity. Unless said, a coffee of R$ 54,90, which reaches the first store's minimum. */
  items?: [number, number][];
  /** What else the phone has stored. */
  stored?: Record<string, unknown>;
}

/** Fills the cart of somebody of the demo and opens its checkout. Answers the cart's id. */
export async function openCheckout(
  page: Page,
  servers: Servers,
  name: string,
  { market = 101, items = [[20, 1]], stored = {} }: Basket = {},
): Promise<number> {
  const [{ id }] = items.map(([item, quantity]) => servers.world.putInCart(name, { market, item, quantity }));
  await signIn(page, servers, name);
  await storeOnPhone(page, stored);
  await page.goto(`/tabs/market/checkout/${market}/cart/${id}/CALL_ME`);
  return id;
}

/** A step of the checkout that shows. Another one that was left may lie hidden under it. */
export function step(page: Page, name: Step): Locator {
  return page.locator(elements[name]).filter({ visible: true });
}

export function totalOf(page: Page, name: Step): Locator {
  return step(page, name).locator('.v-total');
}

export function nextButton(page: Page, name: Step): Locator {
  return button(step(page, name), 'Avançar');
}

/** From the payment step, with the card that it shows. */
export async function byCard(page: Page, cvv = '123', installments = 1): Promise<void> {
  await nextButton(page, 'payment').click();
  await field(page, 'CVV').fill(cvv);
  await buttonWith(page, `Em ${installments}x de`).click();
  await advanceIn(page, 'vendaro-payment-order');
}

export async function advanceIn(page: Page, sheet: string): Promise<void> {
  await button(page.locator(sheet), 'Avançar').click();
  await expect(page.locator(sheet)).toHaveCount(0);
}

export async function chooseFortnightly(page: Page): Promise<void> {
  await button(page, 'Escolha a frequência de entrega').click();
  await chooseOption(page.locator('app-frequency ion-select'), 'Quinzenal');
  await button(page, 'Comprar com recorrência').click();
  await expect(step(page, 'payment')).toContainText('Frequência selecionada: Quinzenal');
}

/** From the delivery step to the revision, by Pix. */
export async function reviewWithPix(page: Page): Promise<void> {
  await nextButton(page, 'delivery').click();
  await buttonWith(step(page, 'payment'), 'Pagamento via Pix').click();
  await nextButton(page, 'payment').click();
}

export function answerInvoice(page: Page, answer: 'Sim' | 'Não'): Promise<void> {
  return step(page, 'revision').getByRole('radio', { name: answer }).click();
}

export function confirmButton(page: Page): Locator {
  return button(step(page, 'revision'), /^Confirmar (compra|venda)/);
}

/** Confirms under a total ("66,70"), and answers the order, for which the server charges just that. */
export async function confirmFor(page: Page, servers: Servers, total: string) {
  await expect(totalOf(page, 'revision')).toHaveText(`Valor total + taxas:R$ ${total}`);
  await confirmButton(page).click();
  await expect(page).toHaveURL(/checkout-success/);
  const order = servers.world.order(Number(/checkout-success[^/]*\/\d+\/(\d+)/.exec(page.url())?.[1]));
  expect(order.payed_amount).toBe(amountIn(total));
  return order;
}

/** Waits until the next loading layer goes, and answers which page shows then. */
export function pageUnderLayer(page: Page): Promise<string> {
  return page.evaluate(
    () =>
      new Promise((resolve) => {
        const layerGone = ({ removedNodes }: MutationRecord) =>
          [...removedNodes].some(({ nodeName }) => nodeName === 'ION-LOADING');
        new MutationObserver((changes) => {
          if (!changes.some(layerGone)) return;
          const thanks = document.querySelector(
            'app-success-page:not(.ion-page-invisible), app-success-sales-force',
          );
          resolve(thanks ? 'thanks' : 'review');
        }).observe(document.body, { childList: true, subtree: true });
      }),
  );
}
