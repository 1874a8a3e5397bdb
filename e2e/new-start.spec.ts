/*
 * Checks what is left on screen and in storage when a session ends or another person takes it
 * over: through a 401, a sign-out, a second sign-in or another browser tab. The two order tests
 * build on `orderInVain`, which leaves an order without an answer and a fake clock that they then
 * move on. The last test plays an Android phone and counts page loads to show that each refused
 * sign-in ends only once.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { answerInvoice, confirmButton, openCheckout, reviewWithPix } from './buy.ts';
import { expect, test } from './fixture.ts';
import { PlayedPhone } from './played-phone.ts';
import { button, tab } from './screen.ts';
import { enter, signIn } from './sign-in.ts';

const expired = 'Seu acesso expirou, entre novamente para continuar.';
const unknown = 'Não sabemos se o pedido foi feito. Confira em Meus pedidos antes de fazer outro.';

/** Confirms an order that the server doesn't answer, and lets the longest wait for it pass. */
async function orderInVain(page: Page, servers: Servers): Promise<void> {
  const path = '/commerce/cart/*';
  await page.clock.install();
  await openCheckout(page, servers, 'marina');
  await reviewWithPix(page);
  await answerInvoice(page, 'Não');
  // Staged just before the confirmation, so that no earlier request to the cart uses it up. The
  // hour outlasts the test.
  servers.answerNext({ method: 'POST', path, delay: 3_600_000 });
  await confirmButton(page).click();
  // The order must have reached the server before a caller moves the clock, or the wait could run
  // out with nothing sent.
  await expect.poll(() => servers.receivedAt('POST', path).length).toBe(1);
}

test('who is signed out by a server while he orders hears once that nobody knows of the order', async ({
  page,
  servers,
}) => {
  await orderInVain(page, servers);
  servers.answerNext({ path: '/commerce/api/cart/market/*', status: 401 });
  await page.clock.fastForward(31_000);
  await expect(page).toHaveURL('/auth');
  // Both sentences are expected in one text; after the reload the second must not come back.
  await expect(page.getByText(`${expired} ${unknown}`)).toBeVisible();

  await page.reload();
  await expect(button(page, 'Já tenho uma conta')).toBeVisible();
  await expect(page.getByText(unknown)).toBeHidden();
});

test('who signs out while an order is late hears that nobody knows of it', async ({ page, servers }) => {
  await orderInVain(page, servers);
  await page.clock.fastForward(31_000);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  // Goes back page by page until the tab bar shows, and runs the fake clock a second each time so
  // that the page change can finish.
  while (!(await tab(page, 'Perfil').isVisible())) {
    await button(page, 'Voltar').filter({ visible: true }).first().click();
    await page.clock.runFor(1000);
  }
  await tab(page, 'Perfil').click();
  await button(page, 'Sair').click();
  await expect(page.getByText(unknown)).toBeVisible();
  await expect(page).toHaveURL('/tabs/menu');
});

test('who signs in over somebody else goes on where he wanted to, alone', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/profile');
  await expect(page.getByText('Marina Teles')).toBeVisible();
  // Nobody signs out in between. Bruno comes last so that Caio's session is replaced as well, and
  // only Bruno's name may remain.
  for (const { who, next, shows } of [
    { who: 'bruno', next: '/tabs/orders', shows: 'Meus pedidos' },
    { who: 'caio', next: '/tabs/orders', shows: 'Confirme seu telefone' },
    { who: 'bruno', next: '', shows: 'Bruno Salgueiro' },
  ]) {
    await page.goto(`/auth/login?next=${next}`);
    await enter(page, `${who}@vendaro.test`);
    await expect(page.getByText(shows).first()).toBeVisible();
  }
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toMatch(/Marina|Caio/);
  for (let steps = 0; steps < 3; steps++) {
    await page.goBack();
    await expect(page.locator('ion-app')).not.toContainText(/Marina|Caio/);
  }
});

test('a sign-out in one tab of the browser counts in all', async ({ page, context, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/market-detail/101');
  await expect(page.locator('orvo-market-detail')).toContainText('Borcelo Centro');
  // A page of the same context shares its storage, as two tabs of one browser do.
  const other = await context.newPage();
  await other.goto('/tabs/profile');
  await button(other, 'Sair').click();
  await expect(button(page, 'Fazer login')).toBeVisible();

  await button(other, 'Fazer login').click();
  await enter(other, 'bruno@vendaro.test');
  await expect(tab(other, 'Perfil')).toBeVisible();
  await tab(page, 'Perfil').click();
  await expect(page.getByText('Bruno Salgueiro')).toBeVisible();
});

test('on a phone, a server that refuses every token ends each sign-in once', async ({ page, servers }) => {
  const phone = await PlayedPhone.around(page, 'android');
  let loads = 0;
  page.on('domcontentloaded', () => loads++);
  await phone.launch();
  await expect.poll(() => phone.askedForPushId).toBe(true);
  await phone.receivePushId('this-phone');
  for (const path of ['/commerce/api/*', '/commerce/auth/notification']) {
    servers.answerNext({ path, status: 401, times: Infinity });
  }
  await button(page, 'Fazer login').click();
  // Forgets the loads of the start, so that the count equals the number of sign-ins: 1, then 2.
  loads = 0;
  for (const times of [1, 2]) {
    await enter(page, 'marina@vendaro.test');
    await expect.poll(() => loads).toBe(times);
    await expect(page.getByText(expired)).toBeVisible();
    await expect(page).toHaveURL('/auth');
    // Gives a surplus reload time to happen before the count is compared again.
    await page.waitForTimeout(1000);
    expect([loads, phone.whiteScreens]).toEqual([times, 0]);
    await button(page, 'Já tenho uma conta').click();
  }
});
