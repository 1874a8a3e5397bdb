/*
 * Drives the home tab in a real browser against test servers and checks what visitors, customers,
 * partners and salespeople find there. A test first shapes the servers' world or queues answers
 * with `answerNext`, then signs somebody in where it needs to and opens a page, because the app
 * reads its data while it loads. What follows is checked on the screen, in the address, in the
 * requests that the servers received and in the world that they keep. The order of a slow answer
 * and a tap is fixed by holding requests or answers back and releasing them later. Watchers for a
 * request or response are set up before the step that causes it, since they only see what comes
 * afterwards.
 */
import { expect, test } from './fixture.ts';
import { holdAnswers, holdRequests } from './hold.ts';
import { storedOnPhone, storeOnPhone } from './phone-storage.ts';
import { button, buttonWith, searchFor, tab } from './screen.ts';
import { enter, signIn } from './sign-in.ts';

/**
 * Used as it stands for the servers, and behind `**` as a pattern for the browser's routes, where
 * the host comes first. The path for a change of store begins with this one.
 */
const favoriteStore = '/commerce/api/insights/market-default/users/';
const storeChange = '/commerce/api/insights/market-default/users/set-market/';

test('a visitor is invited, and finds the discounts of the stores', async ({ page, servers }) => {
  await page.goto('/');
  await expect(page.getByText('Faça seu cadastro')).toBeVisible();
  await expect(page.getByText('Descontos na loja física')).toBeVisible();
  await expect(page.getByText('Compre online')).toBeHidden();
  // The home tab asks for a store even when nobody is signed in, and then sends a document of
  // eleven zeros. The later test of signing in relies on telling this request from a customer's
  // own by its document.
  expect(servers.receivedAt('POST', favoriteStore)[0].body).toEqual({ document: '00000000000' });

  await page.getByText('Ver ofertas').click();
  await expect(page).toHaveURL('/tabs/discount');
  await tab(page, 'Inicio').click();
  await page.getByText('Fazer cadastro').click();
  await expect(page).toHaveURL('/auth/confirmModal?next=%2Ftabs%2Fmenu');
});

test("a store that can't be read stays told while the card asks again by itself", async ({
  page,
  servers,
}) => {
  // The two answers are used up in order: the first request fails at once, the second is kept
  // waiting. The delay leaves time to look at the card while the second request is still open.
  servers.answerNext({ path: favoriteStore, status: 500 });
  servers.answerNext({ path: favoriteStore, delay: 3000 });
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await expect(button(page, 'Tentar novamente')).toBeVisible();
  // Nobody taps the button here, so a second request proves that the card asked by itself. The
  // button is looked at again right afterwards, while that request is still unanswered.
  await expect.poll(() => servers.receivedAt('POST', favoriteStore)).toHaveLength(2);
  await expect(button(page, 'Tentar novamente')).toBeVisible();
  await expect(page.getByText('Você está em')).toBeVisible();
  await expect(button(page, 'Tentar novamente')).toBeHidden();
});

// The kind of document decides `typeUser` in the address: 11 digits make a CPF, 14 digits a CNPJ.
for (const { name, document, typeUser } of [
  { name: 'marina', document: '10020030169', typeUser: 'CPF' },
  { name: 'otávio', document: '90100201000153', typeUser: 'CNPJ' },
]) {
  test(`${name} reads the offers of the store kept for a ${typeUser}`, async ({ page, servers }) => {
    // The servers keep favourite stores by document, so this entry has to be there before the page
    // asks. Store 102 then returns as `external_code=102` in the address of the offers.
    servers.world.favoriteStores[document] = 102;
    await signIn(page, servers, name);
    await page.goto('/');
    await expect(page.getByText('Borcelo Jardim Guará')).toBeVisible();
    const [asked] = servers.receivedAt('POST', favoriteStore);
    expect(asked.body).toEqual({ document });
    expect(asked.headers, 'who needs no token gets none').not.toHaveProperty('authorization');

    await page.getByText('Ver ofertas').click();
    await expect(page).toHaveURL(
      `/cliente-vendaro/productlist-crm?external_code=102&document=${document}&typeUser=${typeUser}`,
    );
  });
}

test('a customer enters the favourite store, and the one store of its kind', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await page.getByText('Compre online').click();
  // An address given as text has to match as a whole, parameters included, so one more or one
  // fewer fails the test.
  await expect(page).toHaveURL('/tabs/market/market-detail/101?selectedCategory=supermercados');

  await page.goBack();
  // This kind leads straight into store 110, while the wholesale kind below ends at a list of its
  // category.
  await buttonWith(page, 'Eletrônicos').click();
  await expect(page).toHaveURL(
    '/tabs/market/market-detail/110;selectedCategory=eletro;modalC2C=false;backHome=true',
  );

  await page.goBack();
  await button(page, 'Atacado').click();
  await expect(page).toHaveURL('/tabs/market/category/atacado');
});

test('a customer changes the favourite store to one near a place that he searches', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await page.getByText('Trocar').click();
  const chooser = page.locator('app-select-your-store');
  await expect(chooser.getByText('encontradas perto de você')).toBeVisible();
  await chooser.getByRole('searchbox').fill('64000-101');
  const place = buttonWith(chooser, 'Rua das Carnaúbas');
  // One answer without any content makes the first tap on the place fail. It is used up by then,
  // so the second tap on the same place gets the servers' usual answer and the stores near it.
  servers.answerNext({ path: '/maps/places/*', status: 200, body: {} });
  await place.click();
  await expect(page.getByText('Erro ao buscar endereço'), 'a place without a position').toBeVisible();
  await place.click();
  const store = buttonWith(chooser, 'Galpori Teresina');

  // The change fails once. The chooser has to stay open with its stores, because the same one is
  // tapped again below, and the servers must have kept nothing in between.
  servers.answerNext({ path: storeChange, status: 500 });
  await store.click();
  await expect(page.getByText('Não foi possível trocar de loja')).toBeVisible();
  expect(servers.world.favoriteStores).toEqual({});

  await store.click();
  await expect(chooser).toBeHidden();
  await expect(page.locator('app-select-store').getByText('Galpori Teresina')).toBeVisible();
  await expect(buttonWith(page, 'Pet'), 'a kind of store of the new city').toBeVisible();
  // The number used as a key becomes the text '10020030169', which is how the servers' world names
  // the customer. Equality also rules out an entry for anybody else.
  expect(servers.world.favoriteStores).toEqual({ 10020030169: 107 });

  // The new store counts beyond the home tab: the list of the search tab has to show the stores of
  // the new city as well.
  await tab(page, 'Busca').click();
  const listed = page.locator('search-market-list');
  await button(listed, 'Atacado').click();
  await expect(listed.getByText('Galpori Teresina')).toBeVisible();
});

test('stores that could not be read are asked for again', async ({ page, servers }) => {
  servers.answerNext({ path: '/commerce/api/home/v1/market/home/list/', status: 500 });
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await page.getByText('Trocar').click();
  await expect(button(page, 'Tentar novamente')).toBeVisible();
  // A failed reading must not look like an empty result, so the text for no stores stays away
  // while the button to try again is there.
  await expect(page.getByText('Nenhuma loja')).toBeHidden();
  await button(page, 'Tentar novamente').click();
  await expect(page.getByText('20 lojas encontradas perto de você')).toBeVisible();
});

test('a partner chooses the store in which he sells', async ({ page, servers }) => {
  await signIn(page, servers, 'júlia');
  await page.goto('/');
  await expect(page.getByText('Venda online')).toBeVisible();
  await buttonWith(page, 'acesse a sua área de Vendedor').click();
  const chooser = page.locator('app-modal-escolha-dover-eletro');
  await searchFor(chooser, 'Parceiros');
  await chooser.getByText('Borcelo Parceiros').click();

  // The pattern leaves room for other parameters between the store's number and `modalC2C=true`,
  // and for more behind it.
  await expect(page).toHaveURL(/\/tabs\/market\/market-detail\/112;.*modalC2C=true/);
  await expect(chooser).toBeHidden();
});

test('a salesperson says for whom he buys before his store opens', async ({ page, servers }) => {
  servers.world.favoriteStores['10020030592'] = 109;
  await signIn(page, servers, 'renata');
  await page.goto('/');
  const greeting = button(page, 'Olá, Renata. Utilize o Vendaro nas vendas.');
  // Two quick taps may open the window only once. After a single step back no such element may be
  // left in the page, whether visible or hidden.
  await greeting.dblclick();
  await button(page.locator('app-customer-modal'), 'Voltar').click();
  await expect(page.locator('app-customer-modal')).toHaveCount(0);

  const picker = page.locator('app-modal-user-dark');
  // Scripts that the app loads from here on wait, so the window for choosing a customer can't open
  // yet. Once released, the hold lets later requests through at once, and the taps further down
  // need no new one.
  const code = await holdRequests(page, /\.js$/);
  await page.getByText('Compre online').click();
  // The tap has to have got as far as this request before the tab changes. The last request is
  // read anew on each try, and `?.` covers the time before the first one.
  await expect
    .poll(() => servers.receivedAt('GET', '*/external-profile/').at(-1)?.query)
    .toEqual({
      type_of_sale: '1',
    });
  // The salesperson has gone elsewhere before the code arrives, so the window must not open over
  // the profile. The button to sign out shows that the profile is there before the window is
  // looked for.
  await tab(page, 'Perfil').click();
  code.release();
  await expect(page.getByText('Sair')).toBeVisible();
  await expect(picker).toHaveCount(0);
  await tab(page, 'Inicio').click();

  await page.getByText('Compre online').click();
  await button(picker, 'Voltar').click();
  await expect(picker).toBeHidden();
  await expect(page).toHaveURL('/tabs/menu');

  await page.getByText('Compre online').click();
  await picker.getByText('Mercadinho Boa Vista').first().click();
  await expect(page).toHaveURL('/tabs/market/market-detail/109?selectedCategory=empresas');
  // The balance asked for is that of the customer who was picked, not of the salesperson.
  expect(servers.receivedAt('GET', '/commerce/api/gateway/boleto/user_balance/')[0].query).toEqual({
    filial_id: '777',
    bxcore_id: 'C601',
  });
});

test('who has left the sales force buys for himself', async ({ page, servers }) => {
  const { user } = servers.world.person('renata');
  servers.world.favoriteStores['10020030592'] = 109;
  await signIn(page, servers, 'renata');
  // The phone gets the old sales profile while `user` still holds it; the next line takes it away
  // on the server. In the other order the phone would store null, and there would be nothing
  // outdated for the app to drop.
  await storeOnPhone(page, { externalProfile: user.external_sale_profile });
  user.external_sale_profile = null;
  await page.goto('/');
  await expect(page.getByText('Compre online')).toBeVisible();
  await expect(page.getByText('Utilize o Vendaro nas vendas.')).toHaveCount(0);

  await page.getByText('Compre online').click();
  await button(page, /^Adicionar Arroz branco tipo 1/).click();
  // The list must hold exactly one cart, though each cart may have more fields than the two named
  // here. It belongs to his own document and lies in store 109.
  await expect.poll(() => servers.world.carts).toMatchObject([{ document: '10020030592', store: 109 }]);
});

test('nothing of a person whom a server signed out stays on the home tab', async ({ page, servers }) => {
  await signIn(page, servers, 'renata');
  await page.goto('/');
  await expect(page.getByText('Olá, Renata')).toBeVisible();
  // The refusal comes only when the stores are read for the chooser, so the sign-in ends while
  // that window is opening. The window has to go along with the person's data.
  servers.answerNext({ path: '/commerce/api/home/v1/market/home/list/', status: 401 });
  await page.getByText('Trocar').click();
  await expect(page).toHaveURL('/auth');
  await expect(page.locator('app-select-your-store')).toHaveCount(0);

  // Going back returns to the home tab from before the sign-out, which must now show what a
  // visitor sees and no name.
  await page.goBack();
  await expect(page.getByText('Faça seu cadastro')).toBeVisible();
  await expect(page.getByText('Descontos na loja física')).toBeVisible();
  await expect(page.getByText('Renata')).toBeHidden();
});

test('the search opens the products of all stores, and is there again after a visit to one', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await searchFor(page, 'café');
  await expect(tab(page, 'Produtos')).toHaveAttribute('aria-selected', 'true');
  await expect(page.locator('vendaro-search').getByRole('searchbox')).toHaveValue('café');

  await tab(page, 'Estabelecimentos').click();
  await button(page.locator('search-market-list'), 'Borcelo Centro').click();
  await expect(page.locator('orvo-market-detail')).toBeVisible();
  // Coming back from the store has to restore both the chosen tab and the searched word, although
  // the tab of stores was the last one open.
  await page.goBack();
  await expect(tab(page, 'Produtos')).toHaveAttribute('aria-selected', 'true');
  await expect(page.locator('vendaro-search').getByRole('searchbox')).toHaveValue('café');
});

test('an outdated app can only be updated', async ({ page, servers }) => {
  servers.world.minimalVersion = '99.0.0';
  await page.goto('/');
  await expect(page.getByText('Ops, app desatualizado!')).toBeVisible();
  await expect(tab(page, 'Busca')).toBeHidden();
  // The notice has to survive the Escape key, pressed twice: its button is still needed below.
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  // The watcher listens to the whole browser context, so it also catches a request from a newly
  // opened page. It has to exist before the tap, or the request could pass unseen.
  const storePage = page.context().waitForEvent('request', (request) => request.url().startsWith('https:'));
  await page.getByText('Atualizar', { exact: true }).click();
  expect((await storePage).url()).toContain('br.com.borcelo.vendaro');
});

test('an outdated app is stopped on whichever tab it is', async ({ page, servers }) => {
  servers.world.minimalVersion = '99.0.0';
  // Holding the answer about the version lets the app open as if it were up to date. The visitor
  // is already among the stores when the answer arrives, and the notice has to reach him there.
  const version = await holdRequests(page, '**/*-minimal-version');
  await page.goto('/');
  await tab(page, 'Busca').click();
  await expect(page.locator('vendaro-market-card').first()).toBeVisible();
  version.release();
  await expect(page.getByText('Ops, app desatualizado!')).toBeVisible();
});

test('an outdated app is stopped outside the tabs too, also when the sign-in has ended', async ({
  page,
  servers,
}) => {
  servers.world.minimalVersion = '99.0.0';
  // Shows that the notice is there and that its button works, by waiting for the request that the
  // tap sends. It runs once for a visitor and once after the server has ended the sign-in.
  const update = async () => {
    const storePage = page.context().waitForEvent('request', (request) => request.url().startsWith('https:'));
    await page.getByText('Atualizar', { exact: true }).click();
    await storePage;
  };
  await page.goto('/auth');
  await update();

  await signIn(page, servers, 'marina');
  servers.answerNext({ path: '/commerce/auth/notification', status: 401 });
  await page.goto('/');
  await expect(page).toHaveURL('/auth');
  await update();
});

test('a kind of store opens with its own stores each time', async ({ page }) => {
  // A locator looks up its element at each use, so these two stay valid while the tabs change.
  const kind = (name: string) => button(page.locator('search-market-list'), name);
  const wholesale = button(page.locator('app-category-list-home'), 'Atacado');
  await page.goto('/');
  await wholesale.click();
  await kind('Supermercados').click();
  await expect(kind('Borcelo Centro')).toBeVisible();
  await tab(page, 'Inicio').click();
  // The list was left on another kind. Opening wholesale again must select it anew and show its
  // stores, not those chosen before.
  await wholesale.click();
  await expect(kind('Atacado')).toHaveAttribute('aria-pressed', 'true');
  await expect(kind('Galpori São Luís')).toBeVisible();
});

test('a kind of store leads to stores, though the favourite one lies in another city', async ({
  page,
  servers,
}) => {
  // Store 107 lies in Teresina. A kind of store tapped on the home tab must still end at a list
  // with a store in it, and the kinds must still be there afterwards.
  servers.world.favoriteStores['10020030169'] = 107;
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await expect(page.locator('app-select-store').getByText('Galpori Teresina')).toBeVisible();
  const kinds = page.locator('app-category-list-home');
  await button(kinds, 'Cashback').click();
  await expect(page.locator('search-market-list').getByText('Clube Borcelo')).toBeVisible();
  await tab(page, 'Inicio').click();
  await expect(button(kinds, 'Cashback')).toBeVisible();
});

for (const name of [undefined, 'marina']) {
  test(`the first stores of ${name ?? 'a visitor'} are read ahead, and serve once`, async ({
    page,
    servers,
  }) => {
    if (name) await signIn(page, servers, name);
    const ahead = page.waitForResponse('**/1/indexes/**');
    await page.goto('/');
    // The stores have to be read to the end before the store is renamed, or the early answer could
    // carry the new name already.
    await (await ahead).finished();
    servers.world.store(101).company_name = 'Borcelo Novo';
    await tab(page, 'Busca').click();
    const list = page.locator('search-market-list');
    // The old name proves that the list came from what was read ahead. Choosing a kind then has to
    // ask the servers again, which brings the new name.
    await expect(list.getByText('Borcelo Centro')).toBeVisible();
    await button(list, 'Supermercados').click();
    await expect(list.getByText('Borcelo Novo')).toBeVisible();
  });
}

test('a customer finds his store and its neighbours at once, and then what has changed', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'marina');
  await page.goto('/');
  const store = page.locator('app-select-store');
  const kinds = page.locator('app-category-list-home');
  // The second visit relies on what the first one left on the phone, so the test waits until the
  // kinds of store are stored there.
  await expect.poll(() => storedOnPhone(page, 'marketCategories')).toContain('Cashback');
  await expect(store.getByText('Borcelo Centro')).toBeVisible();

  servers.world.favoriteStores['10020030169'] = 102;
  // On the second visit the first answer is a failure, and it is held back as well. The old store
  // has to show while nothing has arrived, and give way to store 102 only after another request.
  servers.answerNext({ path: favoriteStore, status: 500 });
  const answer = await holdAnswers(page, `**${favoriteStore}`);
  await page.goto('/');
  await expect(store.getByText('Borcelo Centro')).toBeVisible();
  await expect(button(kinds, 'Cashback')).toBeVisible();
  // The first one is a failure.
  await answer.release();
  await expect(store.getByText('Borcelo Jardim Guará')).toBeVisible();
});

test("who signs in sees no store until his own is there, and never the visitors'", async ({
  page,
  servers,
}) => {
  servers.world.favoriteStores['10020030169'] = 102;
  await page.goto('/');
  await expect(page.getByText('Descontos na loja física')).toBeVisible();
  // The hold begins after the visitor's home tab has loaded, so it catches the request made for
  // the customer. Until that is answered, placeholders stand where the visitors' store could
  // otherwise be seen.
  const own = await holdAnswers(page, `**${favoriteStore}`);
  await button(page, 'Fazer login').click();
  const asked = page.waitForRequest(`**${favoriteStore}`);
  await enter(page, 'marina@vendaro.test');
  expect((await asked).postDataJSON()).toEqual({ document: '10020030169' });
  await expect(page.locator('app-select-store .v-awaited').first()).toBeVisible();
  await expect(page.getByText('Você está em')).toBeHidden();

  await own.release();
  await expect(page.getByText('Borcelo Jardim Guará')).toBeVisible();
});

test("a salesperson is greeted though the partner programme's server fails", async ({ page, servers }) => {
  // Nine failures in a row outlast a few repeated requests, so the greeting can't be waiting for
  // this server to recover.
  servers.answerNext({ path: '/partner/socindaenabled', status: 500, times: 9 });
  await signIn(page, servers, 'renata');
  await page.goto('/');
  await expect(page.getByText('Utilize o Vendaro nas vendas.')).toBeVisible();
});

test('slow and failing servers leave the home tab usable, and it fills up when they answer', async ({
  page,
  servers,
}) => {
  servers.answerNext({ path: '/commerce/ios-minimal-version', delay: 60_000 });
  servers.answerNext({ path: '/partner/socindaenabled', status: 503 });
  // The store's card has to recover by itself after two failures, without a change of tab. The
  // other parts that failed are expected only after the customer has left the home tab and come
  // back.
  servers.answerNext({ path: favoriteStore, status: 500, times: 2 });
  servers.answerNext({ path: '/commerce/api/home/v1/market/category/list/*', status: 500 });
  servers.answerNext({ path: '/commerce/api/products/home-banner/', status: 500 });
  servers.answerNext({ path: '*/get-active-draw-campaigns', status: 500 });
  await signIn(page, servers, 'marina');
  await page.goto('/');
  await expect(page.getByRole('searchbox')).toBeVisible();
  await expect(tab(page, 'Busca')).toBeVisible();
  await expect(page.getByText('Borcelo Centro')).toBeVisible();
  await expect(page.getByText('Mais lojas pra você')).toBeHidden();

  await tab(page, 'Busca').click();
  await tab(page, 'Inicio').click();
  await expect(page.getByText('Mais lojas pra você')).toBeVisible();
  // The banner only has to be in the page, as it may lie outside the visible part.
  await expect(page.getByAltText('Banner 1').first()).toBeAttached();
  await expect(page.getByText('Para participar da campanha')).toBeVisible();
});
