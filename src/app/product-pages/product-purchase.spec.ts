/*
 * These tests open a product page on a test shop again and again, tap "Adicionar" and compare what
 * the page showed with what the shop's carts then hold. `onPageOf` sets up the shop and the stock
 * once, and each call of its `open` builds a new page over the same cart, so a later round starts
 * from what an earlier one left. Changes of the cart run through a queue, so tests that look at
 * its outcome wait for `changes.settled()` first.
 */
import { DestroyRef, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { shopping } from '../../testing/test-shop';
import { pageUpdate, standardEntry } from '../cart/cart-entries';
import { quote } from '../cart/quote';
import { ProductListItemService } from '../products/product-list-item.service';
import { LoadingService } from '../shell/core/loading.service';
import { ModalController } from '../shell/core/modal-controller';
import { DistributionCenter } from './distribution-center';
import { ProductActions, purchaseProviders } from './product-actions';
import { ProductPurchase } from './product-purchase';

/** The standard page of a product, opened from its card again and again. */
async function onPageOf(item: number, store = 101, { stock }: { stock?: number } = {}) {
  for (const service of [ModalController, NavController, LoadingService])
    TestBed.overrideProvider(service, { useValue: {} });
  const shop = await shopping('marina', store);
  // The stock is set before the product is listed for the page, so that the page is handed the
  // product as it is with that stock.
  if (stock !== undefined) shop.world.stock[Number((await shop.listed(item)).id)] = stock;
  const product = await shop.listed(item);
  async function open() {
    // The order matters: `ProductPurchase` reads the selected product while it is constructed, so
    // the product is handed over before the injector makes one. The `cart` parameter below makes
    // the page one that was opened from a card, which changes the product's line instead of only
    // adding.
    await shop.cartService.cartLoad();
    TestBed.inject(ProductListItemService).handOverProduct(product);
    const injector = Injector.create({
      providers: [
        purchaseProviders,
        { provide: DestroyRef, useValue: { destroyed: true } },
        { provide: ActivatedRoute, useValue: { snapshot: { queryParams: { cart: '[]' }, params: {} } } },
      ],
      parent: TestBed.inject(Injector),
    });
    // The injector is new for each opening, and so are the purchase and its counter, while the
    // cart comes from the parent and lives on.
    const actions = injector.get(ProductActions);
    actions.enter({ place: 'standardPage', searchEvent: 'click' });
    return { actions, purchase: injector.get(ProductPurchase), center: injector.get(DistributionCenter) };
  }
  // Lines of all the customer's carts in this store, read from the shop's world and not from the
  // app's own state.
  const lines = () => shop.world.cartsOf('marina', store).flatMap(({ items }) => items);
  return { ...shop, open, lines };
}

const adds = '/commerce/api/cart/add-items';
const order = { entry: standardEntry, update: pageUpdate, leave: () => undefined };

// The first row crosses the stored price: 6 and 7 units cost 8.19 each, 5 units 8.99. In the
// second, 2 packages of 12 become 24 units at 1.89. The cart then has a line, which counts units,
// so 23 means 23 units at 2.19. In the third, 40 packages would be 480 units, but the counter
// stops at 33 packages, which are 396.
it.each([
  {
    why: 'a stored price',
    store: 106,
    item: 36,
    chosen: [6, 5, 7],
    held: [6, 5, 7],
    paid: [49.14, 44.95, 57.33],
  },
  {
    why: 'packages, then their units',
    store: 108,
    item: 38,
    chosen: [2, 23],
    held: [24, 23],
    paid: [45.36, 50.37],
  },
  { why: 'packages of a stock in units', store: 108, item: 38, chosen: [40], held: [396], paid: [748.44] },
  { why: 'single units below the stored price', store: 108, item: 38, chosen: [1], held: [1], paid: [2.19] },
  { why: 'less than a package', store: 108, item: 38, stock: 5, chosen: [3], held: [1], paid: [2.19] },
])('the cart holds what the page shows: $why', async ({ store, item, stock, chosen, held, paid }) => {
  const { open, lines, changes } = await onPageOf(item, store, { stock });
  const seen = [];
  for (const quantity of chosen) {
    const { purchase, actions } = await open();
    purchase.onQuantityChange(quantity);
    // A function, because it is asked twice: before the tap and again after it. The second answer
    // must be the same, although the cart may have changed in between, since the page keeps the
    // quantity and terms of the order.
    const shown = () => quote(purchase.product(), purchase.quantity(), purchase.buyer(), purchase.terms());
    const { units, toPay } = shown();
    await actions.addToCart(order);
    expect(shown()).toMatchObject({ units, toPay });
    await changes.settled();
    // Exactly one line must match, so a second round has to replace the quantity: 24 and then 23
    // leaves 23, not 47.
    expect(lines()).toMatchObject([{ quantity: units, total_price: toPay }]);
    seen.push([units, toPay]);
  }
  // Page and cart could agree on a wrong amount, so both are also held against the figures of the
  // table.
  expect(seen).toEqual(held.map((units, index) => [units, paid[index]]));
});

// Item 92 starts at 3. With 2 in stock the page shows 0 and not 2, since fewer than the minimum
// can't be bought; with exactly 3 it shows 3.
it.each([
  { why: 'a minimum above the stock', item: 92, stock: 2, shown: 0 },
  { why: 'a box above the stock', item: 13, stock: 4, shown: 0 },
  { why: 'a wholesale minimum above the stock', item: 8, stock: 4, shown: 0 },
  { why: 'nothing left', item: 1, stock: 0, shown: 0 },
  { why: 'enough for the minimum', item: 92, stock: 3, shown: 3 },
])('a page promises no more than the store has: $why', async ({ item, stock, shown }) => {
  const { open, lines, customToast, servers } = await onPageOf(item, 101, { stock });
  const { purchase, actions } = await open();
  expect(purchase.quantity()).toBe(shown);
  await actions.addToCart(order);
  expect(lines().map(({ quantity }) => quantity)).toEqual(shown ? [shown] : []);
  // A quantity of 0 must not even reach the server: the customer gets the message about the stock
  // instead of a request.
  expect(servers.receivedAt('POST', adds)).toHaveLength(shown ? 1 : 0);
  const told = customToast.mock.calls.map(([, text]) => text);
  expect(told).toEqual(shown ? [] : ['Ops! Você atingiu o estoque máximo desta loja.']);
});

it("leads on only once a distribution centre's goods are there too, and adds them once", async () => {
  const { open, lines, listed, changes, servers, world } = await onPageOf(1);
  const { id } = await listed(3);
  world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  const { actions, center } = await open();
  center.distributionCenterProduct.set({ id, amount_in_stock: 9 });
  const leave = vi.fn();
  // The rounds share one page and one `leave`, so its calls add up. First the add fails and the
  // cart keeps its 2. Then the add succeeds but the change of the line is refused: the centre's
  // goods are in, yet the page stays. The last round succeeds, leaves once, and the goods still
  // count 1.
  for (const [fate, left, held] of [
    [{ path: adds, status: 0 }, 0, [2]],
    [{ path: '/commerce/api/cart/*', method: 'PATCH', status: 400 }, 0, [2, 1]],
    [undefined, 1, [2, 1]],
  ] as const) {
    if (fate) servers.answerNext(fate);
    await actions.addToCart({ ...order, leave });
    await changes.settled();
    expect([leave.mock.calls.length, lines().map(({ quantity }) => quantity)]).toEqual([left, held]);
  }
});

it("opens on the model of the product's line, and changes that line", async () => {
  const { open, lines, changes, world } = await onPageOf(113);
  world.putInCart('marina', { market: 101, item: 113, quantity: 2, reference: 1_011_131 });
  const { purchase, actions } = await open();
  // Nobody has picked a model here: both the model and the quantity come from the line that was
  // put into the cart.
  expect([purchase.referenceSelected()?.reference_description, purchase.quantity()]).toEqual(['Azul', 2]);

  purchase.onQuantityChange(3);
  await actions.addToCart(order);
  await changes.settled();
  expect(lines()).toMatchObject([{ quantity: 3, reference: { reference_description: 'Azul' } }]);
});
