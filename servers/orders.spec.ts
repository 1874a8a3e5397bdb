/*
 * Drives the servers over HTTP as named people and then looks straight into `world` to see what
 * each request changed: orders, stock, wallet and credit. The helpers at the top build the body of
 * a checkout that would be accepted, and each test bends it through `differs`. The expected
 * figures are worked out from the state in which the world begins, such as 400 pieces of product
 * 101001, so a test can't build on what another has sold. Within a test the steps lean on each
 * other and must keep their order.
 */
import { deliveryBenefit } from './world/delivery-benefits.ts';
import { available } from './world/wallet.ts';
import type { World } from './world/world.ts';
import { asUser, type Person } from './as-user.ts';
import { expect, test } from '../e2e/fixture.ts';
import { boaVista } from '../e2e/sell.ts';

const pix = (amount: number) => ({ amount, provider: 'pix', type: 'pix', installments: 1 });
const wallet = (amount: number) => ({ amount, provider: 'cashback', type: 'cashback', installments: 1 });
/**
 * It has no amount, so whoever uses it adds one, and may replace the instalments and the deadline
 * too.
 */
const slip = { provider: 'boleto_borcelo', type: 'boleto_borcelo', installments: 1, payment_deadline: '31' };

/**
 * The person's first saved card in the form that a checkout sends. `differs` is spread last, so it
 * can replace any field, even one that came from the saved card.
 */
function card(world: World, name: string, amount: number, differs = {}) {
  const [saved] = world.person(name).cards;
  return { ...saved, paymentId: saved.id, type: 'card', cvv: '123', installments: 1, amount, ...differs };
}

/**
 * As `differs` comes last it can replace a field or add one that the servers don't know.
 */
const purchase = (shipping_address: number, payments: object[], differs = {}) => ({
  delivery_type: 'delivery',
  delivery_option: 0,
  shipping_address,
  payments,
  occurence_action: null,
  is_nf_requested: true,
  platform: 1,
  ...differs,
});

test('a wrong checkout is refused and changes nothing; the right one is taken once', async ({
  request,
  servers: { world },
}) => {
  // Two pieces at 27.90 make 55.80, the sum that the payments below must reach.
  const { id } = world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  const post = (body: object) => asUser(request, 'marina').ask<number>('POST', `/cart/${id}/checkout/`, body);
  // Reads the saved card anew on each call and pays exactly 55.8, so a row that passes `differs`
  // is wrong in that one point only.
  const byCard = (differs = {}) => [card(world, 'marina', 55.8, differs)];
  // Each row must be wrong in one way, or another check could answer first. Thus 50 + 5.8 is the
  // right sum and fails only for the balance, and the card of tereza carries the right amount but
  // isn't marina's. The row with `occurrence_action` adds a second spelling beside
  // `occurence_action`, which is the one that the servers take. The last row brings a delivery
  // benefit worked out for 300 while the cart is worth 55.8.
  const rows: [object, string][] = [
    [purchase(13, byCard()), 'Endereço fora da área de entrega'],
    [purchase(81, byCard()), 'Endereço de entrega não encontrado'],
    [purchase(11, [pix(55.81)]), 'A soma dos pagamentos difere do total do pedido'],
    [purchase(11, [pix(55.800000001)]), 'Valor de pagamento inválido'],
    [purchase(11, [pix(50), wallet(5.8)]), 'Saldo insuficiente'],
    [purchase(11, [pix(0), ...byCard()]), 'Informe uma forma de pagamento'],
    [purchase(11, byCard({ cvv: '000' })), 'Pagamento não autorizado'],
    [purchase(11, byCard({ cvv: '' })), 'Código de segurança inválido'],
    [purchase(11, byCard({ installments: 4 })), 'Número de parcelas inválido'],
    [purchase(11, [card(world, 'tereza', 55.8)]), 'Cartão não encontrado'],
    [purchase(11, [{ ...slip, amount: 55.8 }]), 'Forma de pagamento não aceita'],
    [purchase(11, byCard(), { occurrence_action: null }), 'Campo desconhecido: occurrence_action'],
    [purchase(11, byCard(), { delivery_type: 'pickup' }), 'Campo inválido: delivery_option'],
    [purchase(11, byCard(), { campaign_discount: deliveryBenefit(101, 300) }), 'Campanha de frete inválida'],
  ];
  // A soft expectation lets the loop go on, so one run shows every row that fails.
  for (const [body, detail] of rows) expect.soft(await post(body)).toEqual({ status: 400, body: { detail } });
  // After all the refusals there is still no order and the stock is untouched.
  expect([world.ordersOf('marina'), world.product(101001).amount_in_stock]).toEqual([[], 400]);

  const right = purchase(11, byCard({ installments: 3 }));
  // Both requests are under way at once, as after a double click. Either may be the one that is
  // refused, so the next line looks for the refusal anywhere in the answers.
  const answers = await Promise.all([post(right), post(right)]);
  expect(answers).toContainEqual({ status: 400, body: { detail: 'Carrinho já finalizado' } });
  // The list must match in length as well, so this also proves that there is one order. The
  // payments add up to the 55.8 of the cart, while the order comes to 67.6, with 11.8 of charges
  // on top.
  expect(world.ordersOf('marina')).toMatchObject([{ status: 13, payed_amount: 67.6 }]);
  // The stock falls by 2 and not by 4, so the refused request took nothing.
  expect([world.cartsOf('marina', 101), world.product(101001).amount_in_stock]).toEqual([[], 398]);
  // The finished cart is no longer listed, but it can still be read under its id with its old
  // total.
  expect((await asUser(request, 'marina').ask('GET', `/api/cart/${id}`)).body['total_price']).toBe(55.8);
});

test('stock and wallet fall with a Pix order, follow a change of payment and come back', async ({
  request,
  servers: { world },
}) => {
  const { ask } = asUser(request, 'tereza');
  // A function, because wallet and stock must be read afresh after each step.
  const held = () => [available(world.person('tereza').wallet), world.product(101001).amount_in_stock];
  const cart = world.putInCart('tereza', { market: 101, item: 1, quantity: 4 });
  cart.coupon = 'VALE20';
  // The wallet offers the full 4 x 27.90 = 111.6. `pix(0)` names the way in which whatever the
  // wallet doesn't cover is paid; beside a card, as in the test above, it is refused.
  const body = purchase(81, [wallet(111.6), pix(0)], { campaign_discount: deliveryBenefit(101, 111.6) });
  const { body: id } = await ask<number>('POST', `/cart/${cart.id}/checkout/`, body);
  const order = `/market/101/order/${id}`;

  // The wallet gives 111.6 - 20 = 91.6 after the coupon, and 100.4 - 91.6 = 8.8 is left for the
  // Pix.
  expect(world.order(id)).toMatchObject({ status: 22, payed_amount: 100.4, cashback_used: 91.6 });
  expect((await ask('GET', `${order}/pix-qrcode/`)).body).toMatchObject({ amount: 8.8, status: 6 });
  // The wallet began with 28.9 + 91.6 = 120.5, and the stock with 396 + 4 = 400. Both are held
  // although the Pix is still unpaid.
  expect(held()).toEqual([28.9, 396]);

  await ask('POST', `${order}/cancel-payments/`, {});
  // This is the status of the Pix charge, 6 while it is open and 9 once cancelled, and not that of
  // the order.
  expect((await ask('GET', `${order}/pix-qrcode/`)).body['status']).toBe(9);
  // Together again 111.6, the total of the cart before coupon and charges.
  const payments = [wallet(10), card(world, 'tereza', 101.6)];
  const change = { delivery_type: 'delivery', payments, occurence_action: null, cart: cart.id };
  const changeIt = async () => (await ask('POST', `${order}/change-payment-methods/`, change)).status;
  // The first change takes the order from 22 to 13, so the second finds nothing to change. They
  // run one after the other, since the elements of an array are awaited in turn.
  expect([await changeIt(), await changeIt()]).toEqual([200, 400]);
  // The 91.6 came back before the new 10 were taken: 120.5 - 10 = 110.5. The goods stay reserved
  // throughout.
  expect([world.order(id).status, ...held()]).toEqual([13, 110.5, 396]);

  // Status 7 gives back what the order held, so both figures are those from before the purchase.
  await request.post(`/_demo/orders/${id}/advance`, { data: { status: 7 } });
  expect(held()).toEqual([120.5, 400]);
});

interface Sale {
  who: Person;
  market: number;
  /** The end of the address that the sale is sent to. */
  path: string;
  /**
   * Takes the id of the cart, as one of the sales has to repeat it in its body.
   */
  body: (cart: number) => object;
  /** The status in which the order begins. */
  status: number;
  /**
   * The expected `payed_amount`. It is above the 279 of the goods where charges are added.
   */
  charged: number;
}

test('every way of selling and every bank slip makes its order', async ({ request, servers: { world } }) => {
  const contact = { initial_phone: '98900000605', initial_email: '' };
  const onPlatform = { ...contact, platform: 1 };
  // 279 is the price of the goods in every sale here: 10 x 27.90.
  const offline = [{ amount: 279, provider: 'retirada' }];
  const bySeller = { ...onPlatform, delivery_type: 'delivery', observation: '', seller: 'R500' };
  const onCredit = { ...bySeller, customer: 601, send_link: false };
  const wholesale = { ...onPlatform, id_bxcore: 'C601' };
  const sales: Sale[] = [
    {
      who: 'otavio',
      market: 106,
      path: 'checkout/',
      // The slip is made out for the goods alone, and the order adds 12.9 to it.
      body: () => purchase(41, [{ ...slip, amount: 279 }]),
      status: 9,
      charged: 291.9,
    },
    {
      who: 'davi',
      market: 301,
      path: 'checkout/',
      body: () => purchase(61, [{ ...slip, amount: 279, installments: 32, payment_deadline: 502 }]),
      status: 9,
      charged: 279,
    },
    {
      who: 'julia',
      market: 102,
      path: 'checkout_link/',
      body: () => ({
        ...contact,
        payments: offline,
        delivery_type: 'delivery',
        send_checkout_link_whatsapp: true,
      }),
      status: 22,
      charged: 279,
    },
    {
      who: 'julia',
      market: 112,
      path: 'sale_checkout',
      body: () => ({
        ...onPlatform,
        send_link: true,
        deliveryType: 'pickup',
        seller: 'P700',
        payments: offline,
        is_offline_payment: true,
      }),
      status: 13,
      charged: 279,
    },
    {
      who: 'renata',
      market: 109,
      path: 'sale_checkout',
      // Here the slip has to include the charges, 279 + 29.9, and its amount comes as a string.
      body: () => ({
        ...onCredit,
        address: { id: 6010, customer: 601 },
        payments: [{ ...slip, amount: '308.9' }],
        is_nf_requested: false,
      }),
      status: 9,
      charged: 308.9,
    },
    {
      who: 'renata',
      market: 109,
      path: 'sale_checkout',
      // With `payments` null no way of paying is chosen yet, so the order begins unpaid, in status
      // 22.
      body: (cart) => ({
        ...bySeller,
        cart,
        send_link: true,
        is_c2c_order: true,
        payments: null,
        is_nf_requested: true,
      }),
      status: 22,
      charged: 279,
    },
    {
      who: 'renata',
      market: 301,
      path: 'checkout/sales-force',
      body: () => ({ ...onCredit, ...wholesale, payment_data: { installments: 33, type: 'boleto_borcelo' } }),
      status: 9,
      charged: 279,
    },
    {
      who: 'renata',
      market: 301,
      path: 'checkout/sales-force',
      body: () => ({ ...wholesale, payment_data: { installments: 1, type: 'pix' } }),
      status: 22,
      charged: 279,
    },
    {
      who: 'renata',
      market: 301,
      path: 'checkout_link/sales-force',
      // The phone comes with brackets and a dash, in contrast to the bare digits in `contact`, and
      // must be accepted too.
      body: () => ({ ...wholesale, initial_phone: '(98) 90000-0601' }),
      status: 22,
      charged: 279,
    },
  ];
  for (const { who, market, path, body, status, charged } of sales) {
    // renata sells on behalf of a customer, so her carts are filled under that document; the
    // others buy for themselves.
    const document = who === 'renata' ? boaVista : undefined;
    const { id } = world.putInCart(who, { market, item: 1, quantity: 10, document });
    const answer = await asUser(request, who).ask('POST', `/cart/${id}/${path}`, body(id));
    // renata sells five times in this loop, so the newest order must come first in the list;
    // `external_cart_id` proves that it is the one just made. The message carries the answer,
    // which tells why an order is absent.
    expect
      .soft(world.ordersOf(who)[0], `${who} at ${path}: ${JSON.stringify(answer)}`)
      .toMatchObject({ external_cart_id: id, status, payed_amount: charged });
  }

  const used = () => ['C4004', 'C606', 'C601'].map((code) => world.credits[code].used);
  // The slips draw on credit: otavio's 291.9 on top of 500 makes 791.9.
  expect(used()).toEqual([791.9, 279, 3087.9]);
  // Status 7 frees the 291.9 of this order and leaves the other two credits alone.
  world.advance(world.ordersOf('otavio')[0].id, 7);
  expect(used()).toEqual([500, 279, 3087.9]);
});

test('a package is paid alone, with its delivery data', async ({ request, servers: { world } }) => {
  const { ask } = asUser(request, 'marina');
  world.putInCart('marina', { market: 110, item: 135, quantity: 1 });
  const cart = world.putInCart('marina', { market: 110, item: 143, quantity: 1 });
  const split = await ask<{ id: number; total_price: number }[]>('POST', `/api/cart/${cart.id}/split`, {});
  // The first package is a cart of its own with its own id and total, and the test pays only that
  // one.
  const [{ id, total_price }] = split.body;
  const pay = (delivery_data: object) =>
    ask<number>('POST', `/cart/${id}/checkout/`, purchase(11, [pix(total_price)], { delivery_data }));
  const content = { delivery_tax: 24.9, items: [{ id: 401135 }] };

  // The same content is refused without the `quote` and taken with it.
  expect((await pay({ content })).status).toBe(400);
  const { body: order } = await pay({ quote: 'q-123', content });
  expect(world.order(order)).toMatchObject({
    market: { id: 110, company_name: 'Eletro Norte' },
    delivery_tax: 24.9,
  });
  expect((await ask('GET', `/market/110/order/${order}/pix-qrcode/`)).body['status']).toBe(6);
  const skus = () => world.cart('marina', 110).items.map(({ sku }) => sku);
  // Only the paid package has left the cart; the other product still waits there.
  expect(skus()).toEqual(['10143']);

  // Bought again, the product lies in the cart of store 110, which the order names, and not of its seller.
  await ask('POST', `/api/cart/${world.order(order).external_cart_id}/recreate`, {});
  expect(skus()).toEqual(['10143', '10135']);
});

test('orders are paged and filtered, and a Pix ends with its day', async ({
  request,
  servers: { world },
}) => {
  // Follows `next` from page to page until it is null and returns the status of each order in the
  // order listed.
  const listed = async (name: string, query: string) => {
    const headers = { Authorization: `token ${world.person(name).token}` };
    const statuses: number[] = [];
    let next: string | null = `/commerce/v3/accounts/orders/?only_c2c=false&page=1${query}`;
    while (next) {
      const answer = await request.get(next, { headers });
      const page = (await answer.json()) as { results: { status: { id: number } }[]; next: string | null };
      statuses.push(...page.results.map(({ status }) => status.id));
      next = page.next;
    }
    return statuses;
  };
  // The day is read from an order of the world, so the query fits whatever dates the world holds.
  const [year, month, day] = world.order(5030).ordered_at.split(/[-T]/);
  const queries = ['', '&status=2', '&search=galpori', `&year_in=${year}&month_in=${month}&day_in=${day}`];
  const lists = await Promise.all(queries.map((query) => listed('bruno', query)));
  // 34 orders need four pages, so this covers the last, part-filled page as well. The query with a
  // date lists the orders from that day on, not just those of the day.
  expect(lists.map(({ length }) => length)).toEqual([34, 12, 3, 12]);

  const { id } = world.putOrder('marina', { status: 22, daysAgo: 1 });
  // Put in as unpaid yesterday, the order has expired by the time it is listed and shows 8 in
  // place of 22.
  expect(await listed('marina', '')).toEqual([8]);
  // Another person's order is answered as if it didn't exist.
  expect((await asUser(request, 'bruno').ask('GET', `/v3/accounts/orders/${id}`)).status).toBe(404);
});

test('buying again leaves out what is sold out and keeps the open cart', async ({
  request,
  servers: { world },
}) => {
  const { external_cart_id } = world.putOrder('marina', { status: 6 });
  const again = async () =>
    (await asUser(request, 'marina').ask('POST', `/api/cart/${external_cart_id}/recreate`, {})).status;
  world.putInCart('marina', { market: 101, item: 19, quantity: 1 });
  world.stock[101004] = 0;

  expect(await again()).toBe(200);
  // The open cart keeps its product in front, and the ordered one follows with its old quantity.
  // As the length must match, this also shows that 101004 was left out.
  expect(world.cart('marina', 101).items).toMatchObject([{ sku: '10019' }, { sku: '10001', quantity: 2 }]);
  world.stock[101001] = 0;
  // Now nothing in the order can be bought, which is refused instead of answered with an empty
  // success.
  expect(await again()).toBe(400);
});

test('a card is saved by its last digits, up to five', async ({ request }) => {
  const save = (card_number: string) =>
    asUser(request, 'marina').ask('POST', '/auth/me/payment-method/', {
      customer_name: 'teste',
      document: '10020030169',
      card_number,
      cvv: '',
      default: false,
      expiration_date: '07/39',
      holder: 'Marina Teles',
      nickname: '',
      security_code: '',
    });
  // The order of the rows matters: the first saves nothing, the next two fill the places up to
  // five, and so the last meets the limit.
  const rows: [string, Record<string, unknown>][] = [
    ['4000 0000 0000 0003', { non_field_errors: ['Cartão inválido.'] }],
    ['5100 0000 0000 0008', { brand: 'Master', provider: 'cielo', card_number: '**** **** **** 0008' }],
    ['6000 0000 0000 0007', { brand: 'quelvi', provider: 'quelvi' }],
    ['4000 0000 0000 0002', { detail: 'Limite de cartões atingido.' }],
  ];
  for (const [number, answer] of rows) expect((await save(number)).body).toMatchObject(answer);
});

test('the codes of VR and Ticket work once', async ({ request, page }) => {
  const [client_id, secret] = [1, 2].map((last) => `00000000-0000-4000-8000-00000000000${last}`);
  // Returns the body whatever the status, so a refusal can be read like any other answer.
  const post = async (path: string, data: object, headers = {}) =>
    (await (await request.post(`/vr/${path}`, { data, headers })).json()) as Record<string, string>;
  const grant = await post('oauth/grant-code', { client_id, redirect_uri: '/vr/back' });
  const { access_token } = await post(
    'oauth/access-token',
    { grant_type: 'authorization_code', code: grant['redirect_uri'].split('/?code=')[1] },
    { Authorization: `Basic ${btoa(`${client_id}:${secret}`)}` },
  );
  const typed = {
    numero_cartao: '6370360000000007',
    nome_impressao: 'M',
    cvv: '123',
    mes_validade: 7,
    ano_validade: 2039,
  };
  const capture = () => post('captura/v2/cartoes', typed, { client_id, access_token });
  // Compares only the names of the fields, as the token itself can't be known beforehand. The
  // second capture repeats the first with the same access token.
  expect([await capture(), await capture()].flatMap(Object.keys)).toEqual(['cartao_token_id', 'error']);

  const client = { client_id: '0'.repeat(32), redirect_uri: '/ticket/back' };
  const query = new URLSearchParams({
    ...client,
    response_type: 'code',
    scope: 'openid edg-xp-mealdelivery-api offline_access',
    state: 's',
    nonce: 'n',
    acr_values: 'tenant:br-ben',
    ui_locales: 'pt',
  });
  await page.goto(`/ticket/connect/authorize?${query.toString()}`);
  await page.getByRole('link', { name: 'Entrar', exact: true }).click();
  // Waits for the redirect after the click; `state` must come back as it was sent.
  await expect(page).toHaveURL(/\/ticket\/back\?code=.+&state=s$/);
  const code = new URL(page.url()).searchParams.get('code') ?? '';
  const form = { ...client, client_secret: '0'.repeat(40), grant_type: 'authorization_code', code };
  const exchange = async () => (await request.post('/ticket/connect/token', { form })).status();
  // The same form is sent twice, so only the used code can make the second answer differ.
  expect([await exchange(), await exchange()]).toEqual([200, 400]);
});
