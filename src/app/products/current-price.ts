import type { Buyer } from '../markets/buyer';
import { roundMoney } from '../shell/widgets/money';
import type { Product } from './product.model';

type Priced = Pick<Product, 'price' | 'low_price' | 'is_low_price'>;
type Taxed = Pick<Product, 'icms' | 'sale_price_icms'>;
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

/** A campaign's price as the buyer reads it, in every kind of store. */
export function withIcms(product: Taxed, buyer: Payer, price: number): number {
  return product.sale_price_icms ? plusIcms(price, price, product, buyer) : price;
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
  item: Pick<Product, 'low_price' | 'is_low_price' | 'icms'>,
  buyer: Payer,
  price: number | string,
): number {
  const base = basePrice({ ...item, price: Number(price) });
  return plusIcms(base, base, item, buyer);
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
