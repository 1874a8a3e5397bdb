import { answerInvoice, confirmFor, openCheckout, reviewWithPix, step } from './buy.ts';
import { expect, test } from './fixture.ts';
import { PlayedPhone } from './played-phone.ts';
import { button, sheetsGone, tab } from './screen.ts';
import { enter } from './sign-in.ts';

for (const system of ['android', 'ios'] as const) {
  test(`on ${system} a customer signs in, returns, buys, opens a message and signs out`, async ({
    page,
    servers,
  }) => {
    test.slow();
    const phone = await PlayedPhone.around(page, system);
    const marina = servers.world.person('marina');
    const personal = new RegExp(`${marina.token}|Marina`);
    const inSecret = () => JSON.stringify([...phone.secureStorage]);
    const inTheClear = async () =>
      JSON.stringify([
        [...phone.preferences],
        await page.context().storageState({ indexedDB: true }),
        await page.evaluate(() => ({ ...sessionStorage })),
      ]);
    const askedByPage: string[] = [];
    page.on('request', (request) => {
      if (['fetch', 'xhr'].includes(request.resourceType()))
        askedByPage.push(new URL(request.url()).pathname);
    });

    await test.step('start', async () => {
      await phone.launch();
      await expect(page).toHaveURL('/tabs/menu');
      await expect.poll(() => phone.splashScreenShown).toBe(false);
    });

    await test.step('sign in, before the push service knows the phone', async () => {
      await button(page, 'Fazer login').click();
      await enter(page, 'marina@vendaro.test', 'vendaro124');
      await expect(page.getByText('Impossível fazer login com as credenciais fornecidas.')).toBeVisible();
      await enter(page, 'marina@vendaro.test');
      await tab(page, 'Perfil').click();
      await expect(page.getByText('Marina Teles')).toBeVisible();
      await expect.poll(() => phone.askedForPushId).toBe(true);
      await phone.receivePushId('this-phone');
      await expect.poll(() => marina.pushId).toBe('this-phone');
    });

    await test.step('launch again and buy', async () => {
      servers.world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
      await phone.launch();
      await tab(page, 'Busca').click();
      await button(page, /Borcelo Centro/)
        .first()
        .click();
      await button(page, /ver carrinho/).click();
      await button(page, 'Ir para pagamento').click();
      await page.locator('vendaro-of-product').getByRole('button').last().click();
      await reviewWithPix(page);
      await answerInvoice(page, 'Não');
      await confirmFor(page, servers, '66,70');

      expect(inSecret()).toContain(marina.token);
      expect(await inTheClear()).not.toMatch(personal);
    });

    await test.step('open a message', async () => {
      await expect.poll(() => phone.askedForPushId).toBe(true);
      await phone.openMessage({ type: 'HomeMarket', key: `${servers.world.store(101).slug}/` });
      await expect(page).toHaveURL('/tabs/market/market-detail/101');
    });

    await test.step('sign out', async () => {
      await phone.launch();
      await tab(page, 'Perfil').click();
      await button(page, 'Sair').click();
      await expect(button(page, 'Fazer login')).toBeVisible();
      expect(inSecret() + (await inTheClear())).not.toMatch(personal);
      await expect.poll(() => phone.splashScreenShown).toBe(false);
      expect(phone.whiteScreens).toBe(0);
    });

    // The app asks its servers through the phone; only the scripts of others ask theirs from the page.
    expect(askedByPage.filter((path) => !/^\/(maps|pixel|recording)\//.test(path))).toEqual([]);
  });
}

test('the version that the phone tells decides whether the app is too old', async ({ page, servers }) => {
  const phone = await PlayedPhone.around(page, 'ios');
  phone.version = '0.8.0';
  servers.world.minimalVersion = '0.9.0';
  await phone.launch();
  await expect(page.getByText('Ops, app desatualizado!')).toBeVisible();
});

test('a message that is opened over the question for the phone leads to its store, and stays there', async ({
  page,
  servers,
}) => {
  const phone = await PlayedPhone.around(page, 'android');
  await phone.launch();
  await button(page, 'Fazer login').click();
  await enter(page, 'caio@vendaro.test');
  await expect(page.getByText('Confirme seu telefone')).toBeVisible();
  await expect.poll(() => phone.askedForPushId).toBe(true);
  await phone.openMessage({ type: 'HomeMarket', key: `${servers.world.store(101).slug}/` });
  await expect(page.locator('orvo-market-detail')).toContainText('Borcelo Centro');
  await sheetsGone(page);
  await expect(page).toHaveURL('/tabs/market/market-detail/101');
});

test('a store and a checkout that stood open overnight name the new day of the delivery', async ({
  page,
  servers,
}) => {
  const store = servers.world.store(101);
  const sleepUntil = async (date: string) => {
    store.delivery_day = { description: 'Dia', date };
    await page.clock.fastForward('08:00:00');
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  };
  await page.clock.install();
  await openCheckout(page, servers, 'marina');
  await expect(step(page, 'delivery')).toContainText('Entrega: Hoje');
  await sleepUntil('2031-03-07');
  await expect(step(page, 'delivery')).toContainText('Entrega: Dia 07/03');

  await page.goto('/tabs/market/market-detail/101');
  const front = page.locator('orvo-market-detail');
  await expect(front).toContainText('Entrega: 07/03');
  await sleepUntil('2031-03-08');
  await expect(front).toContainText('Entrega: 08/03');
});
