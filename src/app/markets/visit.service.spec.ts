import { Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import type { CreditLimit, ExternalSaleProfile, SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import type { Market } from './market.model';
import { MarketService } from './market.service';
import { VisitService } from './visit.service';

async function visiting(name: string) {
  const shop = await shopping(name);
  const markets = TestBed.inject(MarketService);
  const users = TestBed.inject(UserService);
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
  const { visits, markets, users, storeOf, customerOf } = await visiting('renata');
  const held = async () => {
    const { market, customer, credit, campaignProducts } = visits.buyer();
    const stored = await users.getCustomerStorage();
    expect([markets.currentMarket?.id, stored?.id]).toEqual([market?.id, customer?.id]);
    return {
      store: market?.id,
      customer: customer?.id,
      credit: credit?.tolerance_limit,
      prices: !!campaignProducts,
      toSell: (await firstValueFrom(visits.visit$))?.toSell,
    };
  };
  const answers = { customer: customerOf(601), toSell: 'partner' as const };
  visits.begin(await visits.prepare(await storeOf(109), answers));
  visits.enter(109);
  await visits.serve(109, { customer: customerOf(602) });
  const before = await held();
  expect(before).toEqual({ store: 109, customer: 602, credit: 2000, prices: false, toSell: 'partner' });

  visits.begin(await visits.prepare(await storeOf(106)));
  expect(await held()).toEqual(before);
  visits.enter('106');
  expect(await held()).toEqual({ store: 106, prices: true });
  visits.end();
  visits.enter(109);
  expect(await held()).toEqual(before);
});

it('asks anew in every store once a salesperson has looked for another one', async () => {
  const { visits, storeOf, customerOf } = await visiting('renata');
  for (const id of [109, 301])
    visits.begin(await visits.prepare(await storeOf(id), { customer: customerOf(601) }));
  const market = await storeOf(109);
  expect(await visits.prepare(market)).toMatchObject({ customer: { id: 601 } });
  expect(visits.buyerIn({ market }).customer?.id).toBe(601);
  visits.end();
  expect(visits.buyerIn({ market }).customer).toBeNull();
  for (const id of [109, 301])
    expect(await visits.prepare(await storeOf(id))).toMatchObject({ customer: null });
});

it('keeps the answer that a salesperson gave last, whatever was being read then', async () => {
  const { visits, storeOf, customerOf, enter } = await visiting('renata');
  await enter(109);
  await visits.serve(109, { customer: customerOf(601) });
  const opened = await visits.prepare(await storeOf(109));
  await visits.serve(109, { singleSale: true });
  const ordered = visits.buyer();
  visits.begin(opened);
  expect(visits.buyer()).toMatchObject({ customer: null, singleSale: true });

  await visits.serve(109, { singleSale: true });
  await visits.endSale(ordered);
  expect(visits.buyer().singleSale).toBe(true);
  await visits.endSale(visits.buyer());
  expect(visits.buyer().singleSale).toBe(false);
});

it('after a restart, the answers that were given for a store still count there, and nowhere else', async () => {
  const { visits, storeOf, customerOf, enter } = await visiting('renata');
  await enter(109);
  await visits.serve(109, { customer: customerOf(601) });
  const restarted = Injector.create({ providers: [VisitService], parent: TestBed.inject(Injector) });
  const next = restarted.get(VisitService);
  expect(await next.prepare(await storeOf(301))).toMatchObject({ customer: null });
  expect(await next.prepare(await storeOf(109))).toMatchObject({ customer: { id: 601 } });
});

it.each([
  { who: 'marina', store: 101 },
  { who: 'otavio', store: 106 },
  { who: 'davi', store: 301 },
  { who: 'renata', store: 301, customer: 601 },
  { who: 'renata', store: 109, customer: 601 },
  { who: 'renata', store: 101 },
])('after a reload, the carts of $who in $store are known before his visit is', async (visit) => {
  const { visits, customerOf, enter } = await visiting(visit.who);
  await enter(visit.store);
  if (visit.customer) await visits.serve(visit.store, { customer: customerOf(visit.customer) });
  const restarted = Injector.create({ providers: [VisitService], parent: TestBed.inject(Injector) });
  expect(await restarted.get(VisitService).cartBuyerAt(visit.store)).toMatchObject({
    key: visits.buyer().key,
    cartDocument: visits.buyer().cartDocument,
  });
});

it('an app that starts on the page of a store enters it, however late the phone tells who is signed in', async () => {
  await visiting('marina');
  const started = Injector.create({ providers: [VisitService], parent: TestBed.inject(Injector) });
  expect(await started.get(VisitService).complete(101)).toMatchObject({ id: 101 });
});

it('a credit that is read late brings back no sale that has ended', async () => {
  const { visits, users, customerOf, enter } = await visiting('renata');
  await enter(109);
  const serving = visits.serve(109, { customer: customerOf(601) });
  visits.end();
  await serving;
  expect(await users.getCustomerStorage()).toBeNull();
});

it('after an order, no answer from before it says what is left of the credit', async () => {
  const { visits, world, users, storeOf, customerOf, enter } = await visiting('renata');
  await enter(109);
  await visits.serve(109, { customer: customerOf(601) });
  const opened = await visits.prepare(await storeOf(109));
  const { promise: late, resolve } = Promise.withResolvers<CreditLimit>();
  vi.spyOn(users, 'getUserBalance').mockReturnValueOnce(late);
  const renewing = visits.renewCredit(109);

  world.credits['C601'].used = 9000;
  await visits.endSale(visits.buyer());
  visits.begin(opened);
  resolve({ tolerance_limit: 7500 } as CreditLimit);
  await renewing;
  expect(visits.buyer().credit).toMatchObject({ tolerance_limit: 1000 });
});

it('a credit that the server does not tell is unknown, not used up', async () => {
  const { visits, servers, customerOf, enter } = await visiting('renata');
  await enter(109);
  const fail = () => servers.answerNext({ path: '*/boleto/user_balance/', status: 500 });
  fail();
  await visits.serve(109, { customer: customerOf(601) });
  expect(visits.buyer().credit).toBeUndefined();
  await visits.renewCredit(109);
  fail();
  await visits.renewCredit(109);
  expect(visits.buyer().credit).toMatchObject({ tolerance_limit: 7500 });
});

it('who has left the sales force buys for himself, also where he served a customer', async () => {
  const { visits, world, customerOf, enter } = await visiting('renata');
  await enter(109);
  await visits.serve(109, { customer: customerOf(601) });
  world.person('renata').user.external_sale_profile = null;
  await enter(109);
  expect(visits.buyer()).toMatchObject({ isSeller: false, customer: null, lacksCustomer: false });
});

it("a store's record that comes later changes nothing of the visit to another", async () => {
  const { visits, markets, storeOf } = await visiting('marina');
  const { promise: record, resolve } = Promise.withResolvers<Market>();
  vi.spyOn(markets, 'getMarketDetail').mockReturnValueOnce(record);
  const completing = visits.complete(102);
  const opened = await storeOf(103);
  visits.begin(await visits.prepare(opened));
  visits.enter(103);
  resolve(await storeOf(102));
  expect((await completing).id).toBe(102);
  expect([markets.currentMarket?.id, visits.buyerAt(102).market?.id]).toEqual([103, 102]);
});

const ordinary = { is_wholesale: false, is_salesforce_flow: false, is_distribution_center: false, slug: '' };

it.each([
  { who: 'otavio', store: 106, buyer: { campaignProducts: expect.any(Object) } },
  { who: 'renata', store: 109, buyer: { lacksCustomer: true } },
  { who: 'davi', store: 301, buyer: { customer: { id: 606 }, market: { is_salesforce_galpori: true } } },
])('$who buys in $store as its own record says, whatever led there', async ({ who, store, buyer }) => {
  for (const told of ['too little', 'something wrong']) {
    const { visits, world } = await visiting(who);
    const { id, company_name } = world.store(store);
    const wrong = { ...world.store(store), ...ordinary };
    visits.begin(await visits.prepare(told === 'too little' ? { id, company_name } : wrong));
    visits.enter(store);
    await visits.complete(store);
    expect(visits.buyer(), told).toMatchObject(buyer);
    TestBed.resetTestingModule();
  }
});

it('a salesperson who chooses a customer while the store is read anew buys for that one', async () => {
  const { visits, world, users, customerOf } = await visiting('renata');
  visits.begin(await visits.prepare({ ...world.store(109), external_code: 'another' }));
  const { promise: profile, resolve } = Promise.withResolvers<ExternalSaleProfile | null>();
  vi.spyOn(users, 'getExternalProfile').mockReturnValueOnce(profile);
  visits.enter(109);
  const completing = visits.complete(109);
  await vi.waitFor(() => expect(users.getExternalProfile).toHaveBeenCalled());
  await visits.serve(109, { customer: customerOf(602) });
  resolve(world.person('renata').user.external_sale_profile as ExternalSaleProfile);
  await completing;
  expect(visits.buyer().customer?.id).toBe(602);
});

it('a store stays open where its own record leaves out what others tell of it', async () => {
  const { visits, world, servers } = await visiting('otavio');
  servers.retell('GET', '*/market-detail/*', (told: Market) => ({ ...told, slug: undefined }));
  visits.begin(await visits.prepare(world.store(106)));
  visits.enter(106);
  const stores: unknown[] = [];
  visits.visit$.subscribe((visit) => stores.push(visit?.market.id));
  await visits.complete(106);
  expect(new Set(stores)).toEqual(new Set([106]));
});
