import type { Send } from '../cart/cart-changes.service';
import type { Choice } from '../cart/cart-entries';
import type { Cart, CartAddition, CartItem, CartLineUpdate, CartProductEntry } from '../cart/cart.model';
import type { CartService } from '../cart/cart.service';
import type { LineQuantityService } from '../cart/line-quantity.service';
import type { Product } from '../products/product.model';
import type { Terms } from './quote';

type Chosen = Choice & Terms;

/** How a page puts its product into the cart, and where it goes then. */
export interface Order {
  entry: (product: Product, choice: Chosen) => CartProductEntry | Promise<CartProductEntry>;
  /** What the add's request holds beside its products. */
  addition?: Pick<CartAddition, 'is_main'>;
  /** Changes what an update can't, in the same turn. */
  beforeUpdate?: (cart: Cart, line: CartItem) => Promise<unknown>;
  update: (product: Product, line: CartItem, quantity: number) => CartLineUpdate;
  leave: () => unknown;
}

interface Wish {
  product: Product;
  choice: Chosen;
  /** What a distribution centre adds to it. */
  ofCenter: CartProductEntry[];
  /** The product's line. */
  find: (carts: Cart[]) => { cart: Cart; line: CartItem } | undefined;
  /** The page shows what it holds, and changes that. Else the choice is added to it. */
  knowsLine: boolean;
}

/** The requests that put a page's choice into the cart, for a turn of the queue of changes. */
export function sendOrder(
  cartService: CartService,
  lines: LineQuantityService,
  { entry, addition, beforeUpdate, update }: Order,
  { product, choice, ofCenter, find, knowsLine }: Wish,
): Send {
  const { quantity } = choice;
  return async (buyer, carts) => {
    const found = find(carts);
    if (found && quantity > 0) {
      await beforeUpdate?.(found.cart, found.line);
      if (knowsLine)
        await lines.set({ buyer, ...found }, quantity, (units) => update(product, found.line, units));
    }
    const isAdded = quantity > 0 && !(found && knowsLine);
    const added = isAdded ? [lines.priced(await entry(product, choice), product, buyer, carts)] : [];
    const products = [...added, ...ofCenter];
    if (products.length > 0) await cartService.add(buyer, { products, ...addition });
  };
}
