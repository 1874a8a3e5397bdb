/*
 * Runs the selection service against the test phone's servers: one test goes from a store's
 * banners to the products or packs behind them as a signed-in customer, the other checks the URL
 * that each kind of request asks for.
 */
import { onlinePhone } from '../../testing/test-phone';
import { SelectionService } from './selection.service';

async function marinasPhone() {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('marina');
  return { servers, service: new SelectionService(http) };
}

it("reads a store's banners, and the products or packs behind them, with the token", async () => {
  const { service, servers } = await marinasPhone();
  expect((await service.getBanners(101)).map(({ id }) => id)).toEqual([1, 2, 3]);
  expect((await service.get(101, 1)).items).toHaveLength(9);
  expect((await service.get(101, 2)).packs.map(({ items }) => items.length)).toEqual([3, 2, 3, 3]);
  expect(servers.received[0].headers['authorization']).toBe('token demo-token-1');
});

// Each row passes a state and a city, but only the external-sale one may send them. In the last
// row, a slash or question mark in an id has to stay inside its path segment.
it.each([
  { market: 101, id: 1, external: false, url: '101/campaigns/selections/1/' },
  {
    market: 108,
    id: 6,
    external: true,
    url: '108/campaigns/selections/6/?state=SP&city=Ribeir%C3%A3o%20Preto',
  },
  { market: '../x', id: '1?a=b', external: false, url: '..%2Fx/campaigns/selections/1%3Fa%3Db/' },
])('asks for $url', async ({ market, id, external, url }) => {
  const { service, servers } = await marinasPhone();
  // With no `items` and null `packs` in the reply, both must still come out as empty lists.
  servers.answerNext({ path: '*', status: 200, body: { id, packs: null } });
  expect(await service.get(market, id, external, 'SP', 'Ribeirão Preto')).toMatchObject({
    items: [],
    packs: [],
  });
  expect(servers.received[0].url).toBe(`/commerce/api/products/market/${url}`);
});
