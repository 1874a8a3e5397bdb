/*
 * Lets late answers, reloads, messages or a change of customer come between a person's taps, then
 * compares the carts that the servers hold with the expected ones. Each entry of `roads` names a
 * person and a store and brings its `taps` and `holds`; the loop at the end makes a test of it,
 * starting from `beginAnew`. The comparison covers every cart, so a line for the wrong store or
 * buyer, or one added twice, fails even where all taps went through. An answer is made late or
 * false before the action that asks for it.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { cartRecord } from '../servers/world/cart-record.ts';
import { documentOf } from '../servers/world/people.ts';
import { answerInvoice, confirmButton, nextButton, openCheckout } from './buy.ts';
import { expect, test } from './fixture.ts';
import { button, buttonWith, field, tab } from './screen.ts';
import { barDoTiao, lagoaAzul } from './sell.ts';
import { dock } from './shop.ts';
import { enter } from './sign-in.ts';
import { beginAnew, front, nameOf, openMessage, rice, title, type Visit, ways } from './visits.ts';

// Each test is a long road.
test.slow();

const adds = '**/api/cart/add-items';

const sheet = (page: Page) => page.locator('ion-modal');
/**
 * Picks the customer in the sheet that asks a salesperson for whom she buys.
 */
const choose = (page: Page, customer: string) => buttonWith(sheet(page), customer).click();
const riceCard = (page: Page) => front(page).locator('product-list-item', { hasText: rice });
/**
 * Adds from the dock of an open product, whereas the plus on `riceCard` adds straight from the
 * store's page.
 */
const addToCart = (page: Page) => button(dock(page), 'Adicionar').click();

/** The next answer comes so late that the customer has gone on by then. */
const answerLate = (servers: Servers, path: string) => servers.answerNext({ path, delay: 2500 });

/** Store, buyer and lines of each cart. */
function cartsOf({ world }: Servers) {
  // One rice in store 101 gives `[101, document, '1 x 27.9']`, and each further line adds one more
  // string. Carts keep the server's order, which matters to the road that reverses them.
  return world.carts.map((cart) => [
    cart.store,
    cart.document,
    ...cartRecord(world, cart).items.map(({ quantity, price }) => `${quantity} x ${price}`),
  ]);
}

interface Road {
  what: string;
  who: string;
  store: number;
  /**
   * Gets `who` and `store` through the visit. It may end while its last request is still under
   * way, since the carts are polled afterwards.
   */
  taps: (visit: Visit) => Promise<void>;
  /** The carts in the end, as `cartsOf` tells them. `own` is the document of who is signed in. */
  holds: (own: string) => unknown[];
}

const roads: Road[] = [
  {
    what: 'after a reload and a message about another store, a plus is for the store of its page',
    who: 'marina',
    store: 101,
    async taps(visit) {
      await ways.list(visit);
      await expect(title(visit)).toBeVisible();
      const { page, servers } = visit;
      const other = { ...visit, store: 103 };
      // Ten seconds leave room for the message about store 103 to open while the reloaded page
      // still waits for its own store.
      servers.answerNext({ path: '/commerce/api/products/market-detail/101/', delay: 10_000 });
      await page.reload();
      // Right after a reload the app may not take messages yet, so the message is sent again until
      // its page shows.
      await expect(async () => {
        await openMessage(other, 'HomeMarket');
        await expect(title(other)).toBeVisible({ timeout: 3000 });
      }).toPass();
      await page.goBack();
      // Until the page of store 103 is gone, the plus could be pressed on the wrong store.
      await expect(title(other)).toHaveCount(0);
      await button(riceCard(page), `Adicionar ${rice}`).click();
    },
    holds: (own) => [[101, own, '1 x 27.9']],
  },
  {
    what: 'who was signed out while a store was read buys there once he has signed in again',
    who: 'marina',
    store: 101,
    async taps(visit) {
      const { page, servers } = visit;
      answerLate(servers, '/commerce/api/products/market-detail/101/');
      // This refusal signs her out while the answer about the store itself is still 2.5 seconds
      // away.
      servers.answerNext({ path: '/commerce/api/cart/market/101', status: 401 });
      await ways.list(visit);
      await button(page, 'Já tenho uma conta').click();
      await enter(page, 'marina@vendaro.test');
      // Goes back to the store by taps and not by address: a page load would clear whatever the
      // interrupted reading had left in the app.
      await tab(page, 'Busca').click();
      await button(page.locator('vendaro-market-card'), nameOf(visit)).click();
      await riceCard(page).locator('.name').click();
      await addToCart(page);
    },
    holds: (own) => [[101, own, '1 x 27.9']],
  },
  {
    what: 'a salesperson who has looked for another store is asked again for whom she buys',
    who: 'renata',
    store: 109,
    async taps(visit) {
      const { page } = visit;
      await ways.list(visit);
      await choose(page, 'Lagoa Azul');
      await expect(title(visit)).toBeVisible();
      await openMessage({ ...visit, store: 106 }, 'HomeMarket');
      await expect(title({ ...visit, store: 106 })).toBeVisible();
      // Both titles are checked because the first store's page has to be gone, not merely covered.
      await expect(title(visit)).toHaveCount(0);
      await button(front(page), 'Voltar').click();
      await expect(page.locator('vendaro-market-card').first()).toBeVisible();
      await openMessage(visit, 'Product', 1);
      // This tap only brings up the question. The product goes into the cart with the second tap,
      // after the customer is chosen, so one piece is expected and not two.
      await addToCart(page);
      await choose(page, 'Bar do Tião');
      await expect(sheet(page)).toHaveCount(0);
      await addToCart(page);
    },
    // The buyer is the one chosen last. The customer chosen on the first visit to this store must
    // not come back.
    holds: () => [[109, barDoTiao, expect.stringContaining('1 x')]],
  },
  {
    what: 'a salesperson who adds from the search across stores is asked once',
    who: 'renata',
    store: 109,
    async taps(visit) {
      const { page } = visit;
      await page.goto(`/tabs/market?searchType=menuSearch&searchString=${encodeURIComponent(rice)}`);
      // The same product may be found at several stores, so the article is picked by the store's
      // name in its heading.
      const found = page
        .locator('search-product-list article')
        .filter({ has: page.getByRole('heading', { name: nameOf(visit) }) });
      await buttonWith(found, 'Adicionar').first().click();
      await choose(page, 'Lagoa Azul');
      await expect(sheet(page)).toHaveCount(0);
      // Waits for the price that belongs to the chosen customer before the second tap, which has
      // to add without asking again.
      await expect(found.locator('vendaro-product-list-item').first()).toContainText('R$ 32,92');
      await buttonWith(found, 'Adicionar').first().click();
    },
    holds: () => [[109, lagoaAzul, expect.stringContaining('1 x')]],
  },
  {
    what: 'a price that a salesperson asks of one customer is not asked of the next',
    who: 'renata',
    store: 109,
    async taps(visit) {
      const { page, servers } = visit;
      // Gives the item a `max` of 40.00, so the 35,00 asked below stays under it.
      servers.world.item(1).rules['max'] = '40.00';
      await ways.list(visit);
      await choose(page, 'Lagoa Azul');
      await riceCard(page).locator('.name').click();
      await buttonWith(page, 'Alterar valor').click();
      await sheet(page).getByRole('textbox').fill('35,00');
      // The cart read after the price change is answered only after 2.5 seconds, when the other
      // customer has been chosen.
      answerLate(servers, '/commerce/api/cart/market/109');
      await button(sheet(page), 'Alterar valor').click();
      await button(page.locator('app-product-frame'), 'Voltar').click();
      await button(front(page), 'Trocar cliente').click();
      await choose(page, 'Bar do Tião');
      await expect(front(page).locator('app-customer-box')).toContainText('Bar do Tião');
      // Waits 3 seconds, longer than the 2.5 of the delayed answer. Without this the add could
      // come before that answer, and the test would pass without having tried anything.
      await new Promise((resolve) => setTimeout(resolve, 3000));
      await button(riceCard(page), `Adicionar ${rice}`).click();
    },
    // The usual 27.9, not the 35 that was asked of the customer before.
    holds: () => [[109, barDoTiao, '1 x 27.9']],
  },
  {
    what: 'a sale to nobody registered that is answered late ends itself, not the next one',
    who: 'renata',
    store: 109,
    async taps(visit) {
      const { page, servers } = visit;
      const { external_sale_profile: externalProfile } = servers.world.person('renata').user;
      const stored = { externalProfile, vendaAvulsa: true };
      await openCheckout(page, servers, 'renata', { market: 109, items: [[1, 2]], stored });
      await field(page, 'Contato').fill('98900000777');
      await nextButton(page, 'delivery').click();
      await answerInvoice(page, 'Sim');
      // For half a minute the loading layer keeps the salesperson on this page.
      servers.answerNext({ path: '/commerce/cart/*', method: 'POST', delay: 45_000 });
      await confirmButton(page).click();
      // The message comes only after about half a minute, hence the long timeout. Of the 45
      // seconds some 15 then remain in which the next sale is begun.
      await expect(page.getByText('Estamos aguardando a confirmação')).toBeVisible({ timeout: 35_000 });
      await openMessage(visit, 'HomeMarket');
      await button(front(page), 'Voltar').click();
      await button(page.locator('vendaro-market-card'), nameOf(visit)).click();
      await choose(page, 'Venda avulsa');
      await expect(title(visit)).toBeVisible();
      // The first sale's answer arrives when the second has already begun. The add comes after it,
      // so a second sale ended by mistake would show in the carts.
      await expect(page.getByText('Pedido realizado com sucesso!')).toBeVisible({ timeout: 30_000 });
      await button(riceCard(page), `Adicionar ${rice}`).click();
    },
    holds: () => [[109, '10020030592', expect.stringMatching(/^1 x/)]],
  },
  {
    what: 'an add that is answered late leaves the page alone on which another product shows by then',
    who: 'marina',
    store: 101,
    async taps(visit) {
      const { page, servers } = visit;
      const results = [101028, 101116].map((id) => servers.world.product(id));
      // Gives the page a fixed pair of products, so that the other one is there to be tapped.
      servers.answerNext({ path: '/commerce/market/101/product/', status: 200, body: { results } });
      await page.goto('/');
      await openMessage(visit, 'Product', 28);
      const other = buttonWith(page.locator('app-same-campaign'), 'Lenço umedecido');
      await expect(other).toBeVisible();
      answerLate(servers, '/commerce/api/cart/add-items');
      await addToCart(page);
      await other.click();
      // The heading is looked at last, once the add has reached the server and the button can be
      // tapped again. Right after the tap it would prove little.
      await expect.poll(() => servers.world.carts.length).toBe(1);
      await expect(button(dock(page), 'Adicionar')).toBeEnabled();
      await expect(page.getByRole('heading', { name: 'Lenço umedecido', level: 1 })).toBeVisible();
    },
    holds: (own) => [[101, own, expect.stringMatching(/^1 x/)]],
  },
  {
    what: 'an add that is lost is told as lost, whatever else has changed in the cart',
    who: 'marina',
    store: 101,
    async taps(visit) {
      const { page, servers } = visit;
      servers.world.putInCart('marina', { market: 101, item: 3, quantity: 1 });
      await ways.list(visit);
      await page.route(adds, (route) => {
        // One more of another item goes in just as the add is aborted. The cart does grow, from 1
        // to 2, so a mere look at whether it has changed would take the lost add for a success.
        servers.world.putInCart('marina', { market: 101, item: 3, quantity: 1 });
        return route.abort();
      });
      await riceCard(page).locator('.name').click();
      await addToCart(page);
      await expect(page.getByText('Ops! Erro ao adicionar produto no carrinho')).toBeVisible();
    },
    holds: (own) => [[101, own, expect.stringMatching(/^2 x/)]],
  },
  {
    what: 'the cart that is being changed stays on the screen, in whichever order the server lists them',
    who: 'marina',
    store: 108,
    async taps({ page, servers }) {
      servers.world.putInCart('marina', { market: 108, from: 301, item: 1, quantity: 2 });
      servers.world.putInCart('marina', { market: 108, from: 302, item: 45, quantity: 5 });
      await page.goto('/tabs/market/cart-detail/108');
      await expect(page.getByRole('tab')).toHaveCount(2);
      const [shown] = await page.locator('app-cart-item').allInnerTexts();
      // Turned round only after the page has read the carts, so the next reading lists them in the
      // other order.
      servers.world.carts.reverse();
      await button(page.locator('app-cart-item'), 'Aumentar').first().click();
      // The cart shown first is now the second in the list, and its quantity goes from 2 to 3.
      await expect.poll(() => cartsOf(servers)[1]).toContainEqual(expect.stringMatching(/^3 x/));
      // Waits until the page has finished its sums; before that the old content would still stand
      // there and pass.
      await expect(page.locator('orvo-cart-detail .v-total')).toHaveAttribute('aria-busy', 'false');
      // Only the first line of the text is compared, because the quantity further down has
      // changed.
      await expect(page.locator('app-cart-item').first()).toContainText(shown.split('\n')[0]);
    },
    holds: (own) => [
      [108, own, expect.stringMatching(/^5 x/)],
      [108, own, expect.stringMatching(/^3 x/)],
    ],
  },
];

// What is left in `road` is `who` and `store`, the part of an entry that goes into the visit.
for (const { what, holds, taps, ...road } of roads) {
  test(what, async ({ page, servers }) => {
    const visit = { ...road, page, servers };
    await beginAnew(visit);
    await taps(visit);
    // Polled because the last add may still be travelling. A wrong cart that never changes fails
    // when the poll runs out.
    await expect.poll(() => cartsOf(servers)).toEqual(holds(documentOf(servers.world.person(road.who).user)));
  });
}
