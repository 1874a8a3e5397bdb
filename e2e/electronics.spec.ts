/*
 * Plays the electronics store's checkout in a browser against servers whose world the tests set up
 * and read directly. A test fills marina's cart, or buys from a product's page, then goes through
 * the delivery step to payment and pays package by package. Failures come from `answerNext` and
 * delays from `holdRequests`; both act on requests still to come, so they stand before the step
 * that sends one. The screen shows what the customer is told, while `linesOf`, `ordersOf` and
 * `receivedAt` show what reached the servers. These three look once, without retrying, so a check
 * that may run ahead of a request needs `expect.poll`.
 */
import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { addressAt } from '../servers/world/places.ts';
import { dialects } from './dialects.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { storedOnPhone } from './phone-storage.ts';
import { button, buttonWith, closeSheetBy, field, sheetsGone } from './screen.ts';
import { dock, findProduct, tapCard } from './shop.ts';
import { signIn } from './sign-in.ts';

/**
 * These are item numbers. The product id of one seller's offer is the seller's number times 1000
 * plus the item: seller 401 and item 136 give 401136. `openCheckout` also relies on their order,
 * as it picks the seller by comparing with `television`.
 */
const coffeeMaker = 136;
const fryer = 137;
const fridge = 141;
const television = 143;
const headphones = 146;
const charger = 149;
const offers = '/commerce/api/products/market-delivery/';
const swaps = '/commerce/api/cart/*/replace_by';
const checkouts = '/commerce/cart/*/checkout/';
const swapFailed = 'Não foi possível alterar a forma de entrega';
const nothingOffered = 'O endereço ultrapassa a distância de entrega e esse produto não possui retirada.';

// Signing in comes first, so whatever a test changes in the world happens to a customer who is
// already signed in.
test.beforeEach(({ page, servers }) => signIn(page, servers, 'marina'));

test('an appliance is picked up although neither addresses nor offers can be read any more', async ({
  page,
  servers,
}) => {
  // In a variable of its own the object would have its `deliveryType` widened to `string`; `as
  // const` keeps the literal type.
  const line = { market: 110, item: coffeeMaker, from: 401, quantity: 1, deliveryType: 'pickup' as const };
  const { id } = servers.world.putInCart('marina', line);
  await page.goto(`/tabs/market/checkout-dover-eletro/110/cart/${id}/`);
  await toPayment(page);
  await chooseMethod(page, unpaid(page, 1), 'Pagamento via pix');
  // Queued only after the delivery step and the choice of Pix, which need both answers. Nine
  // failures each leave room for repeated reads, so a payment that depended on either one would
  // not get through.
  for (const path of ['*/shipping-address/*', offers]) servers.answerNext({ path, status: 500, times: 9 });
  await button(unpaid(page, 1), 'Realizar pagamento').click();
  await expect(paid(page, 1)).toContainText('via PIX');
});

test('services are offered with what a unit costs in a campaign', async ({ page, servers }) => {
  servers.world.item(headphones).rules['add'] = 'garantia';
  await page.goto('/tabs/market/market-detail/110');
  await openProduct(page, servers, headphones);
  // Two units cost 2 x 149,90 = 299,80. The third brings the campaign's price to all of them: 3 x
  // 134,91 = 404,73, not 449,70.
  for (const amount of ['R$ 299,80', 'R$ 404,73']) {
    await button(product(page), 'Aumentar').click();
    await expect(product(page)).toContainText(amount);
  }
  await button(product(page), 'Adicionar na sacola').click();
  const services = page.locator('orvo-product-additional-modal');
  await expect(services).toContainText(/R\$ 179,90\s*R\$ 134,91/);
  // One unit at the campaign's price with its warranty: 134,91 + 89,90 = 224,81.
  await expect(services).toContainText(/Valor total:\s*R\$ 224,81/);
  await page.getByRole('checkbox', { name: 'Garantia estendida' }).click();
  await button(page, 'Continuar').click();
  await expect(product(page)).toHaveCount(0);
  // The cart keeps the full price, the services and the discount apart, so what the customer owes
  // has to be put together from the three.
  const { total_price, total_additionals, discounts } = servers.world.cart('marina', 110);
  // Three times 224,81.
  expect(total_price + total_additionals - discounts[0].discount).toBeCloseTo(674.43);
});

test('two products of two sellers: one delivered and paid by card, one picked up and paid by Pix', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two products and two orders');
  const { cards } = servers.world.person('marina');
  // A copy of the first card under an id and number of its own. It is not the default, so both
  // cards can be told apart by their last digits when the choice is changed later.
  cards.push({ ...cards[0], id: 14, card_number: '**** **** **** 7777', default: false });
  await test.step('the coffee makers, with a warranty', async () => {
    await page.goto('/tabs/market/market-detail/110');
    await openProduct(page, servers, coffeeMaker);
    await expect(product(page)).toContainText('Avenida dos Guarás, 250 - Jardim Guará - MA, 65000-102');
    await expect(way(product(page), 'Delivery')).toBeChecked();
    await button(product(page), 'Aumentar').click();
    // The offers depend on the quantity, so the tap on 'Aumentar' must ask for them again with 2.
    // The request leaves some time after the tap, hence the poll; until there is one, `at(-1)` is
    // undefined and the comparison simply fails and is repeated.
    await expect
      .poll(() => servers.receivedAt('POST', offers).at(-1)?.body)
      .toEqual({
        coordinates: { latitude: -2.512, longitude: -44.283 },
        items: [{ sku: '10136', quantity: 2 }],
      });
    await button(product(page), 'Adicionar na sacola').click();
    await page.getByRole('checkbox', { name: 'Garantia estendida' }).click();
    await button(page, 'Continuar').click();
    await expect(product(page)).toHaveCount(0);
    // `toMatchObject` compares the lengths of arrays too, so this also proves that a single
    // request added the two coffee makers together with their warranty.
    expect(servers.receivedAt('POST', '/commerce/api/cart/add-items').map(({ body }) => body)).toMatchObject([
      {
        is_main: true,
        products: [{ id: 401136, quantity: 2, additionals: [3], reference: '', delivery_type: 'delivery' }],
      },
    ]);
  });

  await test.step('the television waits for a store', async () => {
    await page.goto('/tabs/market/market-detail/110');
    await openProduct(page, servers, television);
    await way(product(page), 'Retirada').click();
    // Pickup alone is no complete choice: without a store there is no seller to buy from, so the
    // button stays disabled until `chooseStore` has run.
    await expect(button(product(page), 'Comprar')).toBeDisabled();
    await chooseStore(page, button(product(page), 'Escolher loja'), 'Eletro Sul');
    await button(product(page), 'Comprar').click();
    await button(page, 'Continuar sem o adicional').click();
    await expect(page).toHaveURL(/cart-detail\/110\?tela=dover-eletro/);
    await expect(product(page)).toBeHidden();
    await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
    await expect(line(page, 'Televisor')).toContainText('Eletro Sul');
    // The delivery step counts products only: 2 x 129,90 + 1.599,90 = 1.859,70. Warranties and
    // delivery join the sum at the payment step.
    await expect(checkout(page).locator('.v-total')).toHaveText('Valor total: R$ 1.859,70');
    await toPayment(page);
  });

  const first = unpaid(page, 1);
  const second = unpaid(page, 2);
  const code = field(first, 'Código de segurança');
  const summary = page.locator('app-data-resume dd');
  await test.step('both are chosen before either is paid', async () => {
    // Products, services, delivery and the sum of them. The services are two warranties, 2 x 89,90
    // = 179,80, and the 24,90 is for the coffee makers alone, because the television is picked up.
    await expect(summary).toHaveText(['R$ 1.859,70', 'R$ 179,80', 'R$ 24,90', 'R$ 2.064,40']);
    // The first package on its own: 259,80 + 179,80 + 24,90 = 464,50. Three instalments of it are
    // 154,83 each, rounded to cents.
    await expect(first.locator('.is-total dd')).toHaveText('R$ 464,50');
    await chooseMethod(page, second, 'Pagamento via pix');
    await chooseMethod(page, first, '7777');
    await code.fill('999');
    await buttonWith(first, 'Trocar').click();
    await closeSheetBy(buttonWith(page.locator('app-choose-payment'), '0011'));
    // A security code belongs to one card, so changing from 7777 to 0011 must empty the field.
    // Otherwise 999 would be sent with the wrong card.
    await expect(code).toHaveValue('');
    await button(first, 'Selecionar parcelas').click();
    await closeSheetBy(buttonWith(page, '3x de R$ 154,83'));
    await code.fill('00');
    // Everything else is chosen by now, so the two-digit code is what keeps the button disabled.
    await expect(button(first, 'Realizar pagamento')).toBeDisabled();
  });

  await test.step('a refused card, then an accepted one', async () => {
    await code.fill('000');
    await button(first, 'Realizar pagamento').click();
    await expect(first).toContainText('Pagamento não autorizado');
    // The sheet of the refused attempt has to be gone before the code is typed again, or it would
    // still lie over the field.
    await sheetsGone(page);
    await code.fill('123');
    // Set up after the refusal, so that only the second attempt is held. While it is, the
    // confirmation sheet stays open long enough to be read.
    const order = await holdRequests(page, '**/checkout/');
    await button(first, 'Tentar novamente').click();
    await expect(page.locator('app-confirm-pay')).toContainText('3x de R$ 154,83 sem juros');
    order.release();
    await expect(paid(page, 1)).toContainText('Pagamento realizado com sucesso!');
    await sheetsGone(page);
    // With the first package paid, the summary covers the television alone, which has neither
    // services nor a delivery fee.
    await expect(summary).toHaveText(['R$ 1.599,90', 'Grátis', 'Grátis', 'R$ 1.599,90']);
  });

  await test.step('the other keeps its choice', async () => {
    await expect(second).toContainText('Pagamento via pix');
    await button(second, 'Realizar pagamento').click();
    await expect(paid(page, 2)).toContainText('Pague R$ 1.599,90 via PIX');
    await expect(paid(page, 2).getByRole('img', { name: 'QR Code do Pix' })).toBeVisible();
    await sheetsGone(page);
    // The package ordered last stands first, yet each keeps the number it had before payment.
    await expect(page.locator('app-follow-order-item h3 button')).toHaveText([/Pacote 2/, /Pacote 1/]);
    await expect(summary).toHaveCount(0);
    // Chromium refuses a page access to the clipboard without these permissions. Writing is needed
    // by the copy button, reading by the check below it.
    await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
    await button(paid(page, 2), 'Copiar Código').click();
    await expect
      .poll(() => page.evaluate('navigator.clipboard.readText()'))
      .toBe(await paid(page, 2).locator('.code').textContent());
  });

  const orders = ordersOf(servers);
  // The cart belongs to market 110 in both cases, but each order names the store that sells it.
  // The card order's 464.5 includes warranties and delivery, unlike the `amount` in its request.
  expect(orders).toMatchObject([
    { market: { id: 110, company_name: 'Eletro Norte' }, delivery_type: 'delivery', payed_amount: 464.5 },
    { market: { id: 110, company_name: 'Eletro Sul' }, delivery_type: 'pickup', payed_amount: 1599.9 },
  ]);
  // Three requests make two orders. The empty pattern stands for the refused card and accepts any
  // body; it is there because the arrays must be equally long. The card's `amount` of 259.8 is the
  // products alone, while `price` is an instalment of the full 464,50.
  expect(servers.receivedAt('POST', checkouts).map(({ body }) => body)).toMatchObject([
    {},
    { shipping_address: 11, payments: [{ type: 'card', amount: 259.8, installments: 3, price: '154.83' }] },
    { delivery_option: 1, payments: [{ type: 'pix', amount: 1599.9 }] },
  ]);
  // The phone forgets the cart once both of its packages are ordered. This happens after the last
  // answer, so the check has to wait for it.
  await expect.poll(() => storedOnPhone(page, 'currentCarts')).toBe('[]');

  await test.step('back from the app of his bank, the customer reads that it is paid', async () => {
    // `ordersOf` sorts by id, so index 1 is the later order, the one paid by Pix.
    servers.world.advance(orders[1].id);
    // The test's page is not really sent to the background, so the event that a browser fires on
    // return is dispatched by hand. It makes the page ask for the payment's state again.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(paid(page, 2)).toContainText('Pagamento realizado com sucesso!');
    await expect(button(paid(page, 2), 'Copiar Código')).toHaveCount(0);
  });

  await button(paid(page, 2), 'Acompanhar pedido').click();
  await expect(page.locator('app-order-detail')).toContainText(`Pedido: ${orders[1].order_number}`);
});

test('a line follows the page of its product: store, address, way, quantity and model', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two visits of the page');
  servers.world.putInCart('marina', {
    market: 110,
    item: fryer,
    from: 402,
    quantity: 1,
    deliveryType: 'pickup',
  });
  servers.answerNext({ path: offers, status: 500 });
  await page.goto('/tabs/market/market-detail/110');
  await openProduct(page, servers, fryer);
  const store = buttonWith(product(page), 'Endereço para retirada');

  await test.step('offers that could not be read', async () => {
    await expect(product(page)).toContainText('Erro ao carregar as informações de entrega.');
    await expect(button(product(page), 'Comprar')).toBeDisabled();
    await button(product(page), 'Tente novamente').click();
    await expect(store).toContainText('Eletro Sul');
  });

  await test.step('another store, refused and then accepted', async () => {
    // The refusal must leave both sides as they were: the page goes back to Eletro Sul, and the
    // same choice made again is sent as a new request.
    servers.answerNext({ path: swaps, status: 400 });
    await chooseStore(page, store, 'Eletro Norte');
    await expect(page.getByText(swapFailed)).toBeVisible();
    await expect(store).toContainText('Eletro Sul');
    await chooseStore(page, store, 'Eletro Norte');
    await expect.poll(() => linesOf(servers)).toEqual(['1 x 401137 pickup']);
  });

  await test.step('another address keeps way and store', async () => {
    await chooseAddress(page, button(product(page), 'Alterar'), 'Trabalho');
    // Three swaps by now: the refused one, the accepted one and the one for the new address. The
    // count has to be awaited first, since the store already reads 'Eletro Norte' and the check
    // below would pass before anything was sent.
    await expect.poll(() => servers.receivedAt('PATCH', swaps).length).toBe(3);
    await expect(store).toBeEnabled();
    await expect(store).toContainText('Eletro Norte');
  });

  await test.step('a way that was only ticked goes with the update', async () => {
    await way(product(page), 'Delivery').click();
    await button(product(page), 'Aumentar').click();
    // Unlike a change of store or address, ticking a way and raising the quantity send no swap by
    // themselves. Both wait for the button, which then turns '1 x 401137 pickup' into '2 x 401137
    // delivery'.
    expect(servers.receivedAt('PATCH', swaps)).toHaveLength(3);
    await button(product(page), 'Adicionar na sacola').click();
    await expect(product(page)).toHaveCount(0);
    expect(linesOf(servers)).toEqual(['2 x 401137 delivery']);
  });

  await test.step('a model is a line of its own, and a double tap adds it once', async () => {
    await tapCard(page, servers, fryer);
    await expect(product(page)).toContainText('Rua do Farol Velho');
    await buttonWith(product(page), 'Rosa').click();
    await expect(button(product(page), 'Comprar')).toBeEnabled();
    // Both clicks run in one task inside the page, so it cannot redraw or disable the button
    // between them. Two clicks by Playwright would each wait for the button to be ready and would
    // not show the problem.
    await button(product(page), 'Comprar').evaluate((buy: HTMLElement) => [buy.click(), buy.click()]);
    await button(page, 'Continuar sem o adicional').click();
    await expect(page).toHaveURL(/cart-detail/);
    // The line without a model keeps its quantity of 2, and the pink one is added beside it with
    // 1, not 2, in spite of the double tap.
    expect(servers.world.cart('marina', 110).items).toMatchObject([
      { quantity: 2, reference: null },
      { quantity: 1, reference: { reference_description: 'Rosa' } },
    ]);
  });
});

test("a product's page knows its line, its stock and the way that was chosen last", async ({
  page,
  servers,
}) => {
  test.slow(true, 'Four visits of the page');
  // A checkout has moved the charger to another seller than the one who lists it.
  servers.world.putInCart('marina', {
    market: 110,
    item: charger,
    from: 402,
    quantity: 4,
    deliveryType: 'delivery',
  });
  // The headphones are listed as sold out; of the other product only its seller has run out.
  for (const id of [110_146, 401_135]) servers.world.stock[id] = 0;
  await page.goto('/tabs/market/market-detail/110');

  await test.step('one more of what lies in the cart', async () => {
    await openProduct(page, servers, charger);
    await expect(buttonWith(dock(page), 'Quantidade')).toContainText('4');
    await button(page, 'Aumentar').click();
    await button(page, 'Adicionar').click();
    await expect(page.locator('app-product-frame')).toHaveCount(0);
    // The product is listed by one seller and lies in the cart from another. The page must still
    // recognise its line and raise it from 4 to 5, keeping seller 402, instead of adding a second
    // line.
    expect(linesOf(servers)).toEqual(['5 x 402149 delivery']);
  });

  await test.step('nothing left', async () => {
    // The text tells which stock ran out: the first is for a product that the store itself lists
    // as sold out, the second for one that its seller cannot supply.
    for (const [item, text] of [
      [headphones, 'Ops! Você atingiu o estoque máximo desta loja.'],
      [135, 'Ops! Limite em estoque atingido.'],
    ] as const) {
      await page.goto('/tabs/market/market-detail/110');
      await openProduct(page, servers, item);
      await button(product(page), 'Comprar').click();
      await expect(page.getByText(text)).toBeVisible();
    }
    // Neither attempt got into the cart; the one line is the charger's.
    expect(linesOf(servers)).toHaveLength(1);
  });

  await test.step('a second try with another way', async () => {
    await page.goto('/tabs/market/market-detail/110');
    await openProduct(page, servers, coffeeMaker);
    await expect(button(product(page), 'Comprar')).toBeEnabled();
    // The product does get into the cart, but the answer is dropped. As the read of the cart fails
    // as well, the page cannot find out what happened and has to say so.
    servers.answerNext({ path: '/commerce/api/cart/add-items', lose: true });
    servers.answerNext({ path: '/commerce/api/cart/market/*', status: 500 });
    await button(product(page), 'Comprar').click();
    await button(page, 'Continuar sem o adicional').click();
    await expect(page.getByText('Não sabemos se deu certo.')).toBeVisible();
    // By then the page knows that the product is in the cart, and asks for no service again.
    await page.waitForResponse('**/api/cart/market/*');
    await way(product(page), 'Retirada').click();
    await chooseStore(page, button(product(page), 'Escolher loja'), 'Eletro Sul');
    await button(product(page), 'Comprar').click();
    await expect(page).toHaveURL(/cart-detail/);
    // The second try changes the coffee maker that the first one had added, in seller as well as
    // in way. Had the page taken it for a new product, there would be two coffee makers here.
    expect(linesOf(servers)).toEqual(['5 x 402149 delivery', '1 x 402136 pickup']);
  });
});

test('the delivery step shows what the cart holds, at every address', async ({ page, servers }) => {
  test.slow(true, 'Many swaps');
  // An address outside the area of every seller, needed by the step in which nothing can be paid.
  servers.world.person('marina').addresses.push(addressAt('64000-101', { id: 14, nickname: 'Teresina' }));
  await openCheckout(page, servers, [coffeeMaker, charger]);
  const coffee = line(page, 'Cafeteira');
  const pay = button(checkout(page), 'Ir para pagamento');
  const change = button(checkout(page), 'Trocar endereço');

  await test.step('a refused swap', async () => {
    servers.answerNext({ path: swaps, status: 400 });
    await way(coffee, 'Retirada').click();
    await expect(page.getByText(swapFailed)).toBeVisible();
    await expect(pay).toBeEnabled();
    // The tick has to return to what the cart still holds, or the customer would pay for a
    // delivery while the page promises a pickup.
    await expect(way(coffee, 'Delivery')).toBeChecked();
  });

  await test.step('paying waits for a swap, whose answer may get lost', async () => {
    // Held so that the state between tap and answer can be seen: paying now could order the line
    // in its old way.
    const swap = await holdRequests(page, '**/replace_by');
    servers.answerNext({ path: swaps, lose: true });
    await way(coffee, 'Retirada').click();
    await expect(pay).toBeDisabled();
    swap.release();
    await chooseStore(page, buttonWith(coffee, 'Eletro Norte'), 'Eletro Sul');
    // The store is part of the product id, so choosing Eletro Sul turns 401136 into 402136. The
    // charger's line must stay untouched.
    await expect.poll(() => linesOf(servers)).toEqual(['1 x 402136 pickup', '1 x 402149 delivery']);
    await way(coffee, 'Delivery').click();
    await expect.poll(() => linesOf(servers)).toEqual(['1 x 401136 delivery', '1 x 402149 delivery']);
  });

  await test.step('outside the range only what can be picked up is', async () => {
    await chooseAddress(page, change, 'Sítio');
    // The coffee maker was set to delivery a moment ago. As this address allows only its pickup,
    // the page changes the way itself, and the cart has to follow. The charger can still be
    // delivered.
    await expect(way(coffee, 'Retirada')).toBeChecked();
    await expect(pay).toBeEnabled();
    await expect(way(coffee, 'Delivery')).toBeDisabled();
    expect(linesOf(servers)).toEqual(['1 x 401136 pickup', '1 x 402149 delivery']);
    // The one whose answer got lost was sent again.
    expect(servers.receivedAt('PATCH', swaps)).toHaveLength(7);
  });

  await test.step('outside every area nothing can be paid', async () => {
    await chooseAddress(page, change, 'Teresina');
    // One message for each of the two lines. The address can still be changed, which is the way
    // out of this state.
    await expect(checkout(page).getByText(nothingOffered)).toHaveCount(2);
    await expect(change).toBeEnabled();
    await expect(pay).toBeDisabled();
  });

  await test.step('nor while the offers of a line are missing', async () => {
    servers.answerNext({ path: offers, status: 500 });
    await chooseAddress(page, change, 'Casa');
    await expect(button(checkout(page), 'Tente novamente')).toBeEnabled();
    // Without offers the page does not know whether the lines can be had at this address, so it
    // must not let the customer pay on the strength of the previous ones.
    await expect(pay).toBeDisabled();
    await button(checkout(page), 'Tente novamente').click();
    await expect(pay).toBeEnabled();
  });
});

test('a package whose answer is awaited or lost is never ordered twice', async ({ page, servers }) => {
  test.slow(true, 'Two orders');
  const cartId = await openCheckout(page, servers, [coffeeMaker, television]);
  // The cards cannot be read at the payment step. Pix needs none, so the first package must be
  // payable all the same.
  servers.answerNext({ path: '/commerce/auth/me/payment-method/', status: 500 });
  await toPayment(page);
  const first = unpaid(page, 1);
  const second = unpaid(page, 2);

  await test.step('the answer is lost, and Pix pays without the cards', async () => {
    await chooseMethod(page, first, 'Pagamento via pix');
    servers.answerNext({ path: checkouts, lose: true });
    await button(first, 'Realizar pagamento').click();
    // One coffee maker and its delivery: 129,90 + 24,90 = 154,80.
    await expect(paid(page, 1)).toContainText('Pague R$ 154,80 via PIX');
    await sheetsGone(page);
    // The order was made although its answer got lost. The page has to find it by reading, since
    // sending the request again could order the package twice.
    expect(servers.receivedAt('POST', checkouts)).toHaveLength(1);
  });

  await test.step('the sheet is closed before the answer', async () => {
    await chooseMethod(page, second, 'Pagamento via pix');
    // The request reaches the servers twice although the page sends it once, so they too are
    // tested for making a single order of it.
    servers.answerNext({ path: checkouts, repeat: true });
    const order = await holdRequests(page, '**/checkout/');
    await button(second, 'Realizar pagamento').click();
    await closeSheetBy(button(page.locator('app-confirm-pay'), 'Fechar'));
    // A second tap while the first request is still held. It must lead back to the payment under
    // way and not start another.
    await second.locator('vendaro-button').click();
    order.release();
    await expect(paid(page, 2)).toContainText('Pague R$ 1.624,80 via PIX');
  });

  // The line has asked for the second one twice.
  expect(servers.receivedAt('POST', checkouts)).toHaveLength(3);
  // The amounts are 129,90 and 1.599,90 with 24,90 for delivery added to each. Two entries prove
  // that neither the lost answer nor the repeated request made an extra order.
  expect(ordersOf(servers).map(({ payed_amount }) => payed_amount)).toEqual([154.8, 1624.8]);
  await page.goto(`/tabs/market/checkout-dover-eletro/110/cart/${cartId}`);
  await expect(page.getByText('Este carrinho não está mais aberto')).toBeVisible();
});

test('a package that another phone orders at the same moment shows what was ordered there', async ({
  page,
  servers,
}) => {
  const { world } = servers;
  await openCheckout(page, servers, [coffeeMaker]);
  await toPayment(page);
  await chooseMethod(page, unpaid(page, 1), 'Pagamento via pix');
  // Holds this page's own order back, so that the other phone's request arrives first.
  // `waitForRequest` has to be set up before the tap, or the request could pass unnoticed.
  const order = await holdRequests(page, '**/checkout/');
  const asked = page.waitForRequest('**/checkout/');
  await button(unpaid(page, 1), 'Realizar pagamento').click();
  const request = await asked;
  const data = request.postDataJSON() as {
    payments: object[];
    delivery_data: { content: { delivery_tax: number } };
  };
  const [card] = world.person('marina').cards;
  // The other phone pays differently: by card in two instalments. The later properties win over
  // those spread before them, so `type` replaces the Pix of the copied payment.
  data.payments = [
    { ...data.payments[0], ...card, type: 'card', paymentId: card.id, installments: 2, cvv: '123' },
  ];
  // The fee is changed in the servers' world and in the request alike, so that the two agree. It
  // makes the order's total 129,90 + 74,90 = 204,80, which this page could not have worked out
  // from what it had read.
  data.delivery_data.content.delivery_tax = world.electronicsFee = 74.9;
  // Requests made through `page.request` do not pass through the page's routes, so this one is not
  // held. `failOnStatusCode` ends the test here if the order is not accepted.
  await page.request.post(request.url(), { data, headers: request.headers(), failOnStatusCode: true });
  order.release();

  await expect(page.getByText('Pedido feito. Total: R$ 204,80.')).toBeVisible();
  await paid(page, 1).getByRole('button', { name: 'Pacote 1' }).click();
  // The page asked for Pix but must show the order that exists: 204,80 in two instalments of
  // 102,40.
  await expect(paid(page, 1)).toContainText('2x de R$ 102,40');
  await expect(paid(page, 1)).toContainText('R$ 74,90');
  expect(ordersOf(servers)).toMatchObject([{ payed_amount: 204.8 }]);
});

test('packages that are told in few words, and called anew in each split, are ordered once', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two orders, and two visits of the checkout');
  // These have to be in force before the checkout opens, so that its first split is already told
  // in this way. With new ids in each split, a package cannot be recognised by its id alone.
  for (const dialect of ['new package ids', 'short packages', 'null for a free delivery']) {
    dialects[dialect](servers);
  }
  await openCheckout(page, servers, [coffeeMaker, television]);
  await expect(way(line(page, 'Cafeteira'), 'Delivery')).toBeChecked();
  await toPayment(page);
  const total = (block: Locator) => block.locator('.is-total dd');

  await test.step('the answer is lost', async () => {
    // The fee is null here, so the total is the bare price of the product; 24,90 would be added
    // otherwise.
    await expect(total(unpaid(page, 1))).toHaveText('R$ 129,90');
    await chooseMethod(page, unpaid(page, 1), 'Pagamento via pix');
    servers.answerNext({ path: checkouts, lose: true });
    await button(unpaid(page, 1), 'Realizar pagamento').click();
    await expect(paid(page, 1)).toContainText('Pague R$ 129,90 via PIX');
    await sheetsGone(page);
  });

  await test.step('the customer comes back before the answer', async () => {
    await expect(total(unpaid(page, 2))).toHaveText('R$ 1.599,90');
    await chooseMethod(page, unpaid(page, 2), 'Pagamento via pix');
    const order = await holdRequests(page, '**/checkout/');
    const asked = page.waitForRequest('**/checkout/');
    await button(unpaid(page, 2), 'Realizar pagamento').click();
    // Makes sure that the order is on its way before the customer leaves. Without this the page
    // might be left before there is anything to await.
    await asked;
    await closeSheetBy(button(page.locator('app-confirm-pay'), 'Fechar'));
    await button(checkout(page), 'Voltar').click();
    await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
    await toPayment(page);
    // The new visit numbers the remaining packages afresh, so the television is now 'Pacote 1'.
    // Its choice of payment stays locked because the order sent during the first visit has no
    // answer yet.
    await expect(unpaid(page, 1)).toContainText('Televisor');
    await expect(unpaid(page, 1).locator('app-select-payment button')).toBeDisabled();
    order.release();
    await expect(paid(page, 1)).toContainText('Pague R$ 1.599,90 via PIX');
  });

  // One request for each package, in spite of the lost answer, the new ids and the second visit.
  expect(servers.receivedAt('POST', checkouts)).toHaveLength(2);
  expect(ordersOf(servers).map(({ payed_amount }) => payed_amount)).toEqual([129.9, 1599.9]);
});

test('a card that was deleted elsewhere and the Pix of an expired order ask for no payment', async ({
  page,
  servers,
}) => {
  await openCheckout(page, servers, [coffeeMaker]);
  await toPayment(page);
  const block = unpaid(page, 1);
  await chooseMethod(page, block, 'Visa');
  await button(block, 'Selecionar parcelas').click();
  await closeSheetBy(buttonWith(page, '3x de R$'));
  await field(block, 'Código de segurança').fill('123');
  // Taken away after the page has read the cards and one is chosen, so the page learns of it only
  // when it tries to pay.
  servers.world.person('marina').cards = [];
  await button(block, 'Realizar pagamento').click();
  await expect(page.getByText('O pedido mudou.')).toBeVisible();
  await sheetsGone(page);

  await chooseMethod(page, block, 'Pagamento via pix');
  await button(block, 'Realizar pagamento').click();
  await expect(paid(page, 1)).toContainText('via PIX');
  await sheetsGone(page);
  // No tap follows this change: the page has to notice by itself that the order can no longer be
  // paid, and take the Pix away.
  servers.world.advance(ordersOf(servers).at(-1)!.id, 8);
  await expect(paid(page, 1)).toContainText('Não há mais nada a pagar.');
  await expect(paid(page, 1)).not.toContainText('via PIX');
});

test("a customer's own price is charged as the page promised, and nothing beside it", async ({
  page,
  servers,
}) => {
  test.slow(true, 'From the store to the order');
  // Exactly as many as the test buys. Stock is kept under the market's number times 1000 plus the
  // item, here 110146.
  servers.world.stock[110_000 + headphones] = 3;
  const body = { id: 401_000 + headphones, amount_in_stock: 9, market: { company_name: 'Eletro Norte' } };
  servers.answerNext({ path: '/commerce/market/110/product/*/stock-from-cd/', status: 200, body });
  await page.goto('/tabs/market/market-detail/110');
  await openProduct(page, servers, headphones);
  await button(product(page), 'Aumentar').click();
  await button(product(page), 'Aumentar').click();
  // Three units at the campaign's price, 3 x 134,91. `first` is needed where several totals match,
  // as Playwright refuses to check the text of more than one element.
  await expect(product(page).locator('.v-total').first()).toContainText('R$ 404,73');
  await expect(product(page).getByRole('region', { name: 'Centro de distribuição' })).toBeVisible();
  await button(product(page), 'Comprar').click();
  await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
  await expect(checkout(page).locator('.v-total')).toContainText('R$ 404,73');
  await toPayment(page);
  await chooseMethod(page, unpaid(page, 1), 'Pagamento via pix');
  await button(unpaid(page, 1), 'Realizar pagamento').click();
  await expect(paid(page, 1)).toContainText('Pague R$ 429,63 via PIX');
  // The discount is 3 x 149,90 - 404,73 = 44,97. The amount paid is 404,73 + 24,90 for delivery =
  // 429,63, the same as the page announced.
  expect(ordersOf(servers)).toMatchObject([{ total_discounts: 44.97, payed_amount: 429.63 }]);
});

test('an address that lacks its point on the map leads there, and back to where it was needed', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two visits to the map');
  // This is the world's own record and not a copy: the test breaks it in place, and later reads
  // from it what the page has saved.
  const [address] = servers.world.person('marina').addresses;
  const placeOnMap = async (within: Locator) => {
    await expect(within).toContainText('Falta marcar este endereço no mapa');
    await button(within, 'Marcar no mapa').click();
    // The map draws this shape once it is ready; confirming earlier could save a point that has
    // not been set yet.
    await expect(page.locator('app-map .leaflet-overlay-pane path')).toBeVisible();
    await button(page.locator('vendaro-confirm-location'), 'Confirmar Endereço').click();
    await button(page.locator('vendaro-confirm-address'), 'Confirmar Endereço').click();
  };
  address.coordinates = [NaN, NaN];
  await page.goto('/tabs/market/market-detail/110');
  await openProduct(page, servers, coffeeMaker);
  await placeOnMap(product(page));
  await expect(way(product(page), 'Delivery')).toBeChecked();
  // The point is filled in while the rest of the address, such as its number, stays as it was.
  expect(address).toMatchObject({ number: '250', coordinates: [-2.512, -44.283] });

  address.coordinates = [NaN, NaN];
  // The point is removed once more, so that the way to the map and back is also tried from the
  // checkout.
  await openCheckout(page, servers, [headphones]);
  await placeOnMap(checkout(page));
  await expect(way(line(page, 'Fone'), 'Delivery')).toBeChecked();
});

test.describe('a customer without an address', () => {
  test.slow(true, 'The whole road to an address');
  // The browser reports this position without asking, which lets the page suggest a street near
  // it.
  test.use({ geolocation: { latitude: -2.529, longitude: -44.3005 }, permissions: ['geolocation'] });
  // Hooks of the file run before those of a group, so the addresses are removed after the sign-in.
  // `void` keeps the hook from returning the array.
  test.beforeEach(({ servers }) => void (servers.world.person('marina').addresses = []));

  async function addAddress(page: Page): Promise<void> {
    await button(page, 'Cadastrar').click();
    await button(page, 'Adicionar novo endereço').click();
    await buttonWith(page, 'Rua das Mangueiras, 100 - São Luís').click();
    // Three screens in a row have a button of the same name. Looking inside the screen's own
    // element avoids pressing that of another one still in the page.
    const confirm = (screen: string) =>
      button(page.locator(`vendaro-${screen}`), 'Confirmar Endereço').click();
    await field(page, 'Número').fill('12');
    await confirm('addres-confirmation-modal');
    await confirm('confirm-location');
    // The form is filled from the point confirmed before; waiting for the street keeps the test
    // from confirming an empty form.
    await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
    await confirm('confirm-address');
  }

  test('adds one from the checkout, and takes the way that is offered there', async ({ page, servers }) => {
    await openCheckout(page, servers, [fridge]);
    await expect(checkout(page)).toContainText('Você não possui endereço cadastrado.');
    await addAddress(page);
    await expect(checkout(page).locator('app-step-one')).toContainText('Rua das Mangueiras, 12');
    // The line was put into the cart as a delivery, but no address stood behind that. With the new
    // one the page asks the customer to choose instead of changing the way silently, and paying
    // waits for the choice.
    await expect(button(checkout(page), 'Ir para pagamento')).toBeDisabled();
    await expect(line(page, 'Geladeira')).toContainText('Escolha como você quer receber este produto.');
    await way(line(page, 'Geladeira'), 'Retirada').click();
    await toPayment(page);
    await expect(unpaid(page, 1)).toContainText('Eletro Norte');
  });

  test('adds one from a product, and goes on in the store', async ({ page, servers }) => {
    await page.goto('/tabs/market/market-detail/110');
    await openProduct(page, servers, coffeeMaker);
    await addAddress(page);
    // After the address is saved, the customer is back at the product he came from and not in a
    // list of addresses.
    await expect(page).toHaveURL(/product-dover-eletro;marketId=110\?dover=true&cart=%5B%5D&cart_id=$/);
    await expect(product(page)).toContainText('Rua das Mangueiras, 12');
    await button(product(page), 'Adicionar na sacola').click();
    await button(page, 'Continuar sem o adicional').click();
    // 'Adicionar na sacola' leads back to the store, while 'Comprar' leads to the cart.
    await expect(page).toHaveURL(/market-detail\/110/);
    expect(linesOf(servers)).toEqual(['1 x 401136 delivery']);
  });
});

const product = (page: Page) => page.locator('app-dover-eletro');
/**
 * A page left earlier may stay in the document, hidden. `:visible` leaves it out, so that the
 * locator finds one checkout after a second visit too.
 */
const checkout = (page: Page) => page.locator('app-checkout-dover-eletro:visible');
const line = (page: Page, hasText: string) => page.locator('app-product-item', { hasText });
/**
 * The number is looked for as a part of the text, so 'Pacote 1' would also match a tenth package;
 * the tests stay at two.
 */
const unpaid = (page: Page, number: number) =>
  page.locator('app-data-purchase', { hasText: `Pacote ${number}` });
const paid = (page: Page, number: number) =>
  page.locator('app-follow-order-item', { hasText: `Pacote ${number}` });
const way = (within: Locator, name: string) => within.getByRole('radio', { name });

/**
 * Writes each line as in '2 x 401137 delivery', so that one comparison covers quantity, seller,
 * item and way, as well as the order and number of lines.
 */
function linesOf(servers: Servers): string[] {
  const { items } = servers.world.cart('marina', 110);
  return items.map(({ quantity, product, delivery_type }) => `${quantity} x ${product.id} ${delivery_type}`);
}

function ordersOf(servers: Servers) {
  // Oldest first, as later orders have higher ids. `toSorted` makes a new array and leaves the
  // world's own one as it is.
  return servers.world.ordersOf('marina').toSorted((one, other) => one.id - other.id);
}

/** From the store's front, once it shows its products. */
async function openProduct(page: Page, servers: Servers, item: number): Promise<void> {
  // The search starts only once the store's front has loaded.
  await expect(page.locator('product-list-item').first()).toBeVisible();
  await findProduct(page, servers, item);
}

/** Opens the checkout of a cart with one of each item, to be delivered. Answers the cart's id. */
async function openCheckout(page: Page, servers: Servers, items: number[]): Promise<number> {
  // Every item is put into the same cart, so the id from the first call serves for all. Items
  // below 143 come from seller 401, the others from 402, which is why the coffee maker and the
  // television make two packages. The list must not be empty, or there is no id to take.
  const [{ id }] = items.map((item) =>
    servers.world.putInCart('marina', {
      market: 110,
      item,
      from: item < television ? 401 : 402,
      quantity: 1,
      deliveryType: 'delivery',
    }),
  );
  await page.goto(`/tabs/market/checkout-dover-eletro/110/cart/${id}/`);
  return id;
}

async function toPayment(page: Page): Promise<void> {
  await button(checkout(page), 'Ir para pagamento').click();
  // Waits for the step itself, because the payment blocks that the callers use next do not exist
  // before it.
  await expect(page.getByRole('heading', { name: 'Pagamento', level: 1 })).toBeVisible();
}

async function chooseStore(page: Page, opener: Locator, name: string): Promise<void> {
  await opener.click();
  await way(page.locator('app-list-address-store-modal'), name).click();
  // The radio only marks a store; this button confirms it and closes the sheet. In the modals for
  // addresses and payment methods a single tap does both.
  await closeSheetBy(button(page, 'Retirar nessa loja'));
}

async function chooseAddress(page: Page, opener: Locator, name: string): Promise<void> {
  await opener.click();
  await closeSheetBy(buttonWith(page.locator('vendaro-list-address-modal'), name));
}

async function chooseMethod(page: Page, block: Locator, name: string): Promise<void> {
  await button(block, 'Selecione o método de pagamento').click();
  await closeSheetBy(buttonWith(page.locator('app-choose-payment'), name));
}
