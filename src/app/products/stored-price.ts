import type { CampaignProductPrice, CampaignProducts } from '../markets/campaign-prices.service';
import type { Buyer } from '../markets/buyer';
import { dateIn } from '../shell/core/date-in';
import { storedRecordOf } from '../shell/core/records-of';
import { basePrice } from './current-price';
import type { Product } from './product.model';

/** The campaign price of a wholesale store for a product. One that has expired counts as absent. */
export function storedPriceOf(
  prices: CampaignProducts | null,
  sku: string,
): CampaignProductPrice | undefined {
  // A record is checked only when it is needed: a branch has thousands of them, and few are shown.
  const stored = storedRecordOf<CampaignProductPrice>(prices?.[sku], { numbers: ['quantity', 'price'] });
  return stored && stored.price > 0 && !isExpired(stored) ? stored : undefined;
}

/** After 23:59 of its last day, by the phone's clock: read as UTC, the day would end too early in Brazil. */
export function isExpired({ end_date }: CampaignProductPrice, now = new Date()): boolean {
  return now > new Date(`${dateIn(end_date)?.slice(0, 10)}T23:59:00`);
}

/** What a unit costs because so many are bought; undefined while that is the shelf's price. */
export function priceOfMany(
  { use_wholesale_rule, mva, wholesale_sale_price }: Product,
  units: number,
  stored?: CampaignProductPrice,
): number | undefined {
  if (stored && units >= stored.quantity) return stored.price;
  return use_wholesale_rule && mva > 0 && units >= mva ? (wholesale_sale_price ?? undefined) : undefined;
}

/** The product as a unit in the cart is charged: a lower price makes the ordinary one the old one. */
export function atLinePrice(product: Product, price = basePrice(product)): Product {
  const ordinary = basePrice(product);
  if (price === ordinary) return product;
  return price < ordinary
    ? { ...product, low_price: price, is_low_price: true }
    : { ...product, price, low_price: null, is_low_price: false };
}

/** In the stores that have campaign prices, one without a minimum is simply the product's price. */
export function withStoredPrice(
  product: Product,
  { market, campaignProducts }: Pick<Buyer, 'market' | 'campaignProducts'>,
): Product {
  const stored = storedPriceOf(campaignProducts, product.sku);
  if (!stored || stored.quantity > 1 || !(market?.is_wholesale || market?.is_external_sale)) return product;
  const { price } = stored;
  return product.low_price
    ? { ...product, low_price: price, is_low_price: true, sale_price: price }
    : { ...product, price, sale_price: price };
}
