/*
 * Plays the stored-price rules of `LineQuantityService` through a simulated shop, in which `world`
 * holds the carts on the server's side. Tests of `priced` load the carts, build an entry from
 * them, send it with `cartService.add` and read the resulting line from `world`. Tests of
 * `reprice` get no entry back: it only queues changes, so they wait for `changes.settled()` before
 * they look.
 */
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import { LineQuantityService } from './line-quantity.service';

/** In the wholesale store 106 it costs 8.99, and 8.19 from six on. */
const sugar = 36;

// The minimum is six units. The first add holds 0 + 5 and stays at 8.99. The second brings only
// one unit, but 5 + 1 = 6 reaches the minimum, and the third makes 7.
it('counts what is added together with what the line holds', async () => {
  const { listed, visits, cartService, world } = await shopping('marina', 106);
  const lines = TestBed.inject(LineQuantityService);
  const product = await listed(sugar);
  const buyer = visits.buyer();
  const held = [];
  for (const quantity of [5, 1, 1]) {
    // Loaded anew in each round, because `priced` counts only what the given carts hold. With the
    // first carts kept, the entries would count as 5, 1 and 1, and none would reach six.
    const carts = await cartService.cartLoad();
    const entry = lines.priced({ id: product.id, quantity }, product, buyer, carts);
    await cartService.add(buyer, { products: [entry] });
    const [line] = world.cart('marina', 106).items;
    held.push([line.quantity, line.price]);
  }
  expect(held).toEqual([
    [5, 8.99],
    [6, 8.19],
    [7, 8.19],
  ]);
});

it('keeps the chosen way of delivery at a stored price', async () => {
  const { listed, visits, cartService, world } = await shopping('marina', 110);
  world.item(136).rules['stored'] = '2:99.90';
  const product = await listed(136);
  // `storedPriceFor` gives a price only in a wholesale or external-sale market, hence the flag.
  const market = { ...visits.buyer().market!, is_external_sale: true };
  const stored = { quantity: 2, price: 99.9, id_campaign: 5136, end_date: '2999-12-31' };
  const buyer = { ...visits.buyer(), market, campaignProducts: { [product.sku]: stored } };
  // Two units meet the minimum of two, so the entry is rewritten at the stored price. The chosen
  // offer's `delivery_type` has to survive that.
  const chosen = { id: 401136, quantity: 2, delivery_type: 'delivery' as const };
  const entry = TestBed.inject(LineQuantityService).priced(chosen, product, buyer, []);
  await cartService.add(buyer, { products: [entry], is_main: true });
  expect(world.cart('marina', 110).items).toMatchObject([{ price: 99.9, delivery_type: 'delivery' }]);
});

it('gives the stored price to lines that the server has filled by itself, and to no others', async () => {
  const { visits, cartService, changes, world } = await shopping('marina', 106);
  // Both lines are put straight into the cart, so neither has passed through `priced`. Six units
  // of sugar just reach the minimum.
  world.putInCart('marina', { market: 106, item: sugar, quantity: 6 });
  world.putInCart('marina', { market: 106, item: 38, quantity: 12 });
  TestBed.inject(LineQuantityService).reprice(visits.buyer(), await cartService.cartLoad());
  await changes.settled();
  expect(world.cart('marina', 106).items).toMatchObject([
    { quantity: 6, price: 8.19 },
    { quantity: 12, price: 2.19 },
  ]);
});

it('leaves a line as it is whose campaign price is that of the shelf', async () => {
  const { visits, cartService, changes, servers, world } = await shopping('marina', 106);
  world.putInCart('marina', { market: 106, item: sugar, quantity: 3 });
  // Three units are below the minimum of six, and the line's price equals the campaign's. That
  // looks like a stored price to be taken back, but 8.99 isn't lower than the shelf's 8.99, so
  // `missingPrice` finds nothing to change.
  const campaign = { quantity: 6, price: 8.99, id_campaign: 1, end_date: '2999-12-31' };
  const carts = await cartService.cartLoad();
  const buyer = { ...visits.buyer(), campaignProducts: { 10036: campaign } };
  TestBed.inject(LineQuantityService).reprice(buyer, carts);
  await changes.settled();
  expect(servers.receivedAt('POST', '/commerce/api/cart/add-items')).toEqual([]);
});

it('adds to the line of a product whose way of delivery was chosen, whatever leads to it', async () => {
  const { listed, visits, cartService, world } = await shopping('marina', 110);
  const product = await listed(145);
  const [, pink] = product.references;
  world.putInCart('marina', { market: 110, item: 145, quantity: 4, reference: pink.id });
  const [{ lines }] = world.carts.filter(({ store }) => store === 110);
  // The line now carries another product id than the listed product, as after a choice of
  // delivery. `priced` has to notice the difference and send the line's own ids.
  Object.assign(lines[0], { product: 402145, reference: 4021452, deliveryType: 'pickup' });
  const carts = await cartService.cartLoad();
  const add = (reference: number | null) =>
    TestBed.inject(LineQuantityService).priced(
      { id: product.id, quantity: 1, reference },
      product,
      visits.buyer(),
      carts,
    );
  // Both entries are built from the same carts before either is sent. The one for `pink` joins the
  // line of four and makes five; the one without a reference belongs to no held line and opens its
  // own with one unit.
  await cartService.add(visits.buyer(), { products: [add(pink.id), add(null)] });
  expect(world.cart('marina', 110).items).toMatchObject([
    { quantity: 5, reference: { reference_description: 'Rosa' }, delivery_type: 'pickup' },
    { quantity: 1, reference: null },
  ]);
});
