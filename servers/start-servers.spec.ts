/*
 * Exercises the demo servers from the outside, through a browser page, the request client or plain
 * fetch. Some tests first use the servers fixture to queue failures, rewrite answers or delay
 * reads, then check what a caller sees. The others check access to the controls, sign-in,
 * accounts, addresses and product search against the demo's own data. Ids and totals are written
 * out, so a change to that data can break an expectation here.
 */
import type { Address } from './world/places.ts';
import { expect, test } from '../e2e/fixture.ts';
import { password, signIn } from '../e2e/sign-in.ts';

test('a test makes the next answers of a path fail, wait or get lost', async ({ page, servers }) => {
  // A page that asks nothing by itself.
  await page.goto('/chatbot/');
  const path = '/commerce/positions';
  // A fetch that gets no answer rejects. It is turned into 'lost', so that it can stand in one
  // list with the status numbers.
  const ask = () =>
    page.evaluate(
      (path) =>
        fetch(path).then(
          (answer) => answer.status,
          () => 'lost',
        ),
      path,
    );

  // Queued answers are used up in order: the first entry serves two requests, the wildcard entry
  // the third, and the fourth reaches the real route and gets 200. Status 0 means that the
  // connection breaks without an answer.
  servers.answerNext({ path, status: 0, times: 2 });
  servers.answerNext({ method: 'GET', path: '/commerce/*', status: 503 });
  expect([await ask(), await ask(), await ask(), await ask()]).toEqual(['lost', 'lost', 503, 200]);
  // Requests that were failed or lost are recorded too, so all four count.
  expect(servers.receivedAt('GET', path)).toHaveLength(4);
});

test('a server says in other words what it knows, and its reads may be behind a change', async ({
  servers,
}) => {
  // Without a body this is a GET, and JSON.stringify(undefined) gives undefined. That matters
  // because fetch refuses a GET that has a body.
  const ask = (path: string, body?: object) =>
    fetch(`${servers.origin}/commerce/api/cart/${path}`, {
      method: body ? 'POST' : 'GET',
      headers: { Authorization: 'token demo-token-1', 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  // The new answer can be plain data, here the number of items of each cart, or a whole Response,
  // here a 404 for an empty list.
  servers.retell('GET', '*/cart/market/*', (carts: { items: object[] }[]) =>
    carts.length > 0 ? carts.map(({ items }) => items.length) : new Response('', { status: 404 }),
  );
  servers.lag('*/cart/market/*', 300);

  const add = { market_id: 101, products: [{ id: 101020, quantity: 1 }] };
  expect((await ask('add-items', add)).status).toBe(200);
  // The item is already added, but the delayed read still shows the state before it: no cart,
  // hence 404. Polling then waits until one cart with one item appears as [1].
  expect((await ask('market/101')).status).toBe(404);
  await expect.poll(async () => (await ask('market/101')).text()).toBe('[1]');
});

test('only the demo itself and programs use its controls', async ({ request, servers }) => {
  const { host } = new URL(servers.origin);
  // Tries one reading and one writing control with the same headers, so each pair shows that both
  // are guarded alike.
  const ask = async (headers: Record<string, string>) => {
    const read = await request.get('/_demo/requests', { headers });
    const write = await request.post('/_demo/reset', { headers });
    return [read.status(), write.status()];
  };
  const other = 'http://other.test';
  expect(await ask({})).toEqual([200, 200]);
  expect(await ask({ Origin: servers.origin })).toEqual([200, 200]);
  expect(await ask({ Origin: other })).toEqual([403, 403]);
  // Browsers send the text 'null' as origin for pages without one of their own, such as sandboxed
  // frames. It must not pass for a missing header, which is allowed.
  expect(await ask({ Origin: 'null' })).toEqual([403, 403]);
  // A name of the other site that leads to this machine.
  expect(await ask({ Host: host.replace('127.0.0.1', 'other.test') })).toEqual([403, 403]);
});

test('somebody of the demo is signed in before the app starts', async ({ page, servers }) => {
  // Must come before the first goto, because the app has to find the session when it starts. The
  // unchanged address then shows that it did not redirect.
  await signIn(page, servers, 'Júlia');
  await page.goto('/tabs/profile/detail');
  await expect(page).toHaveURL('/tabs/profile/detail');
});

test('an account is known by its e-mail in any case', async ({ request }) => {
  const account = { first_name: 'Íris', last_name: 'Vale', cpf: '100.200.310-50', phone: '(98) 90000-0310' };
  const post = async (path: string, email: string) => {
    const answer = await request.post(`/commerce/auth/${path}`, { data: { ...account, email, password } });
    return answer.status();
  };
  // The awaits in the list run one after the other, so the account exists before the logins. The
  // last address differs from the first only in its capitals and is refused as taken.
  expect([
    await post('register', 'Iris@vendaro.test'),
    await post('login', 'Iris@vendaro.test'),
    await post('login', 'iris@Vendaro.test'),
    await post('register', 'iris@vendaro.test'),
  ]).toEqual([201, 200, 200, 400]);
});

test('addresses are within reach of some stores only, and one of them is the default', async ({
  request,
}) => {
  const headers = { Authorization: 'token demo-token-1' };
  const addresses = '/commerce/auth/me/shipping-address/';
  const read = async (query = '') => {
    const answer = await request.get(addresses + query, { headers });
    return ((await answer.json()) as { results: (Address & { within_range: { allowed: boolean } })[] })
      .results;
  };
  // The answer lists addresses out of reach as well, marked by within_range, so they are filtered
  // out here.
  const reached = async (store: number) =>
    (await read(`?market_id=${store}`)).filter((one) => one.within_range.allowed).map((one) => one.nickname);

  expect(await reached(101)).toEqual(['Casa', 'Trabalho']);
  expect(await reached(103), 'a store that only hands out').toEqual([]);
  expect(await reached(108), 'a distributor').toEqual(['Casa', 'Trabalho', 'Sítio']);

  await request.patch(`${addresses}12/`, { headers, data: { default: true } });
  // Reads the whole list again: address 12 must be the default, and no other may have stayed one.
  expect((await read()).filter((one) => one.default).map((one) => one.id)).toEqual([12]);
});

test('the search index filters, sorts and pages', async ({ request }) => {
  const products = 'SHOWCASE_catalog_product_api_index_PROD';
  const cheapest = `${products}_price_asc`;
  const here = 'market_id:101';
  // Each case names only what differs from a plain search in store 101. The total defaults to the
  // number of ids, except for the page past the end, which has no hits but still reports all 30.
  for (const {
    finds,
    index = products,
    facets = [here],
    query = '',
    page = '0',
    ids,
    total = ids.length,
  } of [
    { finds: 'words in any case and without accents', query: 'cafe TORRADO', ids: [101019] },
    { finds: 'no middle of a word', query: 'rrado', ids: [] },
    { finds: 'a barcode', query: '2000000000077', ids: [101007] },
    { finds: 'what fits all groups', facets: [here, ['brand_id:1']], ids: [101019, 101020, 101021] },
    {
      finds: 'what fits one of a group',
      facets: [[here, 'market_id:102'], 'sku:10019'],
      ids: [101019, 102019],
    },
    { finds: 'an entry of a list', facets: ['market_id:301', 'price_table:PI', 'sku:10001'], ids: [301001] },
    { finds: 'nothing by an unknown facet', facets: [here, 'colour:red'], ids: [] },
    {
      finds: 'the cheapest first',
      index: cheapest,
      facets: ['market_id:110', 'section_id:93'],
      ids: [110149, 110147, 110148],
    },
    { finds: 'an empty page past the end', facets: ['market_id:1001'], page: '1', ids: [], total: 30 },
  ]) {
    // Entries of the outer facet list must all match, while one match is enough within an inner
    // list. So [[101, 102], sku 10019] finds that product in both stores. The search settings
    // travel as a query string inside the JSON body.
    const answer = await request.post(`/search/1/indexes/${index}/query`, {
      headers: { 'X-Algolia-Application-Id': 'DEMOSEARCH', 'X-Algolia-API-Key': 'a'.repeat(32) },
      data: { params: new URLSearchParams({ facetFilters: JSON.stringify(facets), query, page }).toString() },
    });
    const { hits, nbHits } = (await answer.json()) as { hits: { id: number }[]; nbHits: number };
    // A soft expectation lets the remaining cases run after a failure, and the message tells which
    // one failed. The order of ids counts, which is what proves the sorting.
    expect.soft({ ids: hits.map(({ id }) => id), total: nbHits }, finds).toEqual({ ids, total });
  }
});
