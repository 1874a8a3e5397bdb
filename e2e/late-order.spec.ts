/*
 * Drives purchases over a line that loses, delays or refuses the order's answer, then compares
 * what the page says with the orders that the servers hold. The loop runs three tests for each
 * entry of `roads`, and the tests after it each pick one road by its key. All but one install the
 * page's clock before the walk, so that minutes pass in a leap while answers still travel in real
 * time. `answerNext` has to come before the tap whose request it is meant for, and `ordersFromNow`
 * before the order goes out.
 */
import type { Page, Request } from '@playwright/test';
import { setTimeout as wait } from 'node:timers/promises';
import type { Servers } from '../servers/start-servers.ts';
import { byCard, chooseFortnightly, confirmButton, reviewWithPix, step, totalOf } from './buy.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { button, buttonWith, closeSheetBy, uncovered } from './screen.ts';
import { ordersFromNow, shownTotal } from './sell.ts';
import { roads } from './ways-to-buy.ts';

/** Each way to buy has its own address under this one. */
const orderPosts = '/commerce/cart/*';
/** What a checkout asks again before it pays, and can do without. */
const dispensable = ['*/order_split/*', '*/frete-gratis/', '*/installments/', '*/commission/resume/'];

/**
 * These patterns join several wordings, so the tests shared by all roads need not know which of
 * them a road's page shows.
 */
const waiting = /Estamos aguardando a confirmação|Por favor, aguarde o processo de pagamentos/;
const undone = /O pedido não foi feito|Ocorreu um erro ao processar o pagamento/;
const calledOff = /Este pedido foi cancelado ou expirou|Esta venda foi cancelada ou expirou/;
/** What the thanks add where no answer has told of the order. */
const found = (total: number) =>
  new RegExp(`^(Pedido feito|Venda feita)\\. Total: R\\$ ${total.toFixed(2).replace('.', ',')}\\. Confira`);
/**
 * The sum in the Pix wording is left open, so a match proves no amount. The tests take that from
 * `payed_amount` or from `found`.
 */
const thanks = /Pedido realizado|Parabéns|O pedido foi realizado com sucesso|Pague R\$ .* via PIX/;

/**
 * Puts the page's clock forward by five seconds at a time until the check passes. After each leap it waits for the
 * answers, which travel in real time: on a busy machine the app would otherwise give up on every one.
 */
async function hurryUntil(page: Page, check: () => Promise<void>): Promise<void> {
  // Holds the requests still in flight: the listeners add each one as it starts and take it out
  // when it finishes or fails.
  const asked = new Set<Request>();
  const answered = (request: Request) => void asked.delete(request);
  page.on('request', (request) => asked.add(request));
  page.on('requestfinished', answered).on('requestfailed', answered);
  await expect(async () => {
    // Forgets what earlier rounds left unanswered. A request that hangs for an hour then costs its
    // three seconds once, not again in every round.
    asked.clear();
    await page.clock.fastForward(5000);
    await settled(asked);
    // A check that fails throws, and `toPass` starts the next round 200 ms later. Checks passed in
    // should therefore have short timeouts, or each round spends real seconds before the clock
    // leaps again.
    await check();
  }).toPass({ intervals: [200] });
}

/** Waits until all are answered, but no longer than three seconds: some never are. */
async function settled(requests: Set<Request>): Promise<void> {
  // Node's timer, not the page's: an installed clock has no hold on it. The listeners empty the
  // same set while this loop looks at it.
  for (let look = 0; look < 30 && requests.size > 0; look++) await wait(100);
}

/**
 * Hidden matches are dropped first, and `first` keeps Playwright from failing when more than one
 * visible element has the text.
 */
const said = (page: Page, text: RegExp) => page.getByText(text).filter({ visible: true }).first();

/** Sends the last order once more: the server carries it out although the gateway has given up on it. */
async function finishLater(page: Page, servers: Servers): Promise<void> {
  // An order must have been received before, or there is nothing to repeat. The repeat goes past
  // the page's own scripts but is recorded like any other, which is why tests count two posts
  // after a single tap.
  const { url, headers, body } = servers.receivedAt('POST', orderPosts).at(-1)!;
  await page.request.post(url, { data: body, headers: { Authorization: headers['authorization'] } });
}

// A road without a `total` of its own is read by `shownTotal`; `walkAgain` may be missing as well.
for (const [whose, { walk, walkAgain, total = shownTotal }] of Object.entries(roads)) {
  test.describe(`${whose} order`, () => {
    test.slow(true, 'A whole purchase on a bad line');

    test('is told as not made when nothing comes of it, and as made when it is answered late', async ({
      page,
      servers,
    }) => {
      // Has to come before the page loads, so that the app's timers run on this clock.
      await page.clock.install();
      const confirm = await walk(page, servers);
      const orders = ordersFromNow(servers);

      await test.step('never answered', async () => {
        servers.answerNext({ method: 'POST', path: orderPosts, status: 0, delay: 3_600_000 });
        await confirm.click();
        // The order must be out before the clock leaps, so that the leap falls into the wait for
        // its answer.
        await expect.poll(() => servers.receivedAt('POST', orderPosts).length).toBe(1);
        await page.clock.fastForward(31_000);
        await expect(said(page, waiting)).toBeVisible();
        // Hidden also holds for a text that never showed, so this proves something only because
        // the message was seen just before.
        await hurryUntil(page, () => expect(said(page, waiting)).toBeHidden({ timeout: 200 }));
        await expect(said(page, undone)).toBeVisible();
        expect(orders()).toEqual([]);
      });

      await walkAgain?.(page);
      // Read after `walkAgain`, since this is the sum that the second try has to charge.
      const shown = await total(page);
      await page.clock.fastForward(61_000);
      // Each of these fails once, and the order is expected to go out all the same.
      for (const path of dispensable) servers.answerNext({ path, status: 500 });
      servers.answerNext({ method: 'POST', path: orderPosts, delay: 2000 });
      await button(page, /Tentar novamente|Confirmar|Finalizar compra/)
        .last()
        .click();
      // Two counts the unanswered try as well. Only when the second is out may the clock leap on.
      await hurryUntil(page, async () => expect(servers.receivedAt('POST', orderPosts)).toHaveLength(2));
      await page.clock.fastForward(35_000);
      // The answer and the looks after it travel in real time.
      await expect(said(page, thanks)).toBeVisible({ timeout: 25_000 });
      // One entry with the shown sum rules out both a doubled order and a changed price.
      expect(orders().map(({ payed_amount }) => payed_amount)).toEqual([shown]);
    });

    test('is found when a gateway gives up and the server goes on, though all that it can do without hangs', async ({
      page,
      servers,
    }) => {
      await page.clock.install();
      const confirm = await walk(page, servers);
      const orders = ordersFromNow(servers);
      const shown = await total(page);
      await page.clock.fastForward(61_000);
      for (const path of dispensable) servers.answerNext({ path, delay: 3_600_000 });
      servers.answerNext({ method: 'POST', path: orderPosts, status: 504 });
      await confirm.click();
      // The hanging requests end for the page only when it gives up on them by its own clock, so
      // that clock is hurried until the order arrives.
      await hurryUntil(page, async () => expect(servers.receivedAt('POST', orderPosts)).toHaveLength(1));
      await finishLater(page, servers);

      // `found` writes the sum with a comma and two decimals: 66.7 becomes "R$ 66,70".
      await hurryUntil(page, () => expect(said(page, found(shown))).toBeVisible({ timeout: 200 }));
      await expect(said(page, thanks)).toBeVisible();
      expect(orders().map(({ payed_amount }) => payed_amount)).toEqual([shown]);
      // The tap's post and the one from `finishLater`: the page has found the order without
      // sending another.
      expect(servers.receivedAt('POST', orderPosts)).toHaveLength(2);
    });

    test('is not thanked for when the store has called it off', async ({ page, servers }) => {
      const confirm = await walk(page, servers);
      const orders = ordersFromNow(servers);
      // Held from before the tap, so that the page cannot read the order until its state has been
      // moved on below.
      const look = await holdRequests(page, '**/accounts/orders/**');
      // The order is made but its answer gets lost, so the page has to look for it.
      servers.answerNext({ method: 'POST', path: orderPosts, lose: true });
      await confirm.click();
      await expect.poll(() => orders().length).toBe(1);
      servers.world.advance(orders()[0].id, 7);
      look.release();
      await expect(said(page, calledOff)).toBeVisible();
      // Comes after the other message has shown; earlier it would pass on a page that had said
      // nothing yet.
      await expect(said(page, thanks)).toBeHidden();
    });
  });
}

test('a cart whose order is under way is sold as it was confirmed, whatever is tapped in it', async ({
  page,
  servers,
}) => {
  await page.clock.install();
  const confirm = await roads["a salesperson's at a centre"].walk(page, servers);
  const orders = ordersFromNow(servers);
  const shown = await shownTotal(page);
  const order = await holdRequests(page, /\/commerce\/cart\//, /POST/);
  // Starts listening before the tap, or the request could go by unnoticed.
  const sent = page.waitForRequest(/\/commerce\/cart\//);
  await confirm.click();
  await sent;
  await page.clock.fastForward(31_000);
  await expect(said(page, waiting)).toBeVisible();
  await page.locator('ion-back-button:visible').click();
  const line = page.locator('app-cart-item');
  await expect(line).toBeVisible();
  await page.clock.runFor(1000);
  await uncovered(page);

  await buttonWith(line, 'Aumentar').click();
  // The tap shows at once as 5 and is taken back to 4 when the app refuses it, so both values are
  // checked in this order.
  await expect(line.locator('.qty')).toHaveText('5');
  await page.clock.runFor(1000);
  await expect(page.getByText('Aguarde a confirmação do pedido para alterar o carrinho.')).toBeVisible();
  await expect(line.locator('.qty')).toHaveText('4');
  order.release();
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  expect(orders().map(({ payed_amount }) => payed_amount)).toEqual([shown]);
});

test('a purchase recurs only where a card pays it, not the Pix of an earlier tap', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two purchases on a bad line');
  await page.clock.install();
  const confirm = await roads["a customer's"].walk(page, servers);
  const orders = ordersFromNow(servers);
  servers.answerNext({ method: 'POST', path: orderPosts, status: 504 });
  await confirm.click();
  await hurryUntil(page, () => expect(said(page, undone)).toBeVisible({ timeout: 200 }));
  await button(page, 'Voltar').click();
  await button(step(page, 'payment'), /^Cartão de crédito/).click();
  await closeSheetBy(button(page.locator('vendaro-payment-order'), 'Fechar'));
  await chooseFortnightly(page);
  await byCard(page);
  // The Pix order of the first tap comes into being only now, after a card and a fortnightly
  // rhythm have been chosen for the second.
  await finishLater(page, servers);

  await confirmButton(page).click();
  await expect(said(page, /a compra recorrente não foi criada/)).toBeVisible();
  await expect(said(page, thanks)).toBeVisible();
  // An array pattern also fixes the length: the Pix order is the only one.
  expect(orders()).toMatchObject([{ payments: [{ provider: 'pix' }] }]);
  expect(servers.receivedAt('POST', '*/create-subscription/')).toEqual([]);
});

test('who chooses the pick-up hears what he pays when his earlier tap has become a delivery after all', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Two purchases on a bad line');
  await page.clock.install();
  const confirm = await roads["a customer's"].walk(page, servers);
  servers.answerNext({ method: 'POST', path: orderPosts, status: 504 });
  await confirm.click();
  await hurryUntil(page, () => expect(said(page, undone)).toBeVisible({ timeout: 200 }));
  await button(page, 'Voltar').click();
  await button(page, 'Voltar').click();
  await button(step(page, 'delivery'), /^Retirada/).click();
  await reviewWithPix(page);
  // The pick-up costs 58,80, while the earlier delivery costs 66,70. The 7,90 between them shows
  // which order the last message speaks of.
  await expect(totalOf(page, 'revision')).toContainText('R$ 58,80');
  await finishLater(page, servers);

  await confirmButton(page).click();
  await expect(said(page, found(66.7))).toBeVisible();
  await expect(said(page, thanks)).toBeVisible();
  // The first tap and its repeat by `finishLater`; the second confirmation has sent no order of
  // its own.
  expect(servers.receivedAt('POST', orderPosts)).toHaveLength(2);
});
