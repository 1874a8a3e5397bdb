/*
 * Drives the cart page in a browser and compares what it shows with the cart that the demo server
 * holds. Tests put lines, stock or prices into servers.world, open the page, act on it, and then
 * read both the screen and the world. Failures and slowness are arranged beforehand: answerNext
 * sets up the server's answer to a coming request, and holdRequests keeps requests back until
 * release is called. Whatever must be caught in flight is therefore prepared before the click or
 * navigation that causes it.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { answerInvoice, confirmButton, nextButton, reviewWithPix } from './buy.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { button, buttonWith, closeSheetBy, reais } from './screen.ts';
import { signIn } from './sign-in.ts';

/**
 * Spread into answerNext, and also used to look up received requests. The trash test borrows just
 * the path, with DELETE as its method.
 */
const changes = { method: 'PATCH', path: '/commerce/api/cart/*' };
const reads = '/commerce/api/cart/market/*';

const line = (page: Page, index = 0) => page.locator('app-cart-item').nth(index);
const quantity = (page: Page, index = 0) => line(page, index).locator('.qty');
const tap = (page: Page, name: string, index = 0) => buttonWith(line(page, index), name).click();
/** The changed quantities that were sent. The app's check of a cart is a PATCH, too. */
const sentChanges = (servers: Servers) =>
  servers.receivedAt(changes.method, changes.path).filter(({ path }) => !path.endsWith('/update'));
/**
 * Flattens marina's carts of a market into one list, cart after cart and line after line, so two
 * carts of one line each read as [20, 51].
 */
const quantitiesInCart = (servers: Servers, market = 101) =>
  servers.world.cartsOf('marina', market).flatMap(({ items }) => items.map((item) => item.quantity));

/** Opens the cart by its address, and waits until the server has checked it. */
async function openCart(page: Page, servers: Servers, market = 101, name = 'marina'): Promise<void> {
  await signIn(page, servers, name);
  // Listening starts before the navigation; a check answered while the page loads would otherwise
  // be missed and the wait would never end.
  const checked = page.waitForResponse('**/update');
  await page.goto(`/tabs/market/cart-detail/${market}`);
  await checked;
  // The loading layer covers the page, so a test that clicked before it had gone would be racing
  // it.
  await expect(page.locator('ion-loading')).toHaveCount(0);
}

/**
 * Compares the page with a cart as the server holds it. The cart is passed by value of the moment,
 * so callers first wait until the change under test has arrived.
 */
async function expectTotalOf(page: Page, cart: ReturnType<Servers['world']['cart']>): Promise<void> {
  // Price plus additionals, less each discount in turn. A lone line of 25,74 with a discount of
  // 2,57 and no additionals would come to 23,17.
  const total = cart.discounts.reduce(
    (rest, { discount }) => rest - discount,
    cart.total_price + cart.total_additionals,
  );
  await expect(page.locator('orvo-cart .v-total')).toHaveText(`Valor total: ${reais(total)}`);
}

// Covers the gathering of taps: the quantity on screen goes from 1 to 6, while the server receives
// a single PATCH that carries the result.
test('five quick taps are one change, which reaches the minimum and earns a discount', async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 11, quantity: 1 });
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 1 });
  await openCart(page, servers);
  await expect(page.getByText('Valor mínimo: R$ 50,00')).toBeVisible();
  await expect(button(page, 'Ir para pagamento')).toBeDisabled();
  // A handle is bound to this very DOM node, unlike a locator, which would find a replacement just
  // as well. The last assertion of the test depends on that.
  const other = await line(page, 1).elementHandle();

  // One click call with a count of five leaves no pause between the taps in which a first change
  // could be sent by itself.
  await button(line(page), 'Aumentar').click({ clickCount: 5 });
  await expect(quantity(page)).toHaveText('6');

  await expect(line(page)).toContainText('Desconto aplicado: R$ 2,57');
  // 6 × 4,29 makes 25,74, and less the discount of 2,57 it is 23,17. The two amounts stand in one
  // element, hence the joined text.
  await expect(line(page).locator('.amount')).toHaveText('R$ 25,74R$ 23,17');
  await expect(line(page)).toContainText('R$ 4,29/und');
  // Read without polling, because the discount on screen already shows that the server has
  // answered the change.
  expect([quantitiesInCart(servers), sentChanges(servers).length]).toEqual([[6, 1], 1]);
  await expectTotalOf(page, servers.world.cart('marina', 101));
  await expect(button(page, 'Ir para pagamento')).toBeEnabled();
  // Still connected means that the update of the first line did not rebuild its neighbour.
  expect(await other?.evaluate((element) => element.isConnected)).toBe(true);
});

test('the trash cancels a waiting change; a line that the server keeps stays', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 3 });
  await openCart(page, servers);
  servers.answerNext({ method: 'DELETE', path: changes.path, status: 500 });
  // Both clicks run in one task of the page, so no timer can fire between them and send the
  // decrease before the trash is hit. Two separate Playwright clicks could not guarantee that.
  await line(page).evaluate((element) => {
    for (const name of ['Diminuir', 'Excluir'])
      element.querySelector<HTMLElement>(`[aria-label^=${name}]`)?.click();
  });
  await expect(page.getByText('Não foi possível remover o item do carrinho')).toBeVisible();
  // The failed removal brings back 3, the server's quantity, and not the 2 that the cancelled
  // decrease had asked for.
  await expect(quantity(page)).toHaveText('3');

  await tap(page, 'Excluir');
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  // The second list shows that the decrease never left the phone, neither before the failed
  // removal nor after the successful one.
  expect([quantitiesInCart(servers), sentChanges(servers)]).toEqual([[], []]);
  await button(page, 'Voltar para o mercado').click();
  await expect(page).toHaveURL(/market-detail\/101$/);
});

test('a refused change goes back and holds the customer; a lost answer does neither', async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 3 });
  await openCart(page, servers);
  // The delay of two seconds keeps the change unanswered while the payment button is clicked, so
  // the click has to wait for the refusal.
  servers.answerNext({ ...changes, status: 400, body: { detail: 'Produto bloqueado' }, delay: 2000 });
  await tap(page, 'Diminuir');
  await button(page, 'Ir para pagamento').click();
  await expect(page.getByText('Ops! Produto bloqueado.')).toBeVisible();
  await expect(quantity(page)).toHaveText('3');
  // The layer must be gone before the missing sheet proves anything; until then the sheet might
  // merely be late.
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(page.locator('vendaro-of-product')).toHaveCount(0);

  // The server carries the change out but its answer gets lost: 3 becomes 4 in the world, and the
  // customer may go on to the payment question.
  servers.answerNext({ ...changes, lose: true });
  await tap(page, 'Aumentar');
  await button(page, 'Ir para pagamento').click();
  await expect(page.locator('vendaro-of-product')).toBeVisible();
  expect(quantitiesInCart(servers)).toEqual([4]);
  await expectTotalOf(page, servers.world.cart('marina', 101));
});

test('a change is still sent when the customer leaves', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 3 });
  await openCart(page, servers);
  await tap(page, 'Aumentar');
  await page.locator('ion-back-button').click();
  await expect(page).not.toHaveURL(/cart-detail/);
  // Polled, since the page is left right after the tap and the change may reach the server later
  // than the new address shows.
  await expect.poll(() => quantitiesInCart(servers)).toEqual([4]);
});

test('carts that cannot be read are neither empty nor up to date', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 11, quantity: 2 });
  // Arranged before the page opens, so that its first read of the cart fails. openCart is no use
  // here, as it would wait for the check before the retry button is pressed.
  servers.answerNext({ path: reads, status: 500 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/cart-detail/101');
  const checked = page.waitForResponse('**/update');
  await button(page, 'Tentar novamente').click();
  await checked;
  // The total is marked busy while it is being worked out; the next failure is arranged once it
  // has settled, so that it hits the read after the tap.
  await expect(page.locator('.v-total[aria-busy=false]')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);

  // This time the change itself succeeds and the read that follows fails. After the retry the line
  // has gone from 2 to 3, the quantity at which its discount appears.
  servers.answerNext({ path: reads, status: 500 });
  await tap(page, 'Aumentar');
  await button(page, 'Tentar novamente').click();
  await expect(line(page)).toContainText('Desconto aplicado');
  await expectTotalOf(page, servers.world.cart('marina', 101));
});

test('a typed quantity keeps to multiples and stock', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 13, quantity: 6 });
  // Stock is keyed by market × 1000 + item: market 101 and item 13 give 101013.
  servers.world.stock[101013] = 20;
  await openCart(page, servers);
  await quantity(page).click();
  await page.getByRole('textbox', { name: 'Quantidade' }).fill('26');
  // The field corrects itself before it is confirmed: 26 drops to 24, the multiple of 6 below it.
  await expect(page.getByRole('textbox', { name: 'Quantidade' })).toHaveValue('24');
  await button(page, 'Confirmar').click();
  await expect(page.getByText('Ops! Limite em estoque atingido.')).toBeVisible();
  // The stock of 20 is no multiple of 6 either, so the confirmed 24 ends at 18 and not at 20.
  await expect.poll(() => quantitiesInCart(servers)).toEqual([18]);
});

test('a campaign shows its gifts, and is left only on purpose', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 11, quantity: 3 });
  servers.world.putInCart('marina', { market: 101, item: 94, quantity: 6 });
  await openCart(page, servers);
  await tap(page, 'Ver brinde', 1);
  await expect(page.locator('vendaro-cart-gift-modal')).toContainText('Unidade');
  await button(page, 'Fechar').click();

  // Going from 3 to 2 would lose the campaign's discount, so the decrease asks first. Cancelling
  // leaves 3 in place, and the second attempt goes through with 2.
  await tap(page, 'Diminuir');
  await closeSheetBy(button(page, 'Cancelar'));
  await expect(quantity(page)).toHaveText('3');
  await tap(page, 'Diminuir');
  await button(page, 'Sim, quero deletar').click();
  await expect(line(page)).not.toContainText('Desconto aplicado');
  expect(quantitiesInCart(servers)).toEqual([2, 6]);
});

test('each of two carts has its tab, and is emptied and paid by itself', async ({ page, servers }) => {
  // The same market with two values of from yields two carts, and with them two tabs.
  servers.world.putInCart('marina', { market: 108, from: 301, item: 1, quantity: 20 });
  servers.world.putInCart('marina', { market: 108, from: 302, item: 45, quantity: 50 });
  // A function, because the amounts change during the test and must be read afresh. Taking the
  // last cart keeps working once the first one has been emptied and a single cart remains.
  const second = () => servers.world.cartsOf('marina', 108).at(-1)!;
  await openCart(page, servers, 108);
  await page.getByRole('tab').last().click();
  await expect(page.getByRole('heading', { name: 'JUÇAREIRA' })).toBeVisible();
  await expect(page.getByText('Valor total ST:')).toBeVisible();
  await expectTotalOf(page, second());

  await tap(page, 'Aumentar');
  await expect.poll(() => quantitiesInCart(servers, 108)).toEqual([20, 51]);
  await expectTotalOf(page, second());
  // The reading that follows a change must not throw the customer back to the first tab.
  await expect(page.getByRole('tab').last()).toHaveAttribute('aria-selected', 'true');
  await page.getByRole('tab').first().click();
  await button(page, 'Limpar').click();
  await button(page, 'Confimar Exclusão').click();
  await expect(page.getByRole('tab')).toHaveCount(1);
  expect(quantitiesInCart(servers, 108)).toEqual([51]);
  await expectTotalOf(page, second());
  await button(page, 'Ir para pagamento').click();
  await button(page, 'Ok, avançar!').click();
  // The address carries the id of the remaining cart, which shows that the payment belongs to that
  // cart and not to the emptied one.
  await expect(page).toHaveURL(new RegExp(`checkout/108/cart/${second().id}/?$`));
});

test('a cart whose only product has run out says so', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  // With its stock at 0 the only line disappears, so the page has to show the empty state and the
  // notice about unavailable products together, without the modal about changes.
  servers.world.stock[101001] = 0;
  await openCart(page, servers);
  await expect(page.getByText('Seu carrinho está vazio')).toBeVisible();
  await expect(page.getByText('Alguns produtos ficaram indisponíveis.')).toBeVisible();
  await expect(page.locator('app-cart-changed-modal')).toHaveCount(0);
  await button(page, 'Ver produtos').click();
  await expect(page.locator('app-unavailable-products-modal')).toContainText('Arroz branco');
});

// The ages lie on either side of three hours. Both carts report the shortage, but the sentence
// about modified items is expected at 3.1 and not at 2.9.
for (const hoursOld of [2.9, 3.1]) {
  test(`a cart of ${hoursOld} hours tells what has run short`, async ({ page, servers }) => {
    for (const item of [1, 5, 6])
      servers.world.putInCart('marina', { market: 101, item, quantity: 8, hoursOld });
    await openCart(page, servers);
    await expect(button(page, 'Ok, entendi')).toBeVisible();
    // count() does not wait, so it relies on the line above having seen the dialog open. Without
    // that, a count of 0 would prove nothing.
    expect(await page.getByText('Alguns itens sofreram modificação').count()).toBe(hoursOld > 3 ? 1 : 0);
    await button(page, 'Ok, entendi').click();
    await expect(line(page)).toContainText('A quantidade de itens foi alterada');
    // Of three lines of 8, one has gone, one is cut to 5 and one stays whole.
    await expect(page.locator('app-cart-item .qty')).toHaveText(['5', '8']);
    await expectTotalOf(page, servers.world.cart('marina', 101));

    await button(page, 'Ver produtos').click();
    await expect(page.locator('app-unavailable-products-modal')).toContainText('R$ 46,32');
    await button(page, 'Fechar').click();
    await button(page, 'Fechar aviso').click();
    await expect(page.getByText('Alguns produtos ficaram indisponíveis.')).toBeHidden();
  });
}

test('a check of the stock that hangs keeps nobody from paying, and is shown when it ends', async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 5, quantity: 8 });
  // The fake clock has to be in place before the page loads, so that the page's timers are created
  // on it and fastForward can move them.
  await page.clock.install();
  await signIn(page, servers, 'marina');
  const check = await holdRequests(page, '**/update');
  const asked = page.waitForRequest('**/update');
  await page.goto('/tabs/market/cart-detail/101');
  // The clock moves once the check is under way; ten seconds skipped earlier would not count
  // towards its waiting time.
  await asked;
  await page.clock.fastForward(10_000);
  await button(page, 'Ir para pagamento').click();
  await closeSheetBy(button(page.locator('ion-modal'), 'Fechar'));

  // The late answer still has to reach the page although the customer was let through meanwhile: 8
  // becomes 5, on screen as in the total.
  check.release();
  await expect(line(page)).toContainText('A quantidade de itens foi alterada');
  await expect(quantity(page)).toHaveText('5');
  await expectTotalOf(page, servers.world.cart('marina', 101));
});

test('a cart whose order was refused shows what has run short', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 20, quantity: 3 });
  await openCart(page, servers);
  await button(page, 'Ir para pagamento').click();
  await button(page, 'Avançar').click();
  await reviewWithPix(page);
  await answerInvoice(page, 'Não');
  // Stock falls after the revision has opened, so the shortage comes to light with the order
  // itself and not in an earlier check of the cart.
  servers.world.stock[101020] = 2;
  await confirmButton(page).click();
  await expect(page.getByText('Estoque insuficiente')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Alguns itens sofreram modificação')).toBeVisible();
  await expect(page.locator('app-cart-item .qty')).toHaveText('2');
});

test('a cart that another phone has changed is shown anew before it is paid', async ({ page, servers }) => {
  servers.world.putInCart('marina', { market: 101, item: 20, quantity: 2 });
  await openCart(page, servers);
  // Runs twice: first to reach the checkout, and again after the cart has been shown with its new
  // quantity.
  const pay = async () => {
    await button(page, 'Ir para pagamento').click();
    await button(page, 'Avançar').click();
  };
  await pay();
  // The checkout has read the cart as it is.
  await expect(nextButton(page, 'delivery')).toBeEnabled();
  // Putting the item in again adds to its line, so 2 and 1 make 3 on the server while the phone
  // still knows 2.
  servers.world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
  // With the read held back, the page returns showing its old 2, and the payment click falls into
  // the time before the new cart is known.
  const reading = await holdRequests(page, reads);
  await page.goBack();
  await expect(quantity(page)).toHaveText('2');
  await button(page, 'Ir para pagamento').click();
  reading.release();
  // The click had to wait for the read, and ends in the notice instead of the payment question
  // because the quantity differs.
  await expect(page.getByText('Alguns itens sofreram modificação')).toBeVisible();
  await expect(quantity(page)).toHaveText('3');
  await pay();
  await expect(page).toHaveURL(/checkout/);
});

/**
 * Each row is a store and where its payment button leads. The taps answer the question sheet in
 * order, answer is the last part of the address, and marks are set on the store beforehand. The
 * last two rows differ in one mark, which alone changes the destination.
 */
const ways = [
  { market: 101, taps: ['Avançar'], to: 'checkout', answer: 'CALL_ME' },
  { market: 101, taps: ['Continuar sem', 'Avançar'], to: 'checkout', answer: 'PROCEED' },
  { market: 106, taps: ['Ok, avançar!'], to: 'checkout' },
  { market: 110, item: 136, from: 401, to: 'checkout-dover-eletro' },
  { market: 301, marks: { is_salesforce_galpori: true }, to: 'checkout-sales-force' },
  {
    market: 301,
    marks: { is_salesforce_galpori: true, is_salesforce_customer_user: true },
    to: 'checkout-sales-force-customer',
  },
];

for (const { market, item = 1, from, marks, taps = [], to, answer = '' } of ways) {
  test(`store ${market} leads to ${to} ${answer}`, async ({ page, servers }) => {
    // Rows without marks pass undefined here, which Object.assign ignores.
    Object.assign(servers.world.store(market), marks);
    const { id } = servers.world.putInCart('marina', { market, item, from, quantity: 20 });
    await openCart(page, servers, market);
    await button(page, 'Ir para pagamento').click();
    for (const text of taps)
      await page.locator('vendaro-of-product').getByText(text, { exact: true }).click();
    // For the first row this asks for /tabs/market/checkout/101/cart/, the id and /CALL_ME at the
    // end. With an empty answer the address ends at the id, with or without a slash.
    await expect(page).toHaveURL(new RegExp(`/tabs/market/${to}/${market}/cart/${id}/?${answer}$`));
    await expect(page.locator('orvo-cart-detail')).toBeHidden();

    // A reload drops what the cart handed over in memory, so the checkout has to stand on its
    // address alone.
    await page.reload();
    await expect(page.locator('ion-title').last()).toBeVisible();
    await expect(page).toHaveURL(new RegExp(`/${to}/`));
  });
}

test('an unverified phone is verified first, and a closed question leads nowhere', async ({
  page,
  servers,
}) => {
  servers.world.person('marina').user.phone_verified = false;
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  await openCart(page, servers);
  await button(page, 'Ir para pagamento').click();
  const sheet = page.locator('vendaro-phone-validation-confirm-code-modal');
  await sheet.locator('input').first().fill('123456');
  await sheet.locator('vendaro-button').click();
  await expect(page.getByText('Código verificado com sucesso !!!')).toBeVisible();

  // The click is repeated until the question opens, as one made too early may have no effect. The
  // short inner timeout leaves room for another attempt.
  await expect(async () => {
    await button(page, 'Ir para pagamento').click();
    await expect(page.getByText('Receber ligação')).toBeVisible({ timeout: 3000 });
  }).toPass();
  // Closing the question counts as no answer, so the customer stays on the cart.
  await closeSheetBy(button(page, 'Fechar'));
  await expect(page).toHaveURL(/cart-detail\/101$/);
});

test('a salesperson refreshes the prices and takes a quote along', async ({ page, servers }) => {
  // The line is stored at 50, away from the store's current price, which makes the refresh to
  // 38,90 visible.
  servers.world.putInCart('renata', { market: 108, from: 301, item: 33, quantity: 2, price: 50 });
  await openCart(page, servers, 108, 'renata');
  await expect(line(page)).toContainText('R$ 50,00/und');
  await button(page, 'Atualizar preços').click();
  await expect(page.getByText('Preços atualizados com sucesso!')).toBeVisible();
  await expect(line(page)).toContainText('R$ 38,90/und');
  await expectTotalOf(page, servers.world.cart('renata', 108));

  servers.answerNext({ path: '/commerce/api/filegenerate/*', status: 500 });
  await button(page, 'Exportar carrinho').click();
  await expect(page.getByText('Erro ao exportar e baixar o PDF')).toBeVisible();
  // The wait for the download begins together with the click, so a quick file cannot slip by
  // unnoticed. The failure arranged above was used up by the first export.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    button(page, 'Exportar carrinho').click(),
  ]);
  expect(download.suggestedFilename()).toBe('orcamento.pdf');
  // latin1 maps each byte to one character, which lets the binary file be matched by its opening
  // bytes.
  expect(await readFile(await download.path(), 'latin1')).toMatch(/^%PDF/);
});

test("a seller's price for a line holds while its quantity changes", async ({ page, servers }) => {
  servers.world.putInCart('julia', { market: 102, item: 20, quantity: 2 });
  await openCart(page, servers, 102, 'julia');
  await tap(page, 'R$ 54,90/und');
  await page.getByRole('textbox', { name: 'Valor atual' }).fill('60,00');
  await button(page, 'Alterar valor').click();
  // 2 × 60 makes 120; after the tap below, 3 × 60 makes 180. A fall back to the list price would
  // give 3 × 54,90 = 164,70.
  await expect(line(page).locator('.amount')).toHaveText('R$ 120,00');
  await tap(page, 'Aumentar');
  await expect(line(page).locator('.amount')).toHaveText('R$ 180,00');
  expect(servers.world.cart('julia', 102).items).toMatchObject([{ quantity: 3, price: 60 }]);
  await expectTotalOf(page, servers.world.cart('julia', 102));
});

test('the cart bar opens a hundred lines before they are read again', async ({ page, servers }) => {
  // Triples the timeout, as a hundred lines take longer to draw and check.
  test.slow();
  servers.world.crowd();
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/market-detail/101');
  await expect(page.locator('.v-cartbar')).toContainText('100 itens');
  // Held once the bar has its count, so the first line can come only from what the phone already
  // knows.
  const carts = await holdRequests(page, '**/api/cart/market/*');
  await page.locator('.v-cartbar').click();
  await expect(line(page)).toBeVisible();
  carts.release();

  await expect(page.locator('app-cart-item')).toHaveCount(100);
  // Indexes start at 0, so 99 is the hundredth line, the one that at(-1) reads from the server.
  await tap(page, 'Aumentar', 99);
  await expect.poll(() => quantitiesInCart(servers).at(-1)).toBe(2);
  await expectTotalOf(page, servers.world.cart('marina', 101));
});

test('a cart whose first product is still on its way is not called empty', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/market-detail/101');
  await expect(page.locator('.v-cartbar')).toContainText('0 itens');
  // While the addition is held, the server's cart is still empty, and a read of it truthfully
  // answers that there is nothing.
  const adding = await holdRequests(page, '**/cart/add-items');
  await button(page, 'Adicionar Arroz branco tipo 1').click();
  const read = page.waitForResponse('**/api/cart/market/*');
  await page.locator('.v-cartbar').click();
  await (await read).finished();
  // By now the page shows what it made of the answer.
  await page.waitForTimeout(300);
  // The empty answer has arrived, yet the page must go on loading, because the phone knows of a
  // product still on its way.
  await expect(page.getByRole('status', { name: 'Carregando...' })).toBeVisible();
  adding.release();
  await expect(quantity(page)).toHaveText('1');
});

test('a product that a gateway turned away is in the cart before it can be paid', async ({
  page,
  servers,
}) => {
  servers.world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/market-detail/101');
  // Answers are used in the order they were queued: the first attempt to add gets a 502, and the
  // next one succeeds after two seconds.
  for (const fate of [{ status: 502 }, { delay: 2000 }])
    servers.answerNext({ path: '/commerce/api/cart/add-items', ...fate });
  await button(page, 'Adicionar Arroz branco tipo 1').click();
  await page.locator('orvo-market-detail .v-cartbar').click();

  // Clicked while the second attempt is still delayed, so the question may open only after the new
  // line has joined the cart.
  await button(page.locator('orvo-cart'), 'Ir para pagamento').click();
  await expect(line(page, 1)).toContainText('Arroz branco');
  await expect(page.locator('vendaro-of-product')).toBeVisible();
});

test("after a reload, a company's cart doesn't wait for its credit", async ({ page, servers }) => {
  servers.world.putInCart('davi', { market: 301, item: 1, quantity: 1 });
  await signIn(page, servers, 'davi');
  const credit = await holdRequests(page, '**/user_balance/*');
  // The check of an open cart ends with a read of its own.
  const check = await holdRequests(page, '**/cart/*/update');
  // The read must go out while the credit is still held; if it waited for the credit, this promise
  // would never resolve.
  const asked = page.waitForRequest('**/cart/market/301?document=*');
  await page.goto('/tabs/market/cart-detail/301');
  await asked;
  credit.release();
  await expect(page.locator('orvo-cart-detail .v-total')).toContainText('R$ 27,90');
  // One read of the cart and one of the store: the arrival of the credit must not set off another.
  // The check stays held until both have been counted.
  expect(servers.receivedAt('GET', '/commerce/api/cart/market/301')).toHaveLength(1);
  expect(servers.receivedAt('GET', '*/market-detail/301/')).toHaveLength(1);
  check.release();
});
