import type { Product } from './product.model';

export type Counted = Pick<
  Product,
  | 'is_mva'
  | 'mva'
  | 'use_wholesale_rule'
  | 'sale_in_multiple'
  | 'multiple'
  | 'external_multiple'
  | 'is_wholesale'
  | 'wholesale_quantity'
  | 'use_portion_in_wholesale'
  | 'amount_in_stock'
  | 'order_purchase_limit'
>;

/** Where a quantity is chosen. The electronics page counts as a standard page. */
type StartPlace = 'tile' | 'card' | 'standardPage' | 'campaignPage';

/** By how many units plus and minus go. */
export function stepOf({
  sale_in_multiple,
  multiple,
}: Pick<Counted, 'sale_in_multiple' | 'multiple'>): number {
  return (sale_in_multiple && wholeOf(multiple)) || 1;
}

/** The fewest units that a cart keeps. With the wholesale rule `mva` only says where the better price begins. */
export function minimumOf({ is_mva, mva, use_wholesale_rule }: Counted): number {
  return is_mva && !use_wholesale_rule && mva > 0 ? mva : 1;
}

/** The fewest units that a wholesale product is sold in; 0 for any other. */
export function wholesaleMinimumOf(product: Counted): number {
  return product.is_wholesale && !product.use_portion_in_wholesale ? wholeOf(product.wholesale_quantity) : 0;
}

/** The fewest units that a screen may put into a cart. */
export function leastOf(product: Counted): number {
  return Math.max(minimumOf(product), wholesaleMinimumOf(product));
}

export function startQuantity(product: Counted, place: StartPlace): number {
  const minimum = minimumOf(product);
  const step = stepOf(product);
  if (place === 'tile')
    return Math.max(minimum, product.is_wholesale ? wholeOf(product.wholesale_quantity) : 0);
  if (place === 'card') return Math.ceil(leastOf(product) / step) * step;
  // Whichever rule wins, a start below the minimum would give a line that the cart deletes.
  return Math.max(pageStart(product, place), Math.ceil(minimum / step) * step);
}

/** The largest multiple that isn't above a typed value; 0 where there is none. */
export function verifyMultiple(value: number | string, multiple: number | string): number {
  const step = wholeOf(multiple);
  return step && Math.floor(wholeOf(value) / step) * step;
}

interface CappedQuantity {
  /** 0 when not even the minimum is to be had. */
  quantity: number;
  /** What held the quantity down: the tighter of the two. */
  by?: 'stock' | 'limit';
}

/** A store's stock of a product, and the most that it sells in one order; null or undefined for no bound. */
export interface Bounds {
  stock?: number | null;
  limit?: number | null;
}

/** In units. An order limit of 0 means that there is none. */
export function boundsOf({ amount_in_stock, order_purchase_limit }: Partial<Counted>): Bounds {
  return { stock: amount_in_stock, limit: wholeOf(order_purchase_limit ?? null) || null };
}

/** The most of `wanted` that stock and order limit allow, in whole steps. */
export function capQuantity(product: Counted, wanted: number, bounds = boundsOf(product)): CappedQuantity {
  const stock = bounds.stock ?? Infinity;
  const limit = bounds.limit ?? Infinity;
  const most = Math.min(stock, limit);
  if (wanted <= most) return { quantity: wanted };
  const quantity = verifyMultiple(most, stepOf(product));
  if (quantity < leastOf(product)) return { quantity: 0, by: 'stock' };
  return { quantity, by: most === stock ? 'stock' : 'limit' };
}

/** What the customer is told when a quantity was held down. */
export const capTexts = {
  stock: 'Ops! Limite em estoque atingido.',
  limit: 'Ops! Você atingiu a quantidade máxima permitida por pedido.',
};

export type TypingPlace = 'card' | 'page' | 'cart';

/** What a confirmed text means: a quantity (0 removes), nothing at all, or that the question stays open. */
export function typedQuantity(
  product: Pick<Counted, 'sale_in_multiple' | 'multiple'>,
  text: string,
  place: TypingPlace,
): number | 'nothing' | 'again' {
  const typed = Math.floor(Number(text.replace(',', '.')));
  const readable = Number.isFinite(typed) && typed >= 0;
  const step = stepOf(product);
  if (!product.sale_in_multiple) {
    if (place === 'page') return readable && typed > 0 ? typed : 1;
    return readable ? typed : 'nothing';
  }
  if (place === 'card') return verifyMultiple(typed, step) || 'nothing';
  if (!readable || typed % step !== 0) return 'again';
  if (place === 'page') return typed || step;
  // The correction to a multiple may empty the field: that is no wish to delete the line.
  return text.trim() === '' ? 'nothing' : typed;
}

/** Where several rules hold, the last one wins. */
function pageStart(product: Counted, place: StartPlace): number {
  const { sale_in_multiple, is_mva, use_wholesale_rule } = product;
  const starts = [
    wholesaleMinimumOf(product),
    place === 'standardPage' && sale_in_multiple ? product.external_multiple : 0,
    is_mva && (sale_in_multiple || !use_wholesale_rule) ? product.mva : 0,
    sale_in_multiple ? product.multiple : 0,
  ];
  return starts.map(wholeOf).findLast(Boolean) ?? 1;
}

/** Servers send some counts as text. 0 for what is no count. */
function wholeOf(value: number | string | null): number {
  const whole = Math.floor(Number(value));
  return Number.isFinite(whole) && whole > 0 ? whole : 0;
}
