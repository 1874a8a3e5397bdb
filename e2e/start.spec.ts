/*
 * Checks the ways into the app: a plain start, a start with servers down or with an outdated
 * version, unknown and protected addresses, the first greeting and push messages. A test prepares
 * the server's world or the browser first, then opens an address and compares the address and
 * screen on which the app settles. The push tests sign in, load the app and go through
 * openMessage, which holds the message back until the phone is registered.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { button, sheetsGone, tab } from './screen.ts';
import { signIn } from './sign-in.ts';
import { tapMessage } from './visits.ts';
import { withoutPopUps } from './wholesale.ts';

test('a cold start opens the home tab, from which the tabs lead on', async ({ page }) => {
  await page.goto('/');
  await expect(page).toHaveURL(/\/tabs\/menu$/);
  await expect(page.locator('ion-tab-button')).toHaveText([
    'Inicio',
    'Busca',
    'Descontos',
    'Pedidos',
    'Perfil',
  ]);
  await expect(tab(page, 'Inicio')).toHaveAttribute('aria-selected', 'true');

  await tab(page, 'Busca').click();
  await expect(page).toHaveURL(/\/tabs\/market$/);
  await expect(tab(page, 'Busca')).toHaveAttribute('aria-selected', 'true');
});

test.describe('the advertising network', () => {
  // Switches the option on for this group alone; the other tests run with the fixture's default.
  test.use({ adPixel: true });

  test('hears of each page that a restless customer opens, not of what it shows', async ({
    page,
    servers,
  }) => {
    // The number in the query stands for something that a customer typed. It is the string that
    // must not turn up in what the network hears.
    await page.goto('/tabs/market/category/supermercados?searchString=12345678909');
    const told = () => servers.receivedAt('POST', '/pixel/events').map(({ body }) => body);
    // Pages are expected under their route pattern, so "supermercados" becomes ":categoryid" and
    // the query is left out.
    const visits = ['/tabs/market/category/:categoryid', '/tabs/discount', '/tabs/menu'].map((to) => ({
      call: ['track', 'PageView'],
      page: to,
    }));
    await tab(page, 'Descontos').click();
    await expect(page).toHaveURL('/tabs/discount');
    // Repeats the click and the check together, a second apart, until the events are in. The
    // repeated clicks may cause further events, hence arrayContaining, which tolerates extra
    // entries and any order.
    await expect(async () => {
      await tab(page, 'Inicio').click();
      expect(told()).toEqual(expect.arrayContaining(visits));
    }).toPass({ intervals: [1000] });
    expect(JSON.stringify(told())).not.toContain('12345678909');
  });
});

test('with every server down the app opens its home tab and says what is wrong', async ({
  page,
  servers,
}) => {
  // The high count keeps the answer in force for repeated requests too, so that no retry gets
  // through by using it up.
  servers.answerNext({ path: '/*', status: 0, times: 10_000 });
  await page.goto('/');
  await expect(
    page.getByText('Houve problemas com sua conexão, tente novamente mais tarde.').first(),
  ).toBeVisible();
  await expect(page).toHaveURL(/\/tabs\/menu$/);
  await expect(tab(page, 'Busca')).toBeVisible();
});

test('an address that leads nowhere ends on the home tab', async ({ page }) => {
  await page.goto('/nowhere/12');
  await expect(page).toHaveURL(/\/tabs\/menu$/);
  await expect(tab(page, 'Inicio')).toBeVisible();
});

test('an app that is too old loses its tab bar and leads to its store', async ({ page, servers }) => {
  servers.world.minimalVersion = '99.0.0';
  // The route belongs to the context and not to the page, because the store opens in a popup,
  // which is a page of its own.
  await page.context().route('https://play.google.com/**', (route) => route.fulfill({ body: 'Vendaro' }));
  await page.goto('/tabs/market');
  // Either text proves that something has been drawn. Without this wait the count of zero tabs
  // would already hold on an empty page.
  await expect(page.getByText(/Borcelo Centro|Ops, app desatualizado!/).first()).toBeVisible();
  await expect(page.locator('ion-tab-bar').getByRole('tab')).toHaveCount(0);

  await page.goto('/force-update');
  await expect(page.getByText('Ops, app desatualizado!')).toBeVisible();
  await expect(page.getByRole('tab')).toHaveCount(0);
  // Starts listening before the click and awaits the result after it; a popup that opens at once
  // would otherwise be missed.
  const store = page.waitForEvent('popup');
  await button(page, 'Atualizar').click();
  expect((await store).url()).toBe('https://play.google.com/store/apps/details?id=br.com.borcelo.vendaro');
});

test('who is not signed in meets the sign-in pages on the way to a store and to the orders', async ({
  page,
}) => {
  await page.goto('/tabs/market/market-detail/101');
  await expect(page).toHaveURL('/auth?next=%2Ftabs%2Fmarket%2Fmarket-detail%2F101');

  await page.goto('/');
  await tab(page, 'Pedidos').click();
  await expect(page).toHaveURL('/auth/login?next=%2Ftabs%2Forders');
});

test('the tab "Perfil" carries a mark until the phone number is verified', async ({ page, servers }) => {
  const mark = page.locator('ion-tab-button', { hasText: 'Perfil' }).locator('.v-dot');
  await signIn(page, servers, 'caio');
  await page.goto('/');
  await expect(mark).toBeVisible();
  // The mark has to reach screen readers too: its words follow the tab's label in the accessible
  // name.
  await expect(tab(page, 'Perfil')).toHaveAccessibleName('Perfil Pendência no cadastro');

  await signIn(page, servers, 'marina');
  await page.goto('/');
  // toBeHidden also passes for an element that does not exist yet, so the page's content and the
  // tab are awaited before the mark is looked for.
  await expect(page.getByText('Compre online')).toBeVisible();
  await expect(tab(page, 'Perfil')).toBeVisible();
  await expect(mark).toBeHidden();
});

test('a new customer is greeted, and told how to let the app know the position', async ({
  page,
  context,
}) => {
  await page.goto('/home');
  await page.getByText('abastecer sua casa!').click();
  await expect(page).toHaveURL('/tabs/menu');

  await page.goto('/location/permission');
  await expect(page.getByText('O App não possui permissão no sistema de localização')).toBeVisible();
  // The first visit runs without the permission and shows the message; only then is it granted, so
  // that the button finds a changed answer.
  await context.grantPermissions(['geolocation']);
  await button(page, 'Verificar novamente').click();
  await expect(page).toHaveURL('/tabs/menu');
});

test('the mock-up of the discount lists can be walked', async ({ page }) => {
  await page.goto('/opa');
  await button(page, 'Filtrar').click();
  await expect(page.getByText('Classificar por')).toBeVisible();
  // A click lands in the middle of an element by default, where the sheet may lie over the
  // backdrop. The corner avoids it.
  await page.locator('ion-backdrop').click({ position: { x: 20, y: 20 } });
  await expect(page.getByText('Classificar por')).toBeHidden();
  await page.getByRole('link', { name: 'Lista do café da manhã' }).click();
  await expect(button(page, 'Comprar lista')).toBeVisible();

  await page.goto('/ixi');
  await page.getByRole('link', { name: 'Nome' }).click();
  await button(page, 'ler mais').click();
  await expect(page.getByText('Produtos para toda a família')).toBeVisible();
});

/** Opens a push message once the push service knows the phone. */
async function openMessage(page: Page, servers: Servers, data: object): Promise<void> {
  // Exactly one registration is accepted, so a test should load the signed-in app once before it
  // calls this.
  await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).toHaveLength(1);
  await tapMessage(page, data);
}

// The id becomes the part of the key after the slash and may be empty, which leaves "slug/". The
// product's 101001 is store 101 followed by item 001.
for (const { type, id, address } of [
  { type: 'HomeMarket', id: '', address: '/tabs/market/market-detail/101' },
  {
    type: 'Product',
    id: '101001',
    address:
      '/tabs/market/product/product-expand-detail;marketId=101;selectedCategory=supermercados;push=1;product=101001',
  },
  { type: 'MarketBanner', id: '7', address: '/tabs/market/101/selection/7?codFilial=101' },
  {
    type: 'CRMOff',
    id: '',
    address: '/cliente-vendaro/productlist-crm?external_code=101&document=10020030169&typeUser=CPF',
  },
]) {
  test(`a message of type ${type} leads to its screen`, async ({ page, servers }) => {
    const { slug } = servers.world.stores.find((store) => store.id === 101)!;
    await signIn(page, servers, 'marina');
    await page.goto('/');
    await openMessage(page, servers, {
      type,
      key: `${slug}/${id}`,
      metrics: `${servers.origin}/site/metrics`,
    });
    await expect(page).toHaveURL(address);

    // Read without polling: the report has to be in by the time the address has changed, or opened
    // is undefined and the next line throws. The token must stay out even though the report goes
    // to the app's own origin.
    const [opened] = servers.receivedAt('POST', '/site/metrics');
    expect(opened.headers).not.toHaveProperty('authorization');
  });
}

test('a message about the store on the screen closes the sheet over it', async ({ page, servers }) => {
  withoutPopUps(servers);
  const { slug, company_name } = servers.world.store(101);
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/market-detail/101');
  await button(page, company_name).click();
  // The sheet must be seen open first, or its absence at the end would prove nothing.
  await expect(page.locator('ion-modal')).toBeVisible();
  await openMessage(page, servers, { type: 'HomeMarket', key: `${slug}/` });
  await sheetsGone(page);
});

test('a message that leads nowhere leaves the customer where he is', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await openMessage(page, servers, { type: 'HomeMarket', key: 'loja-fechada/1' });
  // Waits until the app has looked up the unknown store. Before that the home tab is on the screen
  // anyway, and the checks below would pass without the message having had any effect.
  await expect.poll(() => servers.receivedAt('GET', '*/market-detail-slug/loja-fechada/')).toHaveLength(1);
  await expect(tab(page, 'Inicio')).toBeVisible();
  await expect(page).toHaveURL(/\/tabs\/menu$/);
});
