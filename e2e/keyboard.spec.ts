/*
 * Uses the app with the keyboard, taps and plain clicks, and checks where the focus goes and what
 * a screen reader would say there. `focused` turns the focused element into a text, `tabTo`
 * presses Tab until that text begins as wanted, and `arriveAt` waits until it is exactly the given
 * one. On its way `tabTo` asks `focusShows` about each stop, so an element without a ring or under
 * a bar fails whichever test passes it. `alike` looks at a whole page instead and finds buttons
 * that sound the same. The spoken texts come from Chromium's debugging protocol, so these tests
 * need that browser.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { amountIn, button } from './screen.ts';
import { openSale } from './sell.ts';
import { signIn } from './sign-in.ts';

// On a screen this low, fixed bars take up much of the height, and a focused element easily ends
// up beneath one.
test.use({ viewport: { width: 360, height: 640 } });

/** What a screen reader says of the focused element: "button Avançar". */
async function focused(page: Page): Promise<string> {
  const session = await page.context().newCDPSession(page);
  // For a component with a shadow root, the document only names the component itself. The element
  // inside that really has the focus is found one level further down.
  const expression = 'document.activeElement.shadowRoot?.activeElement ?? document.activeElement';
  const { result } = await session.send('Runtime.evaluate', { expression });
  // Without its relatives the answer is about this one element, which is why the first node is
  // enough.
  const question = { objectId: result.objectId, fetchRelatives: false };
  const { nodes } = await session.send('Accessibility.getPartialAXTree', question);
  // This function is polled, so each call closes the session that it opened.
  await session.detach();
  const { role, name, description } = nodes[0];
  // Empty parts are left out. The description comes last, so a field's error is heard after its
  // name, as in "button Ramo … Campo obrigatório."
  return [role?.value, name?.value, description?.value].filter(Boolean).join(' ');
}

/** Whether the focused element has a ring and lies under nothing. */
function focusShows(page: Page): Promise<{ ring: boolean; covered: boolean }> {
  return page.evaluate(() => {
    const host = document.activeElement!;
    const element = host.shadowRoot?.activeElement ?? host;
    const { left, width, top, height } = element.getBoundingClientRect();
    // The middle of the element stands for all of it. Outside the visible area nothing is found
    // there, which counts as covered. For an element in a shadow root the document answers with
    // its component, so the comparison below uses `host`.
    const seen = document.elementFromPoint(left + width / 2, top + height / 2);
    // A text shows where it is typed.
    const hasCaret = host.matches('input, textarea');
    // The ring may be drawn by the element itself, by its component or by the search bar around
    // it. Outside a search bar the last one is null.
    const ringed = [element, host, host.closest('vendaro-search-bar')];
    return {
      ring: hasCaret || ringed.some((one) => one && getComputedStyle(one).outlineStyle === 'solid'),
      covered: !seen || !(host.contains(seen) || seen.contains(host)),
    };
  });
}

/** Goes on with the Tab key until a screen reader says what begins so, and looks at each element on the way. */
async function tabTo(page: Page, wanted: string): Promise<void> {
  // "button Compre online" is split into the role `button` and the name `Compre online`.
  const [, role, name] = /(\w+) (.*)/.exec(wanted)!;
  // Waits until the target exists. Otherwise the loop below could go round the page again and
  // again without meeting it.
  await expect(page.getByRole(role as 'button', { name }).filter({ visible: true })).not.toHaveCount(0);
  // Tab is pressed at least once, even if the wanted element already has the focus. The beginning
  // is enough, so "button Total" also finds a button whose name goes on with an amount.
  for (let said = ''; !said.startsWith(wanted);) {
    await page.keyboard.press('Tab');
    // The message is put together before the poll changes `said`, so it names the stop before this
    // one.
    const next = expect.poll(async () => (said = await focused(page)), `no "${wanted}" after "${said}"`);
    await next.not.toMatch(/^(RootWebArea|none|generic)/);
    // Polled because scrolling may still be bringing the element into view.
    await expect.poll(() => focusShows(page), said).toEqual({ ring: true, covered: false });
  }
}

/** The buttons that a screen reader can't tell apart, each with the named groups in which it stands. */
async function alike(page: Page): Promise<string[]> {
  const session = await page.context().newCDPSession(page);
  const { nodes } = await session.send('Accessibility.getFullAXTree');
  await session.detach();
  const byId = new Map(nodes.map((node) => [node.nodeId, node]));
  // Climbs to the root and joins the names on the way: a button Excluir in a group Café gives
  // "/Café/Excluir". Ignored nodes and other roles add nothing, but the climb goes on through
  // them.
  const pathOf = (id?: string): string => {
    const node = byId.get(id ?? '');
    if (!node) return '';
    const counts = /^(button|group|region)$/.test(String(node.role?.value)) && !node.ignored;
    return pathOf(node.parentId) + (counts ? `/${node.name?.value}` : '');
  };
  const buttons = nodes.filter(({ role, ignored }) => role?.value === 'button' && !ignored);
  const paths = buttons.map(({ nodeId }) => pathOf(nodeId));
  // Keeps each path that has occurred before: of /A, /B, /A the second /A remains. An empty list
  // means that all buttons can be told apart.
  return paths.filter((path, place) => paths.indexOf(path) !== place);
}

/** Runs in the page: there `focus` knows no `focusVisible`, and a tap gives no button the focus, as on older iPhones. */
function forgetFocusVisible(): void {
  // The browser's own method is fetched before it is replaced, or the new one would call itself
  // without end. Only `preventScroll` is passed on, which drops `focusVisible`.
  const focus = Reflect.get(HTMLElement.prototype, 'focus');
  HTMLElement.prototype.focus = function ({ preventScroll }: FocusOptions = {}) {
    focus.call(this, { preventScroll });
  };
  // Cancelling the mouse press that follows a tap keeps the browser from moving the focus.
  // Listening in the capture phase does this before the element's own listeners run.
  document.addEventListener('mousedown', (tap) => tap.preventDefault(), true);
}

const arriveAt = (page: Page, name: string) => expect.poll(() => focused(page)).toBe(name);

test('a customer buys with the keys alone, and always sees where he is', async ({ page, servers }) => {
  test.slow(true, 'From the home tab to the Pix code');
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/menu');
  await expect(button(page, 'Compre online')).toBeVisible();
  // Each step starts where the one before left the focus: Tab to `to`, type `text`, press `key`,
  // and the focus must land on `at`. The two answers Sim and Não are one stop for Tab, so an arrow
  // key moves between them.
  for (const { to, text = '', key = 'Enter', at } of [
    { to: 'button Compre online', at: 'heading Borcelo Centro' },
    { to: 'searchbox O que você precisa?', text: 'Café em grãos', at: 'heading Café em grãos' },
    // The button gives way to the product's quantity.
    { to: 'button Adicionar Café em grãos', at: 'button Aumentar' },
    { to: 'button Total', at: 'heading Carrinho' },
    { to: 'button Ir para pagamento', at: 'dialog Como deveremos agir caso falte algum produto:' },
    { to: 'button Avançar', at: 'heading Entrega' },
    { to: 'button Avançar', at: 'heading Pagamento' },
    { to: 'button Pagamento via Pix', at: 'button Pagamento via Pix' },
    { to: 'button Avançar', at: 'heading Revisão' },
    { to: 'radio Sim', key: 'ArrowRight', at: 'radio Não' },
    { to: 'button Confirmar compra', at: 'dialog Pague R$ 66,70 via Pix para garantir sua compra.' },
  ]) {
    await tabTo(page, to);
    await page.keyboard.type(text);
    await page.keyboard.press(key);
    await arriveAt(page, at);
  }
  await tabTo(page, 'button Copiar');
  // The order's number is the second one behind the page's name: "checkout-success/101/5036" would
  // give 5036.
  const order = servers.world.order(Number(/checkout-success[^/]*\/\d+\/(\d+)/.exec(page.url())?.[1]));
  expect(order.payed_amount).toBe(amountIn('66,70'));
});

test('the focus stays where the customer is, and shows only to whoever uses keys', async ({
  page,
  servers,
}) => {
  // With three products in the cart, a line can go and still leave others to take the focus.
  for (const item of [20, 19, 21]) servers.world.putInCart('marina', { market: 101, item, quantity: 1 });
  await signIn(page, servers, 'marina');

  await test.step('a line that goes leaves it to the next one', async () => {
    await page.goto('/tabs/market/cart-detail/101');
    await tabTo(page, 'button Excluir Café torrado');
    await page.keyboard.press('Enter');
    await arriveAt(page, 'button Excluir Café solúvel');
  });

  await test.step('a question shows it on its answers', async () => {
    await tabTo(page, 'button Quantidade: 1');
    await page.keyboard.press('Enter');
    await arriveAt(page, 'textbox Quantidade');
    await tabTo(page, 'button Confirmar');
  });

  await test.step('the way back leads to where he was', async () => {
    await page.goto('/tabs/profile');
    await tabTo(page, 'button Meus pedidos');
    await page.keyboard.press('Enter');
    await arriveAt(page, 'heading Meus pedidos');
    await page.goBack();
    await arriveAt(page, 'button Meus pedidos');
  });

  await test.step('a choice says what is wrong with it', async () => {
    await page.goto('/tabs/profile/my-business');
    await button(page, 'Cadastrar Novo').click();
    const kind = 'button Ramo da empresa?, Selecione o ramo do seu negócio';
    await arriveAt(page, 'dialog Cadastre-se e compre com condições especiais');
    // Tab only goes forward, so the second visit to the choice comes after a round through the
    // dialog. Having been left without a selection, it must now name its error too.
    for (const said of [kind, 'textbox Insira o código', kind]) await tabTo(page, said);
    await arriveAt(page, `${kind} Campo obrigatório.`);
  });

  await test.step('a tap shows no ring, on older phones either', async () => {
    // The script takes effect with the next page load, before the app's own code runs. It also
    // stays in force for the step after this one.
    await page.addInitScript(forgetFocusVisible);
    await page.goto('/tabs/profile');
    await button(page, 'Meus pedidos').tap();
    await arriveAt(page, 'heading Meus pedidos');
    expect(await focusShows(page)).toEqual({ ring: false, covered: false });
  });

  await test.step('a screen reader, which clicks without a finger, is led as well', async () => {
    await page.goto('/tabs/profile');
    // Clicks from within the page, so no touch or mouse event comes first. The app has to move the
    // focus on the click alone.
    await button(page, 'Meus pedidos').evaluate((entry: HTMLElement) => entry.click());
    await arriveAt(page, 'heading Meus pedidos');
    await page.goBack();
    await arriveAt(page, 'button Meus pedidos');
  });
});

test("the Enter of a phone's own keyboard brings no ring, and a tap no word about a choice further down", async ({
  page,
  servers,
}) => {
  // An unverified phone number makes the checkout ask for a code, which brings a field, typing and
  // Enter into the way. The focus then has to return to the button that was tapped.
  servers.world.person('marina').user.phone_verified = false;
  servers.world.putInCart('marina', { market: 101, item: 1, quantity: 2 });
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/market/cart-detail/101');
  await button(page, 'Ir para pagamento').tap();
  await page.getByLabel('Dígito 1').tap();
  await page.keyboard.type('123456');
  await page.keyboard.press('Enter');
  await arriveAt(page, 'button Ir para pagamento');
  expect(await focusShows(page)).toMatchObject({ ring: false });

  // Both readings fail once, and a single tap on the button has to repeat them so that it
  // disappears.
  for (const path of ['/commerce/receita-federal/*', '/commerce/core-business']) {
    servers.answerNext({ path, status: 500 });
  }
  await page.goto('/auth/register?cpfOrCnpj=90.100.207%2F0001-20');
  await button(page, 'Tentar novamente').tap();
  await expect(button(page, 'Tentar novamente')).toHaveCount(0);
  // What stands next gets the focus.
  await expect(page.locator(':focus').first()).toBeVisible();
  await page.getByLabel('Razão Social').tap();
  await expect(page.getByLabel('Razão Social')).toBeFocused();
  await expect(page.locator('.v-field-error')).toHaveCount(0);
});

test('what is wrong with a field pushes the next one under no bar', async ({ page }) => {
  await page.goto('/auth/register');
  // The walk is the whole test. Passing the empty fields makes their errors appear and moves what
  // stands below, while `tabTo` checks each stop for being covered.
  await tabTo(page, 'button Cadastrar');
});

test('each step of a wholesale checkout begins at its title', async ({ page, servers }) => {
  const items: [number, number][] = [[1, 4]];
  const sale = { checkout: 'checkout-sales-force', market: 301, customer: 601, items };
  await openSale(page, servers, 'renata', sale);
  await tabTo(page, 'button Avançar');
  await page.keyboard.press('Enter');
  await arriveAt(page, 'heading Pagamento');
});

for (const { who, path, shows } of [
  {
    who: 'marina',
    path: 'market?searchType=menuSearch&searchString=arroz',
    shows: 'Adicionar Arroz integral',
  },
  { who: 'marina', path: 'market/market-detail/101', shows: 'Aumentar' },
  { who: 'marina', path: 'market/cart-detail/101', shows: 'Aumentar' },
  { who: 'bruno', path: 'orders', shows: 'Carregar mais' },
  { who: 'bruno', path: 'profile/recurring-purchases', shows: 'Editar recorrência' },
  { who: 'bruno', path: 'profile/my-payment', shows: 'Adicionar novo cartão' },
]) {
  test(`each button of ${path} says what it is for`, async ({ page, servers }) => {
    // Two different products give the cart and the lists buttons of the same kind, which can only
    // be told apart by what they are for.
    for (const item of [1, 2]) servers.world.putInCart(who, { market: 101, item, quantity: 2 });
    await signIn(page, servers, who);
    await page.goto(`/tabs/${path}`);
    // Waits for a second button of the kind, so that the comparison has at least two of them to
    // tell apart.
    await expect(button(page, shows).nth(1)).toBeVisible();
    expect(await alike(page)).toEqual([]);
  });
}
