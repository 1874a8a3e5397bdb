import type { Cart } from '../cart/cart.model';
import type { OrderItem } from './order.model';

export interface MissingItem {
  name: string;
  image?: string | null;
  wanted: number;
  /** What the cart holds of it. */
  held: number;
}

/** What a store no longer has, or not as much of it, when an order's cart is rebuilt. */
export function missingItems(ordered: OrderItem[], carts: Pick<Cart, 'items'>[]): MissingItem[] {
  const items = heldItems(ordered, carts);
  // An order that shares no name with a filled cart says nothing: its lines may be named in another way.
  const isNamedOtherwise =
    items.every(({ held }) => held === 0) && carts.some(({ items }) => items.length > 0);
  return isNamedOtherwise ? [] : items.filter(({ held, wanted }) => held < wanted);
}

/** How many units of what was ordered the carts hold, by its name. */
export function unitsHeld(ordered: OrderItem[], carts: Pick<Cart, 'items'>[]): number {
  return heldItems(ordered, carts).reduce((units, { held }) => units + held, 0);
}

/** Whether the carts hold, by its name, all that was ordered. */
export function holdsAll(ordered: OrderItem[], carts: Pick<Cart, 'items'>[]): boolean {
  const items = heldItems(ordered, carts);
  return items.length > 0 && items.every(({ held, wanted }) => held >= wanted);
}

function heldItems(ordered: OrderItem[], carts: Pick<Cart, 'items'>[]): MissingItem[] {
  const wanted = new Map<string, MissingItem>();
  // The store's substitutes were never in the cart.
  for (const { name, image, quantity } of ordered.filter((item) => !item.product_replaced)) {
    const before = wanted.get(name)?.wanted ?? 0;
    wanted.set(name, { name, image, wanted: before + quantity, held: 0 });
  }
  for (const { product, quantity } of carts.flatMap(({ items }) => items)) {
    const item = wanted.get(product.name);
    if (item) item.held += quantity;
  }
  return [...wanted.values()];
}
