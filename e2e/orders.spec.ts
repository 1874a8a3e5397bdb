/*
 * Takes signed-in people through their orders: the lists, the detail, a pending Pix and the way
 * back into a cart. A test first sets what the servers hold and which answers go wrong, then
 * `open` signs in and loads the screen. A prepared answer is used up by the next request that
 * matches, so its place among the taps decides which read or write it meets. Outcomes are checked
 * on the screen and also in the requests received or in the world's carts. Changes to the world
 * while the app is open play the part of a store, a bank or another phone.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { button, buttonWith, chooseOption, field, reais, searchFor, sheetsGone, tab } from './screen.ts';
import { barDoTiao, boaVista } from './sell.ts';
import { signIn } from './sign-in.ts';

/**
 * The address of the lists. With a number behind it, as in `${lists}5036`, it is that of one
 * order.
 */
const lists = '/commerce/v3/accounts/orders/';
const recreate = '/commerce/api/cart/*/recreate';
const inProgress = (page: Page) => page.getByRole('region', { name: 'Pedidos em andamento' });
const finished = (page: Page) => page.getByRole('region', { name: 'Pedidos finalizados' });
const cards = (page: Page) => page.locator('app-order-item');
/**
 * Works only with the permission to read the clipboard that is granted below.
 */
const copied = (page: Page) => page.evaluate('navigator.clipboard.readText()');

test.use({ permissions: ['clipboard-read', 'clipboard-write'] });

/**
 * An empty path gives the list, a number that order's detail, and 'saved/101' the saved orders of
 * a store. Failures and clocks meant for the first load have to be set before this call, as it
 * ends with the navigation.
 */
async function open(page: Page, servers: Servers, name: string, path: number | string = ''): Promise<void> {
  await signIn(page, servers, name);
  await page.goto(`/tabs/orders/${path}`);
}

/**
 * Returns only when the filter sheet is gone, since its button bears the same name as the one that
 * opens it.
 */
async function choosePeriod(page: Page, period: string): Promise<void> {
  await button(page, 'Filtrar').click();
  await chooseOption(page.locator('app-filter-orders ion-select'), period, 'Confimar');
  await button(page.locator('app-filter-orders'), 'Filtrar').click();
  await expect(page.locator('app-filter-orders')).toHaveCount(0);
}

test.describe('the list', () => {
  test('gives all 34 orders page by page, each once, also when a page fails', async ({ page, servers }) => {
    await open(page, servers, 'bruno');
    // Ten in progress and three finished. The next tap brings the last two in progress, which
    // makes 12 + 3.
    await expect(cards(page)).toHaveCount(10 + 3);
    await buttonWith(inProgress(page), 'Carregar mais').click();
    await expect(cards(page)).toHaveCount(12 + 3);

    const more = buttonWith(finished(page), 'Carregar mais');
    // The failed page must leave the button in place, so that the same page can be asked for
    // again.
    servers.answerNext({ path: lists, status: 500 });
    await more.click();
    await expect(page.getByText('Tente novamente mais tarde.')).toBeVisible();
    // The delay keeps the answer away until the second half of the double click has come.
    servers.answerNext({ path: lists, delay: 500 });
    // Two quick taps may fetch one page only: 15 cards become 20. Had both counted, the loop would
    // miss its first number.
    await more.dblclick();
    // Each count is awaited before the next tap: 20, a tap, 30, a tap, and then 34 below.
    for (const count of [20, 30]) {
      await expect(cards(page)).toHaveCount(count);
      await more.click();
    }
    await expect(cards(page)).toHaveCount(34);
    await expect(button(page, /Carregar mais/)).toHaveCount(0);
    // 16 delivered and 6 cancelled are 22, which with the 12 in progress make the 34.
    await expect(finished(page).locator('.inDelivered')).toHaveCount(16);
    await expect(finished(page).locator('.inCanceled')).toHaveCount(6);

    const weekly = cards(page).filter({ hasText: '805001' });
    await expect(weekly).toContainText(`+7`);
    await expect(weekly).toContainText(
      `Total: ${reais(servers.world.order(5001).total_price_with_tax)} | Quantidade: 7`,
    );
    await weekly.click({ position: { x: 100, y: 50 } });
    await expect(page.getByText('Pedido: 805001')).toBeVisible();
  });

  test("searches within a period that reaches across the year's end", async ({ page, servers }) => {
    const put = (ordered_at: string) => servers.world.putOrder('lia', { status: 6, differs: { ordered_at } });
    // One order lies just outside the period and one just inside: on 15 January the current month
    // reaches back to 15 December.
    put('2025-12-14T10:00:00-03:00');
    put('2025-12-16T09:05:00-03:00');
    // Set before the page loads, since the period is counted from the page's own date.
    await page.clock.setFixedTime('2026-01-15T12:00:00-03:00');
    await open(page, servers, 'lia');
    await expect(cards(page)).toHaveCount(2);

    await choosePeriod(page, 'Mês atual');
    await expect(cards(page)).toHaveText([/16 de dez\. 2025 - 09:05/]);

    await searchFor(page, ' pão & mel ');
    await expect(page.getByText('Ops, parece que você ainda não')).toBeVisible();
    // The word is trimmed and encoded. A bare "&" would end the parameter and cut the search down
    // to "pão". The start of the period is sent as separate year, month and day.
    expect(servers.receivedAt('GET', lists).map(({ url }) => url)).toContain(
      `${lists}?only_c2c=false&page=1&status=2&year_in=2025&month_in=12&day_in=15&search=p%C3%A3o%20%26%20mel`,
    );
    await button(page, 'Limpar').click();
    // Clearing the search leaves the period in force, so the order of 14 December stays away until
    // the filter is cleared too.
    await expect(cards(page)).toHaveCount(1);

    await button(page, 'Filtrar').click();
    await button(page, 'Limpar filtros').click();
    await expect(cards(page)).toHaveCount(2);
  });

  test('tells a failed read from no orders, and lets the newest search win', async ({ page, servers }) => {
    servers.answerNext({ path: lists, status: 500 });
    await open(page, servers, 'bruno');
    await button(page, 'Tentar novamente').click();
    await expect(cards(page)).toHaveCount(10 + 3);

    // Two, because a search reads both lists. The second search then gets its answers at once and
    // overtakes the first.
    servers.answerNext({ path: lists, delay: 1000, times: 2 });
    // Awaited from before the search, so that the response can't slip by unseen.
    const late = page.waitForResponse(/page=1&search=805001/);
    await searchFor(page, '805001');
    // Two reads on opening, two for the second try and two for the first search. Waiting for all
    // six makes sure that the delays are used up by the first search and not by the second.
    await expect.poll(() => servers.receivedAt('GET', lists).length).toBe(6);
    await searchFor(page, '805002');
    // Only after the late answer is in does the next check prove that it was ignored.
    await late;
    await expect(cards(page)).toHaveText([/805002/]);
  });

  test('shows the next person on the phone nothing of the former one', async ({ page, servers }) => {
    await open(page, servers, 'bruno');
    await searchFor(page, '805001');
    await cards(page).filter({ hasText: '805001' }).click();
    // A refused sign-in in the middle of buying again sends the app to its sign-in screen without
    // a reload, so what it holds in memory could reach the next person.
    servers.answerNext({ path: recreate, status: 401 });
    await button(page, 'Comprar novamente').click();
    await button(page, 'Já tenho uma conta').click();
    await field(page, 'Usuário (CPF/CNPJ ou E-mail)').fill('tereza@vendaro.test');
    await field(page, 'Senha').fill('vendaro123');
    await button(page, 'Entrar').click();
    await tab(page, 'Pedidos').click();
    await expect(page.getByText('Ops, parece que você ainda não')).toBeVisible();
    // The search word of the former person has to go as well, not only his orders.
    await expect(page.getByRole('searchbox', { name: 'Psiu! Procure por aqui' })).toHaveValue('');
  });

  test('follows what happens to the orders, also while it shows', async ({ page, servers }) => {
    servers.world.putOrder('lia', { status: 13 });
    await open(page, servers, 'lia');
    await expect(cards(page)).toHaveCount(1);

    await tab(page, 'Inicio').click();
    // The list has to be out of view before the new order is made, so that coming back is what
    // brings it in.
    await expect(page).toHaveURL('/tabs/menu');
    const { id } = servers.world.putOrder('lia', { status: 6 });
    await tab(page, 'Pedidos').click();
    await expect(cards(page)).toHaveCount(2);

    await cards(page).filter({ hasText: 'Entregue' }).click();
    await button(page, /O que achou do seu pedido/).click();
    await button(page, '5 estrelas').click();
    // Long enough for the customer to leave the rating while it is still being sent.
    servers.answerNext({ path: '/commerce/market/*/order/*/review/', delay: 1500 });
    await button(page, 'Enviar avaliação').click();
    // Goes back to the order before the answer is there. The thanks must still appear on it,
    // without another read by hand.
    await page.goBack();
    await expect(page).toHaveURL(`/tabs/orders/${id}`);
    await expect(page.getByText('Avaliação realizada com sucesso!')).toBeVisible();
  });

  test('misses none that moves up to the first page as another one is delivered', async ({
    page,
    servers,
  }) => {
    // Twelve in progress, of which the first page shows ten.
    const waiting = Array.from({ length: 12 }, () => servers.world.putOrder('lia', { status: 13 }));
    await open(page, servers, 'lia');
    await expect(cards(page)).toHaveCount(10);
    // With two delivered, ten remain in progress and all fit on the first page. A read of the
    // second page alone would come back empty and miss those that moved up.
    for (const { id } of waiting.slice(-2)) servers.world.advance(id, 6);
    await buttonWith(inProgress(page), 'Carregar mais').click();
    // All twelve numbers are looked for, the two delivered ones included.
    for (const { order_number } of waiting) await expect(page.getByText(order_number)).toBeVisible();
  });

  test('opens with ten of five hundred orders, and asks for no more by itself', async ({ page, servers }) => {
    servers.world.crowd();
    await open(page, servers, 'marina');
    await expect(cards(page)).toHaveCount(10);
    // Brings the end of the list into view, which must not load more without a tap.
    await button(page, 'Carregar mais').scrollIntoViewIfNeeded();
    // Both reads belong to the opening, one for each list.
    expect(servers.receivedAt('GET', lists)).toHaveLength(2);
  });

  test('a partner follows his sales and copies their numbers', async ({ page, servers }) => {
    await open(page, servers, 'julia');
    await button(page, 'Vendas').click();
    await expect(cards(page)).toHaveCount(9);
    // Looked up anew at each use, within the finished sales only.
    const sale = finished(page).locator('app-order-item').first();
    await expect(sale).toContainText('Sônia Vale | 100.200.312-11');
    await buttonWith(sale, 'Número do pedido').click();
    await expect(page.getByText('Número do pedido copiado com sucesso!')).toBeVisible();
    // The label is copied along with the number, and nothing else before or after it.
    expect(await copied(page)).toMatch(/^Número do pedido: 805\d{3}$/);

    await buttonWith(sale, 'Detalhe do pedido').click();
    await expect(page.locator('app-order-detail')).toContainText('Sônia Vale');
    // It was her buyer who paid.
    await expect(page.locator('.is-total')).toContainText('Total do pedido');
    // The map leads a buyer to the store, so a seller isn't offered it.
    await expect(button(page, 'Ver no mapa')).toHaveCount(0);
  });
});

test.describe('the detail', () => {
  test('shows the code at the door, and the way that the order has come', async ({ page, servers }) => {
    await open(page, servers, 'bruno', 5031);
    const steps = page.locator('app-steps-progress li');
    // A list of patterns also checks their number and order: only the latest step shows until the
    // history is opened, and then the newest comes first.
    await expect(steps).toHaveText([/Saiu para entrega/]);
    await button(page, 'Histórico do pedido').click();
    await expect(steps).toHaveText([/Saiu/, /Pronto para entrega/, /Em separação/, /Pagamento confirmado/]);

    await button(page, 'Confirmar entrega').click();
    await expect(page.getByRole('img', { name: 'QR Code' })).toBeVisible();
    await expect(
      page.getByText(`Código da entrega ${servers.world.order(5031).delivery_code}`),
    ).toBeVisible();
  });

  test('shows the code at the counter, and the way there', async ({ page, servers }) => {
    await open(page, servers, 'bruno', 5030);
    await button(page, 'Fazer retirada').click();
    await expect(page.getByRole('img', { name: 'QR Code' })).toBeVisible();
    // An order that is fetched has a QR code but no delivery code, and below no delivery fee
    // either.
    await expect(page.getByText('Código da entrega')).toHaveCount(0);
    await button(page, 'Fechar').click();
    await expect(page.getByText('Taxa de entrega')).toHaveCount(0);

    await button(page, 'Ver no mapa').click();
    // Set on the context, because the map opens in a page of its own that a route on this page
    // wouldn't cover. The empty answer keeps the test off the network.
    await page.context().route('https://waze.com/**', (route) => route.fulfill({ body: '' }));
    // Awaited from before the tap, or the popup could open unnoticed.
    const opened = page.waitForEvent('popup');
    await button(page, 'Abrir com Waze').click();
    const { searchParams } = new URL((await opened).url());
    expect(searchParams.get('q')).toBe(servers.world.order(5030).market.full_address);
  });

  test('tells what the store lacked and replaced', async ({ page, servers }) => {
    // Skips the first item. The second is the one that was lacking, the third the one that was
    // replaced.
    const [, missing, { name, replaced_by }] = servers.world.order(5002).items;
    await open(page, servers, 'bruno', 5002);
    await button(page, 'Total dos produtos (4)').click();
    const lines = page.locator('app-modal-list-products li');
    await expect(lines).toHaveCount(4);
    for (const text of ['Produto indisponivel', missing.name, reais(missing.quantity * missing.price)]) {
      // These two items stand in the third and fourth line of the list, counted from zero as 2 and
      // 3.
      await expect(lines.nth(2)).toContainText(text);
    }
    // The line names both products but counts the new one's price, for two units.
    for (const text of ['Produto substituído', replaced_by!.name, name, reais(2 * replaced_by!.price)]) {
      await expect(lines.nth(3)).toContainText(text);
    }
  });

  test('adds up as the server did, after a read that failed', async ({ page, servers }) => {
    const order = servers.world.order(5006);
    servers.answerNext({ path: `${lists}5006`, status: 500 });
    await open(page, servers, 'bruno', 5006);
    await button(page, 'Tentar novamente').click();
    // The sum has to match line by line. A general discount or service tax of zero gets no line at
    // all, while delivery at zero keeps its line and reads "Grátis". The coupon's line is expected
    // in any case, and the last amount is what was paid.
    await expect(page.locator('.v-sum dd')).toHaveText([
      reais(order.total_price),
      ...(order.total_discounts ? [`- ${reais(order.total_discounts)}`] : []),
      `- ${reais(order.cupom_discount!)}`,
      ...(order.service_tax ? [reais(order.service_tax)] : []),
      order.delivery_tax ? reais(order.delivery_tax) : 'Grátis',
      reais(order.payed_amount),
    ]);
  });

  test('a rating needs a star, and outlasts a failure', async ({ page, servers }) => {
    const review = '/commerce/market/101/order/5001/review/';
    await open(page, servers, 'bruno', 5001);
    await button(page, /O que achou do seu pedido/).click();
    await field(page, 'Comentário').fill(' Chegou cedo ');
    // The comment alone isn't enough to send a rating.
    await expect(button(page, 'Enviar avaliação')).toBeDisabled();
    await button(page, '4 estrelas').click();
    // The later tap wins, even for fewer stars, so 2 is sent below.
    await button(page, '2 estrelas').click();
    // After this failure the stars and the comment must still be there, since the test sends again
    // without filling them in.
    servers.answerNext({ path: review, status: 500 });
    await button(page, 'Enviar avaliação').click();
    await expect(page.getByText('Não foi possível registrar sua avaliação')).toBeVisible();
    servers.answerNext({ path: review, repeat: true });
    await button(page, 'Enviar avaliação').click();
    await expect(page).toHaveURL('/tabs/orders?update=true');
    // The comment arrives without the spaces around it.
    expect(servers.receivedAt('POST', review).at(-1)?.body).toEqual({ rating: 2, comment: 'Chegou cedo' });

    // The order is opened afresh from the list, so the thanks come from what was stored and not
    // from the form.
    await searchFor(page, '805001');
    await cards(page).filter({ hasText: '805001' }).click();
    await expect(page.getByText('Avaliação realizada com sucesso!')).toBeVisible();
  });

  test('a salesperson fetches a quote, or hears that there is none', async ({ page, servers }) => {
    const quotes = '/commerce/api/filegenerate/order/*/';
    const { id } = servers.world.ordersOf('renata')[0];
    await open(page, servers, 'renata', id);
    // The failure comes with status 200, so the app has to look into the body before it takes it
    // for a file.
    servers.answerNext({ path: quotes, status: 200, body: { error: 'Sem arquivo' } });
    await button(page, 'Compartilhar pedido').click();
    await expect(page.getByText('Erro ao exportar e baixar o PDF')).toBeVisible();

    // Awaited from before the tap, so that a quick download isn't missed.
    const download = page.waitForEvent('download');
    await button(page, 'Compartilhar pedido').click();
    expect((await download).suggestedFilename()).toBe('orcamento.pdf');
    // The second request, as the first met the prepared error.
    expect(servers.receivedAt('POST', quotes)[1].body).toMatchObject({
      user_document: boaVista,
      seller_name: 'Renata',
    });
  });
});

test.describe('a pending Pix', () => {
  const cancel = '/commerce/market/101/order/*/cancel-payments/';
  // Put in place of the server's own answer, so that the charge reads as ended while the order
  // changes only when the test advances it.
  const endedCharge = { pix_qrcode: '000201', amount: 88.57, status: 3 };
  const code = (page: Page) => field(page, 'Código Pix');

  test('is copied, renewed and paid', async ({ page, servers }) => {
    await open(page, servers, 'bruno', 5036);
    await button(page, 'Visualizar QRCode').click();
    await expect(
      page.getByText(`Pague ${reais(servers.world.order(5036).payed_amount)} via Pix`),
    ).toBeVisible();
    await expect(page.getByRole('img', { name: 'QR Code do Pix' })).toBeVisible();
    // Kept to prove that renewing brings another code.
    const first = await code(page).inputValue();
    await button(page, 'Gerar novo Qrcode').click();
    await expect(code(page)).not.toHaveValue(first);
    await button(page, 'Copiar').click();
    await expect(page.getByText('Código copiado com sucesso!')).toBeVisible();
    // Compared with the code now in the field: the former one on the clipboard would be of no use
    // for paying.
    expect(await copied(page)).toBe(await code(page).inputValue());

    servers.world.advance(5036);
    await test.step('back from the app of his bank, the customer reads that it is paid', async () => {
      const paid = page.getByRole('heading', { name: 'Pagamento confirmado' });
      // The event is sent by hand, because the page never really goes to the background in the
      // test. It makes the app ask again at once.
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
      await expect(paid).toBeVisible();
      await button(page, 'Fechar').click();
      await expect(page.locator('app-steps-progress li')).toHaveText([/Pagamento confirmado/]);
      // Opened again, the sheet must know of the payment and offer no code to copy.
      await button(page, 'Visualizar QRCode').click();
      await expect(paid).toBeVisible();
      await expect(button(page, 'Copiar')).toHaveCount(0);
    });
  });

  test('is followed while its code shows, and no longer', async ({ page, servers }) => {
    // Counts how often the app has asked for the charge. The comparison below rests on it.
    const charges = () => servers.receivedAt('GET', '*/order/5036/pix-qrcode/').length;
    const token = `token ${servers.world.person('bruno').token}`;
    // Sends the change with the same person's token but outside the app, which can learn of it
    // only by asking the server again.
    const onOtherPhone = (change: string) =>
      page.request.post(`/commerce/market/101/order/5036/${change}/`, {
        headers: { Authorization: token },
        data: {},
      });
    // Installed before the page loads, so that the app's timers can later be run forward by hand.
    await page.clock.install();
    await open(page, servers, 'bruno', 5036);
    await button(page, 'Visualizar QRCode').click();
    await button(page, 'Copiar').click();
    const first = await code(page).inputValue();

    await onOtherPhone('recreate-qrcode');
    await expect(code(page)).not.toHaveValue(first);
    // The notice must go with the old code, or it would seem to speak of the new one.
    await expect(page.getByText('Código copiado com sucesso!')).toHaveCount(0);
    await onOtherPhone('cancel-payments');
    const isUseless = page.getByText('Este código Pix não vale mais.');
    await expect(isUseless).toBeVisible();
    await expect(button(page, 'Copiar')).toBeDisabled();

    await button(page, 'Fechar').click();
    // The count is taken once the sheet has left, so that a last read while it closes isn't held
    // against it.
    await sheetsGone(page);
    const asked = charges();
    // A minute of the page's time passes at once. Had the app gone on asking with the sheet
    // closed, its timers would fire here and raise the count.
    await page.clock.runFor(60_000);
    await button(page, 'Visualizar QRCode').click();
    await expect(isUseless).toBeVisible();
    // Just the one read made by opening the sheet again.
    expect(charges()).toBe(asked + 1);
    await button(page, 'Gerar novo Qrcode').click();
    await expect(code(page)).toBeVisible();
    // Nothing is tapped and no event is sent: the sheet has to find the payment by its own
    // repeated reads.
    servers.world.advance(5036);
    await expect(page.getByRole('heading', { name: 'Pagamento confirmado' })).toBeVisible();
  });

  test('may be paid once its charge has ended, and is so once the order says it', async ({
    page,
    servers,
  }) => {
    await open(page, servers, 'bruno', 5036);
    await button(page, 'Visualizar QRCode').click();
    await expect(code(page)).toBeVisible();
    // Each further read of the charge gets this, so the news of the payment can come from the
    // order alone.
    servers.answerNext({ path: '*/order/5036/pix-qrcode/', status: 200, body: endedCharge, times: Infinity });
    // An ended charge doesn't yet say whether money came in, so the customer is asked to wait and
    // not told to pay again.
    await expect(page.getByText('Se você já pagou, aguarde a confirmação.')).toBeVisible();
    servers.world.advance(5036);
    await expect(page.getByRole('heading', { name: 'Pagamento confirmado' })).toBeVisible();
  });

  // In each case a tap would change or cancel a payment that may have been made. Where only the
  // charge hints at it the customer is asked to wait, and where the order says so he is told that
  // it is paid.
  for (const { knows, tapped, told } of [
    { knows: 'the order', tapped: 'Trocar forma de pagamento', told: 'Este pedido já foi pago.' },
    { knows: 'the charge alone', tapped: 'Trocar forma de pagamento', told: 'Se você já pagou, aguarde' },
    { knows: 'the charge alone', tapped: 'Gerar novo Qrcode', told: 'Se você já pagou, aguarde' },
  ]) {
    test(`takes no "${tapped}" where ${knows} knows that it was paid`, async ({ page, servers }) => {
      await open(page, servers, 'bruno', 5036);
      // The detail has to be loaded first, or the wait below would catch its own read of the
      // order.
      await expect(page.getByText('Pedido: 805036')).toBeVisible();
      // Opening the sheet reads the order again. That read must be over before the order advances,
      // so that only the tap under test can discover the payment.
      const unpaid = page.waitForResponse(`**${lists}5036`);
      await button(page, 'Visualizar QRCode').click();
      await unpaid;
      await expect(code(page)).toBeVisible();
      const path = '*/order/5036/pix-qrcode/';
      if (knows === 'the order') servers.world.advance(5036);
      else servers.answerNext({ path, status: 200, body: endedCharge, times: Infinity });
      await button(page, tapped).click();
      await expect(page.getByText(told)).toBeVisible();
      if (knows === 'the charge alone') {
        // The second tap has to read the order once more while it is still unpaid. Only then does
        // it advance, so the last message shows that the app went on looking.
        const reads = servers.receivedAt('GET', `${lists}5036`).length;
        await button(page, tapped).click();
        await expect.poll(() => servers.receivedAt('GET', `${lists}5036`).length).toBeGreaterThan(reads);
        servers.world.advance(5036);
        await expect(page.getByText('Este pedido já foi pago.')).toBeVisible();
      }
      // Neither a new code nor a cancellation was sent, whichever button was tapped.
      expect(servers.receivedAt('POST', '*/order/5036/*')).toEqual([]);
    });
  }

  // A day has passed, but the order has moved on to a paid state, so the sheet must not call it
  // expired.
  test('was paid yesterday, and is no reason to order again', async ({ page, servers }) => {
    const { id } = servers.world.putOrder('marina', { status: 13, payment: 'pix', daysAgo: 1 });
    await open(page, servers, 'marina', id);
    await button(page, 'Visualizar QRCode').click();
    await expect(page.getByText('Este pedido já foi pago.')).toBeVisible();
  });

  test('has expired the day after', async ({ page, servers }) => {
    const { id } = servers.world.putOrder('marina', { status: 22, daysAgo: 1 });
    await open(page, servers, 'marina', id);
    await button(page, 'Visualizar QRCode').click();
    await expect(page.getByText('Pedido com PIX pendente é expirado no dia seguinte.')).toBeVisible();
    // The app judges by the order's age and doesn't even ask for a charge.
    expect(servers.receivedAt('GET', '*/pix-qrcode/')).toEqual([]);
  });

  test("is given up for another payment, but only where the order's cart is known", async ({
    page,
    servers,
  }) => {
    // Takes the cart's id out of the order: the rest serves as the incomplete answer, the id for
    // the address expected at the end.
    const { external_cart_id, ...withoutCart } = servers.world.order(5036);
    // Twice, for the read that opens the detail and the one that opens the sheet. The next time
    // the sheet opens, the real order with its cart comes back.
    servers.answerNext({ path: `${lists}5036`, status: 200, body: withoutCart, times: 2 });
    await open(page, servers, 'bruno', 5036);
    await button(page, 'Visualizar QRCode').click();
    await button(page, 'Trocar forma de pagamento').click();
    await expect(page.getByText('Erro ao processar sua solicitação')).toBeVisible();
    // Without a cart there is nowhere to choose another payment, so the pending one must not be
    // cancelled first.
    expect(servers.receivedAt('POST', cancel)).toEqual([]);

    await button(page, 'Fechar').click();
    await button(page, 'Visualizar QRCode').click();
    await button(page, 'Trocar forma de pagamento').click();
    await expect(page).toHaveURL(`/tabs/market/change-payment/101/cart/${external_cart_id}?orderId=5036`);
    await sheetsGone(page);
    // One cancellation in all: the first attempt sent none, and the second sent it once.
    expect(servers.receivedAt('POST', cancel)).toHaveLength(1);
  });
});

test.describe('buying again', () => {
  // `lines` is what the cart holds beforehand. Each case has to end with the order added to it
  // just once.
  for (const { cart, lines, lose, lag } of [
    { cart: 'an empty cart', lines: 0 },
    { cart: 'a filled cart', lines: 1 },
    { cart: 'a cart whose answer gets lost', lines: 0, lose: true },
    { cart: 'a cart that is read as it was before', lines: 1, lag: 1500 },
  ]) {
    test(`into ${cart}`, async ({ page, servers }) => {
      // For this long, reads of the cart give its former state, so the app can't take the first
      // read after the order for the truth.
      if (lag) servers.lag('/commerce/api/cart/*', lag);
      if (lines) servers.world.putInCart('bruno', { market: 101, item: 19, quantity: 1 });
      // The answers to two requests in a row get lost, and the customer must still hear that his
      // cart is ready, without a line added twice.
      if (lose) servers.answerNext({ path: recreate, lose, times: 2 });
      await open(page, servers, 'bruno', 5005);
      await button(page, 'Comprar novamente').click();
      await expect(page.getByText('Carrinho criado com sucesso.')).toBeVisible();
      await expect(page).toHaveURL('/tabs/market/market-detail/101');
      const { items, total_price } = servers.world.cart('bruno', 101);
      // Order 5005 has two products, neither of which is the one put in before: 0 + 2 or 1 + 2
      // lines.
      expect(items).toHaveLength(lines + 2);
      await expect(page.locator('orvo-fixed-cart-widget')).toContainText(reais(total_price));
      await expect(page.locator('app-missing-items-modal')).toHaveCount(0);
    });
  }

  test('names what the store no longer has', async ({ page, servers }) => {
    // Pairs of item and quantity.
    const items: [number, number][] = [
      [1, 1],
      [19, 4],
      [20, 1],
    ];
    const { id } = servers.world.putOrder('marina', { items, status: 6 });
    // The keys join store and item: 101_019 is item 19 in store 101. Two are left of the four
    // wanted, and none of item 20.
    Object.assign(servers.world.stock, { 101_019: 2, 101_020: 0 });
    await open(page, servers, 'marina', id);
    await button(page, 'Comprar novamente').click();
    await expect(page).toHaveURL('/tabs/market/market-detail/101');
    const nameOf = (item: number) => servers.world.item(item).name;
    // Item 1 is in full supply and must not be named. The list allows just these two lines, in the
    // order's own sequence.
    await expect(page.locator('app-missing-items-modal .v-item')).toHaveText([
      new RegExp(`${nameOf(19)}\\s*2 de 4 no carrinho`),
      new RegExp(`${nameOf(20)}\\s*Indisponível`),
    ]);
  });

  test('at the wholesale price that so many units earn', async ({ page, servers }) => {
    const { id } = servers.world.putOrder('marina', { market: 106, items: [[36, 6]], status: 6 });
    await open(page, servers, 'marina', id);
    await button(page, 'Comprar novamente').click();
    await expect(page).toHaveURL('/tabs/market/market-detail/106');
    // Six units at 8.19 make 49.14. The lower price has to reach both the widget and the server's
    // cart.
    await expect(page.locator('orvo-fixed-cart-widget')).toContainText('R$ 49,14');
    expect(servers.world.cart('marina', 106).items).toMatchObject([{ quantity: 6, price: 8.19 }]);
  });

  test('from the saved orders, after a failed read and a refusal', async ({ page, servers }) => {
    servers.answerNext({ path: '/commerce/market/101/order/', status: 500 });
    // The delay leaves time for the other phone's product to reach the cart before the refusal
    // reaches the app.
    servers.answerNext({ path: recreate, status: 400, delay: 500 });
    await open(page, servers, 'bruno', 'saved/101');
    await button(page, 'Tentar novamente').click();
    // The same taps twice: the first round meets the refusal set above, the second goes through.
    for (const outcome of ['Não foi possível criar o carrinho', 'Carrinho criado com sucesso.']) {
      await button(page, 'Recomprar').click();
      await button(page, 'Confirmar').click();
      // Makes sure in the first round that the order has reached the server before the cart
      // changes. In the second round it holds at once, as the first request still counts.
      await expect.poll(() => servers.receivedAt('POST', recreate)).not.toHaveLength(0);
      // What another phone adds meanwhile doesn't make a refusal a success.
      servers.world.putInCart('bruno', { market: 101, item: 11, quantity: 1 });
      await expect(page.getByText(outcome)).toBeVisible();
    }
    await expect(page).toHaveURL('/tabs/market/market-detail/101');
  });

  // These buyers differ in what the sale knows of them, yet each has to lead to a cart with the
  // total of the sale.
  for (const { buyer, id } of [
    { buyer: 'a registered buyer', id: 5037 },
    { buyer: 'a buyer without a document', id: 5042 },
    { buyer: 'a buyer who is no company', id: 5038 },
  ]) {
    test(`a partner finds his sale to ${buyer} in the cart that he sells from`, async ({ page, servers }) => {
      const sale = servers.world.order(id);
      await open(page, servers, 'julia', id);
      await button(page, 'Comprar novamente').click();
      await button(page, 'Manter o mesmo cliente do pedido').click();
      await expect(page).toHaveURL(`/tabs/market/market-detail/${sale.market.id}`);
      await expect(page.locator('orvo-fixed-cart-widget')).toContainText(reais(sale.total_price));
      // The cart is looked up under the partner's own name, not the buyer's.
      expect(servers.world.cart('julia', sale.market.id).total_price).toBe(sale.total_price);
    });
  }

  test("a wholesale customer gets his company's order again", async ({ page, servers }) => {
    await open(page, servers, 'davi', servers.world.ordersOf('davi')[0].id);
    await button(page, 'Comprar novamente').click();
    await button(page, 'Manter o mesmo cliente do pedido').click();
    await expect(page).toHaveURL('/tabs/market/market-detail-forca-de-vendas/301');
    // The third argument picks the cart of one company, since a wholesale customer's carts are
    // kept by document.
    expect(servers.world.cart('davi', 301, '90100202000106').items).toHaveLength(3);
  });

  test("a salesperson fills another customer's cart, and stays with that customer", async ({
    page,
    servers,
  }) => {
    // One of her orders from store 109, whose customer is then swapped for another.
    const { id } = servers.world.ordersOf('renata').find(({ market }) => market.id === 109)!;
    await open(page, servers, 'renata', id);
    await button(page, 'Comprar novamente').click();
    await button(page, 'Escolher outro cliente').click();
    // No distribution centre serves him, which this store doesn't need.
    await button(page, /Bar do Tião/i).click();
    await expect(page).toHaveURL('/tabs/market/market-detail/109');
    // Looked up by the new customer's document: the goods must land in his cart and not in that of
    // the order's first customer.
    const { total_price } = servers.world.cart('renata', 109, barDoTiao);
    await expect(page.locator('orvo-fixed-cart-widget')).toContainText(reais(total_price));
    // The store now sells to the chosen customer, and from here she can still move on to another
    // one.
    await button(page, 'Trocar cliente').click();
    await expect(button(page.locator('app-modal-user-dark'), /Lagoa Azul/)).toBeVisible();
  });
});
