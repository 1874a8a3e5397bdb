import type { Buyer } from '../markets/buyer';
import { numberIn } from '../shell/core/number-in';
import { roundMoney } from '../shell/widgets/money';
import { basePrice, loweredPrice, offerPrice, shelfPrice } from './current-price';
import type {
  CampaignLimits,
  CampaignTerms,
  Product,
  ProductCampaign,
  SegmentedCampaign,
} from './product.model';

/*
 * The kinds of campaign. "Own" are those that a customer has for himself, in `segmented_campaign`.
 *
 * gives                     is called                             fills these figures
 * ------------------------  ------------------------------------  --------------------------------------------
 * 10 % off from 3 units on  BXCORE_TAKE_PRODUCT_EARN_DISCOUNT     levepaguePercentage, takeMorePayLessDiscount
 * 10 % off from R$ 50 on    BXCORE_BUY_AMOUNT_EARN_DISCOUNT       the same
 * a gift for each R$ 30     BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT     levepaguePercentage, take3Pay2Counter,
 *                                                                 quantityToReceive, missingCounter
 * buy 3, pay 2              BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT,  the same, takeMorePayLessDiscount,
 *                           on a cart's line BXCORE_TAKE_PAY      showTakeMorePayLessDiscount
 * own: cheaper from 3 on    SEGMENTED_CAMPAIGN, type 8 or 9       missingCounter, takeSegmentedPercentage,
 *                                                                 takeSegmentedDiscount,
 *                                                                 showtakeSegmentedDiscount, maximumReached
 * own: each 3rd is cheaper  TAKE_MORE_PAY_LESS, type 14           the same, maxProductQuantity
 * the loyalty price         none: it is a `vendaro_campaign`      missingCounter, maximumReached,
 *                                                                 vendaroDiscount, showVendaroDiscount
 * the more, the cheaper     PROGRESSIVE_DISCOUNT                  progressiveTriggers, applyDiscount,
 *                                                                 applyDiscountValue
 */

/** Stands for a limit where there is none, since limits are compared and sent as numbers. */
export const unlimited = 9999;

/** More than any campaign gives, in reais or groups. */
const noCap = 999_999;

/** What a campaign gives for a quantity, in the order of the table above. Bars are widths such as "40%". */
export interface CampaignFigures {
  levepaguePercentage: string;
  /** In reais: the percentage off, or what the free units cost. */
  takeMorePayLessDiscount: number;
  /** Completed groups that earn a gift or a free unit. */
  take3Pay2Counter: number;
  /** What is won with the next group, or what was won when no further group counts. */
  quantityToReceive: number;
  /** Units, or reais where an amount earns a gift. */
  missingCounter: number;
  /** Completed groups that earn a free unit of the product itself. */
  showTakeMorePayLessDiscount: number;

  takeSegmentedPercentage: string;
  takeSegmentedDiscount: number;
  /** Completed groups. */
  showtakeSegmentedDiscount: number;
  /** The customer is to be told that more units bring no more discount. */
  maximumReached: boolean;
  /** Units from which the discount of "take more, pay less" stops growing. */
  maxProductQuantity: number;

  vendaroDiscount: number;
  /** No screen reads it. */
  showVendaroDiscount: number;

  /** Quantity and unit price, rising. */
  progressiveTriggers: [quantity: string, price: number][] | null;
  /** Quantity of the tier that is reached, or 0. */
  applyDiscount: string | 0;
  applyDiscountValue: number;

  /** False when the rule's limit is null. No screen reads it. */
  haslimit: boolean;
}

/** So many units of a product. */
interface Purchase {
  product: Product;
  quantity: number;
  /** The shelf price, on which thresholds are tested. */
  unitPrice: number;
  /** The price of all units, from which a percentage off is worked out. */
  total: number;
  /** Only a positive number caps. */
  limits: CampaignLimits;
  buyer: Pick<Buyer, 'paysIcms' | 'market'>;
}

export const noFigures: CampaignFigures = {
  levepaguePercentage: '0%',
  takeMorePayLessDiscount: 0,
  take3Pay2Counter: 0,
  quantityToReceive: 0,
  missingCounter: 0,
  showTakeMorePayLessDiscount: 0,
  takeSegmentedPercentage: '0%',
  takeSegmentedDiscount: 0,
  showtakeSegmentedDiscount: 0,
  maximumReached: false,
  maxProductQuantity: 0,
  vendaroDiscount: 0,
  showVendaroDiscount: 0,
  progressiveTriggers: null,
  applyDiscount: 0,
  applyDiscountValue: 0,
  haslimit: true,
};

type Figures = Partial<CampaignFigures>;
type Campaign = Partial<ProductCampaign>;

/** The figures of the first rule that fits the product. */
export function applyTakePayRules(purchase: Purchase): CampaignFigures {
  const figures = figuresOf(purchase, purchase.product.campaignsData ?? {});
  return figures ? { ...noFigures, haslimit: purchase.limits.QuantityLimit !== null, ...figures } : noFigures;
}

/** The limit that goes with a campaign's cart line, as the server gave it. */
export function getLimitValue(
  campaignType: string | number | undefined,
  limits?: CampaignLimits | null,
): number | null | undefined {
  switch (String(campaignType)) {
    case 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT':
    case 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT':
      return limits?.MoneyLimit;
    case 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT':
      return limits?.QuantityLimit;
    case 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT':
      return unlimited;
    case '4': // The kind of a customer's own campaign is a number.
    case 'PROGRESSIVE_DISCOUNT':
      return limits?.max_quantity;
    default:
      return 0;
  }
}

/** The width of a progress bar. */
export function percentage(part: number, target: number): string {
  return part >= target ? '100%' : `${(part / target) * 100}%`;
}

export function percentageValue(amount: number, percent: number | string = 0): number {
  return roundMoney((amount / 100) * (numberIn(percent) || 0));
}

/** From how many units or portions a customer's or loyalty price holds, for how many, and what one costs. */
export function termsOf({ is_bulk }: Pick<Product, 'is_bulk'>, campaign: CampaignTerms) {
  return {
    minimum: atLeastOne(is_bulk ? campaign.on_min_quantity : campaign.min_quantity),
    maximum: (is_bulk ? campaign.on_max_quantity : campaign.max_quantity) ?? unlimited,
    price: Number(is_bulk ? campaign.portion_price : campaign.price),
  };
}

/** What a unit costs the buyer while a customer's or loyalty price holds. */
export function priceWithin(product: Product, campaign: CampaignTerms, buyer: Purchase['buyer']): number {
  return loweredPrice(product, buyer, termsOf(product, campaign).price, shelfPrice(product, buyer));
}

/** The same of the last unit of a group, where only that is cheaper. Undefined for a benefit that nobody knows. */
export function promisedPrice(
  product: Product,
  campaign: SegmentedCampaign,
  buyer: Purchase['buyer'],
): number | undefined {
  if (campaign.campaing_name !== 'TAKE_MORE_PAY_LESS') return priceWithin(product, campaign, buyer);
  const shelf = shelfPrice(product, buyer);
  const saving = savingOf(campaign);
  return saving === undefined ? undefined : loweredPrice(product, buyer, shelf - saving, shelf);
}

/** Of each completed group. */
function savingOf(campaign: SegmentedCampaign): number | undefined {
  return campaign.extras?.benefit_type.code === 1 ? campaign.calculated_price : campaign.discount_price;
}

function figuresOf(purchase: Purchase, campaign: Campaign): Figures | undefined {
  const { product, quantity, unitPrice } = purchase;
  switch (campaign.campaignType) {
    case 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT':
      return earnDiscount(purchase, campaign, quantity, campaign.quantityTrigger);
    case 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT':
      return earnDiscount(purchase, campaign, roundMoney(quantity * unitPrice), campaign.amountTrigger);
    case 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT':
      return buyAmountReceiveProduct(purchase, campaign);
    case 'BXCORE_TAKE_PRODUCT_RECEIVE_PRODUCT':
      return takePay(purchase, campaign);
  }
  const segmented = product.is_segmented_campaign ? product.segmented_campaign : null;
  if (segmented?.campaing_name === 'SEGMENTED_CAMPAIGN') return takePaySegmented(purchase, segmented);
  if (segmented?.campaing_name === 'TAKE_MORE_PAY_LESS') {
    return segmentedTakeMorePayLess(purchase, segmented, savingOf(segmented) ?? 0);
  }
  if (product.is_vendaro_campaign && product.vendaro_campaign) {
    return vendaroTakeMorePayLess(purchase, product.vendaro_campaign);
  }
  return campaign.campaignType === 'PROGRESSIVE_DISCOUNT'
    ? takeProgressiveDiscount(purchase, campaign)
    : undefined;
}

/** A percentage off, once so many units or reais are reached. */
function earnDiscount(
  { total, limits }: Purchase,
  campaign: Campaign,
  reached: number,
  trigger = 0,
): Figures {
  const discount = reached >= trigger ? percentageValue(total, campaign.discountOverall) : 0;
  return {
    levepaguePercentage: percentage(reached, trigger),
    takeMorePayLessDiscount: Math.min(discount, capOf(limits.MoneyLimit)),
    haslimit: limits.MoneyLimit !== null,
  };
}

/** Gifts for each `amountTrigger` reais. Counted in cents, since fractions of a real may miss an exact multiple. */
function buyAmountReceiveProduct({ quantity, unitPrice, limits }: Purchase, campaign: Campaign): Figures {
  const amount = inCents(quantity * unitPrice);
  const trigger = inCents(campaign.amountTrigger ?? 0);
  const gifts = (campaign.targetItems ?? []).reduce((sum, gift) => sum + gift.quantityToReceive, 0);
  const limit = capOf(limits.QuantityLimit);
  const { groups, missing, bar } = groupsOf(amount, atLeastOne(trigger), limit);
  return {
    take3Pay2Counter: groups,
    // A limit of 0 doesn't cap the groups, but promises no further one.
    quantityToReceive: calcQuantityToReceive(groups, gifts, limits.QuantityLimit ?? 0),
    missingCounter: missing / 100,
    levepaguePercentage: bar,
  };
}

/** Free units of the product itself for each completed group. */
function takePay({ product, quantity, limits }: Purchase, campaign: Campaign): Figures {
  const free = campaign.targetItems?.[0]?.quantityToReceive ?? 0;
  const limit = capOf(limits.QuantityLimit);
  const { groups, missing, bar } = groupsOf(quantity, atLeastOne(campaign.originItems?.[0]?.trigger), limit);
  return {
    take3Pay2Counter: groups,
    showTakeMorePayLessDiscount: groups,
    takeMorePayLessDiscount: roundMoney(groups * basePrice(product) * free),
    quantityToReceive: calcQuantityToReceive(groups, free, limit),
    missingCounter: missing,
    levepaguePercentage: bar,
  };
}

/** From a minimum on, each unit up to a maximum costs the customer's own price. */
function takePaySegmented({ product, quantity }: Purchase, campaign: CampaignTerms): Figures {
  const { minimum, maximum, price } = termsOf(product, campaign);
  const normal = product.normal_price ?? basePrice(product);
  const normalInWholeCents = Math.floor(roundMoney(normal * 100)) / 100;
  const discount = quantity > maximum ? maximum * (normal - price) : quantity * (normalInWholeCents - price);
  return {
    showtakeSegmentedDiscount: Math.floor(quantity / minimum),
    takeSegmentedDiscount: quantity < minimum ? 0 : roundMoney(discount),
    missingCounter: minimum - quantity,
    takeSegmentedPercentage: percentage(quantity, minimum),
    maximumReached: quantity === maximum,
  };
}

/** Each completed group saves the same; the maximum counts groups, not units. */
function segmentedTakeMorePayLess(
  { product, quantity }: Purchase,
  campaign: CampaignTerms,
  saving: number,
): Figures {
  const { minimum: size, maximum } = termsOf(product, campaign);
  const groups = Math.floor(quantity / size);
  const maximumReached = groups >= maximum;
  return {
    maxProductQuantity: maximum * size,
    showtakeSegmentedDiscount: groups,
    missingCounter: size - (quantity % size),
    takeSegmentedPercentage: maximumReached ? '100%' : percentage(quantity % size, size),
    takeSegmentedDiscount: roundMoney(Math.min(groups, maximum) * saving),
    maximumReached,
  };
}

/** Only what is sold by weight has a discount here: else the loyalty list has put its price into `low_price` already. */
function vendaroTakeMorePayLess({ product, quantity }: Purchase, campaign: CampaignTerms): Figures {
  const { minimum, maximum, price } = termsOf(product, campaign);
  const units = quantity < minimum ? 0 : Math.min(quantity, maximum);
  return {
    showVendaroDiscount: Math.floor(quantity / minimum),
    vendaroDiscount: roundMoney(units * (offerPrice(product) - price)),
    missingCounter: minimum - quantity,
    maximumReached: quantity === maximum,
  };
}

/** The unit price falls tier by tier. */
function takeProgressiveDiscount({ product, quantity, buyer }: Purchase, campaign: Campaign): Figures {
  const tiers = Object.entries(campaign.progressiveTriggers ?? {}).sort(([a], [b]) => Number(a) - Number(b));
  const reached = tiers.findLast(([from]) => Number(from) <= quantity);
  return {
    progressiveTriggers: tiers.map(([from, price]) => [
      from,
      loweredPrice(product, buyer, Number(price), basePrice(product)),
    ]),
    applyDiscount: reached?.[0] ?? 0,
    applyDiscountValue: reached ? roundMoney(quantity * (basePrice(product) - reached[1])) : 0,
  };
}

/** The groups that count, and the way to the next one. At the limit the bar stays full. */
function groupsOf(amount: number, size: number, limit: number) {
  const groups = Math.min(Math.floor(amount / size), limit);
  const bar = percentage(groups < limit ? amount % size : amount, size);
  return { groups, missing: size - (amount % size), bar };
}

function calcQuantityToReceive(groups: number, each: number, limit: number): number {
  return (groups + 1 > limit ? groups : groups + 1) * each;
}

function inCents(reais: number): number {
  return Math.round(reais * 100);
}

function capOf(limit?: number | null): number {
  return limit && limit > 0 ? limit : noCap;
}

function atLeastOne(count?: number | null): number {
  return count && count > 0 ? count : 1;
}
