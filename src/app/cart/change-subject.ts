import type { Product } from '../products/product.model';
import type { Cart, CartItem } from './cart.model';
import { lineOf, type WantedLine } from './line-of';

/** What a change of the carts is about. */
export interface ChangeSubject {
  /** Tells the subject from others as long as no cart has its line. */
  name: string;
  /** The subject's line in these carts. A whole cart or a pack of products has no `find`. */
  find?: (carts: Cart[]) => CartItem | undefined;
}

/** What the subject's line holds; 0 without a line. */
export function quantityIn(carts: Cart[], { find }: ChangeSubject): number {
  return find?.(carts)?.quantity ?? 0;
}

/** A product's line, whether a cart has it yet or not. Of several, the one that `wanted` names. */
export function productLine(
  product: Pick<Product, 'id'> & Partial<Pick<Product, 'sku'>>,
  wanted?: WantedLine,
): ChangeSubject {
  const model = wanted?.model && String(wanted.model.id) !== String(product.id) ? `/${wanted.model.id}` : '';
  return {
    name: `product ${product.id}${model}`,
    find: (carts) => lineOf(carts, product, wanted)?.line,
  };
}

export function cartLine({ id }: Pick<CartItem, 'id'>): ChangeSubject {
  return {
    name: `line ${id}`,
    find: (carts) => carts.flatMap(({ items }) => items).find((line) => line.id === id),
  };
}
