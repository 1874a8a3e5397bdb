/*
 * Runs each campaign line through both the discount and the check for leaving the campaign. The
 * two share the trigger but treat used-up limits differently, so a row can expect no discount and
 * still a departure.
 */
import { type CampaignLine, leavesCampaign, nothingLeft, takepayCampaignDiscount } from './line-campaign';

/**
 * Three units at 10 make 30, and 10% of that is 3. Six units would earn 6, which the MoneyLimit of
 * 5 cuts down.
 */
const fromThree = {
  campaignType: 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT',
  quantityTrigger: 3,
  discountOverall: '10',
};
/**
 * Four units at 12.5 reach the trigger of 50 exactly, which is enough; three come to 37.5.
 */
const fromFifty = { campaignType: 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT', amountTrigger: 50, discountOverall: 10 };
const takePay = { campaignType: 'BXCORE_TAKE_PAY', quantityTrigger: 3 };
const gift = { campaignType: 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT', amountTrigger: 2.1 };
/**
 * No rule knows this type, so reaching its trigger neither earns a discount nor counts as taking
 * part.
 */
const progressive = { campaignType: 'PROGRESSIVE_DISCOUNT', quantityTrigger: 3, discountOverall: 10 };
const left = { MoneyLimit: 5, QuantityLimit: 2 };

it.each([
  { campaign: fromThree, price: 10, quantity: 2, limits: left, discount: 0, leaves: false },
  { campaign: fromThree, price: 10, quantity: 3, limits: left, discount: 3, leaves: true },
  { campaign: fromThree, price: 10, quantity: 6, limits: left, discount: 5, leaves: false },
  { campaign: fromThree, price: 10, quantity: 3, limits: { MoneyLimit: -1 }, discount: 0, leaves: true },
  { campaign: fromFifty, price: 12.5, quantity: 3, limits: left, discount: 0, leaves: false },
  { campaign: fromFifty, price: 12.5, quantity: 4, limits: left, discount: 5, leaves: true },
  { campaign: takePay, price: 10, quantity: 3, limits: left, discount: 0, leaves: true },
  { campaign: takePay, price: 10, quantity: 6, limits: left, discount: 0, leaves: false },
  { campaign: takePay, price: 10, quantity: 3, limits: nothingLeft, discount: 0, leaves: false },
  { campaign: gift, price: 0.7, quantity: 3, limits: left, discount: 0, leaves: true }, // 2.0999… in binary
  { campaign: progressive, price: 10, quantity: 3, limits: left, discount: 0, leaves: false },
])(
  '$campaign.campaignType, $quantity × $price with $limits',
  ({ campaign, price, quantity, limits, discount, leaves }) => {
    const line = { price, quantity, campaign_data: campaign } as CampaignLine;
    expect(takepayCampaignDiscount(line, limits)).toBe(discount);
    // Lowering by one unit leaves the campaign only where the trigger was just met: from 3 to 2,
    // but not from 6 to 5.
    expect(leavesCampaign(line, quantity - 1, limits)).toBe(leaves);
  },
);
