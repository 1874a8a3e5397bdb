import type { Buyer } from '../../markets/buyer';
import { calcPrice, currentPrice } from '../../products/current-price';
import type { Product } from '../../products/product.model';
import { priceWithin } from '../../products/take-pay-rules';

/** The price of the page, and the one that is struck through. None for a loyalty offer that lowers nothing. */
export function shownPrice(
  product: Product,
  buyer: Pick<Buyer, 'paysIcms' | 'market'>,
  ownPrice?: number,
): { price: number; old?: number } | undefined {
  const { price, low_price, is_low_price, is_bulk, vendaro_campaign, normal_price } = product;
  // The customer's own price holds only from a minimum quantity on, so the selector tells of it.
  if (product.is_segmented_campaign && normal_price) return { price: normal_price, old: product.old_price };
  const current = currentPrice(product, buyer, ownPrice);
  if (!is_low_price || !low_price) return { price: current };
  if (!product.is_vendaro_campaign || !vendaro_campaign) {
    return { price: current, old: calcPrice(product, buyer, price) };
  }
  const promised = priceWithin(product, vendaro_campaign, buyer);
  // For what is sold by weight, the offer is the price of a kilogram, which may lie above that of a portion.
  if (is_bulk) {
    const old = low_price > price ? product.old_price : product.sale_price;
    return { price: promised, old: calcPrice(product, buyer, old) };
  }
  return low_price < price
    ? { price: ownPrice ? current : promised, old: calcPrice(product, buyer, product.sale_price) }
    : undefined;
}
