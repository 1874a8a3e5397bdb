import type { Buyer } from '../markets/buyer';
import { roundMoney, takeOff } from '../shell/widgets/money';
import type { Product } from './product.model';

type Priced = Pick<Product, 'price' | 'low_price' | 'is_low_price'>;
type Taxed = Pick<Product, 'icms' | 'sale_price_icms'>;
/** As a list shows it, which may have put a campaign's price in place of its own. */
type Listed = Priced &
  Taxed &
  Pick<Product, 'is_vendaro_campaign' | 'is_segmented_campaign' | 'normal_price'>;
type Payer = Pick<Buyer, 'paysIcms' | 'market'>;

/** Of one unit before taxes: a seller's own price, else the offer while it holds, else the list price. */
export function basePrice(product: Priced, customPrice?: number): number {
  return firstPrice(customPrice, product.is_low_price ? product.low_price : null, product.price);
}

/** The offer whenever the product has one, whether it holds or not. */
export function offerPrice(product: Pick<Product, 'price' | 'low_price'>): number {
  return firstPrice(product.low_price, product.price);
}

/** The first that is set and not 0. */
export function firstPrice(...prices: (number | null | undefined)[]): number {
  return prices.find(Boolean) ?? 0;
}

/** What cards and pages show as the price of one unit. */
export function currentPrice(product: Priced & Taxed, buyer: Payer, customPrice?: number): number {
  return calcPrice(product, buyer, basePrice(product, customPrice));
}

/** Any shelf price as the buyer reads it. External-sale stores name the tax apart. */
export function calcPrice(product: Taxed, buyer: Payer, price: number): number {
  return buyer.market?.is_external_sale ? price : withIcms(product, buyer, price);
}

/** With the tax even where the store names it apart. */
export function withIcms(product: Taxed, buyer: Payer, price: number): number {
  return product.sale_price_icms ? plusIcms(price, price, product, buyer) : price;
}

/** Of one unit before taxes, without the buyer's loyalty or own campaign. */
export function shelfPrice(product: Listed, buyer: Payer): number {
  if (product.is_vendaro_campaign) return product.price;
  if (!product.is_segmented_campaign || !product.normal_price) return basePrice(product);
  const isTaxed = buyer.paysIcms && product.sale_price_icms && !buyer.market?.is_external_sale;
  const tax = isTaxed ? (product.icms ?? 0) : 0;
  return roundMoney(product.normal_price / (1 + tax / 100));
}

/**
 * What a unit costs the buyer once a campaign lowers it to `price`. The cart takes the difference off the unit's
 * ordinary price, whose tax stays.
 */
export function loweredPrice(product: Taxed, buyer: Payer, price: number, ordinary: number): number {
  return takeOff(calcPrice(product, buyer, ordinary), ordinary - price);
}

/** Of one unit without any offer or campaign, as the buyer reads it. */
export function listPrice(product: Listed & Pick<Product, 'old_price'>, buyer: Payer): number {
  // The customer's own campaign has added his tax already.
  if (product.is_segmented_campaign) return product.old_price;
  return calcPrice(product, buyer, product.is_vendaro_campaign ? product.old_price : product.price);
}

/** A price that a card shows beside the current one: it carries the current one's tax, not its own. */
export function calcDiscount(
  product: Priced & Pick<Product, 'icms'>,
  buyer: Payer,
  price: number,
  customPrice?: number,
): number {
  return plusIcms(price, basePrice(product, customPrice), product, buyer);
}

/** A price in a salesperson's lists and combos, where an offer that holds takes its place. */
export function calcIcms(
  item: Pick<Product, 'low_price' | 'is_low_price' | 'icms'> & Partial<Taxed>,
  buyer: Payer,
  price: number | string,
): number {
  const base = basePrice({ ...item, price: Number(price) });
  // The items of a list don't tell whether their price grows.
  return item.sale_price_icms === false ? base : plusIcms(base, base, item, buyer);
}

/** Rounded for each unit, as the cart does it: a line costs exactly its quantity times the shown price. */
function plusIcms(
  price: number,
  taxed: number,
  { icms }: Pick<Product, 'icms'>,
  { paysIcms }: Payer,
): number {
  return paysIcms && icms ? roundMoney(price + roundMoney((taxed * icms) / 100)) : price;
}
