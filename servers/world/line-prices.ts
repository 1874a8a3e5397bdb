import { type Campaign, campaignLimits, storedPrice } from './campaigns.ts';
import type { CartLine } from './carts.ts';
import type { CustomersPrice } from './customers-price.ts';
import { day } from './dates.ts';
import { cents, type Item } from './items.ts';
import { onlineOffer } from './loyalty.ts';
import type { Product } from './products.ts';
import { type Chosen, comboPercent, listPrice, meetsMinimum, salesCampaign } from './sales-campaigns.ts';
import type { Store } from './stores.ts';

/** A cart line with all that its price depends on. */
export interface Sale {
  line: CartLine;
  item: Item;
  product: Product;
  store: Store;
  /** All lines of the cart that belong to the same discount list or combo, this one included. */
  together: Chosen[];
}

/** What a campaign takes off a line. The price of a unit stays as it is. */
interface Discount {
  discount: number;
  /** The units that it was given for. */
  quantity_triggered: number;
  campaign_type: string;
}

/** The price of one unit, without taxes. Several may hold: the first one here wins. */
export function unitPrice({ line, item, product, store, together }: Sale): number {
  if (line.price) return line.price;

  const stored = storedPrice(item);
  const running = stored && stored.end_date >= day() ? stored : undefined;
  const units = line.quantity * (store.is_external_sale ? Number(product.multiple) : 1);
  const isAskedFor = running?.id_campaign === line.storedCampaign;
  if (running && isAskedFor && units >= running.quantity) return running.price;

  const list = salesCampaign(line.campaign);
  if (list?.campaign_type === 'SALES_FORCE_SUGESTION_LIST' && meetsMinimum(list, together))
    return listPrice(item);

  if (running?.quantity === 1 && (store.is_wholesale || store.is_external_sale)) return running.price;
  if (product.wholesale_sale_price && line.quantity >= product.mva) return product.wholesale_sale_price;
  return product.sale_price;
}

/** The ICMS of one unit, and the ST of the whole line. */
export function taxes({ line, product }: Pick<Sale, 'line' | 'product'>, price: number, paysIcms: boolean) {
  const icms = paysIcms && product.sale_price_icms ? (product.icms ?? 0) : 0;
  const st = product.icms === null ? (product.internal_st ?? 0) : 0;
  return { icms_value: percentOf(price, icms), st_value: percentOf(line.quantity * price, st) };
}

/** What the campaign of a product gives: money off, and the `bonus` by which the app shows what was won. */
export function campaignReward(campaign: Campaign, quantity: number, price: number) {
  const amount = cents(quantity * price);
  const groupsOf = (whole: number, size: number) =>
    Math.min(Math.floor(whole / size), campaignLimits.QuantityLimit);
  const off = (discount: number, units = quantity) => discountOf(campaign.campaignType, discount, units);

  switch (campaign.campaignType) {
    case 'BXCORE_TAKE_PRODUCT_EARN_DISCOUNT':
    case 'BXCORE_BUY_AMOUNT_EARN_DISCOUNT': {
      const { quantityTrigger = 0, amountTrigger = 0, discountOverall } = campaign;
      if (quantity < quantityTrigger || amount < amountTrigger) return { discounts: [], bonus: null };
      const discount = Math.min(percentOf(amount, Number(discountOverall)), campaignLimits.MoneyLimit);
      return { discounts: off(discount), bonus: discount };
    }
    case 'BXCORE_BUY_AMOUNT_RECEIVE_PRODUCT': {
      const groups = groupsOf(amount, campaign.amountTrigger!);
      const gifts = campaign.targetItems!.map(({ quantityToReceive, detail: { image, name } }) => ({
        image,
        name,
        quantity: groups * quantityToReceive,
      }));
      return { discounts: [], bonus: groups > 0 ? gifts : [] };
    }
    case 'BXCORE_TAKE_PAY': {
      const free = groupsOf(quantity, campaign.quantityTrigger!);
      return { discounts: off(free * price, free), bonus: [] };
    }
    // A progressive discount.
    default: {
      // The keys are whole numbers, so they come in rising order.
      const step = Object.entries(campaign.progressiveTriggers!).findLast(
        ([from]) => quantity >= Number(from),
      );
      return { discounts: step ? off(quantity * (price - step[1])) : [], bonus: null };
    }
  }
}

/** The product's campaign as a cart line holds it. A closed combo has none. */
export function lineCampaign({ campaignsData }: Product): Campaign | null {
  if (!campaignsData.id || campaignsData.isSynthetic) return null;
  const campaign = campaignsData as Campaign;
  const trigger = campaign.originItems?.[0].trigger;
  return trigger ? { ...campaign, campaignType: 'BXCORE_TAKE_PAY', quantityTrigger: trigger } : campaign;
}

/** What the customer's own price takes off a line. */
export function customersDiscount({ line, product }: Sale, { data, extras }: CustomersPrice): Discount[] {
  const { min_quantity: minimum, max_quantity: maximum, portion_price: price } = data;
  if (!extras) return fromMinimum('SEGMENTED_CAMPAIGN', line, product, { minimum, maximum, price });
  // Of each group the last unit is cheaper, and the maximum counts groups.
  const { code, value } = extras.benefit_type;
  const saving = code === 1 ? product.sale_price - value : (product.sale_price * value) / 100;
  const groups = Math.min(Math.floor(line.quantity / minimum), maximum ?? Infinity);
  return discountOf('TAKE_MORE_PAY_LESS', groups * saving, groups);
}

export function loyaltyDiscount({ line, item, product }: Sale): Discount[] {
  const offer = onlineOffer(item);
  return offer && offer.validation === line.validation ? fromMinimum('LOYALTY', line, product, offer) : [];
}

export function comboDiscount({ line, together }: Sale, price: number): Discount[] {
  const combo = salesCampaign(line.campaign);
  if (combo?.campaign_type !== 'COMBO_FAMILY') return [];
  const discount = percentOf(line.quantity * price, comboPercent(combo, together));
  return discountOf(combo.campaign_type, discount, line.quantity);
}

/** From the minimum on, each unit up to the maximum costs the campaign's price. */
function fromMinimum(
  type: string,
  { quantity }: CartLine,
  product: Product,
  { minimum, maximum, price }: { minimum: number; maximum: number | null; price: number },
): Discount[] {
  const units = quantity < minimum ? 0 : Math.min(quantity, maximum ?? Infinity);
  return discountOf(type, units * (product.sale_price - price), units);
}

function discountOf(campaign_type: string, amount: number, quantity_triggered: number): Discount[] {
  return amount > 0 ? [{ discount: cents(amount), quantity_triggered, campaign_type }] : [];
}

function percentOf(amount: number, percent: number): number {
  return cents((amount * percent) / 100);
}
