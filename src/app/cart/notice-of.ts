import { capTexts } from '../products/quantity-rules';
import { bulk } from '../shell/widgets/bulk.pipe';
import { arrivalsOf } from './arrival-of';
import type { Cart, CartItem } from './cart.model';
import type { Outcome } from './change-sender';
import type { QueuedChange } from './queued-change';

const goneText = 'Ops! Este produto não está mais no carrinho.';

/** What the customer is told of an accepted change: undefined where the carts hold what his screen has shown. */
export function noticeOf(
  change: QueuedChange,
  { before, added }: Outcome,
  carts: Cart[],
): string | undefined {
  const { about, buyer, quantity, more = Infinity, seen } = change;
  if (hasLostLine(change, carts)) return goneText;
  const arrivals = arrivalsOf(added, before, carts);
  const cutBy = arrivals.find((arrival) => arrival.cutBy)?.cutBy;
  if (cutBy) return capTexts[cutBy];
  const line = about.find?.(carts);
  const shown = quantity ?? seen.quantity + more;
  // By another phone, a request that the connection has repeated, or before the screen knew the carts.
  const fuller =
    line && line.quantity > shown ? line : arrivals.find(({ added, arrived }) => arrived > added)?.line;
  return fuller && `Seu carrinho já tem ${countOf(fuller, !!buyer.market?.is_external_sale)} deste produto.`;
}

/** The cart page changes lines only: one that was deleted on another phone isn't added anew. */
function hasLostLine({ about, quantity, seen, target }: QueuedChange, carts: Cart[]): boolean {
  return !!quantity && target === undefined && !!about.find?.(seen.carts) && !about.find(carts);
}

function countOf({ product, quantity }: CartItem, isExternalSale: boolean): string {
  if (product.bulk) return isExternalSale ? `${quantity}kg` : bulk(quantity * product.bulk_portion);
  return `${quantity} ${quantity === 1 ? 'unidade' : 'unidades'}`;
}
