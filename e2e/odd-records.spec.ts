/*
 * Serves the app answers whose values are of an unexpected kind, and checks that its screens hold.
 * answerOddly goes into the page as an init script, so it wraps window.fetch before the app's own
 * scripts run, from the first navigation after it was added. Signing in comes earlier in each test
 * and still meets plain answers. After that a test looks for traces of broken values, for lines
 * that should be missing, or for the same text that the screen gave before the change.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { noBank } from '../servers/world/partner.ts';
import { expect, test } from './fixture.ts';
import { button } from './screen.ts';
import { signIn } from './sign-in.ts';

type Fault = 'odd values' | 'missing fields' | 'other kinds';

/**
 * Runs in the page. Turns the optional texts of each answer into records, and its numbers into texts. Or leaves out what
 * is null, as search indexes do. Or says the same in other kinds: numbers as texts and the reverse, yes and no as "1" and
 * "0", and nothing as an empty text.
 */
function answerOddly(fault: Fault): void {
  /** These stay as they are: without them the app rightly leaves a record out. */
  const needed =
    /(^|_)id$|^objectID$|name$|^(slug|sku|code|city|state|token|provider|description|delivery_type|\d*)$/;
  // Objects and arrays pass through unchanged, as their members have been turned already by the
  // time the parser hands them over.
  const inOtherKind = (value: unknown) => {
    // "101" becomes 101, while "0", "007" and "1.5" stay texts, because a number would drop the
    // leading zero or isn't matched.
    if (typeof value === 'string') return /^[1-9]\d*$/.test(value) ? Number(value) : value;
    // Null is of type 'object' too and ends as ''. What is left are numbers and booleans: 2.5
    // gives "2.5", true gives "1".
    return typeof value === 'object' ? (value ?? '') : String(Number(value));
  };
  // Taken before the replacement, or the wrapper below would call itself without end.
  const { fetch } = window;
  window.fetch = async (...request) => {
    const answer = await fetch(...request);
    // Scripts, pictures and answers without a content type go on with their body unread.
    if (!answer.headers.get('content-type')?.includes('json')) return answer;
    // The phone knows him by his id already, in the kind in which it came.
    const isOfUser = answer.url.endsWith('/auth/me');
    // The parser calls this for the innermost values first and for the whole body last, under an
    // empty name.
    const body = JSON.parse(await answer.text(), (name: string, value: unknown) => {
      // A property for which undefined comes back is deleted, so { a: null } turns into {}.
      if (fault === 'missing fields') return value ?? undefined;
      if (fault === 'other kinds') return isOfUser && name === 'id' ? value : inOtherKind(value);
      // The `\d*` in the pattern also matches list indexes and the empty name of the whole body,
      // so texts directly in a list stay texts.
      if (needed.test(name)) return value;
      // Put straight into a template, such a record reads "[object Object]", which is what
      // `leftovers` looks for.
      if (typeof value === 'string') return { odd: value };
      return typeof value === 'number' ? String(value) : value;
    }) as unknown;
    // Status and headers are taken over from the answer, so a failure still counts as one.
    return new Response(JSON.stringify(body), answer);
  };
}

/** What no customer may read, nor hear from a screen reader. */
function leftovers(page: Page): Promise<string[]> {
  return page.evaluate(() => {
    // An attribute that an element lacks becomes an empty text, which the pattern below can't
    // match.
    const spoken = [...document.querySelectorAll('[aria-label], [alt], [src]')].flatMap((element) =>
      ['aria-label', 'alt', 'src'].map((name) => element.getAttribute(name) ?? ''),
    );
    // The word boundaries let "nullable" pass but catch "/undefined.png".
    const odd = /\[object|\b(null|undefined|NaN)\b/;
    return [...document.body.innerText.split('\n'), ...spoken].filter((text) => odd.test(text));
  });
}

/**
 * `address` is a function because some ids are known only once the test's own servers run.
 */
const pages: { name: string; who: string; shown: string; address: (servers: Servers) => string }[] = [
  { name: 'the stores', who: 'marina', shown: 'Borcelo Centro', address: () => '/tabs/market' },
  {
    name: 'a store',
    who: 'marina',
    shown: 'Arroz branco tipo 1',
    address: () => '/tabs/market/market-detail/101',
  },
  {
    name: 'a cart',
    who: 'marina',
    shown: 'Ir para pagamento',
    address: () => '/tabs/market/cart-detail/101',
  },
  {
    name: 'a checkout',
    who: 'marina',
    shown: 'Valor total + taxas',
    // Asked for after the test has filled this cart, so that the checkout has something to show.
    address: ({ world }) => `/tabs/market/checkout/101/cart/${world.cart('marina', 101).id}/CALL_ME`,
  },
  {
    name: 'an order',
    who: 'bruno',
    shown: 'Produtos',
    address: ({ world }) => `/tabs/orders/${world.ordersOf('bruno')[0].id}`,
  },
  { name: 'the addresses', who: 'marina', shown: 'São Luís', address: () => '/tabs/profile/my-addresses' },
  {
    name: 'the terms of use',
    who: 'marina',
    shown: 'Tentar novamente',
    // Here the expected end is the offer to try again, not the terms themselves.
    address: () => '/tabs/profile/termos-conditions?id=termos-de-uso',
  },
];

for (const { name, who, shown, address } of pages) {
  test(`odd records cost lines, and never the screen: ${name}`, async ({ page, servers }) => {
    // The cart and checkout screens need this. It is done for the other screens too, whoever signs
    // in.
    servers.world.putInCart('marina', { market: 101, item: 20, quantity: 2 });
    await signIn(page, servers, who);
    // The function travels as source text, so it can use nothing from this module but its
    // argument.
    await page.addInitScript<Fault>(answerOddly, 'odd values');
    await page.goto(address(servers));
    await expect(page.getByText(shown).filter({ visible: true }).first()).toBeVisible();
    // `leftovers` reads the page only once, so loading has to be over by then.
    await expect(page.locator('ion-loading, ion-skeleton-text:visible')).toHaveCount(0);
    expect(await leftovers(page)).toEqual([]);
  });
}

test('a field that the servers leave out says no more than null', async ({ page, servers }) => {
  servers.world.person('julia').bank = noBank;
  await signIn(page, servers, 'julia');
  await page.addInitScript<Fault>(answerOddly, 'missing fields');
  await page.goto('/tabs/market/market-detail/101');
  // The product has to show first: a count of zero would also hold on a page that is still blank.
  await expect(page.locator('product-list-item', { hasText: 'Arroz branco tipo 1' })).toBeVisible();
  await expect(page.getByText('Preço contribuinte')).toHaveCount(0);
  await page.goto('/tabs/profile/page-seller');
  await button(page, 'Meus dados bancários').click();
  await expect(page.getByText('Adicione uma conta bancária')).toBeVisible();
});

const alike = [
  { name: 'a store', address: '/tabs/market/market-detail/101', shown: 'Só para você' },
  {
    name: 'the prices of a CPF',
    address: '/tabs/profile/campaign-detail?marketId=101&client=10020030169',
    shown: 'unidade',
  },
  {
    name: "a till's offers",
    address:
      '/cliente-vendaro/productlist-crm?external_code=102&document=10020030169&typeUser=CPF&market=102',
    shown: 'Dirija-se até ao Borcelo Jardim Guará.',
  },
  { name: 'the saved cards', address: '/tabs/profile/my-payment', shown: 'Restaurante' },
];

for (const { name, address, shown } of alike) {
  test(`what a server says in other kinds of values reads the same: ${name}`, async ({ page, servers }) => {
    // A function, since the poll at the end has to read the screen anew each time.
    const text = () => page.locator('ion-app').innerText();
    // Some offers count down.
    await page.clock.setFixedTime(Date.now());
    await signIn(page, servers, 'marina');
    // Waits for the network to fall quiet, or `said` might hold a half-loaded screen.
    await page.goto(address, { waitUntil: 'networkidle' });
    await expect(page.getByText(shown).first()).toBeVisible();
    const said = await text();
    // Added only after `said` was taken. It takes hold with the reload.
    await page.addInitScript<Fault>(answerOddly, 'other kinds');
    await page.reload();
    await expect.poll(text).toBe(said);
  });
}
