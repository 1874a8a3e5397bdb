/*
 * Walks a signed-in customer through adding, editing, promoting and deleting addresses, with the
 * browser's position set to a known point. A new address passes through a search page, a sheet for
 * the number, a map with a pin and a form, and what is known so far travels in the query of the
 * URL, so a test can also open the last page directly. There `telaAtual` decides which screen the
 * customer returns to after saving. Tests prepare failures or delays before the tap that meets
 * them, then compare the page with the servers' requests and stored addresses.
 */
import type { Page } from '@playwright/test';
import { greatCircleDistance } from '../src/app/shell/widgets/great-circle-distance.ts';
import { expect, test } from './fixture.ts';
import { holdAnswers } from './hold.ts';
import { button, buttonWith, field, sheetsGone, tab, uncovered } from './screen.ts';
import { fillRegistration, signIn } from './sign-in.ts';
import { front, openMessage } from './visits.ts';

/**
 * Stands for the whole list, which is read with GET and extended with POST. With `*` added, it
 * matches the path of a single address, for PATCH and DELETE.
 */
const addresses = '/commerce/auth/me/shipping-address/';
/** The last page of a new address in the Rua das Mangueiras, where no building has a discount. */
const lastPage =
  '/tabs/profile/confirm-address?place_id=65000-101&selectedNumber=7&lat=-2.529&lng=-44.3005&initLat=-2.529&initLng=-44.3005';

// Applies to the tests of this file unless one changes it. The helper that adds the current place
// relies on this point being in the Rua das Mangueiras.
test.use({ geolocation: { latitude: -2.529, longitude: -44.3005 }, permissions: ['geolocation'] });

// Signs in before each test. The tests about somebody who has just registered must throw this
// session away first.
test.beforeEach(({ page, servers }) => signIn(page, servers, 'marina'));

function search(page: Page, placeholder: string) {
  // Needs both conditions: a page lying underneath can have a search box of its own, and the
  // placeholders tell them apart.
  return page.getByRole('searchbox').and(page.getByPlaceholder(placeholder));
}

/** Taps the button that leads on. Each page of a new address has one of this name, and lies under the next. */
async function confirm(
  page: Page,
  screen: 'addres-confirmation-modal' | 'confirm-location' | 'confirm-address',
) {
  await button(page.locator(`vendaro-${screen}`), 'Confirmar Endereço').click();
}

/** Adds the place where the phone is, as "Casa". */
async function addHere(page: Page): Promise<void> {
  // Expects the search page to be open already. The order is that of the app: the sheet with the
  // number, the map with the pin, then the form that saves.
  await buttonWith(page, 'Rua das Mangueiras, 100 - São Luís').click();
  await confirm(page, 'addres-confirmation-modal');
  await confirm(page, 'confirm-location');
  await button(page, 'Casa').click();
  await confirm(page, 'confirm-address');
}

/** Moves the map under its pin, by pixels. */
async function dragMap(page: Page, right: number, down: number): Promise<void> {
  await page.mouse.move(200, 400);
  await page.mouse.down();
  // Moves in ten steps, so the map gets positions along the way as from a finger. A single jump
  // would give the limit of the circle nothing to stop at in between.
  await page.mouse.move(200 + right, 400 + down, { steps: 10 });
  await page.mouse.up();
}

test('a customer adds the place where he is to his addresses', async ({ page, servers }) => {
  await page.goto('/tabs/profile/my-addresses?telaAtual=endereco');
  await button(page, 'Adicionar novo endereço').click();
  await buttonWith(page, 'Rua das Mangueiras, 100 - São Luís').click();
  await expect(page.getByText('Rua das Mangueiras, Centro - São Luís')).toBeVisible();

  // Empties the number that came with the place found, because the sheet must not let a missing
  // number pass without being told.
  await field(page, 'Número').fill('');
  await confirm(page, 'addres-confirmation-modal');
  await expect(page.getByText('Informe o Número')).toBeVisible();
  await field(page, 'Número').fill('12');
  await confirm(page, 'addres-confirmation-modal');
  await expect(page.getByText('Confirme o pin no endereço de entrega')).toBeVisible();
  await confirm(page, 'confirm-location');

  await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
  await expect(field(page, 'Número')).toHaveValue('12');
  await button(page, 'Outro').click();
  // "Outro" asks for a name of one's own, so the form can't be saved until that is filled in.
  await expect(button(page, 'Confirmar Endereço')).toBeDisabled();
  await field(page, 'Outro').fill('Escola');
  await page.getByRole('switch', { name: 'Endereço Principal' }).click();
  await confirm(page, 'confirm-address');

  await expect(page.getByText('Endereço cadastrado com sucesso!')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Endereço principal' })).toBeVisible();
  // The texts of the card's elements are joined without a space, hence `EscolaRua`. Being first
  // shows that the new main address has moved to the top.
  await expect(page.locator('app-address-card').first()).toContainText('EscolaRua das Mangueiras, 12');
  // The coordinates are stored as latitude, then longitude. They must be those of the phone, as
  // the pin wasn't moved.
  expect(servers.world.person('marina').addresses.find((one) => one.default)).toMatchObject({
    nickname: 'Escola',
    number: '12',
    zipcode: '65000-101',
    state: 'MA',
    coordinates: [-2.529, -44.3005],
  });

  await button(page, 'Adicionar novo endereço').click();
  await expect(page).toHaveURL('/tabs/profile/add-address-maps?telaAtual=endereco');
  // From here on, going back must lead out of the address pages one by one. The last check makes
  // sure that no second copy of the list is left in the stack.
  await page.locator('vendaro-add-address-maps').getByText('Voltar', { exact: true }).click();
  await button(page.locator('vendaro-my-addresses'), 'Voltar').click();
  await expect(page).toHaveURL('/tabs/profile');
  await expect(page.locator('vendaro-my-addresses')).toHaveCount(0);
});

test('an address added from the header line is offered there, and steers it', async ({ page, servers }) => {
  await page.goto('/tabs/market');
  await buttonWith(page, 'Avenida dos Guarás, Jardim Guará').click();
  await button(page, 'Adicionar novo endereço').click();
  await search(page, 'Digite seu endereço').fill('xyz');
  await expect(page.getByText('Nenhum resultado encontrado.')).toBeVisible();
  await search(page, 'Digite seu endereço').fill('avenida dos g');
  await buttonWith(page, 'Avenida dos Guarás Jardim Guará').click();
  // Going on without a number is stored as `null`, as the request below shows, and not as a text.
  await button(page, 'Continuar sem Número').click();
  await confirm(page, 'confirm-location');
  await button(page, 'Trabalho').click();
  await confirm(page, 'confirm-address');

  // This street has a building with a discount, so the app asks for it before saving. The choice
  // reaches the server as `location_discount: 2`.
  await page.getByText('Torre das Garças').click();
  await button(page, 'Confirmar').click();
  await expect(page.getByText('Onde você deseja receber seu pedido?')).toBeVisible();
  await button(page, 'Trocar endereço').click();
  await buttonWith(page, 'Rua do Farol Velho').click();
  await expect(buttonWith(page, 'Rua do Farol Velho, Praia Mansa')).toBeVisible();
  const [added] = servers.receivedAt('POST', addresses);
  expect(added.body).toMatchObject({ number: null, location_discount: 2, nickname: 'Trabalho' });

  await buttonWith(page, 'Rua do Farol Velho, Praia Mansa').click();
  await button(page, 'Filtrar por cidade').click();
  await tab(page, 'PI').click();
  await expect(page.getByText('1 cidade', { exact: true })).toBeVisible();
  // The search must ignore capitals and accents: `TERÊ` has to find `Teresina`, which has neither
  // in that place.
  await search(page, 'Encontre uma cidade').fill('TERÊ');
  await buttonWith(page, 'Teresina').click();
  await expect(buttonWith(page, 'Teresina, PI')).toBeVisible();
});

test('who leaves a new address for a message finds no chooser over the stores later', async ({
  page,
  servers,
}) => {
  await page.goto('/tabs/market');
  await buttonWith(page, 'Avenida dos Guarás, Jardim Guará').click();
  await button(page, 'Adicionar novo endereço').click();
  // The message takes the customer away in the middle of adding an address, so the step that would
  // reopen the chooser never gets its address.
  await openMessage({ page, servers, store: 101 }, 'HomeMarket');
  await button(front(page), 'Voltar').click();

  await expect(page.locator('vendaro-market-card').first()).toBeVisible();
  await uncovered(page);
  // A trial click fails if a layer would catch it, also one that can't be seen. Nothing is opened
  // by it.
  await buttonWith(page, 'Avenida dos Guarás, Jardim Guará').click({ trial: true });
});

test.describe('each screen that asks for an address gets its customer back', () => {
  // These values are the parts of the route back to a checkout: store 101, cart 5 and `PROCEED`
  // give `/tabs/market/checkout/101/cart/5/PROCEED/true`. With nothing for the exchange, a space
  // (`%20`) fills that part of the path. Without store and cart there is no checkout to return to,
  // and the customer's own list opens instead.
  const store = 'marketId=101&cartId=5&exchangeProduct=PROCEED';
  for (const [asked, back] of [
    ['telaAtual=endereco', '/tabs/profile/my-addresses?success=true'],
    ['telaAtual=novoUsuario', '/tabs/profile/my-addresses?success=true'],
    [`telaAtual=checkout&${store}`, '/tabs/market/checkout/101/cart/5/PROCEED/true'],
    // A store that asks nothing about missing products.
    [
      'telaAtual=checkout&marketId=101&cartId=5&exchangeProduct=',
      '/tabs/market/checkout/101/cart/5/%20/true',
    ],
    ['telaAtual=checkout', '/tabs/profile/my-addresses?edited=true'],
    ['telaAtual=external_market&marketId=108', /\/tabs\/market\b/],
    // Opened by its address, the page knows no product to lead back to, only its store.
    ['telaAtual=salesforce-product-detail&marketId=110', '/tabs/market/market-detail/110'],
    ['telaAtual=checkout-dover-eletro&marketId=110', '/tabs/market/cart-detail/110'],
  ] as const) {
    test(asked, async ({ page, servers }) => {
      await page.goto(`${lastPage}&${asked}`);
      await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
      await confirm(page, 'confirm-address');
      await expect(page).toHaveURL(back);
      // Whatever the way back, the address must be saved once.
      expect(servers.receivedAt('POST', addresses)).toHaveLength(1);
    });
  }
});

test('who has just registered adds an address, then proves the phone', async ({ page, servers }) => {
  test.slow(true, 'From the registration to the address');
  // Drops the session made before the test, since a registration has to start as a visitor.
  await page.context().setStorageState({ cookies: [], origins: [] });
  await fillRegistration(page);
  await button(page, 'Cadastrar').click();
  await button(page, 'Adicionar endereço').click();
  await addHere(page);
  await expect(page.getByText('Endereço cadastrado com sucesso!')).toBeVisible();
  // Nothing lies over the banner.
  await page.getByText('Endereço cadastrado com sucesso!').click({ trial: true });
  await expect(page).toHaveURL('/tabs/profile/detail?phoneNotVerified=true');
  // The number wasn't typed: 100 comes from the place found at the phone's position.
  expect(servers.world.person('Íris').addresses).toMatchObject([{ nickname: 'Casa', number: '100' }]);
});

test('who has put the address off and proved the phone adds it from his list', async ({ page, servers }) => {
  test.slow(true, 'From the registration to the address');
  await page.context().setStorageState({ cookies: [], origins: [] });
  await fillRegistration(page);
  // Holds back the list of addresses, from which the app learns that the new customer has none. It
  // must be in place before the registration, which sets off that reading.
  const ownAddresses = await holdAnswers(page, `**${addresses}`);
  await button(page, 'Cadastrar').click();
  await tab(page, 'Descontos').click();
  // The answer comes once the customer is already on another tab, where the invitation to add an
  // address must not appear.
  await ownAddresses.release();
  // An absence can't be waited for, so the test allows a second in which the invitation could have
  // appeared.
  await page.waitForTimeout(1000);
  await expect(page.getByText('Cadastre seu endereço!')).toBeHidden();
  await tab(page, 'Inicio').click();
  await button(page, 'Adicionar endereço').click();
  await page.locator('vendaro-add-address-maps').getByText('Voltar', { exact: true }).click();
  // Proves the phone directly at the server, without going through the code. The app has to find
  // out when the profile is opened.
  servers.world.person('Íris').user.phone_verified = true;
  await tab(page, 'Perfil').click();
  await expect(page.locator('.v-dot')).toHaveCount(0);
  await button(page, 'Meus endereços').click();
  await button(page, 'Adicionar novo endereço').click();
  await addHere(page);
  // With the phone proved, the customer ends at his list and not at the profile details, where the
  // previous test is led.
  await expect(page).toHaveURL('/tabs/profile/my-addresses?success=true');
});

test('who only points at the map types his address into an empty form', async ({ page, servers }) => {
  await page.goto('/tabs/profile/add-address-maps-full');
  // Picking a point on the map yields coordinates but no street, so the form after it starts empty
  // and must not report that as a failure.
  await button(page, 'Confirmar localização').click();
  await confirm(page, 'confirm-location');
  const typed = { Rua: 'Rua Nova', Bairro: 'Centro', Número: '12', Cidade: 'São Luís', Estado: 'MA' };
  for (const [label, text] of Object.entries(typed)) await field(page, label).fill(text);
  await expect(page.getByText(/Erro ao buscar|verifique sua conexão/)).toHaveCount(0);
  await button(page, 'Casa').click();
  await confirm(page, 'confirm-address');
  await expect(page.getByText('Rua Nova')).toBeVisible();
  const added = { street: 'Rua Nova', number: '12', coordinates: [-2.529, -44.3005] };
  // The array has to match in length too, so this also proves that one address was sent. Its
  // coordinates are those of the pin, although the rest was typed by hand.
  expect(servers.receivedAt('POST', addresses)).toMatchObject([{ body: added }]);
});

test('the pages of a new address know nothing of the last one', async ({ page, context }) => {
  await page.goto('/tabs/market/category/atacado');
  await button(page, 'Galpori Distribuição').click();
  await buttonWith(page, 'Localização atual').click();
  // Leaves a half-typed search behind and goes on with the phone's position, so that the next
  // visit has something it could wrongly remember.
  await search(page, 'Digite seu endereço e número').fill('avenida dos g');
  await addHere(page);
  await expect(page.getByText('Onde você deseja receber seu pedido?')).toBeVisible();

  // Moves the phone between the two visits. The second must read the position again and offer the
  // other street, not the one it found first.
  await context.setGeolocation({ latitude: -2.49, longitude: -44.26 });
  await button(page, 'Adicionar novo endereço').click();
  await expect(buttonWith(page, 'Rua do Farol Velho')).toBeVisible();
  await expect(search(page, 'Digite seu endereço e número')).toHaveValue('');
  await sheetsGone(page);
});

test('the pin stays at the last point inside the circle', async ({ page, servers }) => {
  // A small circle, so that a drag across part of the screen leaves it. It counts in the same unit
  // as the distance measured at the end.
  servers.world.person('marina').user.perimeter = 0.1;
  await page.goto(
    '/tabs/profile/confirm-location?telaAtual=endereco&place_id=65000-101&lat=-2.529&lng=-44.3005',
  );
  await expect(page.getByText('Confirme o pin')).toBeVisible();
  // The pin follows only once the circle is known, and the loading layer may not have come yet.
  await expect(page.locator('app-map .leaflet-overlay-pane path')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);

  // Pulls the map up by 250 pixels, which puts a point further south under the pin, beyond the
  // edge of the circle.
  await dragMap(page, 0, -250);
  await expect(page.getByText('Selecione um endereço dentro da área em azul')).toBeVisible();
  // Taken before the second drag and compared after it: leaving the circle again must not read the
  // profile once more.
  const asked = servers.receivedAt('GET', '/commerce/auth/me').length;
  await dragMap(page, 0, -50);
  expect(servers.receivedAt('GET', '/commerce/auth/me')).toHaveLength(asked);
  await confirm(page, 'confirm-location');

  await expect(page).toHaveURL(/confirm-address/);
  const { searchParams } = new URL(page.url());
  const lat = Number(searchParams.get('lat'));
  const lng = Number(searchParams.get('lng'));
  const distance = greatCircleDistance(lat, lng, -2.529, -44.3005, 'K');
  // The lower limit proves that the pin moved at all: had it snapped back to the start, the
  // distance would be 0. The upper one is the circle of 0.1 with a little room for rounding.
  expect(distance).toBeGreaterThan(0.05);
  expect(distance).toBeLessThanOrEqual(0.101);

  await page.goBack();
  await expect(page.getByText('Confirme o pin')).toBeVisible();
  await button(page.locator('vendaro-confirm-location'), 'Voltar').click();
  await expect(page).toHaveURL('/tabs/profile/add-address-maps?telaAtual=endereco');
  await expect(page.locator('app-map')).toHaveCount(0);
});

test('a customer edits, promotes and deletes his addresses', async ({ page, servers }) => {
  const { addresses: stored } = servers.world.person('marina');
  // Changes the server's own object, so it must happen before the page reads it. A number with a
  // letter must come through the editing unharmed.
  stored[1].number = '41A';
  await page.goto('/tabs/profile/my-addresses?telaAtual=endereco');
  await button(page, 'Opções de Rua do Farol Velho').click();
  await button(page, 'Editar').click();
  await expect(field(page, 'Número')).toHaveValue('41A');
  await confirm(page, 'addres-confirmation-modal');
  await confirm(page, 'confirm-location');
  await expect(field(page, 'Rua')).toHaveValue('Rua do Farol Velho');
  // An existing address keeps its place: these fields can be read but not changed here, and the
  // request below sends neither street nor city.
  for (const fixed of ['Rua', 'Bairro', 'Número', 'Cidade', 'Estado']) {
    await expect(field(page, fixed)).not.toBeEditable();
  }
  await field(page, 'Complemento').fill('Sala 4');
  await confirm(page, 'confirm-address');
  await expect(page.getByText('Rua do Farol Velho, 41A')).toBeVisible();
  expect(servers.receivedAt('PATCH', `${addresses}*`)[0].body).toEqual({
    number: '41A',
    complement: 'Sala 4',
    coordinates: stored[1].coordinates,
    default: false,
    nickname: 'Trabalho',
  });

  await button(page, 'Opções de Rua do Farol Velho').click();
  await button(page, 'Editar').click();
  await button(page, 'Continuar sem Número').click();
  await confirm(page, 'confirm-location');
  // The page shows `S/N` where the server stores `null`. The label must not be saved as if it were
  // a number.
  await expect(field(page, 'Número')).toHaveValue('S/N');
  await confirm(page, 'confirm-address');
  await expect(page.getByText('Rua do Farol Velho, S/N')).toBeVisible();
  expect(stored[1].number).toBeNull();

  await button(page, 'Opções de Rua do Farol Velho').click();
  // Slows the answer down, so that the message about the change stays long enough to be seen.
  servers.answerNext({ method: 'PATCH', path: `${addresses}*`, delay: 1000 });
  await button(page, 'Tornar principal').click();
  await expect(page.getByText('Editando Endereço...')).toBeVisible();
  await expect(page.locator('app-address-card').first()).toContainText('Trabalho');
  expect(stored[1].default).toBe(true);

  await button(page, 'Opções de Avenida dos Guarás').click();
  await button(page, 'Excluir').click();
  // The deletion reaches the server twice, and the second time the address is already gone. The
  // customer must still read that it worked.
  servers.answerNext({ method: 'DELETE', path: `${addresses}*`, repeat: true });
  await button(page, 'EXCLUIR').click();
  await expect(page.getByText('Endereço excluído com sucesso!')).toBeVisible();
  await expect(page.locator('app-address-card')).toHaveCount(2);
  expect(servers.world.person('marina').addresses).toHaveLength(2);

  // Deleted on another phone.
  servers.world.person('marina').addresses.pop();
  // The server has one address left, while the page still shows two. Choosing the last card hits
  // the missing one, after which the list must be read again and shrink to one.
  await button(page, /^Opções de/)
    .last()
    .click();
  await button(page, 'Tornar principal').click();
  await expect(page.getByText('Não encontrado.')).toBeVisible();
  await expect(page.locator('app-address-card')).toHaveCount(1);
});

test('refusals are told, slow answers save once', async ({ page, servers }) => {
  await page.goto(`${lastPage}&telaAtual=endereco`);
  await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
  servers.answerNext({ path: addresses, method: 'POST', status: 422, body: { detail: 'Fora do mapa.' } });
  await confirm(page, 'confirm-address');
  await expect(page.getByText('Fora do mapa.')).toBeVisible();

  // Without an answer about discounts the address must be saved all the same.
  servers.answerNext({ path: '/commerce/v2/campaigns/check-location-discount', status: 503 });
  servers.answerNext({ path: addresses, method: 'POST', delay: 2000 });
  await confirm(page, 'confirm-address');
  await expect(page.locator('ion-loading')).toHaveCount(1);
  // Sends the event straight to the button, past the loading layer that covers it, where a normal
  // click would wait for the layer to go. The second tap must not save again.
  await page.locator('vendaro-confirm-address vendaro-button').dispatchEvent('click');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(page).toHaveURL('/tabs/profile/my-addresses?success=true');
  // The refused attempt and the slow one. A third would come from the extra tap.
  expect(servers.receivedAt('POST', addresses)).toHaveLength(2);
  await expect(page.locator('app-address-card')).toHaveCount(4);

  // A failed reading must offer a retry. Shown as an empty list, it would invite the customer to
  // add an address he already has.
  servers.answerNext({ path: addresses, method: 'GET', status: 500 });
  await page.reload();
  await expect(button(page, 'Tentar novamente')).toBeVisible();
  await expect(page.getByText('Cadastre seu endereço para receber')).toBeHidden();
  await button(page, 'Tentar novamente').click();
  await expect(page.locator('app-address-card')).toHaveCount(4);

  servers.answerNext({ path: addresses, method: 'GET', status: 500 });
  // Opens the editing of an address that couldn't be read. Even with a name chosen, saving stays
  // blocked, because the form would send fields it never got.
  await page.goto('/tabs/profile/confirm-address?addressId=11&lat=-2.5&lng=-44.2&telaAtual=endereco');
  await expect(page.getByText('Houve problemas com sua conexão')).toBeVisible();
  await button(page, 'Casa').click();
  await expect(button(page, 'Confirmar Endereço')).toBeDisabled();
});

// In the first two cases the server has saved the address but the app gets no usable answer, and
// it must find that out without sending it again. In the third nothing arrived, so a second
// request is right.
for (const { answer, arrives, sent } of [
  { answer: 'null', arrives: true, sent: 1 },
  { answer: 'none', arrives: true, sent: 1 },
  { answer: 'none', arrives: false, sent: 2 },
]) {
  test(`a save that ${arrives ? 'arrives' : 'is lost'} with the answer ${answer} is held once`, async ({
    page,
    servers,
  }) => {
    let posts = 0;
    await page.clock.install();
    await page.route(`**${addresses}`, async (route) => {
      // The count goes up just for POST, as the first condition ends the check for other methods.
      // The first POST makes it 1 and is handled here; a second makes it 2 and goes to the server
      // normally.
      if (route.request().method() !== 'POST' || ++posts > 1) return route.fallback();
      // Delivers the request to the server, whose real answer is then withheld from the page.
      if (arrives) await route.fetch();
      await (answer === 'null' ? route.fulfill({ status: 201, body: 'null' }) : route.abort());
    });
    // A list with an empty entry, which the app must pass over when it looks for a discount.
    servers.answerNext({ path: '/commerce/v2/campaigns/check-location-discount', status: 200, body: [null] });
    await page.goto(`${lastPage}&telaAtual=endereco`);
    await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
    await confirm(page, 'confirm-address');
    if (!arrives) {
      // The app reports a failure only once the address can no longer arrive.
      await expect(async () => {
        // Each round moves the page's clock on by four seconds, until the app has given up its own
        // attempts to find the address.
        await page.clock.fastForward(4000);
        await expect(page.getByText('Não foi possível adicionar novo endereço')).toBeVisible({
          timeout: 500,
        });
      }).toPass();
      await confirm(page, 'confirm-address');
    }
    await expect(page.getByText('Endereço cadastrado com sucesso!')).toBeVisible();
    // Three addresses from the start and one new: also after a lost answer there must be no
    // duplicate.
    await expect(page.locator('app-address-card')).toHaveCount(4);
    expect(posts).toBe(sent);
  });
}

test('a refused address points at the field that is missing', async ({ page, servers }) => {
  await page.goto(lastPage);
  await expect(field(page, 'Rua')).toHaveValue('Rua das Mangueiras');
  await field(page, 'Rua').fill('');
  // The refusal is keyed by the name of the field. From `street` the app has to find its own
  // input, tell what is missing and put the focus there.
  servers.answerNext({ path: addresses, method: 'POST', status: 400, body: { street: ['Obrigatório.'] } });
  await confirm(page, 'confirm-address');
  await expect(page.getByText('uma rua especificada')).toBeVisible();
  await expect(field(page, 'Rua')).toBeFocused();
});

test('a visit shows no address of an earlier one, and a hanging read ends in a retry', async ({ page }) => {
  await page.clock.install();
  await page.goto('/tabs/profile/my-addresses');
  await expect(page.locator('app-address-card')).toHaveCount(3);
  await button(page, 'Adicionar novo endereço').click();
  // A handler that does nothing leaves the request without an answer. It serves one request, so
  // the retry below reaches the server.
  await page.route(`**${addresses}`, () => undefined, { times: 1 });
  await page.locator('vendaro-add-address-maps').getByText('Voltar', { exact: true }).click();
  await expect(page.getByText('Carregando Endereços...')).toBeVisible();
  // The page has shown three cards before, and they must not stand in while the new reading hangs.
  await expect(page.locator('app-address-card')).toHaveCount(0);

  // Jumps past the app's time limit for a reading, which turns the endless loading into a retry.
  await page.clock.fastForward(31_000);
  await button(page, 'Tentar novamente').click();
  await expect(page.locator('app-address-card')).toHaveCount(3);
});

test('a silent maps service ends the search for the place of the phone with a word', async ({ page }) => {
  await page.clock.install();
  // The script of the maps service is asked for but doesn't arrive, and doesn't fail either, so
  // only a time limit of the app can end the search.
  await page.route('**/maps/library.js*', () => undefined);
  await page.goto('/tabs/market');
  await buttonWith(page, 'Avenida dos Guarás, Jardim Guará').click();
  const here = buttonWith(page, 'Localização atual');
  await here.click();
  await expect(here).toBeHidden();

  await page.clock.runFor(21_000);
  await expect(page.getByText('Erro ao buscar endereço').first()).toBeVisible();
  // The button has to come back after the failure, or the customer couldn't try again.
  await expect(here).toBeVisible();
});

test('the house number can be confirmed over an open keyboard', async ({ page }) => {
  await page.goto('/tabs/profile/my-addresses');
  await button(page, 'Opções de Rua do Farol Velho').click();
  await button(page, 'Editar').click();
  // Leaves the height that remains above a keyboard. Both the field and the button must fit into
  // it without scrolling.
  await page.setViewportSize({ width: 360, height: 340 });
  for (const shown of [field(page, 'Número'), button(page, 'Continuar sem Número')]) {
    // Not quite the whole element is demanded, since positions in fractions of a pixel can cut off
    // a sliver.
    await expect(shown).toBeInViewport({ ratio: 0.99 });
  }
});

test.describe('without a position', () => {
  const card = 'Usar minha localização atual';

  test('never asked', async ({ page }) => {
    await page.addInitScript(() => {
      // The permission is granted for this file, so the browser would say so. The app is told
      // instead that the question is still open.
      navigator.permissions.query = () => Promise.resolve({ state: 'prompt' } as PermissionStatus);
      // The first question is put away without an answer.
      const { geolocation } = navigator;
      // Bound to its object, because the browser's method refuses to run when called without it.
      const read = geolocation.getCurrentPosition.bind(geolocation);
      geolocation.getCurrentPosition = (_, fail) => {
        // Puts the real method back on the first call. That call is refused with code 1,
        // permission denied; the tap on the card then gets the true position.
        geolocation.getCurrentPosition = read;
        fail?.({ code: 1 } as GeolocationPositionError);
      };
    });
    await page.goto('/tabs/profile/add-address-maps');
    await expect(page.getByText('Localização não autorizada')).toBeVisible();
    await button(page, card).click();
    await expect(buttonWith(page, 'Rua das Mangueiras, 100')).toBeVisible();
  });

  test('refused', async ({ page, context }) => {
    await context.clearPermissions();
    // Granting an empty list refuses whatever isn't in it, so the position is denied. Clearing
    // alone would only take back the earlier grant.
    await context.grantPermissions([]);
    await page.goto('/tabs/profile/add-address-maps');
    await expect(page.getByText('Localização não autorizada')).toBeVisible();

    await button(page, card).click();
    await expect(page.getByText('Ops, você não habilitou sua localização!')).toBeVisible();
    await button(page, 'Voltar').click();
    await expect(page.getByRole('searchbox')).toBeVisible();
  });

  test('switched off', async ({ page, context }) => {
    // Without a position the browser reports it as unavailable although it is allowed, which must
    // be told differently from a refusal.
    await context.setGeolocation(null);
    await page.goto('/tabs/profile/add-address-maps');
    await expect(page.getByText('Localização indisponível no dispositivo')).toBeVisible();

    // Another point than that of the file, so the street found proves that the tap read the
    // position afresh.
    await context.setGeolocation({ latitude: -2.512, longitude: -44.283 });
    await button(page, card).click();
    await expect(buttonWith(page, 'Avenida dos Guarás, 100')).toBeVisible();
  });

  test('timed out', async ({ page }) => {
    await page.addInitScript(() => {
      // Code 3 means that the time ran out. Unlike in the first of these tests the method isn't
      // restored, so searching by text must work without a position.
      navigator.geolocation.getCurrentPosition = (_, fail) => fail?.({ code: 3 } as GeolocationPositionError);
    });
    await page.goto('/tabs/profile/add-address-maps');
    await search(page, 'Digite seu endereço').fill('estrada');
    await expect(buttonWith(page, 'Estrada do Igarapé')).toBeVisible();
    await expect(button(page, card)).toBeVisible();
  });
});
