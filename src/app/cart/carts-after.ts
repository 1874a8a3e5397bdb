import type { Cart, CartChange } from './cart.model';

/** A widget's carts once a message of the cart service has reached it. */
export function cartsAfter(carts: Cart[], message: Cart[] | CartChange | null): Cart[] {
  if (!message) return [];
  if (Array.isArray(message)) return message;
  if (!('cart_id' in message)) return [...carts, message];
  const { cart_id, total_items, total_price } = message;
  if (total_items === 0 && total_price === 0) return carts.filter((cart) => cart.id !== cart_id);
  return carts.map((cart) =>
    cart.id === cart_id ? { ...cart, total_items_count: total_items, total_price } : cart,
  );
}

/** How many items several carts hold together. */
export function itemCount(carts: Cart[]): number {
  return carts.reduce(
    (sum, { total_items_count, total_items = 0 }) =>
      sum + (total_items_count > 0 ? total_items_count : total_items),
    0,
  );
}
