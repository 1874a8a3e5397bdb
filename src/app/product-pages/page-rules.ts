import type { Cart, CartItem } from '../cart/cart.model';
import { lineOf } from '../cart/line-of';
import type { Product } from '../products/product.model';
import type { Model } from './parts/select-custom.component';

/** In what the product pages differ. */
export interface PageRules {
  place: 'standardPage' | 'campaignPage';
  /** Reads the product's detail, and knows a seller's own price. */
  detail?: boolean;
  /** Its add asks for a wholesale store's campaign price. */
  storedPrices?: boolean;
  /** In an external-sale store its add counts packages. */
  packages?: boolean;
  /** Asks what is left of the campaign for the customer, who waits only where the answer is used. */
  limits?: 'used' | 'unused';
  /** What the search service is told: the opening, or the add. */
  searchEvent: 'click' | 'conversion';
  /** Where a line doesn't go by the product's id: the one of a cart that stands for the product and its model. */
  findLine?: (cart: Cart, product: Product, model?: Model) => CartItem | undefined;
}

/** In the first cart. Once a model is chosen, the line of another model is another product's. */
export function lineIn(carts: Cart[], product: Product, model: Model | null, { findLine }: PageRules) {
  const cart = carts.at(0);
  if (cart && findLine) {
    const line = findLine(cart, product, model ?? undefined);
    return line && { cart, line };
  }
  const fits = ({ reference }: CartItem) =>
    !model || String(reference?.id ?? product.id) === String(model.id);
  return cart && lineOf([{ ...cart, items: cart.items.filter(fits) }], product.id);
}
