import { TestBed } from '@angular/core/testing';
import { shopping } from '../../testing/test-shop';
import type { CampaignItem } from './product.model';
import { verifySegmentedCampaign } from './verify-segmented-campaign';
import { VerifySegmentedCampaignService } from './verify-segmented-campaign.service';

const list = '*/campaign_item/list/';
const product = Object.freeze({
  sku: '7',
  price: 10,
  low_price: 0,
  icms: 18,
  sale_price_icms: true,
  validation: 'old',
});
const cleared = { price: 10, is_segmented_campaign: false, segmented_campaign: null, validation: null };

it.each([
  { type: 8, then: { price: 8, normal_price: 11.8, old_price: 11.8, segmented_campaign_original_price: 8 } },
  {
    type: 14,
    benefit: { code: 1, value: 7 },
    then: { segmented_campaign: { calculated_price: 3, discount_price: 7 } },
  },
  {
    type: 14,
    benefit: { code: 2, value: 40 },
    then: { segmented_campaign: { calculated_price: 6, discount_price: 4 } },
  },
  { type: 9, price: '7.50', then: { price: 7.5 } },
  { type: 14, then: cleared },
  { type: 4, then: cleared },
  { type: 8, product_id: 7, then: cleared },
])(
  'type $type with $benefit for product $product_id',
  ({ type, benefit, product_id = '7', price = 8, then }) => {
    const entry = {
      data: { product_id, campaing_type: type, price },
      extras: { benefit_type: benefit },
      validation: 'v',
    };
    const [rewritten] = verifySegmentedCampaign([product], [entry as CampaignItem], {
      paysIcms: true,
      market: null,
    });
    expect(rewritten).toMatchObject(then);
  },
);

it('asks once for a customer in a store, and never shows his prices to another or in another store', async () => {
  const { servers, listed, buyFor, enter } = await shopping('renata', 109);
  await buyFor(601);
  expect((await Promise.all([listed(16), listed(16)])).map(({ price }) => price)).toEqual([4.31, 4.31]);
  await listed(17);
  expect(servers.receivedAt('POST', list)).toHaveLength(1);

  await buyFor(602);
  expect((await listed(16)).price).toBe(4.1);
  await enter(101);
  await listed(16);
  expect(servers.receivedAt('POST', list).map(({ body }) => body)).toMatchObject([
    { market_id: 777, client_id: '90100203000142', seller_id: '10020030592' },
    { market_id: 777, client_id: '90100204000197' },
    { market_id: 101 },
  ]);
});

it('shows the ordinary prices when the campaigns fail, and to a visitor', async () => {
  const { servers, listed, visits } = await shopping();
  servers.answerNext({ path: list, status: 200, body: { detail: 'Ops' }, times: 2 });
  expect((await listed(16)).price).toBe(4.79);
  const line = { price: 4.31, is_segmented_campaign: true, validation: 'v' };
  const campaigns = TestBed.inject(VerifySegmentedCampaignService);
  expect(await campaigns.getSegmentedCampaign(101, [line])).toEqual([line]);
  expect(await listed(16)).toMatchObject({ price: 4.31, normal_price: 4.79 });
  expect(servers.receivedAt('POST', list)).toHaveLength(3);

  expect((await listed(16, { ...visits.buyer(), user: null })).price).toBe(4.79);
});
