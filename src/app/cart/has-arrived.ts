import type { Cart, CartItem, CartProductEntry } from './cart.model';
import { type ChangeSubject, quantityIn } from './change-subject';
import type { QueuedChange } from './queued-change';

/**
 * Whether the carts show that the server has a change, although its answer got lost. `added` is what the change was
 * to add. Only its own lines are compared: others may have been changed meanwhile.
 */
export function hasArrived(
  { about, quantity, contents }: QueuedChange,
  before: Cart[],
  after: Cart[],
  added: CartProductEntry[],
): boolean {
  const setsQuantity = quantity !== undefined && contents === undefined;
  if (setsQuantity) {
    // Any other quantity is somebody else's change, or half of this one.
    if (quantityIn(after, about) !== quantity) return false;
    // Added goods may have a line of their own, such as a distribution centre's: that one has to have changed too.
    if (added.length === 0) return true;
  }
  return summaryOf(linesOf(after, about, added)) !== summaryOf(linesOf(before, about, added));
}

function linesOf(carts: Cart[], about: ChangeSubject, added: CartProductEntry[]): CartItem[] {
  const lines = carts.flatMap(({ items }) => items);
  if (added.length > 0) {
    const ids = new Set(added.map(({ id }) => String(id)));
    return lines.filter(({ product }) => ids.has(String(product.id)));
  }
  if (!about.find) return lines;
  const line = about.find(carts);
  return line ? [line] : [];
}

function summaryOf(lines: CartItem[]): string {
  return lines.map(({ id, quantity, price }) => [id, quantity, price].join()).join(';');
}
