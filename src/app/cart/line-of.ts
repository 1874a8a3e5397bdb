import type { ProductId } from '../products/product.model';
import type { Cart, CartItem } from './cart.model';

/** A product's line in the first cart that holds one. The index writes ids as text, the cart as numbers. */
export function lineOf(carts: Cart[], productId: ProductId): { cart: Cart; line: CartItem } | undefined {
  const wanted = String(productId);
  for (const cart of carts) {
    const line = cart.items.find(({ product }) => String(product.id) === wanted);
    if (line) return { cart, line };
  }
  return undefined;
}
