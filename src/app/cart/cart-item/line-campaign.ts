import type { CampaignLimits } from '../../products/product.model';
import { percentageValue } from '../../products/take-pay-rules';
import { roundMoney } from '../../shell/widgets/money';
import type { CartItem } from '../cart.model';

export type CampaignLine = Pick<CartItem, 'price' | 'quantity' | 'campaign_data'>;

interface Rule {
  limit: 'MoneyLimit' | 'QuantityLimit';
  /** What has to reach the campaign's trigger. */
  counts: 'amount' | 'units';
}

/** By their names on a cart's line, which `take-pay-rules.ts` lists. A limit that isn't above 0 gives nothing. */
const rules: Partial<Record<string, Rule>> = {
  BXCORE_BUY_AMOUNT_EARN_DISCOUNT: { limit: 'MoneyLimit', counts: 'amount' },
  BXCORE_TAKE_PRODUCT_EARN_DISCOUNT: { limit: 'MoneyLimit', counts: 'units' },
  BXCORE_TAKE_PAY: { limit: 'QuantityLimit', counts: 'units' },
  BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT: { limit: 'QuantityLimit', counts: 'amount' },
};

export const nothingLeft: CampaignLimits = { MoneyLimit: 0, QuantityLimit: 0 };

/** In reais or units: what the line's campaign still gives the customer; undefined where no rule knows it. */
export function campaignLimitOf(line: CampaignLine, limits: CampaignLimits): number | undefined {
  const rule = ruleOf(line);
  return rule && Math.max(0, Number(limits[rule.limit]) || 0);
}

/** In reais. Campaigns that give products take nothing off here. */
export function takepayCampaignDiscount(line: CampaignLine, limits: CampaignLimits): number {
  if (ruleOf(line)?.limit !== 'MoneyLimit' || !takesPart(line, line.quantity)) return 0;
  const discount = percentageValue(line.price * line.quantity, line.campaign_data?.discountOverall);
  return Math.min(discount, campaignLimitOf(line, limits) ?? 0);
}

export function leavesCampaign(line: CampaignLine, lowered: number, limits: CampaignLimits): boolean {
  const usedUp = line.campaign_data?.campaignType === 'BXCORE_TAKE_PAY' && !campaignLimitOf(line, limits);
  return !usedUp && takesPart(line, line.quantity) && !takesPart(line, lowered);
}

function takesPart(line: CampaignLine, quantity: number): boolean {
  const counts = ruleOf(line)?.counts;
  const amount = roundMoney(line.price * quantity);
  if (counts === 'amount') return amount >= Number(line.campaign_data?.amountTrigger);
  return counts === 'units' && quantity >= Number(line.campaign_data?.quantityTrigger);
}

function ruleOf({ campaign_data }: CampaignLine): Rule | undefined {
  return rules[campaign_data?.campaignType ?? ''];
}
