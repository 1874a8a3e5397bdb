/*
 * Follows offers, campaigns and selections from the list to the price that a customer is shown or
 * charged. Expected prices are worked out from the servers' world and not written down, so they
 * follow its data. What the app asked for is read back from the requests that the servers
 * received, and single answers are made to fail just before the tap that needs them. The steps of
 * the first test build on one another: store, search and filters chosen in one are still in force
 * in the next.
 */
import { expect, test } from './fixture.ts';
import { button, closeSheetBy, field, reais, searchFor } from './screen.ts';
import { enter, signIn } from './sign-in.ts';

test("a customer finds his store's offers, and searches, sorts and filters them", async ({
  page,
  servers,
}) => {
  // Triples the time limit, as the steps below run in one test.
  test.slow();
  const cards = page.locator('app-offer-card');
  // The body of the latest request for offers only. It is undefined until there has been one.
  const asked = () => servers.receivedAt('POST', '*/list/crm/').at(-1)?.body;
  // Sent with each list of this customer and store. The checks with toEqual allow no further key,
  // so a filter that lingers makes them fail.
  const always = { market_id: 101, client_id: '10020030169', physical_market: true };
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/discount');

  await test.step('city and store', async () => {
    await expect(button(page, 'Avançar')).toBeDisabled();
    await button(page, 'Selecione sua cidade').click();
    // Spaces around the words, capitals and the missing accent must not keep "São Luís" from being
    // found.
    await page.getByRole('searchbox', { name: 'Encontre uma cidade' }).fill(' SAO luis ');
    await expect(page.getByText('1 cidade')).toBeVisible();
    await closeSheetBy(button(page, 'São Luís'));
    await button(page, 'Selecione uma Loja').click();
    await closeSheetBy(button(page, 'Borcelo Jardim Guará'));
  });

  await test.step('the last list of cities serves when the server fails, and a city clears the store', async () => {
    // The cities were read in the step before, so the sheet can still offer them after this
    // failure.
    servers.answerNext({ path: '*/by_states/', status: 500 });
    await button(page, /São Luís/).click();
    await closeSheetBy(button(page, 'São Luís'));
    // The button bears this name only while no store is chosen, so finding it proves that the
    // choice was cleared, though the city is the same.
    await button(page, 'Selecione uma Loja').click();
    await closeSheetBy(button(page, 'Borcelo Centro'));
    // Set before "Avançar", because that tap sends the first request for offers.
    servers.answerNext({ path: '*/list/crm/', status: 500 });
    await button(page, 'Avançar').click();
  });

  await test.step('a failed read says so; the list is paged to its end', async () => {
    await button(page, 'Tentar novamente').click();
    await expect(cards).toHaveCount(20);
    await expect(page.getByText('Dirija-se até ao Borcelo Centro.')).toBeVisible();
    expect(asked()).toEqual(always);
    // One scroll brings at most the next page, so scrolling is repeated until the list reports its
    // end. The short timeout hands a vain attempt back soon, for another scroll.
    await expect(async () => {
      await cards.last().scrollIntoViewIfNeeded();
      await expect(page.locator('ion-infinite-scroll')).toBeHidden({ timeout: 500 });
    }).toPass();
    const pages = servers.receivedAt('POST', '*/list/crm/').map(({ query }) => query['page']);
    // Page 1 stands twice: once for the failed read and once for the second try. Pages 2 and 3
    // follow once each, in order.
    expect(pages).toEqual(['1', '1', '2', '3']);
  });

  await test.step('order, search and filter add up', async () => {
    await button(page, 'Maior preço').click();
    await searchFor(page, 'arroz');
    await button(page, 'Filtros').click();
    await page.getByRole('checkbox', { name: 'Bebidas' }).click();
    // One category at a time: this choice takes the tick from "Bebidas", and a single category_id
    // is sent.
    await page.getByRole('checkbox', { name: 'Mercearia' }).click();
    await expect(page.getByRole('checkbox', { name: 'Bebidas' })).not.toBeChecked();
    await field(page, 'Valor Minimo').fill('0');
    await field(page, 'Valor Máximo').fill('1.000,50');
    await closeSheetBy(button(page, 'Filtrar'));
    // "1.000,50" has to arrive as 1000.5, and a minimum of "0" as the number 0, not left out as if
    // the field were empty.
    const narrowed = {
      product: 'arroz',
      sort_price: -1,
      sort_name: 0,
      category_id: 1,
      price_range: [0, 1000.5],
    };
    // Order, search and filter may each send a request, so this polls until the latest one carries
    // them all.
    await expect.poll(asked).toEqual({ ...always, ...narrowed });
  });

  await test.step('an offer opens with its price', async () => {
    const { name, price } = servers.world.item(1);
    await cards.filter({ hasText: name }).first().click();
    const detail = page.locator('vendaro-product-detail');
    await expect(detail.locator('.v-old')).toHaveText(reais(price));
    // The offer takes 15% off, rounded to whole cents: 10.99 * 85 is 934.15, rounded 934, so 9.34.
    await expect(detail.locator('.v-price')).toHaveText(reais(Math.round(price * 85) / 100));
    await closeSheetBy(button(detail, 'Voltar'));
  });

  await test.step('"Limpar" leaves only the search', async () => {
    await button(page, 'Filtros').click();
    // The sheet remembers the amount that was typed as "1.000,50", now written with a point.
    await expect(field(page, 'Valor Máximo')).toHaveValue('1000.50');
    await closeSheetBy(button(page, 'Limpar'));
    // The order by price goes along with the filters. Only the search word stays.
    await expect.poll(asked).toEqual({ ...always, product: 'arroz' });
    await searchFor(page, 'foguete');
    await expect(page.getByText('nenhum resultado encontrado para "foguete".')).toBeVisible();
  });
});

test('a visitor sees the offers, where the store is, and how to join', async ({ page, servers }) => {
  // Nobody has signed in here: the store and the document come from the address alone.
  await page.goto(
    '/cliente-vendaro/productlist-crm?external_code=102&document=00000000000&typeUser=CPF&market=102',
  );
  await expect(page.locator('app-offer-card')).toHaveCount(20);
  await expect(page.getByText('Ainda não é cadastrado?')).toBeVisible();
  await expect(page.getByRole('searchbox')).toBeHidden();
  await button(page, 'Informações da loja Borcelo Jardim Guará').click();
  await expect(page.getByRole('heading', { name: 'Borcelo Jardim Guará' })).toBeVisible();
  await closeSheetBy(button(page, 'Fechar'));
  await button(page, 'Cadastrar').click();
  await expect(field(page, 'Digite seu CPF ou CNPJ')).toBeVisible();
  // Leaves the form for new customers, so that the same visitor can take the other way and sign
  // in.
  await page.goBack();
  await button(page, 'Faça seu login').click();
  await button(page, 'Já tenho uma conta').click();
  await enter(page, 'otavio@vendaro.test');
  await expect(page.getByText('Informe ao caixa o número do seu CNPJ.')).toBeVisible();
  // The list was also read before he signed in, so one request with his own document among them is
  // enough.
  await expect
    .poll(() => servers.receivedAt('POST', '*/list/crm/').map(({ body }) => body))
    .toContainEqual(expect.objectContaining({ client_id: '90100201000153' }));
  await expect(page.locator('app-offer-card')).toHaveCount(20);
});

test("a customer's own campaigns show their stores and prices", async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  // Set after signing in, right before the screen that reads the campaigns.
  servers.answerNext({ path: '*/markets-with-campaign/*', status: 500 });
  await page.goto('/tabs/profile/my-campaigns');
  await expect(page.getByText('Não foi possível consultar suas campanhas')).toBeVisible();
  await button(page, 'Tentar novamente').click();
  await button(page, /Borcelo Centro/).click();

  // Counted from zero, so this is the fourth article.
  const banana = page.getByRole('article').nth(3);
  const { bulk_price } = servers.world.product(101_057);
  await expect(banana.locator('.v-old')).toHaveText(reais(bulk_price));
  // 20% off the bulk price, in whole cents: 5.99 * 80 is 479.2, rounded 479, so 4.79.
  await expect(banana.locator('.v-price')).toHaveText(reais(Math.round(bulk_price * 80) / 100));
  await expect(banana).toContainText('1 kg');
  // One read of this customer's campaign in store 101 has to do for the whole screen.
  expect(servers.receivedAt('GET', '/campaigns/api/campaign-client/101/10020030169')).toHaveLength(1);
});

test('a pack of a selection costs in the cart what it showed', async ({ page, servers }) => {
  const tiles = page.locator('pack-list-item');
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/101/selection/2?codFilial=101');
  await expect(tiles).toHaveCount(4);
  await button(page, 'Café da manhã').click();
  await expect(tiles).toHaveCount(2);
  await expect(tiles.first().locator('.v-old')).toBeVisible();
  // The text on the tile is the measure for the detail, the cart widget and the server's total
  // below.
  const shown = (await tiles.first().locator('.v-price').textContent())!.trim();

  await tiles.first().click();
  await expect(page.locator('app-product-price .v-price')).toHaveText(shown);
  await button(page, 'Adicionar').click();
  // The tap on "Adicionar" has to close the detail by itself.
  await expect(page.locator('vendaro-pack-expanded-detail')).toHaveCount(0);

  await expect(page.locator('orvo-fixed-cart-widget')).toContainText(`Total: ${shown}`);
  // Read once, after the widget has shown the total, and formatted alike so that the two texts can
  // be compared.
  expect(reais(servers.world.cart('marina', 101).total_price)).toBe(shown);
  // The category chosen above still holds after the detail has closed.
  await expect(tiles).toHaveCount(2);
});

test("a selection's time runs out while a visitor looks at its products", async ({ page, servers }) => {
  const path = '/commerce/api/products/market/101/campaigns/selections/1/';
  // The end is asked of the server, so the test doesn't depend on the day it runs. This read comes
  // before the failure is set for the same path, or it would use that up.
  const { end_date } = (await (await page.request.get(path)).json()) as { end_date: string };
  const end = Date.parse(`${end_date}T18:00:00-03:00`);
  // 30 hours before the end, and set before the page opens. Only the date stands still: timers in
  // the page go on.
  await page.clock.setFixedTime(end - 30 * 3_600_000);
  servers.answerNext({ path, status: 500 });
  await page.goto('/tabs/market/101/selection/1?codFilial=101');
  await button(page, 'Tentar novamente').click();

  await expect(page.locator('product-list-item')).toHaveCount(9);
  // Hours aren't split into days and nothing is padded with zeros: 30 hours read "30:0:0".
  await expect(page.getByRole('timer')).toHaveText('Termina em: 30:0:0');
  // One second past the end, without a reload: the page has to notice by itself.
  await page.clock.setFixedTime(end + 1000);
  await expect(page.getByRole('timer')).toHaveCount(0);

  await test.step('the way back asks him for no account', async () => {
    await button(page, 'Voltar').click();
    // The `$` rules out a sign-in page that merely carries this path in its address.
    await expect(page).toHaveURL(/\/tabs\/menu$/);
  });

  await test.step('a store that gives money back lists only what does', async () => {
    await page.goto('/tabs/market/105/selection/5?codFilial=105');
    await expect(page.locator('product-list-item')).toHaveCount(4);
  });

  await test.step('a plus asks him to sign in, and to come back', async () => {
    await page.locator('button-add-card button').first().click();
    await expect(button(page, 'Já tenho uma conta')).toBeVisible();
    // The query has to survive as well, or he would come back to the selection without its store.
    expect(new URL(page.url()).searchParams.get('next')).toBe('/tabs/market/105/selection/5?codFilial=105');
  });
});
