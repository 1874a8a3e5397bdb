import type { Product } from './products.ts';
import type { Store } from './stores.ts';
import type { World } from './world.ts';

export interface Buyer {
  /** Id of the user who fills the cart. */
  owner: number;
  /** For whom he buys, in digits: himself or a customer. */
  document: string;
}

/** One open cart. It holds what was chosen; what that costs is worked out whenever it is read. */
export interface Cart extends Buyer {
  id: number;
  store: number;
  /** The distribution centre that sends its products, when that isn't the store itself. */
  center: number | null;
  lines: CartLine[];
  coupon?: string;
  /** As `Date.now()` gives it. */
  changedAt: number;
  /** Items that a check of the cart changes once, by number. */
  surprises: Record<number, 'due' | 'over'>;
  /** Electronics: ids of the packages that it was split into, by seller and way of delivery. */
  packageIds: Record<string, number>;
}

export type DeliveryType = 'delivery' | 'pickup';

export interface CartLine {
  id: number;
  product: number;
  /** Id of the chosen model. */
  reference?: number;
  /** Id of the discount list or combo. */
  campaign?: number;
  /** Portions of what is sold by weight. */
  quantity: number;
  /** Ids of services. */
  additionals: number[];
  /** A seller's own price of one unit. */
  price?: number;
  /** Id of the wholesale campaign whose price was asked for. */
  storedCampaign?: number;
  /** Token of a loyalty offer. */
  validation?: string;
  deliveryType?: DeliveryType;
}

/** The cart that takes a product, opened if there is none: each centre has its own. */
export function cartFor(world: World, buyer: Buyer, store: Store, product: Product): Cart {
  const center = product.is_from_distribution_center && product.market !== store.id ? product.market : null;
  const open = world.openCarts(buyer.owner, buyer.document, store.id).find((cart) => cart.center === center);
  if (open) return open;
  const cart: Cart = {
    ...buyer,
    id: ++world.lastIds.cart,
    store: store.id,
    center,
    lines: [],
    changedAt: Date.now(),
    surprises: {},
    packageIds: {},
  };
  world.carts.push(cart);
  return cart;
}

/** The line of a product, model and campaign list, begun with no units if there is none. */
export function lineFor(
  world: World,
  cart: Cart,
  key: Pick<CartLine, 'product' | 'reference' | 'campaign'>,
): CartLine {
  const known = cart.lines.find(
    ({ product, reference, campaign }) =>
      product === key.product && reference === key.reference && campaign === key.campaign,
  );
  if (known) return known;
  const line = { ...key, id: ++world.lastIds.line, quantity: 0, additionals: [] };
  cart.lines.push(line);
  return line;
}
