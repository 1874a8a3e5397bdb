/*
 * Sends single purchases through `applyTakePayRules` and compares the figures for each kind of
 * campaign, mostly with quantities just below, at and beyond a threshold or cap. `campaign` and
 * `own` put a rule into one of the two places where it can lie, and `figures` wraps the result
 * into a product and a purchase. Partial matches leave the figures that a test doesn't name
 * unchecked. The last table covers the limit that is sent with a cart line.
 */
import type { CampaignLimits, Product } from './product.model';
import { applyTakePayRules, getLimitValue, noFigures } from './take-pay-rules';

/**
 * A unit costs 10 unless `fields` sets another `price`. A `low_price` in `fields` doesn't change
 * `unitPrice` or `total`, which are worked out from `price`. The default `MoneyLimit` of 0 caps
 * nothing, since only positive limits do.
 */
function figures(
  fields: object,
  quantity: number,
  limits: CampaignLimits = { MoneyLimit: 0, QuantityLimit: 9999 },
  paysIcms = false,
) {
  const product = { price: 10, ...fields } as Product;
  const { price } = product;
  const buyer = { paysIcms, market: null };
  return applyTakePayRules({ product, quantity, unitPrice: price, total: quantity * price, limits, buyer });
}

const campaign = (campaignType: string, fields: object) => ({ campaignsData: { campaignType, ...fields } });
/**
 * Both fields are needed: the rules look at `segmented_campaign` only when the flag is set.
 */
const own = (campaing_name: string, fields: object) => ({
  is_segmented_campaign: true,
  segmented_campaign: { campaing_name, ...fields },
});
const gift = [{ quantityToReceive: 1 }];

// At 10 reais a unit, 3 units and 30 reais are the same threshold, so one table serves both
// campaigns. Six units cost 60, of which 10 % is 6, and a limit of 5 cuts that to 5. Limits of 0,
// -1 and null don't cap, but only null turns `haslimit` off.
it.each([
  { quantity: 2, limit: 0, discount: 0, bar: `${(2 / 3) * 100}%` },
  { quantity: 3, limit: 0, discount: 3, bar: '100%' },
  { quantity: 5, limit: 5, discount: 5, bar: '100%' },
  { quantity: 6, limit: 5, discount: 5, bar: '100%' },
  { quantity: 6, limit: -1, discount: 6, bar: '100%' },
  { quantity: 6, limit: null, discount: 6, bar: '100%' },
])('10 % from 3 units or 30 reais on: $quantity with limit $limit', ({ quantity, limit, discount, bar }) => {
  for (const product of [
    campaign('BXCORE_TAKE_PRODUCT_EARN_DISCOUNT', { quantityTrigger: 3, discountOverall: 10 }),
    campaign('BXCORE_BUY_AMOUNT_EARN_DISCOUNT', { amountTrigger: 30, discountOverall: '10' }),
  ]) {
    expect(figures(product, quantity, { MoneyLimit: limit })).toMatchObject({
      takeMorePayLessDiscount: discount,
      levepaguePercentage: bar,
      haslimit: limit !== null,
    });
  }
});

// Seven units are 70 reais: one group of 50 and 20 towards the next, so 30 are missing and the bar
// is at 40%. Sixteen units would complete three groups, but two count and the bar stays full. In
// the last row 3 * 0.1 is slightly more than 0.3 as a floating-point number; counted in cents it
// is exactly one group, with a whole 0.3 missing to the next.
it.each([
  { quantity: 4, groups: 0, missing: 10, bar: '80%', gifts: 1 },
  { quantity: 5, groups: 1, missing: 50, bar: '0%', gifts: 2 },
  { quantity: 7, groups: 1, missing: 30, bar: '40%', gifts: 2 },
  { quantity: 10, groups: 2, missing: 50, bar: '100%', gifts: 2 },
  { quantity: 16, groups: 2, missing: 40, bar: '100%', gifts: 2 },
  { quantity: 3, price: 0.1, trigger: 0.3, groups: 1, missing: 0.3, bar: '0%', gifts: 2 },
])(
  'a gift for each 50 reais, twice at most: $quantity units',
  ({ quantity, price = 10, trigger = 50, ...then }) => {
    const product = {
      price,
      ...campaign('BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT', { amountTrigger: trigger, targetItems: gift }),
    };
    expect(figures(product, quantity, { QuantityLimit: 2 })).toMatchObject({
      take3Pay2Counter: then.groups,
      missingCounter: then.missing,
      levepaguePercentage: then.bar,
      quantityToReceive: then.gifts,
      takeMorePayLessDiscount: 0,
    });
  },
);

// Seven units complete two groups, each with a free unit at the offer price of 4: a discount of 8.
// Thirteen would complete four, but three count, so the discount stays at 12, while `missing`
// still counts towards the next multiple of 3.
it.each([
  { quantity: 2, discount: 0, missing: 1, free: 1 },
  { quantity: 3, discount: 4, missing: 3, free: 2 },
  { quantity: 7, discount: 8, missing: 2, free: 3 },
  { quantity: 9, discount: 12, missing: 3, free: 3 },
  { quantity: 13, discount: 12, missing: 2, free: 3 },
])('one free for each 3, three times at most: $quantity units', ({ quantity, discount, missing, free }) => {
  const takePay = campaign('BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT', {
    originItems: [{ trigger: 3 }],
    targetItems: gift,
  });
  expect(
    figures({ ...takePay, low_price: 4, is_low_price: true }, quantity, { QuantityLimit: 3 }),
  ).toMatchObject({
    takeMorePayLessDiscount: discount,
    missingCounter: missing,
    quantityToReceive: free,
  });
});

// Up to the maximum the normal price is cut to whole cents: 10 * (10 - 8) = 20. Beyond it the
// uncut price counts, for ten units only: 10 * (10.004 - 8) = 20.04. A minimum of 0 is read as 1,
// so a single unit already saves 2.
it.each([
  { quantity: 2, discount: 0 },
  { quantity: 3, discount: 6 },
  { quantity: 10, discount: 20, maximumReached: true },
  { quantity: 12, discount: 20.04 },
  { quantity: 1, min_quantity: 0, discount: 2 },
])(
  "a customer's price from 3 to 10 units: $quantity",
  ({ quantity, discount, min_quantity = 3, maximumReached = false }) => {
    const product = {
      normal_price: 10.004,
      ...own('SEGMENTED_CAMPAIGN', { min_quantity, max_quantity: 10, price: 8 }),
    };
    expect(figures(product, quantity)).toMatchObject({ takeSegmentedDiscount: discount, maximumReached });
  },
);

// `max_quantity` counts groups here: ten units complete three, but two are paid for, 2 * 2.5 = 5.
// At three units the bar is back at 0%, because it shows the way to the next group. Benefit code 1
// takes the saving from `calculated_price`.
it.each([
  { quantity: 2, discount: 0, bar: `${(2 / 3) * 100}%` },
  { quantity: 3, discount: 2.5, bar: '0%' },
  { quantity: 6, discount: 5, bar: '100%' },
  { quantity: 10, discount: 5, bar: '100%' },
])('each third unit cheaper, twice at most: $quantity', ({ quantity, discount, bar }) => {
  const terms = {
    min_quantity: 3,
    max_quantity: 2,
    calculated_price: 2.5,
    extras: { benefit_type: { code: 1 } },
  };
  expect(figures(own('TAKE_MORE_PAY_LESS', terms), quantity)).toMatchObject({
    takeSegmentedDiscount: discount,
    takeSegmentedPercentage: bar,
    maximumReached: bar === '100%',
  });
});

// `is_bulk` selects the `on_` quantities and `portion_price`. Each portion saves 12 - 6 = 6, and a
// fifth adds nothing to the 24 of four.
it.each([
  { quantity: 1, discount: 0 },
  { quantity: 2, discount: 12 },
  { quantity: 4, discount: 24 },
  { quantity: 5, discount: 24 },
])('a loyalty price for 2 to 4 portions: $quantity', ({ quantity, discount }) => {
  const vendaro_campaign = { on_min_quantity: 2, on_max_quantity: 4, portion_price: 6 };
  const product = { is_bulk: true, low_price: 12, is_vendaro_campaign: true, vendaro_campaign };
  expect(figures(product, quantity).vendaroDiscount).toBe(discount);
});

// Eleven units are still in the tier of 6 and save 11 * (10 - 9.5) = 5.5. The listed prices
// include the tax, 10.5 for 9.5, while the discount is worked out without it.
it.each([
  { quantity: 5, tier: 0, discount: 0 },
  { quantity: 6, tier: '6', discount: 3 },
  { quantity: 11, tier: '6', discount: 5.5 },
  { quantity: 12, tier: '12', discount: 12 },
])('tiers at 6 and 12 for a buyer who pays ICMS: $quantity', ({ quantity, tier, discount }) => {
  const tiers = campaign('PROGRESSIVE_DISCOUNT', { progressiveTriggers: { 12: 9, 6: 9.5 } });
  expect(figures({ ...tiers, icms: 10, sale_price_icms: true }, quantity, {}, true)).toMatchObject({
    applyDiscount: tier,
    applyDiscountValue: discount,
    progressiveTriggers: [
      ['6', 10.5],
      ['12', 10],
    ],
  });
});

it('has no figures for a product without a rule', () => {
  expect(figures({ campaignsData: {} }, 3)).toEqual(noFigures);
});

// The type is compared as text, so the number 4 finds its case. Without limits, the types that
// read one give undefined, while the fixed 9999 and the 0 for other types stay.
it.each([
  { type: 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT', limit: 50, unread: undefined },
  { type: 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT', limit: 5, unread: undefined },
  { type: 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT', limit: 9999, unread: 9999 },
  { type: 4, limit: 24, unread: undefined },
  { type: 8, limit: 0, unread: 0 },
])('sends for type $type the limit $limit', ({ type, limit, unread }) => {
  expect(getLimitValue(type, { MoneyLimit: 50, QuantityLimit: 5, max_quantity: 24 })).toBe(limit);
  expect(getLimitValue(type)).toBe(unread);
});
