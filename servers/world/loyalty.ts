import { day } from './dates.ts';
import { cents, type Item } from './items.ts';
import type { Product } from './products.ts';

/** A price for customers who tell their document. Minimum and maximum are counted in units, or in portions. */
interface LoyaltyOffer {
  price: number;
  minimum: number;
  maximum: number | null;
  /** The app must send this token with the product, else the cart line doesn't get the price. */
  validation: string;
  /** From when to when the price holds, in days from today. */
  days?: [number, number];
}

/** The price for an order in the app. */
export function onlineOffer({ sku, rules }: Item): LoyaltyOffer | undefined {
  if (!rules['loy']) return undefined;
  return {
    price: Number(rules['loy']),
    minimum: Number(rules['loymin'] ?? 1),
    maximum: rules['loymax'] ? Number(rules['loymax']) : null,
    validation: `online-${sku}`,
  };
}

/** The price at a store's till. */
export function physicalOffer({ item, sku, price }: Item): LoyaltyOffer | undefined {
  if (item > 46) return undefined;
  const maximum = item % 5 === 0 ? 6 : null;
  return { price: cents(price * 0.85), minimum: 1, maximum, validation: `physical-${sku}`, days: [-7, 7] };
}

export type LoyaltyRecord = ReturnType<typeof loyaltyRecord>;

export function loyaltyRecord(product: Product, { price, minimum, maximum, validation, days }: LoyaltyOffer) {
  return {
    product: {
      ...product,
      product_id: product.id,
      physical_bulk_portion: product.bulk_portion,
      sell_limit_per_customer: maximum,
      start_date: days ? day(days[0]) : null,
      end_date: days ? day(days[1]) : null,
    },
    data: {
      // A product that is weighed tells the price of a kilogram here.
      price: product.is_bulk ? cents((price * 1000) / product.bulk_portion) : price,
      portion_price: price,
      min_quantity: minimum,
      max_quantity: maximum,
      on_min_quantity: minimum,
      on_max_quantity: maximum,
      seal_value: 'Cliente Vendaro',
      seal_color: '#0B6B4F',
    },
    validation,
    sell_limit_per_customer: maximum,
  };
}
