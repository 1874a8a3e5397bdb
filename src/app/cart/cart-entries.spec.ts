import type { Product } from '../products/product.model';
import {
  campaignEntry,
  cardEntry,
  cardUpdate,
  lineUpdate,
  pageUpdate,
  segmentedEntry,
  segmentedUpdate,
} from './cart-entries';
import type { CartItem } from './cart.model';

describe('what a line tells of its campaign', () => {
  const data = { product_id: '7', campaing_type: 14, price: 9 };
  const extras = { benefit_type: { code: 1, value: 1 } };
  const whole = {
    ...data,
    extras,
    calculated_price: 8,
    discount_price: 1,
    campaing_name: 'TAKE_MORE_PAY_LESS',
  };
  const flags = {
    is_segmented_campaign: true,
    is_take_more_pay_less: true,
    segmented_campaign: whole,
    validation: 'v',
  };
  const takeMore = { id: 7, campaignsData: {}, external_multiple: 12, ...flags } as unknown as Product;
  const line = { id: 70, ...flags } as unknown as CartItem;
  const choice = { quantity: 3, additionals: [2], reference: 5 };
  const withCampaign = (campaignsData: object | null) =>
    ({ id: 7, external_multiple: 12, campaignsData }) as Product;

  it('is trimmed or whole, as each screen sends it', () => {
    const added = {
      id: 7,
      quantity: 3,
      additionals: [2],
      validation: 'v',
      campaign: data,
      is_campaign: true,
      extras,
    };
    expect(cardEntry(takeMore, choice)).toEqual(added);
    expect(segmentedEntry(takeMore, choice)).toEqual(added);
    expect(segmentedEntry({ ...takeMore, campaignsData: null }, choice)).toEqual({
      id: 7,
      ...choice,
      is_campaign: false,
    });

    const update = { id: 70, quantity: 3, validation: 'v' };
    expect(cardUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: data, extras });
    expect(pageUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: whole });
    expect(segmentedUpdate(takeMore, line, 3)).toEqual({ ...update, campaign: whole, extras });
    expect(lineUpdate(line, 3)).toMatchObject({
      ...update,
      campaign: data,
      extras,
      bonus_limit_per_campaign: 9999,
    });
  });

  it.each([
    { limits: { MoneyLimit: 5 }, is_campaign: true, bonus: 5 },
    { limits: { MoneyLimit: 0 }, is_campaign: false, bonus: 0 },
    { limits: { MoneyLimit: -1 }, is_campaign: true, bonus: 0 },
    { limits: undefined, is_campaign: true, bonus: 0 },
  ])('is the limit of $limits', ({ limits, is_campaign, bonus }) => {
    const product = withCampaign({ campaignType: 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT', isSynthetic: false });
    expect(campaignEntry(product, { ...choice, limits })).toEqual({
      id: 7,
      quantity: 3,
      additionals: [2],
      is_campaign,
      bonus_limit_per_campaign: bonus,
    });
  });
});
