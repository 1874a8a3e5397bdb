/*
 * Checks how the app looks and behaves as a frame: sheets and their closing, the bars, toasts,
 * large letters, reduced motion, masked texts and the wide screen. The helpers at the top measure
 * boxes, hold up answers and add up layout shifts. `answerLate` and `watchShifts` start at the
 * call and return a function to be asked later, so they have to be called before the page under
 * test is opened. The last group replaces the usual device by a laptop with a mouse.
 */
import type { Locator, Page } from '@playwright/test';
import { setTimeout } from 'node:timers/promises';
import { prefixes } from '../servers/prefixes.ts';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { button, buttonWith, closeSheetBy, field, sheetsGone } from './screen.ts';
import { signIn } from './sign-in.ts';

/** Asks again where the element is just being drawn anew, as a toast's text is once it has risen. */
async function boxOf(element: Locator) {
  // Kept outside the retried function, since `toPass` hands back no value. Playwright gives null
  // for an element that is not visible; the loop ends only with a real box, which makes the `!`
  // below hold.
  let box: Awaited<ReturnType<Locator['boundingBox']>> = null;
  await expect(async () => expect((box = await element.boundingBox())).not.toBeNull()).toPass();
  return box!;
}

async function doubleTextSize(page: Page): Promise<void> {
  // The style belongs to the loaded document and is lost with the next page load, so this is
  // called after `goto`. `!important` lets it win over the app's own size.
  await page.addStyleTag({ content: 'html { font-size: 200% !important }' });
}

/** Between 250 and 750 ms, and always the same for one address. */
function delayOf(pathname: string): number {
  // For "/a" the sum is 47 * 31 + 97 = 1554, the remainder by 501 is 51, and the delay 301 ms.
  // Very long addresses exceed exact integers, but round the same way each time. The query is no
  // part of it.
  let sum = 0;
  for (const letter of pathname) sum = sum * 31 + letter.charCodeAt(0);
  return 250 + (sum % 501);
}

/** Delays each answer of the servers. The returned function waits until all have come. */
async function answerLate(page: Page): Promise<() => Promise<void>> {
  let awaited = 0;
  // Only addresses under one of `prefixes` are held up; other requests go out at once.
  const isServers = ({ pathname }: URL) => prefixes.some((prefix) => pathname.startsWith(prefix));
  await page.route(isServers, async (route) => {
    awaited++;
    // The promise version from Node, imported under the name of the global function, so it can be
    // awaited.
    await setTimeout(delayOf(new URL(route.request().url()).pathname));
    await route.continue();
    awaited--;
  });
  return () => expect.poll(() => awaited).toBe(0);
}

/** The returned function tells how much has moved by itself so far: 1 is the whole screen by its own height. */
async function watchShifts(page: Page): Promise<() => Promise<number>> {
  // Adds the two fields of a layout shift that the plain `PerformanceEntry` type lacks.
  type Shift = PerformanceEntry & { value: number; hadRecentInput: boolean };
  // Runs in every new document before the page's own scripts, so even the first shifts count. Each
  // page load starts again from 0.
  await page.addInitScript(() => {
    // Kept on `window` because the later `evaluate` runs in the page but cannot see this script's
    // variables.
    const seen = Object.assign(window, { shifted: 0 });
    new PerformanceObserver((list) => {
      // The browser marks shifts that closely follow a tap or a key as expected, and those are
      // left out of the sum.
      for (const shift of list.getEntries() as Shift[])
        if (!shift.hadRecentInput) seen.shifted += shift.value;
    }).observe({ type: 'layout-shift' });
  });
  return () => page.evaluate(() => (window as unknown as { shifted: number }).shifted);
}

/** Opens the sheet that offers an SMS code. Answers its button, which opens a second sheet. */
async function openPhoneSheet(page: Page, servers: Servers): Promise<Locator> {
  await signIn(page, servers, 'caio');
  // The query alone opens the sheet, without a tap.
  await page.goto('/tabs/profile/detail?phoneNotVerified=true');
  const send = buttonWith(page.locator('ion-modal'), 'Solicitar código');
  await expect(send).toBeVisible();
  return send;
}

async function openFilterSheet(page: Page): Promise<Locator> {
  await button(page, 'Filtrar').click();
  // Looked up by its role and name, so the sheet must also announce itself properly.
  const sheet = page.getByRole('dialog', { name: 'Filtrar por industria' });
  await expect(sheet).toBeVisible();
  return sheet;
}

test('a sheet is as high as its content, scrolls when room is short and goes with its page', async ({
  page,
}) => {
  await page.goto('/ixi');
  await page.goto('/opa');
  const sheet = await openFilterSheet(page);
  const apply = button(page, 'Aplicar');
  const { y, height } = await boxOf(sheet);
  // With 0 digits the comparison allows less than half a pixel of difference, enough for
  // fractional layout sizes.
  expect(y + height).toBeCloseTo(839, 0);
  expect(height).toBeLessThan(600);
  await expect(apply).toBeInViewport({ ratio: 1 });

  // The height that an open keyboard leaves.
  await page.setViewportSize({ width: 360, height: 340 });
  // Twice the letters in 340 pixels of height make the content too long for the sheet, so the
  // button can be reached only by scrolling.
  await doubleTextSize(page);
  // The wheel scrolls what lies under the pointer, so the pointer has to be over the sheet first.
  await page.mouse.move(180, 200);
  await page.mouse.wheel(0, 2000);
  await expect(apply).toBeInViewport({ ratio: 0.99 });

  // `pushState` tells nobody, so the event is sent by hand for the router to follow. A real page
  // load would remove the sheet by itself and prove nothing.
  await page.evaluate(() => {
    history.pushState(null, '', '/ixi');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page.getByRole('link', { name: 'Nome' })).toBeVisible();
  await sheetsGone(page);
});

test('only the yes of a question is a yes', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/profile/my-addresses');
  const question = page.locator('app-confirm-modal');
  // Two ways to leave the question and then the yes. The yes has to be last, as each round opens
  // the options of the same address.
  const ways = [
    () => button(question, 'Fechar').click(),
    () => page.mouse.click(200, 100),
    () => button(question, 'EXCLUIR').click(),
  ];
  for (const answer of ways) {
    await buttonWith(page, 'Opções de Avenida dos Guarás').click();
    await button(page, 'Excluir').click();
    // The dialog's name has to be the very heading that the question shows.
    await expect(page.getByRole('dialog', { name: await question.locator('h2').innerText() })).toBeVisible();
    await answer();
    // The next round taps the page beneath, which a sheet still closing would cover.
    await sheetsGone(page);
  }
  await expect(page.getByText('Endereço excluído com sucesso!')).toBeVisible();
  // Three rounds and one request: the first two answers have deleted nothing.
  expect(servers.receivedAt('DELETE', '*/shipping-address/*')).toHaveLength(1);
});

test('a sign-in that ends under two sheets leaves the app open to screen readers', async ({
  page,
  servers,
}) => {
  await (await openPhoneSheet(page, servers)).click();
  await field(page, 'Dígito 1').click();
  // Both sheets must be open before the code is sent, or the refusal would not end the sign-in
  // under two of them.
  await expect(page.locator('ion-modal')).toHaveCount(2);
  await page.keyboard.type('123456');
  servers.answerNext({ path: '/commerce/auth/phone/verify', status: 401 });
  await button(page, 'Validar Código').click();

  await expect(page).toHaveURL('/auth');
  // The refusal leads to another page, and neither sheet may stay behind on it.
  await sheetsGone(page);
  await expect(button(page, 'Já tenho uma conta')).toBeVisible();
});

// `reads` matches the request that the page depends on, and that is the one left hanging.
for (const { who, path, reads } of [
  { who: 'marina', path: 'profile/my-addresses', reads: /shipping-address/ },
  { who: 'marina', path: 'profile/my-business', reads: /b2b/ },
  { who: 'renata', path: 'profile/history-payment', reads: /accounts\/customers/ },
  { who: 'julia', path: 'profile/page-seller', reads: /c2c\/extract/ },
  { who: 'marina', path: 'market?searchType=menuSearch&searchString=arroz', reads: /products\/products/ },
]) {
  test(`what ${path} reads keeps nobody there`, async ({ page, servers }) => {
    await signIn(page, servers, who);
    const asked = page.waitForRequest(reads);
    // A handler that neither continues, answers nor aborts leaves the request open for good.
    await page.route(reads, () => undefined);
    await page.goto(`/tabs/${path}`);
    // Only now is the page surely waiting, so the way back is tried in that state.
    await asked;
    await button(page, 'Voltar').click();
    await expect(page).not.toHaveURL(`/tabs/${path}`);
  });
}

test('tab bar and status bar follow the page, also under a sheet, after a reload and on the way back', async ({
  page,
  servers,
}) => {
  // The awaited element comes first, so that the bars are not judged while the former page is
  // still there. `tabBar` false demands that the tab bar is hidden.
  const expectFrame = async (shown: string, tabBar: boolean, statusBar: string) => {
    await expect(page.locator(shown)).toBeVisible();
    await expect(page.locator('ion-tab-bar')).toBeVisible({ visible: tabBar });
    await expect(page.locator('html')).toHaveCSS('--v-status-bar', statusBar);
  };
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market');
  await expectFrame('vendaro-header vendaro-search-bar', true, '#000000');
  await button(page, 'Informações da loja Borcelo Centro').click();
  // The tab bar stays under the sheet, but the status bar takes a darker colour, which has to be
  // given back when the sheet closes.
  await expectFrame('app-sheet', true, '#0a0c0f');
  await button(page, 'Fechar').click();
  await expectFrame('vendaro-header vendaro-search-bar', true, '#000000');
  await button(page, 'Borcelo Centro').click();
  await expectFrame('orvo-market-detail', false, '#ffffff');
  // A reload drops all that the app remembered, so the frame must follow from the address alone,
  // and the list has to be built anew on the way back.
  await page.reload();
  await expectFrame('orvo-market-detail', false, '#ffffff');
  await page.goBack();
  await expectFrame('vendaro-header vendaro-search-bar', true, '#000000');
});

test('with large letters the tabs keep their whole names', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await page.goto('/');
  await doubleTextSize(page);
  const labels = page.locator('ion-tab-button ion-label');
  // `all` does not wait: without this count it could return an empty list, and the loop would
  // check nothing.
  await expect(labels).toHaveCount(5);
  for (const label of await labels.all()) {
    await expect(label).toBeInViewport({ ratio: 0.99 });
    // The pixels by which the text exceeds its box, across and down. A name 70 wide in a box of 60
    // would give 10; both have to be 0.
    const hidden = await label.evaluate((it) => [
      it.scrollWidth - it.clientWidth,
      it.scrollHeight - it.clientHeight,
    ]);
    expect(hidden).toEqual([0, 0]);
  }
});

test('names, streets and orders are kept from the recording service', async ({ page, servers }) => {
  // The attribute marks what the recording must not show. Searching inside it means that a text
  // found only elsewhere on the page does not pass.
  const masked = page.locator('[data-clarity-mask]');
  for (const [person, address, text] of [
    ['marina', '/tabs/market', 'Avenida dos Guarás'],
    ['bruno', '/tabs/orders', '805036'],
    ['renata', '/', 'Renata'],
  ]) {
    await signIn(page, servers, person);
    await page.goto(address);
    await expect(masked.getByText(text).first()).toBeVisible();
  }
  // Relies on the loop ending with `renata`, who is still signed in and on the home page.
  await button(page, 'Olá, Renata. Utilize o Vendaro nas vendas.').click();
  await expect(masked.getByText('Mercadinho Boa Vista').first()).toBeVisible();
});

test('for who asks for less motion, placeholders, sheets and pictures keep still', async ({
  page,
  servers,
}) => {
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // Holds the banner back for five seconds, so that its placeholder stays long enough to be looked
  // at.
  servers.answerNext({ path: '*/home-banner/', delay: 5000 });
  await page.goto('/');
  await expect(page.locator('ion-skeleton-text').first()).toHaveCSS('animation-name', 'none');

  await page.goto('/opa');
  // Replaced after the page has loaded, since a load would restore the browser's own method, and
  // before the first sheet opens.
  await page.evaluate(() => {
    const { animate } = Element.prototype;
    Element.prototype.animate = function (frames, timing) {
      // Anything that lasts longer than a millisecond counts as movement and leaves a mark on the
      // body, which is read after the sheet has opened and closed.
      if (typeof timing === 'object' && Number(timing.duration) > 1) document.body.dataset['moved'] = '';
      // The animation still runs, so code that waits for its end goes on as usual.
      return animate.call(this, frames, timing);
    };
  });
  await openFilterSheet(page);
  await closeSheetBy(button(page, 'Fechar'));
  await expect(page.locator('body')).not.toHaveAttribute('data-moved');

  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/checkout/checkout-success/101/1/Ana/false');
  const tick = page.locator('app-success-page img').first();
  // `currentSrc` is the address the browser has settled on among the sources offered; here it has
  // to be the still picture.
  await expect(tick).toHaveJSProperty('currentSrc', `${servers.origin}/assets/imgs/animations/check.svg`);
});

test.describe('what is on the screen stays where it is while answers come late', () => {
  const front = '/tabs/market/market-detail/101';
  // Without `who` nobody signs in. `tap` is for a page that is reached from `address`, and its
  // shifts count together with those of the first page.
  for (const { who, what, address, tap, shows } of [
    { what: 'the home tab', address: '/', shows: 'Faça seu cadastro' },
    { who: 'marina', what: 'the home tab', address: '/', shows: 'Compre online' },
    { who: 'marina', what: 'the list of stores', address: '/tabs/market', shows: 'Borcelo Praia' },
    { who: 'marina', what: 'a front', address: front, shows: 'Termina em:' },
    {
      who: 'otavio',
      what: 'one without a banner',
      address: '/tabs/market/market-detail/106',
      shows: '27,90',
    },
    { who: 'marina', what: 'a product', address: front, tap: '.about', shows: 'Informações adicionais' },
    { who: 'marina', what: 'the cart', address: '/tabs/market/cart-detail/101', shows: 'Ir para pagamento' },
    {
      who: 'marina',
      what: 'the checkout',
      address: '/tabs/market/checkout/101/cart/700/CALL_ME',
      shows: 'Entregar em:',
    },
  ]) {
    test(`${what} of ${who ?? 'a visitor'}`, async ({ page, servers }) => {
      servers.world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
      // Signing in comes before the delays are set, so it is not slowed down by them.
      if (who) await signIn(page, servers, who);
      const settled = await answerLate(page);
      const shift = await watchShifts(page);
      await page.goto(address);
      // Not with a finger: the browser excuses what moves after a touch.
      if (tap) await page.locator(tap).first().dispatchEvent('click');
      await expect(page.getByText(shows).first()).toBeVisible();
      // Answers may come after the expected text has shown and still move things, so the sum is
      // read only after this wait.
      await settled();
      // A shift weighs the part of the screen touched by the way moved. A block of half the screen
      // that slips down by a tenth touches 0.6 of it and gives 0.06, which is already too much.
      expect(await shift()).toBeLessThan(0.05);
    });
  }
});

test('a toast covers the header and no field, and a tap reaches what lies under it', async ({ page }) => {
  await page.goto('/auth/login');
  await button(page, 'Esqueceu sua senha?').click();
  await field(page, 'CPF/CNPJ/E-mail').fill('ninguem@vendaro.test');
  await button(page, 'Continuar').click();
  const toast = page.getByText('E-mail não encontrado.');
  await expect(toast).toBeInViewport({ ratio: 1 });
  // Measured while the toast is fully on the screen; the point tested below is the middle of this
  // box.
  const { x, y, width, height } = await boxOf(toast);
  expect(y + height).toBeLessThan(56);
  // `elementFromPoint` passes over elements that let taps through, and for one inside a shadow
  // root it names the host. A toast that caught the tap would thus answer as `ion-toast`.
  const hit = await page.evaluate(
    ([x, y]) => document.elementFromPoint(x, y)?.localName,
    [x + width / 2, y + height / 2],
  );
  expect(hit).not.toBe('ion-toast');
});

test.describe('on a laptop', () => {
  // Holds for this group alone. Touch is switched off along with the size, so that the tests work
  // with a plain mouse.
  test.use({
    viewport: { width: 1280, height: 800 },
    isMobile: false,
    hasTouch: false,
    deviceScaleFactor: 1,
  });

  test('the app is one centred column, with its sheets and modals inside', async ({ page, servers }) => {
    // 1280 less 480 leaves 800, half of it on either side: the column starts at 400.
    const column = { x: 400, width: 480 };
    await openPhoneSheet(page, servers);
    expect(await boxOf(page.locator('ion-app'))).toMatchObject(column);
    expect(await boxOf(page.getByRole('dialog'))).toMatchObject(column);

    await page.goto('/auth/register?cpfOrCnpj=100.200.310-50');
    await field(page, 'Cidade').click();
    // Polled because the modal may still be moving when first measured. Unlike the sheet above, it
    // has to fill the whole height as well.
    await expect.poll(() => boxOf(page.getByRole('dialog'))).toEqual({ ...column, y: 0, height: 800 });
  });

  test('a mouse pulls a strip along, and only a click chooses from it', async ({ page }) => {
    await page.goto('/tabs/market');
    const strip = page.locator('.v-strip.kinds');
    const kind = strip.locator('button').nth(3);
    // Brings the button into view and the pointer onto it, so the box measured next is where the
    // pull starts.
    await kind.hover();
    const { x, y } = await boxOf(kind);
    const chosen = await strip.locator('.is-on').allTextContents();
    await page.mouse.down();
    // Five steps give the strip a series of moves to follow, as a hand would, instead of one jump.
    // The pull goes 60 to the left and also 30 down, as it need not be straight.
    await page.mouse.move(x - 60, y + 30, { steps: 5 });
    await page.mouse.up();
    await expect.poll(() => strip.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(0);
    // The button was released after a pull, so the choice must be the same as before it.
    expect(await strip.locator('.is-on').allTextContents()).toEqual(chosen);

    // A plain click right after the pull has to choose again, so the pull may not go on swallowing
    // clicks.
    await kind.click();
    await expect(kind).toHaveClass(/is-on/);
  });
});
