/*
 * Puts several kinds of checkout into one shape, so that a test can run the same checks on the
 * last tap of each. A road's walk opens a checkout with a filled cart and goes on to the
 * confirming button, which it returns untapped. The optional members cover where checkouts differ:
 * the way back after a failure, the fee, the place of the total and the customer's document.
 * Market and item stand beside walk as plain data and have to agree with the cart it makes.
 */
import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { answerInvoice, confirmButton, nextButton, openCheckout, reviewWithPix } from './buy.ts';
import { expect } from './fixture.ts';
import { amountIn, button, buttonWith, closeSheetBy, field } from './screen.ts';
import { openSale } from './sell.ts';
import { signIn } from './sign-in.ts';
import { tapInto } from './wholesale.ts';

/** One way to the last tap before an order, with an item of its cart. */
export interface Road {
  who: string;
  market: number;
  item: number;
  /** Answers the button that confirms. */
  walk: (page: Page, servers: Servers) => Promise<Locator>;
  /** From the first step, to which a failed order leads in some checkouts, back to that button. */
  walkAgain?: (page: Page) => Promise<void>;
  /** Raises the fee of this order, where it isn't the store's service fee. */
  fee?: (servers: Servers) => void;
  /** Reads the total on the screen, where it doesn't stand in the checkout's dock. */
  total?: (page: Page) => Promise<number>;
  /** The document of the cart's customer, where somebody else buys for him. */
  document?: (servers: Servers) => string;
}

/**
 * Both roads that use this sell to customer 601, so it relies on the first customer of the world
 * being that one.
 */
const customer = ({ world }: Servers) => world.customers[0].document;

export const roads: Record<string, Road> = {
  "a customer's": {
    who: 'marina',
    market: 101,
    item: 20,
    // No market is passed here, so the 101 above has to agree with what openCheckout takes by
    // itself.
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
      // The sheet has to be gone before the page under it is filled in.
      await expect(sheet).toHaveCount(0);
      await field(page, 'Contato').fill('98912345678');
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
      await toReview(page);
      return button(page, 'Confirmar Venda');
    },
    walkAgain: toReview,
  },
  "a company's at a centre": {
    who: 'davi',
    market: 301,
    item: 1,
    // Looked up by id, not by position, as this buyer is 606. The exclamation mark satisfies the
    // types alone: without such a customer, reading document would throw.
    document: ({ world }) => world.customers.find(({ id }) => id === 606)!.document,
    async walk(page, servers) {
      const items: [number, number][] = [[1, 4]];
      const sale = { checkout: 'checkout-sales-force-customer', market: 301, customer: 606, items };
      await openSale(page, servers, 'davi', sale);
      await toReviewWithPix(page, 'Avançar');
      return button(page, 'Finalizar compra');
    },
    // The first step's button reads Avançar on the way in and Continuar after a failed order, so
    // the way back can't reuse the label of walk.
    walkAgain: (page) => toReviewWithPix(page, 'Continuar'),
  },
  'an electronics package': {
    who: 'marina',
    market: 110,
    item: 136,
    async walk(page, servers) {
      const line = { market: 110, item: 136, from: 401, quantity: 1, deliveryType: 'delivery' as const };
      // The cart is made before signing in, and its id becomes part of the checkout's address.
      const { id } = servers.world.putInCart('marina', line);
      await signIn(page, servers, 'marina');
      await page.goto(`/tabs/market/checkout-dover-eletro/110/cart/${id}/`);
      await button(page, 'Ir para pagamento').click();
      await button(page, 'Selecione o método de pagamento').click();
      await closeSheetBy(buttonWith(page.locator('app-choose-payment'), 'Pagamento via pix'));
      return button(page, 'Realizar pagamento');
    },
    // void throws away the value of the assignment, so the function returns nothing, as its type
    // says.
    fee: ({ world }) => void (world.electronicsFee = 29.9),
    total: async (page) => amountIn(await page.locator('app-data-purchase .is-total dd').innerText()),
  },
};

/**
 * Serves as the end of walk and as the whole of walkAgain. It has to stay a function declaration:
 * the record above takes it as a value while the module loads, when a const down here would not be
 * set yet. It picks no way to pay and relies on Continuar being enabled as it stands.
 */
async function toReview(page: Page): Promise<void> {
  await tapInto(page, 'Avançar', 'Pagamento');
  await tapInto(page, 'Continuar', 'Revisão');
}

/**
 * Pix is tapped on each pass, the one after a failed order included.
 */
async function toReviewWithPix(page: Page, firstButton: string): Promise<void> {
  await tapInto(page, firstButton, 'Pagamento');
  await button(page, 'Pagamento via Pix').click();
  await tapInto(page, 'Continuar', 'Revisão');
}
