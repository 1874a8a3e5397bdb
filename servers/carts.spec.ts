/*
 * Checks the cart endpoints with requests to the demo servers, and compares the answers as well as
 * the state left in `servers.world`. Carts are filled by a request through `asUser`, or directly
 * with `putInCart`. `figures` boils a cart down, so that an expected `[12.87, 1.29]` reads as
 * 12.87 before one discount of 1.29. Product ids join store and item: 101011 is item 11 in store
 * 101.
 */
import type { CartRecord } from './world/cart-record.ts';
import type { LoyaltyRecord } from './world/loyalty.ts';
import { asUser, Person } from './as-user.ts';
import { expect, test } from '../e2e/fixture.ts';
import { boaVista, lagoaAzul } from '../e2e/sell.ts';

/** The total before discounts, and each discount. */
const figures = ({ total_price, discounts }: CartRecord) => [
  total_price,
  ...discounts.map((one) => one.discount),
];

// The costs can be checked by hand: three at 4.29 make 12.87, and a tenth of that, rounded, is
// 1.29. Seven at 2.59 make 18.13 with two free, 5.18, while eighteen hold six groups but get only
// five free, 12.95.
test('a line is priced, taxed and discounted to the cent', async ({ request, servers }) => {
  const loyal = (item: number) => ({ validation: `online-${10_000 + item}` });
  // The price of 1 is never what is charged. For six of item 36 the row expects 49.14, which is
  // 8.19 each, so the stored price counts and not the one that was sent along.
  const stored = (item: number) => ({ price: 1, bxcore_campaign_id: 5000 + item });
  // Several rules come in pairs, one row just short and one just enough: five at 7.99 make 39.95,
  // six at 7.29 make 43.74. Limits have rows too: a tenth of 539.40 would be 53.94, but the
  // discount stops at 50.
  const rows: {
    is: string;
    id: number;
    quantity: number;
    /** As `figures` tells it. */
    costs: number[];
    /**
     * Only needed where the store isn't in the product id: 301038 belongs to centre 301 but is
     * bought through store 108.
     */
    market?: number;
    user?: Person;
    document?: string;
    sent?: object;
  }[] = [
    { is: 'an offer', id: 101002, quantity: 3, costs: [16.47] },
    { is: 'a low price that is switched off', id: 101010, quantity: 1, costs: [6.9] },
    { is: 'below the wholesale rule', id: 101031, quantity: 5, costs: [39.95] },
    { is: 'at the wholesale rule', id: 101031, quantity: 6, costs: [43.74] },
    { is: 'take 3, one short', id: 101011, quantity: 2, costs: [8.58] },
    { is: 'take 3', id: 101011, quantity: 3, costs: [12.87, 1.29] },
    { is: 'take 3, over the money limit', id: 110149, quantity: 6, costs: [539.4, 50] },
    { is: 'buy for 50, short', id: 101022, quantity: 10, costs: [49.9] },
    { is: 'buy for 50', id: 101022, quantity: 11, costs: [54.89, 5.49] },
    { is: 'one free per 3', id: 101009, quantity: 7, costs: [18.13, 5.18] },
    { is: 'one free per 3, over five groups', id: 101009, quantity: 18, costs: [46.62, 12.95] },
    { is: 'before the first step', id: 101012, quantity: 2, costs: [8.78] },
    { is: 'the last step', id: 101012, quantity: 12, costs: [52.68, 7.92] },
    { is: 'a closed combo', id: 101117, quantity: 3, costs: [359.7] },
    { is: 'an own price, short', id: 101016, quantity: 2, costs: [9.58] },
    { is: 'an own price, over its maximum', id: 101016, quantity: 12, costs: [57.48, 4.8] },
    { is: 'an own price by weight', id: 101066, quantity: 3, costs: [14.97, 1.5] },
    { is: 'no own price', user: 'caio', id: 101016, quantity: 3, costs: [14.37] },
    {
      is: "a customer's price",
      user: 'renata',
      document: lagoaAzul,
      id: 301025,
      quantity: 6,
      costs: [35.94, 6.9],
    },
    { is: 'every third for 1 real, twice at most', id: 101017, quantity: 9, costs: [80.1, 15.8] },
    { is: 'every second at half', id: 101018, quantity: 5, costs: [37.45, 7.49] },
    { is: 'a loyalty price without its token', id: 101019, quantity: 6, costs: [101.4] },
    { is: 'a loyalty price, over its maximum', id: 101019, quantity: 6, sent: loyal(19), costs: [101.4, 10] },
    { is: 'a loyalty price, short', id: 101021, quantity: 1, sent: loyal(21), costs: [13.9] },
    { is: 'a stored price, not asked for', id: 106036, quantity: 6, costs: [53.94] },
    { is: 'a stored price, short', id: 106036, quantity: 5, sent: stored(36), costs: [44.95] },
    { is: 'a stored price', id: 106036, quantity: 6, sent: stored(36), costs: [49.14] },
    { is: 'an expired stored price', id: 106099, quantity: 6, sent: stored(99), costs: [29.94] },
    { is: 'a stored price from 1 on', id: 106097, quantity: 1, costs: [8.49] },
    { is: 'the same in a supermarket', id: 101097, quantity: 1, costs: [9.49] },
    {
      is: 'a stored price by packages',
      market: 108,
      id: 301038,
      quantity: 2,
      sent: stored(38),
      costs: [3.78],
    },
    {
      is: "a seller's price",
      user: 'renata',
      id: 109033,
      quantity: 2,
      sent: { price: 53.6 },
      costs: [107.2],
    },
    { is: 'ICMS', user: 'otavio', id: 106032, quantity: 3, costs: [44.22] },
    { is: 'ICMS outside the price', user: 'otavio', id: 106076, quantity: 1, costs: [17.9] },
    { is: "a customer's ICMS", user: 'renata', document: lagoaAzul, id: 301032, quantity: 1, costs: [14.74] },
    { is: 'ST', id: 106045, quantity: 3, costs: [28.65] },
  ];
  for (const {
    is,
    id,
    quantity,
    costs,
    market = Math.floor(id / 1000),
    user = 'marina',
    document,
    sent,
  } of rows) {
    // Without a reset, marina's five of item 31 would still lie in the cart when the next row adds
    // six, and both rows are about the exact quantity.
    servers.reset();
    const { ask, add } = asUser(request, user);
    const added = await add(market, [{ id, quantity, ...sent }], { document });
    const { body } = await ask<CartRecord>('GET', `/api/cart/${Number(added.body['cart_id'])}`);
    // Soft, so that one wrong price doesn't hide the rows after it; `is` names the row that
    // failed.
    expect.soft(figures(body), is).toEqual(costs);
  }
});

// The shape of `bonus` differs by campaign: money for item 11, null for item 22 while it is short
// of its 50 reais, and a list of free products for item 44, which is empty for a single piece of
// item 94. Item 9 keeps an empty list at three pieces and is told through `campaign_data` instead.
test('a line tells the app how to draw its campaign', ({ servers: { world } }) => {
  for (const [item, quantity] of [
    [11, 3],
    [22, 1],
    [44, 8],
    [94, 1],
    [9, 3],
  ]) {
    world.putInCart('marina', { market: 101, item, quantity });
  }
  expect(world.cart('marina', 101).items).toMatchObject([
    { bonus: 1.29 },
    { bonus: null },
    { bonus: [{ name: 'Água mineral com gás', quantity: 2 }], total_discount: 0 },
    { bonus: [] },
    { bonus: [], campaign_data: { campaignType: 'BXCORE_TAKE_PAY', quantityTrigger: 3 } },
  ]);
});

test('lists and combos give their discount only while enough of them is in the cart', async ({
  request,
  servers,
}) => {
  // With campaign 701 the third product lowers the sum from 31.39 to 30.31, so its discount sits
  // in the prices and none is listed. Campaign 710 lists its discount apart, and the fourth
  // product raises it from 2.16 to 7.11.
  for (const { campaign_id, items, costs } of [
    { campaign_id: 701, items: [1, 34], costs: [31.39] },
    { campaign_id: 701, items: [1, 34, 42], costs: [30.31] },
    { campaign_id: 710, items: [1, 42, 95], costs: [43.09, 2.16] },
    { campaign_id: 710, items: [1, 42, 53, 95], costs: [47.38, 7.11] },
  ]) {
    servers.reset();
    const products = items.map((item) => ({ id: String(301_000 + item), quantity: 1, reference: '' }));
    await asUser(request, 'renata').add(301, products, { campaign_id, document: boaVista });
    // The cart was filled for a customer, so it takes the same document to find it.
    expect
      .soft(figures(servers.world.cart('renata', 301, boaVista)), `${campaign_id}: ${items.join()}`)
      .toEqual(costs);
  }
});

test('an add adds units, a change sets them, and the last line takes the cart along', async ({
  request,
  servers: { world },
}) => {
  const { ask, add } = asUser(request, 'marina');
  const quantities = () => world.cart('marina', 101).items.map(({ quantity }) => quantity);

  await add(101, [{ id: 101056, quantity: 1, additionals: [2], reference: null }]);
  // The same product comes a second time, now with its id as text, and must join the first line: 1
  // + 1 = 2. Of the nine asked of 101005 only five are in stock.
  await add(101, [
    { id: '101056', quantity: 1, additionals: [], reference: 101056 },
    { id: 101005, quantity: 9 },
  ]);
  expect(quantities(), 'the second is cut down to its stock').toEqual([2, 5]);
  const { id, items, total_additionals } = world.cart('marina', 101);
  // The second add had an empty `additionals`, and the 13 reais of the first must outlive it.
  expect(total_additionals).toBe(13);

  // A change over the stock is refused, where an add was cut down to it.
  expect((await ask('PATCH', `/api/cart/${id}`, { id: items[1].id, quantity: 6 })).status).toBe(400);
  // Three replaces the five and isn't added to it; the zero after it takes the other line out.
  await ask('PATCH', `/api/cart/${id}`, { id: items[1].id, quantity: 3 });
  await ask('PATCH', `/api/cart/${id}`, { id: items[0].id, quantity: 0 });
  expect(quantities()).toEqual([3]);

  expect((await asUser(request, 'caio').ask('DELETE', `/api/cart/${id}`)).status).toBe(404);
  const { body } = await ask('DELETE', `/api/cart/${id}/delete-item/${items[1].id}`);
  expect(body).toEqual({ cart_id: id, total_price: 0, total_items: 0, detail: 'Cart deleted' });
  expect(world.cartsOf('marina', 101)).toEqual([]);
});

test('a refused add leaves nothing behind', async ({ request, servers }) => {
  // Renata may name a price of her own, as item 33 in the price table shows, but not just any
  // price: both 68.61 and 54.89 are refused for item 20.
  const refusals: { detail: string; user?: Person; entry: object; document?: string }[] = [
    { detail: 'Produto sem estoque', entry: { id: 101006 } },
    { detail: 'Produto não vendido nesta loja', entry: { id: 106001 } },
    { detail: 'Preço não permitido', entry: { id: 101020, price: 60 } },
    { detail: 'Preço não permitido', user: 'renata', entry: { id: 101020, price: 68.61 } },
    { detail: 'Preço não permitido', user: 'renata', entry: { id: 101020, price: 54.89 } },
    { detail: 'Cliente não encontrado', entry: { id: 101002 }, document: boaVista },
  ];
  for (const { detail, user = 'marina', entry, document } of refusals) {
    // A product that can be sold goes first, so an add that worked line by line would leave it in
    // the cart.
    const products = [{ id: 101001 }, entry].map((product) => ({ ...product, quantity: 1 }));
    expect
      .soft(await asUser(request, user).add(101, products, { document }))
      .toEqual({ status: 400, body: { detail } });
  }
  // There is no reset between the rows, so this one check, which allows not even an empty cart,
  // covers all six.
  expect(servers.world.carts).toEqual([]);
});

test('each customer and each centre has a cart of its own', async ({ request }) => {
  const { ask, add } = asUser(request, 'renata');
  // One request with products of two centres must make two carts, one for 301 and one for 302.
  await add(
    108,
    [
      { id: 301001, quantity: 1 },
      { id: 302001, quantity: 1 },
    ],
    { document: lagoaAzul },
  );
  const centres = async (query: string) =>
    (await ask<CartRecord[]>('GET', `/api/cart/market/108${query}`)).body.map(
      (cart) => cart.distribution_center?.id,
    );
  expect([
    await centres(`?document=${lagoaAzul}`),
    await centres(`?document=${boaVista}`),
    await centres(''),
  ]).toEqual([[301, 302], [], []]);
});

test('a check of the cart cuts and removes lines once', async ({ request, servers: { world } }) => {
  const { ask, add } = asUser(request, 'marina');
  await add(
    101,
    [89, 90, 1].map((item) => ({ id: 101_000 + item, quantity: 4 })),
  );
  const { id, items } = world.cart('marina', 101);
  // The stock falls after the add, so the check has to cut four pieces of item 1 to three.
  world.stock[101001] = 3;

  // Item 90 goes altogether, and its four pieces at 6.99 are reported as 27.96. `items` was read
  // before, so its indexes still count the removed line.
  expect((await ask('PATCH', `/api/cart/${id}/update`, {})).body).toMatchObject({
    updated: true,
    cart: { items: [{ quantity: 2 }, { quantity: 3 }] },
    updated_items: [{ item: { id: items[0].id } }, { item: { id: items[2].id } }],
    removed_items: [{ total_price: 27.96, product: { name: 'Leite condensado' } }],
  });
  // Item 90 can be added again, and a second check finds nothing more to do.
  await add(101, [{ id: 101090, quantity: 1 }]);
  expect((await ask('PATCH', `/api/cart/${id}/update`, {})).body).toMatchObject({ updated: false });
});

test('a coupon holds from its minimum on, and a second replaces the first', async ({
  request,
  servers: { world },
}) => {
  const { id } = world.putInCart('bruno', { market: 101, item: 1, quantity: 2 });
  const enter = async (cupom_id: string) =>
    (await asUser(request, 'bruno').ask('POST', `/api/cart/${id}/add-cupom`, { cupom_id })).status;

  // The codes are entered one after the other. The first is accepted, and the three refusals must
  // leave it in place, which the 5.58 below, a tenth of 55.80, shows.
  expect([
    await enter('BEMVINDO10'),
    await enter('VALE20'),
    await enter('SOUNOVO'),
    await enter('VENCIDO'),
  ]).toEqual([200, 422, 422, 422]);
  expect(figures(world.cart('bruno', 101))).toEqual([55.8, 5.58]);
  // Two more pieces bring the cart to 111.60, where VALE20 is accepted. Its 20 reais stand alone,
  // so the tenth of the first coupon is gone.
  world.putInCart('bruno', { market: 101, item: 1, quantity: 2 });
  await enter('VALE20');
  expect(figures(world.cart('bruno', 101))).toEqual([111.6, 20]);
});

test('electronics are split by seller and way, after a swap too', async ({ request, servers: { world } }) => {
  const { ask } = asUser(request, 'marina');
  for (const item of [135, 143, 136]) world.putInCart('marina', { market: 110, item, quantity: 1 });
  const { id, items } = world.cart('marina', 110);
  const split = async () => (await ask<CartRecord[]>('POST', `/api/cart/${id}/split`, {})).body;

  // After this swap seller 402 has something to deliver and something to pick up. That makes two
  // packages, since a package has one seller and one way.
  await ask('PATCH', `/api/cart/${id}/replace_by`, {
    origin_item_id: items[2].id,
    replace_by: 402136,
    delivery_type: 'pickup',
  });
  const packages = await split();
  expect(packages).toMatchObject([
    { market_id: 401, delivery_type: 'delivery', total_price: 129.9 },
    { market_id: 402, delivery_type: 'delivery' },
    { market_id: 402, delivery_type: 'pickup', items: [{ id: items[2].id, product: { id: 402136 } }] },
  ]);
  // Splitting again must not give the packages new ids, because a package can be asked for by its
  // id, as the next line does.
  expect(await split()).toEqual(packages);
  expect((await ask('GET', `/api/cart/${packages[0].id}`)).body).toMatchObject({ total_price: 129.9 });
});

test('a quote is a PDF with the total of the cart', async ({ request, servers: { world } }) => {
  const { id } = world.putInCart('renata', {
    market: 109,
    item: 33,
    quantity: 2,
    price: 50,
    document: boaVista,
  });
  const { body } = await asUser(request, 'renata').ask<string>('POST', `/api/filegenerate/cart/${id}/`, {
    seller_name: 'Renata',
  });
  const file = await (await request.get(body)).body();
  // Read as latin1, each byte is one character, so the whole file can be searched as text. `\s`
  // also matches a no-break space after `R$`.
  expect(file.toString('latin1')).toMatch(/^%PDF-.*\(Total: R\$\s100,00\).*%%EOF\n$/s);
});

test('a lost answer has changed the cart all the same', async ({ request, servers }) => {
  servers.answerNext({ path: '/commerce/api/cart/add-items', lose: true });
  // The client sees a failed request although the server has done the work: 2 x 27.90 = 55.80 is
  // in the cart.
  await expect(asUser(request, 'marina').add(101, [{ id: 101001, quantity: 2 }])).rejects.toThrow();
  expect(servers.world.cart('marina', 101).total_price).toBe(55.8);
});

test('loyalty offers depend on the document, and come in pages', async ({ request }) => {
  const marinas = '10020030169';
  const visitors = '00000000000';
  const caios = '10020030240';
  // Where `first` is left out, the page is expected to be empty: page 3 lies behind the 24 offers,
  // yet still tells their total.
  for (const { page = 1, total, first, ...query } of [
    { client_id: marinas, online_market: true, total: 24, first: 101003 },
    { client_id: marinas, online_market: true, page: 3, total: 24 },
    { client_id: visitors, online_market: true, total: 0 },
    { client_id: visitors, physical_market: true, sort_price: -1, total: 46, first: 101020 },
    { client_id: marinas, physical_market: true, category_id: 2, product: 'agua', total: 3, first: 101041 },
    { client_id: caios, physical_market: true, total: 0 },
  ]) {
    const answer = await request.post(
      `/commerce/api/campaigns/on/api/v1/campaign_item/list/crm/?page=${page}`,
      {
        headers: { Authorization: `Api-Key demoCrmC.${'0'.repeat(32)}` },
        data: { market_id: 101, ...query },
      },
    );
    const offers = (await answer.json()) as { total: number; data: LoyaltyRecord[] };
    expect.soft([offers.total, offers.data.at(0)?.product.id], JSON.stringify(query)).toEqual([total, first]);
  }
});

test('the crowd stands in one store, under ids of its own', async ({ request, servers: { world } }) => {
  const shelves = () => [101, 102].map((id) => world.productsOf(world.store(id)));
  const before = shelves();
  await request.post('/_demo/crowd');
  const [crowded, other] = shelves();

  expect([crowded.length - before[0].length, other.length - before[1].length]).toEqual([3000, 0]);
  // If two products shared an id, `world.product` could return only one of them, and the `sku` of
  // the other would differ.
  expect(crowded.filter(({ id, sku }) => world.product(id).sku !== sku)).toEqual([]);
  expect(world.cart('marina', 101).items).toHaveLength(100);
});
