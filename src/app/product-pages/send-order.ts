import type { Send } from '../cart/cart-changes.service';
import { type Choice, thresholdEntry } from '../cart/cart-entries';
import type { Cart, CartAddition, CartItem, CartLineUpdate, CartProductEntry } from '../cart/cart.model';
import type { CartService } from '../cart/cart.service';
import type { Buyer } from '../markets/buyer';
import type { Product } from '../products/product.model';
import { reachesStoredPrice, type Terms } from './quote';

type Chosen = Choice & Terms & { isExternalSale: boolean };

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
  /** The line to change; without one, the product is added. */
  find: (carts: Cart[]) => { cart: Cart; line: CartItem } | undefined;
}

/** The requests that put a page's choice into the cart, for a turn of the queue of changes. */
export function sendOrder(
  cartService: CartService,
  order: Order,
  { product, choice, ofCenter, find }: Wish,
): Send {
  const { entry, addition, beforeUpdate, update } = order;
  const { quantity, storedPrice } = choice;

  /** A line that grows to the minimum of a campaign price gets that price only by an add. */
  async function claimStoredPrice(buyer: Buyer, line: CartItem): Promise<void> {
    if (!storedPrice || line.price <= storedPrice.price) return;
    if (!reachesStoredPrice(product, quantity, buyer, storedPrice)) return;
    const isExternalSale = !!buyer.market?.is_external_sale;
    const claim = thresholdEntry(line, { quantity, storedPrice, isExternalSale });
    await cartService.add(buyer, { products: [{ ...claim, reference: line.reference?.id ?? null }] });
  }

  return async (buyer, carts) => {
    const found = find(carts);
    if (found && quantity > 0) {
      await beforeUpdate?.(found.cart, found.line);
      await claimStoredPrice(buyer, found.line).finally(() =>
        cartService.update(found.cart.id, update(product, found.line, quantity)),
      );
    }
    const products = [...(found || quantity < 1 ? [] : [await entry(product, choice)]), ...ofCenter];
    if (products.length > 0) await cartService.add(buyer, { products, ...addition });
  };
}
