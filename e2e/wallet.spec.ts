/*
 * Walks through the cashback wallet in a browser, against servers that the test steers. The first
 * test is one long visit: its steps share the page, the fixed clock and the balance that an
 * earlier step left, so they can't be reordered or run alone. Special answers are laid out with
 * answerNext before the tap or event that asks for them. The second test covers two people who
 * have no wallet and are told why.
 */
import { expect, test } from './fixture.ts';
import { button } from './screen.ts';
import { signIn } from './sign-in.ts';

test("the wallet shows its owner's balance, statement and a code for the till", async ({ page, servers }) => {
  const amounts = page.locator('vendaro-cashback-list-transaction li b');
  const code = page.locator('app-code-boxes');
  // At noon: late in the evening tomorrow's credit counts as released already.
  const now = Date.parse(servers.world.person('tereza').wallet[0].dataHoraCriacao) + 86_400_000;
  await signIn(page, servers, 'tereza');
  // Fixes the time that the page reads, while its timers go on running. The code's two minutes are
  // therefore counted from now, and a later step can end them by moving the clock.
  await page.clock.setFixedTime(now);
  servers.answerNext({ path: '*/cashback/balance/sync', status: 500 });
  servers.answerNext({ path: '*/cashback/extract/sync', status: 500 });
  // A code may come as a number.
  servers.answerNext({ path: '/cashback/user/token/', status: 200, body: { token: 482919 } });
  await page.goto('/tabs/wallet');

  await test.step('what could not be read is not shown as nothing', async () => {
    await expect(page.getByText('Não foi possível consultar o saldo.')).toBeVisible();
    await page.locator('app-load-failed').getByRole('button').click();
    await page.locator('vendaro-cashback-card-balance').getByText('Tentar novamente').click();
  });

  await test.step('the balance can be hidden', async () => {
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ 120,50');
    await button(page, 'Ocultar saldo').click();
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ -----');
  });

  await test.step('back in the app after a payment at a till, she sees what is left', async () => {
    const body = { retorno: { valorDisponivel: 80.5 } };
    servers.answerNext({ path: '*/cashback/balance/sync', status: 200, body });
    // The wait is set up before the event that causes the request. Set up afterwards, it could
    // miss a quick answer and hang until the timeout.
    const answered = page.waitForResponse('**/cashback/balance/sync');
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await answered;
    // The new amount has been answered by now, yet it stays hidden: a refresh must not undo her
    // choice.
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ -----');
    await button(page, 'Mostrar saldo').click();
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ 80,50');
  });

  await test.step('on a bad line she goes on seeing what she saw', async () => {
    // One pattern with two uses serves both the balance and the extract. The checks below wait for
    // both failures, since 80,50 is on the screen beforehand and would pass too early.
    servers.answerNext({ path: '*/cashback/*/sync', status: 500, times: 2 });
    const answers = ['balance', 'extract'].map((name) => page.waitForResponse(`**/cashback/${name}/sync*`));
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await Promise.all(answers);
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ 80,50');
    await expect(page.locator('app-load-failed')).toHaveCount(0);
  });

  await test.step('the statement holds every record, to the cent', async () => {
    await expect(amounts).toHaveText([
      'Crédito R$ 12,30',
      'Crédito R$ 40,50',
      'Cancelado R$ 9,90',
      'Utilizado - R$ 20,00',
      'Crédito Direto R$ 50,00',
      'Expirado R$ 7,40',
      'Crédito R$ 12,00',
      'Crédito R$ 24,00',
      'Crédito R$ 14,00',
      'Crédito R$ 7,40',
    ]);
    const made = new Date(servers.world.person('tereza').wallet[0].dataCriacao);
    await expect(page.getByRole('listitem').first()).toHaveText(new RegExp(`^${made.getUTCDate()} `));
    await button(page, 'A expirar').click();
    await expect(amounts).toHaveText([
      'Crédito R$ 40,50',
      'Crédito Direto R$ 50,00',
      'Crédito R$ 12,00',
      'Crédito R$ 18,00',
    ]);
  });

  await test.step('the code runs out by the clock, and the next is asked by a tap', async () => {
    await expect(code).toHaveText(/^\d{6}$/);
    await expect(button(page, 'Gerar Token 02:00')).toBeVisible();
    // These 120 000 ms are the 02:00 that stood on the button. The single request counted below
    // shows that running out asks for no new code by itself.
    await page.clock.setFixedTime(now + 120_000);
    await expect(code).toHaveText('******');
    expect(servers.receivedAt('GET', '/cashback/user/token/')).toHaveLength(1);
    await button(page, 'Gerar Token').click();
    await expect(code).toHaveText(/^\d{6}$/);
  });

  await button(page, 'Como funciona').click();
  await expect(page.getByText('Tipos de Transação:')).toBeVisible();
});

test('a visitor and a company are told why they have no wallet', async ({ page, servers }) => {
  await page.goto('/cashback');
  await expect(page.getByText('Faça o login para acessar sua')).toBeVisible();
  await signIn(page, servers, 'otavio');
  await page.goto('/cashback');
  await expect(page.getByText('no momento para Pessoa Jurídica.')).toBeVisible();
  // The list covers both visits: neither the visitor nor the company may cause a GET to the
  // cashback paths.
  expect(servers.receivedAt('GET', '/cashback/*')).toEqual([]);
});
