import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { AdditionalService, Product } from './product.model';

const texts = [
  'sku',
  'barcode',
  'brand',
  'category',
  'market_name',
  'description',
  'image',
  'small_image',
] as const;

/** A server's record as a product that is safe to draw. One without id, name or price counts as a failed read. */
export function productOf(record: unknown): Product {
  const [product] = productsOf([record]);
  return recordOf(product);
}

/** The same for a list, where an unusable record costs only its own place. */
export function productsOf(list: unknown): Product[] {
  const named = recordsOf<Product>(list, 'name').map((record) => ({
    ...record,
    id: record.objectID ?? record.id,
  }));
  return recordsOf<Product>(named, 'id', ({ name }) => name !== '', hasPrice).map(completed);
}

export function hasPrice({ price }: { price?: unknown }): boolean {
  return amountOf(price) !== null;
}

/** Servers write some amounts as text. Null for what is no amount. */
export function amountOf(value: unknown): number | null {
  const amount = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof amount === 'number' && amount >= 0 && amount < Infinity ? amount : null;
}

/** Where being absent says something (`icms`, `campaignsData`, `for_sale`), a field stays as it came. */
function completed(record: Product): Product {
  const low_price = amountOf(record.low_price);
  return {
    ...record,
    ...Object.fromEntries(texts.map((name) => [name, record[name] ?? ''])),
    price: Number(record.price),
    low_price,
    is_low_price: !!low_price && !!record.is_low_price,
    max_price: amountOf(record.max_price),
    wholesale_sale_price: amountOf(record.wholesale_sale_price),
    bulk_portion: amountOf(record.bulk_portion) ?? 0,
    gallery: innerRecordsOf(record.gallery, 'url'),
    references: innerRecordsOf(record.references, 'id'),
    additionals: innerRecordsOf<AdditionalService>(record.additionals, 'id', 'name', hasPrice),
  };
}
