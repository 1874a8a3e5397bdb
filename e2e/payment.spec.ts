import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { available } from '../servers/world/wallet.ts';
import {
  advanceIn,
  answerInvoice,
  type Basket,
  byCard,
  chooseFortnightly,
  confirmButton,
  nextButton,
  openCheckout,
  type Step,
  step,
  totalOf,
} from './buy.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { amountIn, button, buttonWith, closeSheetBy, field, sheetsGone } from './screen.ts';
import { signIn } from './sign-in.ts';

const checkoutPath = '/commerce/cart/*/checkout/';
const changePath = '/commerce/market/101/order/*/change-payment-methods/';
const methodsPath = '/commerce/auth/me/payment-method/';
const advance = (page: Page) => nextButton(page, 'payment');
const tile = (page: Page, label: string) => button(step(page, 'payment'), new RegExp(`^${label}`));
const thanks = (page: Page) => page.getByText('Pedido realizado').last();

/** Opens the payment step with three bags of coffee for 164,70, or with another basket. */
async function toPayment(page: Page, servers: Servers, name: string, basket: Basket = { items: [[20, 3]] }) {
  await openCheckout(page, servers, name, basket);
  await nextButton(page, 'delivery').click();
  await expect(page.getByText('Como você prefere pagar?')).toBeVisible();
}

async function byPix(page: Page) {
  await tile(page, 'Pagamento via Pix').click();
  await advance(page).click();
}

async function pickSaved(page: Page, label: string, card: string) {
  await button(page, `Trocar: ${label}`).click();
  await closeSheetBy(buttonWith(page.locator('vendaro-list-payment-card-modal'), card));
}

async function byVr(page: Page, lastFour = '0012') {
  await pickSaved(page, 'Vale alimentação', lastFour);
  await advance(page).click();
  await advanceIn(page, 'vendaro-payment-order-vr');
}

async function byTicket(page: Page) {
  await pickSaved(page, 'Vale refeição', 'Restaurante');
  await advance(page).click();
}

async function useWallet(page: Page, digits?: string) {
  await page.getByRole('switch', { name: 'Usar meu saldo' }).click();
  if (digits) await field(page, 'Quanto deseja usar?').fill(digits);
}

async function totalIn(page: Page, name: Step): Promise<number> {
  return amountIn(await totalOf(page, name).innerText());
}

/** Answers the total that the customer agreed to. */
async function confirm(page: Page, clickCount = 1): Promise<number> {
  const total = await totalIn(page, 'revision');
  if (await page.getByText('Solicitar nota fiscal').count()) await answerInvoice(page, 'Não');
  await confirmButton(page).click({ clickCount });
  return total;
}

let earlier: Set<number>;
test.beforeEach(({ servers }) => {
  earlier = new Set(servers.world.orders.map(({ record }) => record.id));
});

/** The one order that the test has placed. */
function onlyOrder(servers: Servers, name: string) {
  const orders = servers.world.ordersOf(name).filter(({ id }) => !earlier.has(id));
  expect(orders).toHaveLength(1);
  return orders[0];
}

/** Gives Tereza's 120,50 to Marina, who has a saved card or account of each kind. */
function fillWallet({ world }: Servers) {
  world.person('marina').wallet = structuredClone(world.person('tereza').wallet);
}

const ways: {
  name: string;
  pay: (page: Page) => Promise<void>;
  provider: string;
  installments?: number;
  wallet?: number;
  quantity?: number;
}[] = [
  {
    name: 'a card in twelve instalments',
    pay: (page) => byCard(page, '1234', 12),
    provider: 'cielo',
    installments: 12,
  },
  { name: 'Pix', pay: byPix, provider: 'pix' },
  { name: 'a VR card', pay: byVr, provider: 'vr' },
  { name: 'a Ticket account', pay: byTicket, provider: 'ticket' },
  {
    name: 'a card and a part of the wallet',
    pay: (page) => useWallet(page, '3333').then(() => byCard(page)),
    provider: 'cielo',
    wallet: 33.33,
  },
  {
    name: 'Pix and all of the wallet',
    pay: (page) => useWallet(page).then(() => byPix(page)),
    provider: 'pix',
    wallet: 120.5,
  },
  {
    name: 'a VR card and the wallet',
    pay: (page) => useWallet(page, '1').then(() => byVr(page)),
    provider: 'vr',
    wallet: 0.01,
  },
  {
    name: 'the wallet for all products, and Ticket for the fees',
    pay: (page) => useWallet(page, '999999').then(() => byTicket(page)),
    provider: 'ticket',
    wallet: 109.8,
    quantity: 2,
  },
  {
    name: 'a card, after Pix and the wallet were chosen and taken back',
    pay: async (page) => {
      await useWallet(page, '5000');
      await byPix(page);
      await button(page, 'Voltar').click();
      await useWallet(page);
      await pickSaved(page, 'Cartão de crédito', '0011');
      await byCard(page);
    },
    provider: 'cielo',
  },
];

for (const { name, pay, provider, installments = 1, wallet = 0, quantity = 3 } of ways) {
  test(`paid with ${name}, a double tap gives one order at the total shown`, async ({ page, servers }) => {
    fillWallet(servers);
    await toPayment(page, servers, 'marina', { items: [[20, quantity]] });
    const shown = await totalIn(page, 'payment');

    await pay(page);
    const total = await confirm(page, 2);

    await expect(thanks(page)).toBeAttached();
    expect(total).toBe(shown);
    const order = onlyOrder(servers, 'marina');
    expect(order).toMatchObject({ payed_amount: total, cashback_used: wallet });
    expect(order.payments[0]).toMatchObject({ provider, installments });
    expect(available(servers.world.person('marina').wallet)).toBeCloseTo(120.5 - wallet, 2);
    expect(servers.receivedAt('POST', checkoutPath)).toHaveLength(1);
  });
}

test('Pix pays while neither the saved cards nor the profile can be read', async ({ page, servers }) => {
  for (const path of [methodsPath, '/commerce/auth/me'])
    servers.answerNext({ method: 'GET', path, status: 500, times: Infinity });
  await toPayment(page, servers, 'marina');
  await expect(page.getByText('Houve um problema ao tentar carregar')).toBeVisible();
  await byPix(page);
  const total = await confirm(page);
  await expect(thanks(page)).toBeVisible();
  expect(onlyOrder(servers, 'marina')).toMatchObject({ payed_amount: total });
});

test('a card waits for its instalments, and says so where they can not be read', async ({
  page,
  servers,
}) => {
  // With the checkout, with the payment step, and at the tap.
  servers.answerNext({ path: '*/installments/', status: 500, times: 3 });
  await toPayment(page, servers, 'marina');
  await advance(page).click();
  await expect(page.getByText('Não foi possível carregar as parcelas.')).toBeVisible();
  await byCard(page, '123', 12);
  await confirm(page);

  await expect(thanks(page)).toBeVisible();
  expect(onlyOrder(servers, 'marina').payments).toMatchObject([{ installments: 12 }]);
});

test('a subscription leaves with the thanks, however late the former ones are read', async ({
  page,
  servers,
}) => {
  const former = await holdRequests(page, /list-subscriptions/);
  await toPayment(page, servers, 'marina');
  await chooseFortnightly(page);
  await byCard(page);
  await confirm(page);
  await expect(thanks(page)).toBeVisible();
  await expect.poll(() => servers.receivedAt('POST', '*/create-subscription/')).toHaveLength(1);
  former.release();
});

test('the bank slip is paid on credit, once that and its terms can be read', async ({ page, servers }) => {
  servers.answerNext({ path: '*/boleto/user_balance/*', status: 500 });
  await toPayment(page, servers, 'otavio', { market: 106, items: [[19, 20]] });
  await expect(tile(page, 'Boleto')).toHaveCount(0);
  await button(page, 'Tentar novamente').click();
  servers.answerNext({ path: '*/deadlines/', status: 500 });
  await tile(page, 'Boleto').click();
  await expect(page.getByText('Ocorreu algum erro no servidor')).toBeVisible();
  servers.answerNext({ path: '*/deadlines/', status: 200, body: [] });
  await tile(page, 'Boleto').click();
  await expect(page.getByText('Opção boleto não disponível para este pedido')).toBeVisible();
  await expect(advance(page)).toBeDisabled();

  await tile(page, 'Boleto').click();
  await nextButton(page, 'billet').click();
  const total = await confirm(page);

  await expect(thanks(page)).toBeVisible();
  expect(onlyOrder(servers, 'otavio')).toMatchObject({
    payed_amount: total,
    payments: [{ provider: 'boleto_borcelo' }],
  });
});

test('a refused card leaves no order, and with the right code the purchase is paid and recurs', async ({
  page,
  servers,
}) => {
  test.slow();
  fillWallet(servers);
  await toPayment(page, servers, 'marina');
  await useWallet(page, '2000');
  await chooseFortnightly(page);
  await byCard(page, '000', 3);
  await confirm(page);
  await expect(page.getByText('Pagamento não autorizado')).toBeVisible();
  expect(servers.world.cartsOf('marina', 101)).toHaveLength(1);

  await button(page, 'Voltar').click();
  await tile(page, 'Cartão de crédito').click();
  const code = field(page, 'CVV');
  await expect(code).toHaveValue('000');
  await code.fill('98');
  await code.blur();
  await expect(page.getByText('O campo contém 2 de 3 obrigatórios.')).toBeVisible();
  await expect(button(page.locator('vendaro-payment-order'), 'Avançar')).toBeDisabled();
  await code.fill('9871');
  await advanceIn(page, 'vendaro-payment-order');
  servers.answerNext({ path: '*/create-subscription/', status: 500 });
  const total = await confirm(page);

  const doubt = page.locator('ion-toast', { hasText: 'a compra recorrente pode não ter sido criada' });
  await expect(thanks(page)).toBeVisible();
  await button(doubt, 'Fechar').click();
  await expect(doubt).toBeHidden();
  const order = onlyOrder(servers, 'marina');
  expect(order).toMatchObject({
    payed_amount: total,
    cashback_used: 20,
    payments: [{ installments: 3 }, {}],
  });
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toMatch(
    /cvv|\b9871\b/i,
  );
});

test('a frequency that went out of sight with the card makes no Pix recur', async ({ page, servers }) => {
  await toPayment(page, servers, 'marina');
  await chooseFortnightly(page);
  await byPix(page);
  await confirm(page);

  await expect(field(page, 'Código Pix')).toBeVisible();
  expect(servers.receivedAt('POST', '*/create-subscription/')).toEqual([]);
});

test('a frequency is withdrawn by its own sheet, and outlasts one that is just closed', async ({
  page,
  servers,
}) => {
  await toPayment(page, servers, 'marina');
  await chooseFortnightly(page);
  const line = step(page, 'payment').locator('.frequency');
  await line.click();
  await page
    .locator('ion-backdrop')
    .last()
    .click({ position: { x: 10, y: 10 } });
  await sheetsGone(page);
  await expect(line).toContainText('Quinzenal');

  await line.click();
  await button(page, 'Não quero').click();
  await expect(line).toHaveText('Escolha a frequência de entrega');
});

test('a Pix order that the wallet covers is paid, and shows no code', async ({ page, servers }) => {
  fillWallet(servers);
  await openCheckout(page, servers, 'marina', { market: 102 });
  await nextButton(page, 'delivery').click();
  await useWallet(page);
  await byPix(page);
  await confirm(page);

  await expect(thanks(page)).toBeVisible();
  expect(onlyOrder(servers, 'marina')).toMatchObject({ payed_amount: 54.9, cashback_used: 54.9, status: 13 });
  await sheetsGone(page);
});

test('a list of choices goes with its sheet when the page is left', async ({ page, servers }) => {
  await toPayment(page, servers, 'marina');
  await button(page, 'Escolha a frequência de entrega').click();
  await page.locator('app-frequency ion-select').click();
  await expect(page.getByRole('radio', { name: 'Quinzenal' })).toBeVisible();

  await page.evaluate(`history.pushState(null, '', '/tabs/orders'); dispatchEvent(new Event('popstate'))`);

  await expect(page.locator('ion-alert, ion-modal')).toHaveCount(0);
  await expect(page.locator('ion-router-outlet').first()).not.toHaveAttribute('aria-hidden');
});

test('the thanks lead to the cart that an order left open', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 20, quantity: 2 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/checkout/checkout-success/101/5036/Marina/false');
  await expect(page.getByText('Quantidade de itens (1)')).toBeVisible();

  await button(page, 'Finalizar carrinho aberto').click();

  await expect(page).toHaveURL(/\/tabs\/market\/cart-detail\/101/);
  await expect(button(page, 'Ir para pagamento')).toBeEnabled();
  await button(page.locator('orvo-cart-detail'), 'Voltar').click();
  await expect(page).toHaveURL(/\/tabs\/market\/market-detail\/101/);
});

for (const [fate, answer, posts] of [
  ['answer was lost', { lose: true }, 1],
  ['request was repeated by the line', { repeat: true }, 2],
] as const) {
  test(`an order whose ${fate} is found again, and recurs as it was asked to`, async ({ page, servers }) => {
    await toPayment(page, servers, 'marina');
    await chooseFortnightly(page);
    await byCard(page);
    servers.answerNext({ path: checkoutPath, ...answer });
    const total = await confirm(page);

    await expect(thanks(page)).toBeVisible();
    const order = onlyOrder(servers, 'marina');
    expect(order.payed_amount).toBe(total);
    expect(servers.receivedAt('POST', checkoutPath)).toHaveLength(posts);
    await expect
      .poll(() => servers.receivedAt('POST', '*/create-subscription/').map(({ body }) => body))
      .toEqual([{ order_id: order.id, frequency: 2 }]);
  });
}

test('an app that is killed after the confirmation does not offer the cart again', async ({
  page,
  servers,
}) => {
  await toPayment(page, servers, 'marina');
  await byCard(page);
  // The server gets the order, and the app never hears of it.
  const posted = new Promise(
    (resolve) => void page.route('**/cart/*/checkout/', (route) => route.fetch().then(resolve)),
  );
  const total = await confirm(page);
  await posted;

  await page.reload();

  await expect(page.getByText('Este carrinho não está mais aberto')).toBeVisible();
  expect(onlyOrder(servers, 'marina').payed_amount).toBe(total);
});

test.describe('adding a method', () => {
  test.beforeEach(async ({ page, servers }) => {
    servers.world.person('marina').cards = [];
    await toPayment(page, servers, 'marina');
  });

  async function addCard(page: Page, number: string, cvv?: string) {
    const form = page.locator('orvo-profile-payment-modal');
    await field(form, 'Número do cartão').fill(number);
    await field(form, 'Nome impresso no cartão').fill('Marina Teles');
    if (cvv) await field(form, 'CVV').fill(cvv);
    await field(form, 'Validade').fill('0799');
    await field(form, 'CPF/CNPJ do titular do cartão').fill('10020030169');
    const asDefault = form.getByRole('switch');
    if (!(await asDefault.isChecked())) await asDefault.click();
    await expect(asDefault).toBeChecked();
    await button(page, 'Adicionar').click({ clickCount: 2 });
  }

  test('a mistyped credit card says so, and the right one pays', async ({ page, servers }) => {
    await expect(advance(page)).toBeDisabled();
    await button(page, 'Adicionar cartão: Cartão de crédito').click();
    await addCard(page, '5100000000000009');
    await expect(page.getByText('Cartão inválido.')).toBeVisible();

    await button(page, 'Adicionar cartão: Cartão de crédito').click();
    await addCard(page, '5100000000000008');
    await expect(tile(page, 'Cartão de crédito')).toContainText('0008');
    await byCard(page);
    const total = await confirm(page);

    await expect(thanks(page)).toBeVisible();
    expect(servers.world.person('marina').cards).toHaveLength(1);
    expect(onlyOrder(servers, 'marina')).toMatchObject({
      payed_amount: total,
      payments: [{ card_last_four: '0008' }],
    });
  });

  test('only VR learns a VR card, which can be corrected after a refusal', async ({ page, servers }) => {
    await button(page, 'Adicionar cartão: Vale alimentação').click();
    await addCard(page, '6370360000000007', '000');
    await expect(page.getByText('Cartão inválido.')).toBeVisible();

    await addCard(page, '6370360000000007', '321');

    await expect(tile(page, 'Vale alimentação')).toContainText('0007');
    await expect(advance(page)).toBeEnabled();
    expect(servers.receivedAt('POST', '/vr/captura/v2/cartoes').at(-1)?.body).toMatchObject({
      cvv: '321',
      mes_validade: 7,
      ano_validade: 2099,
    });
    expect(JSON.stringify(servers.receivedAt('POST', '/commerce/*'))).not.toMatch(/6370 ?3600/);
    expect(servers.world.person('marina').cards).toMatchObject([{ provider: 'vr', bin_number: '637036' }]);
  });

  test('a card whose answer was lost is found among the saved ones', async ({ page, servers }) => {
    for (const [label, number, cvv] of [
      ['Vale alimentação', '6370360000000007', '321'],
      ['Cartão de crédito', '5100000000000008'],
    ]) {
      await button(page, `Adicionar cartão: ${label}`).click();
      servers.answerNext({ method: 'POST', path: methodsPath, lose: true });
      await addCard(page, number, cvv);

      await sheetsGone(page);
      await expect(tile(page, label)).toContainText(number.slice(-4));
    }
    expect(servers.world.person('marina').cards).toHaveLength(2);
  });

  test('a Ticket account is saved only by the sign-in that the app began', async ({ page, servers }) => {
    const leaveBy = async (link?: string) => {
      const popUps = () => page.context().pages().slice(1);
      // The app learns a moment later that the last pop-up is gone, and until then a tap opens no other.
      await expect(async () => {
        await button(page, 'Adicionar: Vale refeição').click();
        await expect.poll(() => popUps().length, { timeout: 1000 }).toBe(1);
      }).toPass();
      const [ticket] = popUps();
      await ticket.waitForLoadState();
      const closed = ticket.waitForEvent('close');
      if (link) await ticket.getByRole('link', { name: link, exact: true }).click({ noWaitAfter: true });
      else await ticket.close();
      await closed;
    };
    for (const link of ['Entrar com estado errado', 'Cancelar', undefined]) await leaveBy(link);
    expect(servers.receivedAt('POST', '/ticket/connect/token')).toEqual([]);
    servers.answerNext({ method: 'POST', path: methodsPath, status: 500 });
    await leaveBy('Entrar');
    await expect(page.getByText('Não foi possível adicionar o cartão.')).toBeVisible();

    await leaveBy('Entrar');
    await byTicket(page);
    const total = await confirm(page);

    await expect(thanks(page)).toBeVisible();
    const states = servers.receivedAt('GET', '/ticket/connect/authorize').map(({ query }) => query['state']);
    expect(new Set(states).size).toBe(5);
    expect(onlyOrder(servers, 'marina')).toMatchObject({
      payed_amount: total,
      payments: [{ provider: 'ticket' }],
    });
  });
});

test.describe('paying an order anew', () => {
  // Each walks a whole purchase first.
  test.slow();

  async function giveUpPix(page: Page, servers: Servers): Promise<number> {
    fillWallet(servers);
    await toPayment(page, servers, 'marina');
    await byPix(page);
    const total = await confirm(page);
    // The last of the page's answers: a card has all its instalments even so.
    servers.answerNext({ path: '/commerce/market/101/', delay: 2000 });
    await button(page, 'Trocar forma de pagamento').click();
    await expect(page.getByText('Detalhes do pedido')).toBeVisible();
    expect(await totalIn(page, 'payment')).toBe(total);
    return total;
  }

  test('a Pix gives way to a card and the wallet, after a refusal too', async ({ page, servers }) => {
    const total = await giveUpPix(page, servers);
    await useWallet(page, '3333');
    await byCard(page, '000');
    await advanceIn(page, 'vendaro-of-product');
    await expect(page.getByText('Pagamento não autorizado')).toBeVisible();

    await byCard(page, '123', 12);
    await advanceIn(page, 'vendaro-of-product');

    await expect(page).toHaveURL(/checkout-success.*false\?orderId=/);
    await expect(thanks(page)).toBeVisible();
    expect(onlyOrder(servers, 'marina')).toMatchObject({
      status: 13,
      payed_amount: total,
      cashback_used: 33.33,
      payments: [{ provider: 'cielo', installments: 12 }, { provider: 'cashback' }],
    });
    expect(servers.receivedAt('POST', changePath)).toHaveLength(2);
  });

  test('each new Pix shows its code, and gives way to a voucher, though answers are lost and a request is repeated', async ({
    page,
    servers,
  }) => {
    await giveUpPix(page, servers);
    for (const lose of [false, true]) {
      servers.answerNext({ path: changePath, lose });
      await byPix(page);
      await advanceIn(page, 'vendaro-of-product');
      await expect(field(page, 'Código Pix')).toBeVisible();
      await button(page, 'Trocar forma de pagamento').click();
      await expect(page.getByText('Detalhes do pedido')).toBeVisible();
    }
    servers.answerNext({ path: changePath, repeat: true });
    await byVr(page);
    await advanceIn(page, 'vendaro-of-product');

    await expect(page).toHaveURL(/checkout-success.*false\?orderId=/);
    expect(onlyOrder(servers, 'marina')).toMatchObject({ status: 13, payments: [{ provider: 'vr' }] });
    expect(servers.receivedAt('POST', changePath)).toHaveLength(4);
  });

  test('a card pays though the answer is lost and the store is down, and the customer hears what was found', async ({
    page,
    servers,
  }) => {
    await giveUpPix(page, servers);
    servers.answerNext({ path: '/commerce/market/101/', status: 500, times: Infinity });
    await byCard(page, '123', 12);
    servers.answerNext({ path: changePath, lose: true });
    await advanceIn(page, 'vendaro-of-product');
    await expect(page.getByText('O pagamento do pedido foi atualizado.')).toBeVisible({ timeout: 30_000 });
    expect(onlyOrder(servers, 'marina')).toMatchObject({ status: 13, payments: [{ installments: 12 }] });
  });

  test('a card whose request gets lost is not taken for paid because its order names the Pix no more', async ({
    page,
    servers,
  }) => {
    await giveUpPix(page, servers);
    await byCard(page);
    const { id } = onlyOrder(servers, 'marina');
    const order = `/commerce/v3/accounts/orders/${id}`;
    servers.retell('GET', order, (said: object) => ({ ...said, payments: [] }));
    servers.answerNext({ path: changePath, status: 504 });
    await page.clock.install();
    await advanceIn(page, 'vendaro-of-product');
    await expect(async () => {
      await page.clock.fastForward(2500);
      const word = page.getByText(/^Não sabemos se a forma de pagamento foi trocada/);
      await expect(word).toBeVisible({ timeout: 500 });
    }).toPass();
  });

  test('what can not be checked is said, and an order that was paid on another phone takes no other payment', async ({
    page,
    servers,
  }) => {
    await giveUpPix(page, servers);
    await byCard(page);
    servers.answerNext({ path: '/commerce/api/cart/*', status: 500 });
    await advanceIn(page, 'vendaro-of-product');
    await expect(page.getByText('Nada foi enviado: não conseguimos conferir o valor.')).toBeVisible();

    const { id } = onlyOrder(servers, 'marina');
    servers.world.advance(id, 13);
    await byCard(page);
    await advanceIn(page, 'vendaro-of-product');
    await expect(page.getByText('Este pedido não aguarda mais pagamento')).toBeVisible();
  });
});
