/*
 * These browser tests buy a cart through the shop's checkout and compare what the page shows with
 * what the fake servers received. A test opens the checkout for a named person, walks through
 * delivery, payment and revision, confirms for an expected total and then reads the body of the
 * posted order. The servers' `world` is shared, mutable state: a test changes it in the middle of
 * a purchase to play a store or a credit that changes behind the buyer's back. Faked answers are
 * queued before the step that asks for them, so the order of those lines matters. The groups cover
 * delivery fees, new addresses, booked hours, bank slips, coupons and sales made by a partner.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import {
  answerInvoice,
  confirmButton,
  confirmFor,
  nextButton,
  openCheckout,
  reviewWithPix,
  step,
  totalOf,
} from './buy.ts';
import { expect, test } from './fixture.ts';
import { buildWord, button, buttonWith, chooseOption, closeSheetBy, field, sheetsGone } from './screen.ts';
import { recordPhone } from './sell.ts';
import { dock, findProduct } from './shop.ts';

/**
 * The fee request of market 101, the store of the delivery tests that fail or delay this call. A
 * test that opens another market would not be touched by answers queued under this path.
 */
const fee = '/polygon/api/markets/101/deliverytax';

/**
 * Finds a row of the revision's sum by its label and returns its value cell. The label matches as
 * a substring, so it must occur in one row alone. Without such a row the locator is empty, which
 * the pick-up test uses to show that no fee is charged.
 */
function amount(page: Page, label: string) {
  return step(page, 'revision').locator('.v-sum > div', { hasText: label }).locator('dd');
}

/**
 * Returns the body of the order posted for a cart, and fails unless exactly one was posted. Tests
 * whose first confirmation is stopped by the page therefore also prove that nothing was sent then.
 * It does not suit a test in which the server itself refuses an order, as the refused post would
 * count too. `way` is the end of the path, and its slash, or the lack of one, must match the
 * request.
 */
function sentWith(servers: Servers, cartId: number, way = 'checkout/') {
  const posts = servers.receivedAt('POST', `/commerce/cart/${cartId}/${way}`);
  expect(posts).toHaveLength(1);
  return posts[0].body;
}

/**
 * Picks the address by its nickname inside the list's own element, so that the same word elsewhere
 * on the page cannot be hit.
 */
async function chooseAddress(page: Page, nickname: string): Promise<void> {
  await button(page, 'Trocar endereço').click();
  await closeSheetBy(buttonWith(page.locator('vendaro-list-address-modal'), nickname));
}

test.describe('delivery', () => {
  test('another address has another fee, and one outside the area none', async ({ page, servers }) => {
    const cart = await openCheckout(page, servers, 'marina');
    // 58,80 without delivery plus the home address's fee of 7,90. Later totals in this group build
    // on the same two numbers.
    await expect(totalOf(page, 'delivery')).toContainText('R$ 66,70');

    await chooseAddress(page, 'Sítio');
    await expect(page.getByText('Endereço fora da área de entrega')).toBeVisible();
    // The step must stay shut here, or an order could go to a place the store does not serve.
    // Choosing an address inside the area opens it again.
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    await chooseAddress(page, 'Trabalho');
    await reviewWithPix(page);
    await expect(step(page, 'revision')).toContainText('Rua do Farol Velho');
    await expect(amount(page, 'Taxa de entrega')).toHaveText('R$ 12,90');
    await answerInvoice(page, 'Sim');
    // The new fee replaces the old one instead of being added to it: 58,80 + 12,90 = 71,70.
    await confirmFor(page, servers, '71,70');

    const work = servers.world.person('marina').addresses.find(({ nickname }) => nickname === 'Trabalho');
    expect(sentWith(servers, cart)).toMatchObject({
      shipping_address: work?.id,
      delivery_option: 0,
      is_nf_requested: true,
    });
  });

  test('who has no address can pick his order up, and must say whether he wants an invoice', async ({
    page,
    servers,
  }) => {
    const cart = await openCheckout(page, servers, 'lia');
    await expect(page.getByText('Você não possui endereço cadastrado.')).toBeVisible();
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    await buttonWith(page, 'Retirada').click();
    await reviewWithPix(page);
    // Confirms on purpose before the invoice question is answered. The message has to appear and
    // the order must stay unsent, since `sentWith` accepts a single post at the end.
    await confirmButton(page).click();
    await expect(page.getByText('Por favor, selecione a opção da nota fiscal.')).toBeVisible();
    await expect(amount(page, 'Taxa de entrega')).toHaveCount(0);
    await answerInvoice(page, 'Não');
    // The delivered total of 66,70 less the fee of 7,90. The fee's row is gone altogether rather
    // than shown as zero.
    await confirmFor(page, servers, '58,80');

    // Pick-up is sent with `delivery_option` -1, while the delivery to an address above sends 0.
    expect(sentWith(servers, cart)).toMatchObject({
      delivery_type: 'pickup',
      delivery_option: -1,
      is_nf_requested: false,
    });
  });

  test('a store without delivery starts on the pick-up', async ({ page, servers }) => {
    await openCheckout(page, servers, 'marina', { market: 103 });

    await expect(page.getByText('Retirada em:')).toBeVisible();
    await expect(buttonWith(page, 'Entrega')).toBeDisabled();
    await expect(page.getByText('Sem entrega')).toBeHidden();
    await reviewWithPix(page);
    await confirmFor(page, servers, '54,90');
  });

  test('who finds that the store has stopped delivering chooses again, and orders no pick-up unawares', async ({
    page,
    servers,
  }) => {
    await openCheckout(page, servers, 'marina');
    await reviewWithPix(page);
    await expect(step(page, 'revision')).toBeVisible();
    // This changes the server's record alone; the open page still holds the store as it was
    // loaded.
    servers.world.store(101).has_delivery = false;
    // Plays the buyer coming back to the tab, which makes the page look at the store again. No
    // confirmation is clicked, so the change has to be noticed from this event.
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    // The pattern is anchored at the start, so a button that merely contains the word further on
    // does not match.
    await expect(button(step(page, 'delivery'), /^Entrega/)).toBeDisabled();
  });

  test('who finds that the store has begun to book its deliveries chooses his hours', async ({
    page,
    servers,
  }) => {
    const cart = await openCheckout(page, servers, 'marina');
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    // Market 102 already books its deliveries, so its hours are borrowed to turn 101 into a store
    // of the same kind. They are copied before the flag is set, so that the page never meets a
    // bookable store without hours.
    const { delivery_starts_at, delivery_ends_at, delivery_window } = servers.world.store(102);
    const hours = { delivery_starts_at, delivery_ends_at, delivery_window };
    Object.assign(servers.world.store(101), { ...hours, is_bookable_delivery: true });
    // This click finds the changed store and sends nothing: the buyer is led back to the delivery
    // step, and `sentWith` below still counts one post.
    await confirmButton(page).click();
    await expect(page.getByText('O pedido mudou. Confira antes de confirmar.')).toBeVisible();
    await expect(step(page, 'delivery')).toContainText('A partir das');

    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    await confirmFor(page, servers, '66,70');
    // The test picks no hour itself, so 08:00 is what the checkout filled in.
    expect(sentWith(servers, cart)).toMatchObject({ delivery_starts_at: '08:00' });
  });

  test('a fee that fails is told, and one that is slow is waited for', async ({ page, servers }) => {
    servers.answerNext({ path: fee, status: 500 });
    await openCheckout(page, servers, 'marina');
    await expect(page.getByRole('alert')).toContainText('Houve um problema');
    // A failed request must not be taken for an address outside the area, which would send the
    // buyer looking for another address instead of trying again.
    await expect(page.getByText('fora da área')).toBeHidden();
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    // The delay has to be queued before the retry is clicked. It keeps the answer away long enough
    // to see that the error is gone while the step is still shut.
    servers.answerNext({ path: fee, delay: 3000 });
    await button(page, 'Tentar novamente').click();
    await expect(page.getByRole('alert')).toBeHidden();
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    // Needs no explicit wait, because Playwright's click waits until the button is enabled, which
    // happens when the slow fee arrives.
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    await confirmFor(page, servers, '66,70');
  });

  // The quantity decides which campaign applies. Each piece costs 54,90 and 3,90 is added once, so
  // two pieces make 109,80 + 3,90 + 4,90 = 118,60. Against the full fee of 7,90, three pieces save
  // 5,00 (2,90 left), four save half (3,95 left) and six pay none: 329,40 + 3,90 = 333,30.
  for (const [kind, quantity, line, total] of [
    ['a fixed fee', 2, 'R$ 4,90', '118,60'],
    ['reais off', 3, 'R$ 2,90', '171,50'],
    ['per cent off', 4, 'R$ 3,95', '227,45'],
    ['no fee', 6, 'Grátis', '333,30'],
  ] as const) {
    test(`a shipping campaign gives ${kind}`, async ({ page, servers }) => {
      await openCheckout(page, servers, 'marina', { items: [[20, quantity]] });
      await reviewWithPix(page);
      await expect(amount(page, 'Taxa de entrega')).toHaveText(line);
      await answerInvoice(page, 'Não');
      await confirmFor(page, servers, total);
    });
  }

  test('a reduction that nobody can read is named, and asked for again', async ({ page, servers }) => {
    servers.answerNext({ path: '*/frete-gratis/', status: 500 });
    await openCheckout(page, servers, 'marina', { items: [[20, 2]] });
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    // While the reduction is unknown the full fee stands, so the buyer is never promised a
    // discount that may not exist. After the retry the fee is 4,90 and the total 118,60; without
    // it the sum would be 121,60.
    await expect(amount(page, 'Taxa de entrega')).toHaveText('R$ 7,90');
    await expect(page.getByText('Não foi possível verificar se a sua entrega tem desconto.')).toBeVisible();
    await button(page, 'Tentar novamente').click();
    await confirmFor(page, servers, '118,60');
  });

  test('a campaign that the server refuses twice, and nobody can read any more, gives way to the full fee', async ({
    page,
    servers,
  }) => {
    const path = '*/frete-gratis/';
    const body = { data: { result: { benefit_type: { id: 6 }, delivery: { value: 0 } } } };
    // This answer promises free delivery and is used up while the checkout opens. The endless
    // failures are queued only afterwards; queued earlier, they would leave no campaign for the
    // server to refuse.
    servers.answerNext({ path, status: 200, body });
    await openCheckout(page, servers, 'marina');
    servers.answerNext({ path, status: 500, times: Infinity });
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    // The first refusal may speak of anything.
    for (let refusal = 0; refusal < 2; refusal++) {
      // Checked at the start of both rounds: after one refusal the campaign is still applied, and
      // it is dropped only after the second.
      await expect(amount(page, 'Taxa de entrega')).toHaveText('Grátis');
      await confirmButton(page).click();
      await expect(page.getByText('Campanha de frete inválida')).toBeVisible();
      await button(page, 'Fechar').click();
    }
    // The third attempt pays the full fee, 58,80 + 7,90, although the campaign could not be read
    // again. Without this fallback the buyer would be refused for ever.
    await confirmFor(page, servers, '66,70');
  });

  test('an external sale goes to the address that the store was entered with, and asks for no document', async ({
    page,
    servers,
  }) => {
    const work = servers.world.person('marina').addresses.find(({ nickname }) => nickname === 'Trabalho');
    // The key in `stored` is spelt with three d's and ends in the market's number. It carries the
    // id of the address that the order must name, and the button for changing the address is
    // therefore hidden.
    const cart = await openCheckout(page, servers, 'marina', {
      market: 108,
      items: [[1, 2]],
      stored: { extAdddress108: work?.id },
    });
    await expect(step(page, 'delivery')).toContainText('Rua do Farol Velho');
    await expect(page.getByText('Orientações para receber o pedido:')).toBeVisible();
    await expect(buttonWith(page, 'Trocar endereço')).toBeHidden();

    await reviewWithPix(page);
    await confirmFor(page, servers, '85,70');

    expect(sentWith(servers, cart)).toMatchObject({ shipping_address: work?.id });
    expect(sentWith(servers, cart)).not.toHaveProperty('cpf_on_invoice');
  });
});

test.describe('the road to an address', () => {
  // Gives the browser a fixed position and grants the permission beforehand, so no prompt stops
  // the test.
  test.use({ geolocation: { latitude: -2.529, longitude: -44.3005 }, permissions: ['geolocation'] });

  function confirm(page: Page, screen: string) {
    // Several screens on this road have a button with the same text, so the click is confined to
    // the element of the screen meant.
    return button(page.locator(`vendaro-${screen}`), 'Confirmar Endereço').click();
  }

  // Goes through the screens in their order: list, suggestion, number, map position, form, and the
  // list again. The typed 12 replaces the suggested 100, and the last click looks for the row with
  // 12, which exists only if the number was kept.
  async function addAddress(page: Page): Promise<void> {
    await buttonWith(page, 'Cadastrar endereço').click();
    await button(page, 'Adicionar novo endereço').click();
    await buttonWith(page, 'Rua das Mangueiras, 100 - São Luís').click();
    await field(page, 'Número').fill('12');
    await confirm(page, 'addres-confirmation-modal');
    await confirm(page, 'confirm-location');
    // Waits until the form has received the street; confirming sooner could save it empty.
    await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
    await confirm(page, 'confirm-address');
    await buttonWith(page.locator('vendaro-list-address-modal'), 'Rua das Mangueiras, 12').click();
  }

  test('a new address leads back into the checkout, and the order goes there', async ({ page, servers }) => {
    const cart = await openCheckout(page, servers, 'lia');
    await addAddress(page);

    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    await confirmFor(page, servers, '66,70');

    // This person starts without an address, so the first entry is the one just made. It must be
    // read after the purchase, as the list is empty before.
    const [{ id }] = servers.world.person('lia').addresses;
    expect(sentWith(servers, cart)).toMatchObject({ shipping_address: id, occurence_action: 'CALL_ME' });
  });

  test('it leaves neither a second checkout nor a filled form behind', async ({ page, servers }) => {
    await openCheckout(page, servers, 'lia');
    await addAddress(page);
    await sheetsGone(page);

    // A single step back has to reach the cart. If the address screens had pushed a second
    // checkout onto the history, this click would land there instead.
    await button(page, 'Voltar').click();

    await expect(page).toHaveURL('/tabs/market/cart-detail/101');
    await expect(page.locator('vendaro-confirm-address')).toHaveCount(0);
  });

  test('an edited address leads back too, with the fee of its new place', async ({ page, servers }) => {
    const home = servers.world.person('marina').addresses.find((address) => address.default);
    const cart = await openCheckout(page, servers, 'marina');
    await expect(totalOf(page, 'delivery')).toContainText('R$ 66,70');
    const place = 'place_id=65000-103&selectedNumber=7&lat=-2.49&lng=-44.26&initLat=-2.49&initLng=-44.26';
    // `page.goto` loads the application anew, so the way back to the checkout has to travel in the
    // address, together with the market and the cart.
    const road = `telaAtual=checkout&marketId=101&cartId=${cart}&exchangeProduct=PROCEED`;

    await page.goto(`/tabs/profile/confirm-address?${place}&${road}&isEdit=true&addressId=${home?.id}`);
    await expect(field(page, 'Rua')).toHaveValue('Avenida dos Guarás');
    await confirm(page, 'confirm-address');

    await expect(step(page, 'delivery')).toContainText('Avenida dos Guarás - 7');
    // Moving the address raises the fee from 7,90 to 12,90, and the total from 66,70 to 71,70. An
    // unchanged total would mean that the old place's fee was kept.
    await expect(totalOf(page, 'delivery')).toContainText('R$ 71,70');
  });
});

test.describe('a store that books its deliveries', () => {
  test('a window needs both hours, stays on the way back, and goes with the order', async ({
    page,
    servers,
  }) => {
    const cart = await openCheckout(page, servers, 'marina', { market: 102 });
    // Clears the closing hour, so the window is half filled and the next click must be refused.
    await chooseOption(page.locator('ion-select', { hasText: 'Até as:' }), '-', 'Ok');
    await nextButton(page, 'delivery').click();
    await expect(page.getByText('Selecione o horário para entrega!')).toBeVisible();

    await chooseOption(page.locator('ion-select', { hasText: 'A partir das:' }), '13:00', 'Ok');
    // Switching to pick-up and back, and then leaving the step and returning, must not lose the
    // hours chosen.
    await buttonWith(page, 'Retirada').click();
    await buttonWith(page, 'Entrega').click();
    await nextButton(page, 'delivery').click();
    await button(page, 'Voltar').click();
    await reviewWithPix(page);
    await confirmFor(page, servers, '54,90');

    // The closing hour was cleared and never picked again; 15:00 is what the checkout set once
    // 13:00 was chosen.
    expect(sentWith(servers, cart)).toMatchObject({
      no_delivery_preference: false,
      delivery_starts_at: '13:00',
      delivery_ends_at: '15:00',
    });
  });

  test('a window may reach over midnight, and is offered again on the way back', async ({
    page,
    servers,
  }) => {
    // The closing hour is earlier on the clock than the opening one. Comparing the two as plain
    // times would leave no hours to offer, or would reject 22:00 to 01:00 as backwards.
    Object.assign(servers.world.store(102), { delivery_starts_at: '18:00:00', delivery_ends_at: '02:00:00' });
    const cart = await openCheckout(page, servers, 'caio', { market: 102 });
    await chooseOption(page.locator('ion-select', { hasText: 'A partir das:' }), '22:00', 'Ok');
    await chooseOption(page.locator('ion-select', { hasText: 'Até as:' }), '01:00', 'Ok');
    await nextButton(page, 'delivery').click();
    await button(page, 'Voltar').click();
    await reviewWithPix(page);
    await confirmButton(page).click();
    await expect(page).toHaveURL(/checkout-success/);

    expect(sentWith(servers, cart)).toMatchObject({
      delivery_starts_at: '22:00',
      delivery_ends_at: '01:00',
    });
  });

  test('hours that fail are asked again; a split order without a preferred hour names none', async ({
    page,
    servers,
  }) => {
    servers.answerNext({ path: '/commerce/api/products/market/102/schedule/', status: 500 });
    const cart = await openCheckout(page, servers, 'marina', {
      market: 102,
      items: [
        [20, 1],
        [61, 2],
      ],
    });
    await button(page, 'Tentar novamente').click();
    // With this switch on, the order must leave the hours out altogether, which the last check of
    // the test confirms.
    await page.getByRole('switch', { name: 'Não tenho preferencia de horário' }).click();
    await reviewWithPix(page);

    await expect(page.getByText('Sua entrega será realizada em 2 etapas!')).toBeVisible();
    // The section is found by its sum. The goods split into 54,90 and 15,98, which make the 70,88
    // confirmed below, and the opened list must show this part's goods alone.
    await page.locator('app-split-orders section', { hasText: 'R$ 15,98' }).getByRole('button').click();
    await expect(page.locator('vendaro-list-cart')).toContainText('Abacaxi');
    await expect(page.locator('vendaro-list-cart')).not.toContainText('Café');
    await button(page.locator('vendaro-list-cart'), 'Fechar').click();
    const order = await confirmFor(page, servers, '70,88');

    expect(order.order_set).toHaveLength(2);
    expect(sentWith(servers, cart)).not.toHaveProperty('delivery_starts_at');
  });

  test('who finds that his hours are no longer on offer chooses among those that are', async ({
    page,
    servers,
  }) => {
    const cart = await openCheckout(page, servers, 'marina', { market: 102 });
    await chooseOption(page.locator('ion-select', { hasText: 'A partir das:' }), '16:00', 'Ok');
    await reviewWithPix(page);
    // Cuts the day short after 16:00 was chosen, so the hour on the page is no longer valid when
    // the order is confirmed.
    servers.world.store(102).delivery_ends_at = '12:00:00';
    await confirmButton(page).click();
    await expect(page.getByText('O pedido mudou. Confira antes de confirmar.')).toBeVisible();
    await expect(step(page, 'delivery').locator('app-hour-fields')).not.toContainText('16:00');

    await reviewWithPix(page);
    await confirmFor(page, servers, '54,90');
    // Those that she has saved.
    expect(sentWith(servers, cart)).toMatchObject({
      delivery_starts_at: '10:00',
      delivery_ends_at: '12:00',
    });
  });
});

test('a payment that the store has stopped taking is on offer no longer once it was refused', async ({
  page,
  servers,
}) => {
  await openCheckout(page, servers, 'marina', { market: 102 });
  await reviewWithPix(page);
  const store = servers.world.store(102);
  // Takes Pix away on the server after the buyer has chosen it, so the page learns of it by being
  // refused.
  store.provider = store.provider.filter(({ provider }) => provider !== 'pix');
  await confirmButton(page).click();
  await expect(page.getByText('Forma de pagamento não aceita')).toBeVisible();

  await button(page, 'Voltar').click();
  await expect(buttonWith(page, 'Pagamento via Pix')).toHaveCount(0);
  // The choice must vanish with its button. If the old payment stayed selected, the buyer could go
  // on and be refused again.
  await expect(nextButton(page, 'payment')).toBeDisabled();
});

test.describe('bank slip', () => {
  // Leads up to the slip's terms. Pick-up is chosen so that no delivery fee enters the totals
  // compared with the credit.
  async function openTerms(page: Page, servers: Servers, quantity: number): Promise<number> {
    const cart = await openCheckout(page, servers, 'otavio', { market: 106, items: [[1, quantity]] });
    await buttonWith(page, 'Retirada').click();
    await nextButton(page, 'delivery').click();
    await buttonWith(page, 'Boleto').click();
    return cart;
  }

  test('a company buys on its credit, with the term that it chose', async ({ page, servers }) => {
    await openTerms(page, servers, 10);
    // Limit, amount used and what is left, in that order: 3.000 - 500 = 2.500. A later test reads
    // the last cell as the remainder.
    await expect(step(page, 'billet').locator('dd')).toHaveText(['R$ 3.000,00', 'R$ 500,00', 'R$ 2.500,00']);
    await expect(page.getByRole('radio', { name: '14' })).toBeChecked();

    await page.getByRole('radio', { name: '35' }).click();
    await nextButton(page, 'billet').click();
    // Goes back and chooses the slip again, to show that the term of 35 is kept and not reset to
    // the preselected 14.
    await button(page, 'Voltar').click();
    await buttonWith(page, 'Boleto').click();
    await expect(page.getByRole('radio', { name: '35' })).toBeChecked();
    await nextButton(page, 'billet').click();

    await expect(step(page, 'revision')).toContainText(/Boleto - .*35/);
    const order = await confirmFor(page, servers, '279,00');
    expect(order.status).toBe(9);
  });

  test('who is refused for his credit reads what is left of it', async ({ page, servers }) => {
    await openTerms(page, servers, 10);
    await nextButton(page, 'billet').click();
    // Leaves 3.000 - 2.900 = 100, less than the 279,00 of this purchase. It is set after the terms
    // were passed, so the server's refusal is what stops the order.
    servers.world.credits['C4004'].used = 2900;
    await confirmButton(page).click();
    await expect(page.getByText('Limite de crédito insuficiente')).toBeVisible();

    await button(page, 'Voltar').click();
    await buttonWith(page, 'Boleto').click();
    await expect(step(page, 'billet').locator('dd').last()).toHaveText('R$ 100,00');
    await expect(nextButton(page, 'billet')).toBeDisabled();
  });

  test('a purchase above the credit goes no further', async ({ page, servers }) => {
    // Ten pieces cost 279,00, so a hundred come to 2.790,00, above the 2.500,00 that are left.
    await openTerms(page, servers, 100);

    await expect(page.getByRole('radio', { name: '14' })).toBeChecked();
    await expect(page.getByText('O valor da compra está maior que o crédito liberado.')).toBeVisible();
    await expect(nextButton(page, 'billet')).toBeDisabled();
  });
});

test.describe('coupon', () => {
  let cart: number;
  // A function and not a constant, because `cart` has no value until `beforeEach` has run.
  const add = () => `/commerce/api/cart/${cart}/add-cupom`;
  const sheet = (page: Page) => page.locator('app-discount-coupon');

  async function send(page: Page, code: string): Promise<void> {
    // Removes a refused code first, so that the next one is not appended to it.
    await field(page, 'Cupom').clear();
    await buildWord(field(page, 'Cupom'), code);
    await expect(field(page, 'Cupom')).toHaveCSS('text-transform', 'uppercase');
    await buttonWith(sheet(page), 'Adicionar').click();
  }

  // Leaves each test on the revision with the coupon sheet open. The invoice is answered here
  // already, so that a later confirmation is not held up by that question.
  test.beforeEach(async ({ page, servers }) => {
    cart = await openCheckout(page, servers, 'marina');
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    await buttonWith(page, 'Cupom promocional').click();
  });

  test('a refused code can be corrected, and a valid one lowers what is paid', async ({ page, servers }) => {
    await send(page, 'vencido');
    await expect(page.getByText('O código do cupom é inválido.')).toBeVisible();
    await expect(buttonWith(sheet(page), 'Adicionar')).toBeDisabled();

    await send(page, 'bemvindo10');

    await expect(page.getByText('Cupom adicionado com sucesso.')).toBeVisible();
    await expect(amount(page, 'Cupom')).toHaveText('-R$ 5,49');
    await confirmFor(page, servers, '61,21');
    // Takes the last post, as the refused code went to the same path. The code was typed in small
    // letters and the style changes its looks alone, so the capitals here show that the value
    // itself was converted.
    expect(servers.receivedAt('POST', add()).at(-1)?.body).toEqual({
      cupom_id: 'BEMVINDO10',
      document: '10020030169',
    });
  });

  test('a coupon whose answer is lost is found on the cart', async ({ page, servers }) => {
    // The server applies the coupon but its answer never arrives. The page has to find it on the
    // cart; the total of 66,70 - 5,49 = 61,21 shows that it was counted once.
    servers.answerNext({ path: add(), lose: true });
    await send(page, 'BEMVINDO10');
    await expect(page.getByText('Cupom adicionado com sucesso.')).toBeVisible();
    await confirmFor(page, servers, '61,21');
  });

  test('nothing is ordered while a coupon is on its way; a removed one costs its discount', async ({
    page,
    servers,
  }) => {
    servers.lag('/commerce/api/cart/*', 3000);
    servers.answerNext({ path: add(), delay: 4000 });
    await send(page, 'BEMVINDO10');
    await button(page, 'Fechar').click();
    // Clicked while the coupon is still being added. An order sent now could carry the old price,
    // so the page must hold it back until the total has come down.
    await confirmButton(page).click();
    await expect(totalOf(page, 'revision')).toContainText('R$ 61,21');

    await button(page, /BEMVINDO10\s*Remover/).click();

    await confirmFor(page, servers, '66,70');
    // The body is of no interest here; the call checks that the early click added no second order.
    sentWith(servers, cart);
  });
});

test.describe('a partner sells', () => {
  // Opens the checkout as a partner, starts the sale and picks the way of payment. It waits for
  // the sheet to go, as the fields to be filled lie behind it. The cart's id is returned for
  // reading the order.
  async function sell(page: Page, servers: Servers, way: string): Promise<number> {
    const cart = await openCheckout(page, servers, 'julia', {
      market: 112,
      stored: { socinda: { c2c_enabled: true } },
    });
    await button(page, 'Vender').click();
    const sheet = page.locator('app-modal-handle-method-payment');
    await buttonWith(sheet, way).click();
    await button(sheet, 'Avançar').click();
    await expect(sheet).toHaveCount(0);
    return cart;
  }

  async function consult(page: Page, cpf: string): Promise<void> {
    await field(page, 'CPF').fill(cpf);
    await button(page, 'Consultar Cliente').click();
  }

  test('by a link, to a whole phone number', async ({ page, servers }) => {
    const cart = await sell(page, servers, 'Link de pagamento');
    // Too few digits for a phone. The step stays shut even though the e-mail is complete.
    await field(page, 'Contato').fill('9891234');
    await field(page, 'E-mail').fill('ana@vendaro.test');
    await expect(page.getByText('Número inválido.')).toBeVisible();
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    await field(page, 'Contato').fill('98912345678');
    await nextButton(page, 'delivery').click();
    await button(page, 'Mostrar comissão').click();
    await expect(page.getByText('R$ 2,75')).toBeVisible();
    // 54,90 for the goods plus a fee of 12,90. The sale with pick-up further down pays the 54,90
    // alone.
    await confirmFor(page, servers, '67,80');

    expect(sentWith(servers, cart, 'checkout_link/')).toMatchObject({
      initial_phone: '(98) 91234-5678',
      initial_email: 'ana@vendaro.test',
      delivery_type: 'delivery',
    });
  });

  test("by a link, and keeps her own price in another store's cart", async ({ page, servers }) => {
    const other = servers.world.putInCart('julia', { market: 102, item: 20, quantity: 3, price: 60 });
    await sell(page, servers, 'Link de pagamento');
    // Stores a price of her own for a cart in another market. Finishing the sale must clean up for
    // its own cart alone and leave this entry standing.
    await page.evaluate(
      (prices) => localStorage.setItem('vendaro.customPriceProductCart', JSON.stringify(prices)),
      [{ cartId: other.id, products: [{ id: 102020, price: 60 }] }],
    );
    await field(page, 'Contato').fill('98912345678');
    await nextButton(page, 'delivery').click();
    await confirmFor(page, servers, '67,80');

    await page.goto('/tabs/market/market-detail/102');
    await findProduct(page, servers, 20);
    // Three pieces at her price of 60 make 180,00; at the usual 54,90 they would be 164,70.
    await expect(dock(page)).toContainText('R$ 180,00');
  });

  // Three answers with one outcome. Unless the store is known to take payment in person, the link
  // is the only way and there is nothing to switch to, even when the request fails.
  for (const [store, answer] of [
    ['takes no payment in person', { status: 200, body: { cielo: 2, pix: 1 } }],
    ['names no terms', { status: 200, body: {} }],
    ['does not say what it takes', { status: 500 }],
  ] as const) {
    test(`by a link alone where the store ${store}`, async ({ page, servers }) => {
      const path = '/commerce/market/112/installments/';
      // Queued before the checkout opens, and without end, so that asking again brings the same
      // answer.
      servers.answerNext({ path, ...answer, times: Infinity });
      await openCheckout(page, servers, 'julia', { market: 112, stored: { socinda: { c2c_enabled: true } } });

      await button(page, 'Vender').click();

      await expect(step(page, 'delivery')).toContainText('Link de pagamento');
      await expect(field(page, 'Contato')).toBeVisible();
      await expect(buttonWith(page, 'Trocar')).toHaveCount(0);
    });
  }

  test('in person, to a buyer whom the group knows', async ({ page, servers }) => {
    const cart = await sell(page, servers, 'Pagamento presencial');
    await buttonWith(page, 'Retirada').click();
    // Makes the first look-up of the buyer fail. The contact stays empty then, and the retry fills
    // it from the record.
    servers.answerNext({ path: '*/bxcore/resume/*', status: 500 });
    await consult(page, '10020031211');
    // The sale needs no answer.
    await expect(field(page, 'Contato')).toHaveValue('');
    await button(page, 'Tentar novamente').click();
    await expect(field(page, 'Contato')).toHaveValue(/^\(98\) \d{5}-\d{4}$/);

    await nextButton(page, 'delivery').click();
    await expect(step(page, 'revision')).toContainText('100.200.312-11');
    await confirmFor(page, servers, '54,90');

    expect(sentWith(servers, cart, 'sale_checkout')).toMatchObject({
      customer: servers.world.person('julia').user.cpf,
      send_link: false,
    });
  });

  test('in person, to a buyer with ten digits in his record, who gets no link there', async ({
    page,
    servers,
  }) => {
    recordPhone(servers, 605, '9832000211');
    const cart = await sell(page, servers, 'Pagamento presencial');
    const sheet = page.locator('app-modal-handle-method-payment');
    // Changes the way of payment within the same sale, so the buyer already looked up stays in
    // place while the rules for his phone change.
    const switchTo = async (way: string) => {
      await button(page, 'Trocar').click();
      await buttonWith(sheet, way).click();
      await button(sheet, 'Avançar').click();
      await expect(sheet).toHaveCount(0);
    };
    await consult(page, '10020031211');
    await expect(nextButton(page, 'delivery')).toBeEnabled();

    await switchTo('Link de pagamento');
    // The same ten digits that were enough in person are refused for a link, which needs a whole
    // number to be sent to.
    await expect(page.getByText('Número inválido.')).toBeVisible();
    await expect(nextButton(page, 'delivery')).toBeDisabled();

    await switchTo('Pagamento presencial');
    await expect(page.getByText('Número inválido.')).toBeHidden();
    await nextButton(page, 'delivery').click();
    await confirmFor(page, servers, '67,80');
    // The mask puts five digits after the area code, so ten digits leave three for the last group:
    // 32000-211.
    expect(sentWith(servers, cart, 'sale_checkout')).toMatchObject({ initial_phone: '(98) 32000-211' });
  });

  test('in person, to a stranger, who inherits nothing of the buyer before', async ({ page, servers }) => {
    const cart = await sell(page, servers, 'Pagamento presencial');
    await consult(page, '10020031211');
    await expect(nextButton(page, 'delivery')).toBeEnabled();

    // Looks up a second buyer over the first. The shut step shows that the first one's phone was
    // cleared; otherwise the order would go out with a stranger's contact.
    await consult(page, '10020031300');
    await expect(page.getByText('Cliente sem cadastro.')).toBeVisible();
    await expect(nextButton(page, 'delivery')).toBeDisabled();
    await field(page, 'Contato').fill('98912345678');
    await nextButton(page, 'delivery').click();
    await confirmFor(page, servers, '67,80');

    expect(sentWith(servers, cart, 'sale_checkout')).toMatchObject({ initial_phone: '(98) 91234-5678' });
    expect(sentWith(servers, cart, 'sale_checkout')).not.toHaveProperty('customer');
  });
});
