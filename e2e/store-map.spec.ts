/*
 * Walks the store map in a browser, signed in as marina at a fixed position. One test goes from a
 * kind of store to a closed store and its route, then into another store. The other queues server
 * failures before the page loads and gets past them by retrying.
 */
import { expect, test } from './fixture.ts';
import { button } from './screen.ts';
import { signIn } from './sign-in.ts';

test.use({ geolocation: { latitude: -2.529, longitude: -44.3005 }, permissions: ['geolocation'] });

test.beforeEach(({ page, servers }) => signIn(page, servers, 'marina'));

test('the store map tells the way to a store, and leads into it', async ({ page }) => {
  await page.goto('/borcelo-go');
  await expect(button(page, 'Clube Borcelo')).toBeAttached();
  await button(page, 'Supermercados').click();
  await expect(button(page, 'Borcelo Noturno')).toBeVisible();
  await expect(button(page, 'Clube Borcelo')).toHaveCount(0);

  await button(page, 'Borcelo Noturno').click();
  await expect(page.getByText('Fechado')).toBeVisible();
  await expect(button(page, 'Entrar na loja')).toHaveCount(0);
  await button(page, 'Traçar rota').click();
  // Replaced before the tap on Waze: the address goes into the page's title, where toHaveTitle can
  // wait for it, and no window opens.
  await page.evaluate(() => (window.open = (url) => ((document.title = String(url)), null)));
  await button(page, 'Abrir com Waze').click();
  await expect(page).toHaveTitle('https://waze.com/ul?ll=-2.535,-44.305&navigate=yes&z=10');

  await button(page, 'Borcelo Centro').click();
  await button(page, 'Entrar na loja').click();
  await expect(page.getByRole('heading', { name: 'Borcelo Centro', level: 1 })).toBeVisible();
});

test('the store map says when it lacks its kinds or its stores', async ({ page, servers }) => {
  // Both failures are queued before the page loads, so the first retry brings the kinds and the
  // second brings the stores.
  servers.answerNext({ path: '/commerce/api/products/market-category/', status: 500 });
  servers.answerNext({ path: '/commerce/market/nearby/', status: 500 });
  await page.goto('/borcelo-go');
  await button(page, 'Tentar novamente').click();
  await expect(button(page, 'Supermercados')).toBeVisible();
  await button(page, 'Tentar novamente').click();
  await expect(button(page, 'Borcelo Centro')).toBeVisible();
  await expect(page.getByAltText('Marker')).toHaveCount(0);
  expect(await button(page, 'Aproximar').boundingBox()).toMatchObject({ width: 44, height: 44 });
});
