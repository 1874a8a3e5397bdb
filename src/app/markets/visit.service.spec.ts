import { firstValueFrom } from 'rxjs';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import type { SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import type { Market } from './market.model';
import { MarketService } from './market.service';

async function visiting(name: string) {
  const shop = await shopping(name);
  const [markets, users] = [TestBed.inject(MarketService), TestBed.inject(UserService)];
  const storeOf = (id: number) => markets.getMarketDetail(id);
  const customerOf = (id: number) => shop.world.customers.find((one) => one.id === id) as SellerCustomer;
  return { ...shop, markets, users, storeOf, customerOf };
}

it.each([
  { who: 'marina', store: 101, visit: { customer: null, credit: null, campaignProducts: null } },
  { who: 'otavio', store: 106, visit: { campaignProducts: expect.any(Object) } },
  { who: 'marina', store: 108, visit: { campaignProducts: expect.any(Object) } },
  { who: 'lia', store: 108, visit: { campaignProducts: null } },
  { who: 'davi', store: 109, visit: { customer: null, market: { is_salesforce_galpori: false } } },
  {
    who: 'davi',
    store: 301,
    visit: {
      customer: { id: 606 },
      credit: { tolerance_limit: 8000 },
      market: { is_salesforce_galpori: true, is_salesforce_customer_user: true },
    },
  },
  {
    who: 'renata',
    store: 301,
    visit: { customer: null, market: { is_salesforce_galpori: true, is_salesforce_customer_user: false } },
  },
  { who: 'marina', store: 301, visit: { customer: null, market: { is_salesforce_galpori: false } } },
])('$who needs no question for what a visit to $store holds', async ({ who, store, visit }) => {
  const { visits, storeOf } = await visiting(who);
  expect(await visits.prepare(await storeOf(store))).toMatchObject(visit);
});

it('a page brings back its store, customer, credit and prices, whatever was opened in between', async () => {
  const { visits, markets, users, campaignPrices, storeOf, customerOf, changes } = await visiting('renata');
  const [front, other, home] = [{}, {}, {}];
  const held = async () => ({
    store: markets.currentMarket?.id,
    customer: (await users.getCustomerStorage())?.id,
    credit: (await users.getBalanceStorage())?.tolerance_limit,
    prices: !!campaignPrices.campaignProducts(),
    toSell: (await firstValueFrom(visits.visit$))?.toSell,
  });
  const answers = { customer: customerOf(601), toSell: 'partner' as const };
  visits.begin(await visits.prepare(await storeOf(109), answers));
  visits.enterPage(front, { marketId: 109 });
  await visits.serve({ customer: customerOf(602) });
  const before = await held();
  expect(before).toEqual({ store: 109, customer: 602, credit: 2000, prices: false, toSell: 'partner' });

  visits.begin(await visits.prepare(await storeOf(106)));
  visits.enterPage(other, { marketId: '106' });
  expect(await held()).toEqual({ store: 106, prices: true });

  visits.enterPage(home);
  visits.enterPage(front, { marketId: 109 });
  expect(await held()).toEqual(before);
  visits.enterPage(home, { marketId: 106 });
  expect(await held()).toEqual(before);
  await changes.settled();
});

it('after a restart, the answers that were given for a store still count there, and nowhere else', async () => {
  const { visits, storeOf, customerOf, storage, pageStore } = await visiting('renata');
  await storage.set('customer', customerOf(601));
  pageStore.set('settledMarket', '109');
  expect(await visits.prepare(await storeOf(301))).toMatchObject({ customer: null });
  expect(await visits.prepare(await storeOf(109))).toMatchObject({
    customer: { id: 601 },
    credit: { tolerance_limit: 7500 },
  });
});

it("a store's record that comes later changes nothing of the visit to another", async () => {
  const { visits, markets, storeOf } = await visiting('marina');
  const { promise: record, resolve } = Promise.withResolvers<Market>();
  vi.spyOn(markets, 'getMarketDetail').mockReturnValueOnce(record);
  const completing = visits.complete(102);
  const opened = await storeOf(103);
  visits.begin(await visits.prepare(opened));
  resolve(await storeOf(102));
  expect((await completing).id).toBe(102);
  expect(markets.currentMarket?.id).toBe(103);
});
