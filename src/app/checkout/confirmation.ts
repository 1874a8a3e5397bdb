import type { CartItem } from '../cart/cart.model';
import { giftsOf } from '../cart/gifts-of';
import { logFailure } from '../shell/core/log-failure';
import { sameValues } from '../shell/core/same-values';

/**
 * One tap that confirms an order: all that its screen said, and the request that follows from that. An order leaves
 * only while the screen still says what it said at the tap.
 */
export interface Confirmation<T> {
  says: Said;
  /** The one request that places the order. It is put together at the same time as `says`, not when it leaves. */
  send: () => Promise<T>;
}

/** All that matters to who pays, in the words that he reads: the total, the goods, the payment, the delivery. */
export interface Said extends Record<string, unknown> {
  /** Undefined while a part of it is missing. */
  total?: number;
  /** What a partner earns by a sale. Undefined until it is known. */
  commission?: number;
}

/** The screen on which an order is confirmed. */
export interface Review<T> {
  /** What a tap would confirm at this moment; undefined once the screen shows that there is nothing to confirm. */
  confirm: () => Confirmation<T> | undefined;
  /**
   * Asks the servers anew for all that the screen says, and ends once it shows the answers. False where one is missing that
   * the total depends on: then the screen says what it said before.
   */
  readAgain: () => Promise<boolean>;
}

/** Why a confirmed order hasn't left. */
export type Objection =
  /** The screen says something else by now. The total is left out where it is the same, or couldn't be checked. */
  | { why: 'changed'; total?: number; hasNewCommission?: boolean }
  /** What the total depends on couldn't be read again. */
  | { why: 'unchecked' }
  /** Nobody sees the screen any more that was to say it. */
  | { why: 'left' }
  /** The screen shows that the cart is closed. */
  | { why: 'over' }
  /** The screen says why nothing can be ordered, as of an address outside the area. */
  | { why: 'stated' };

/**
 * The confirmation to send, or why nothing is sent. All that the screen says is read again first. What leaves is made
 * from those answers: it says the same, but holds what the servers want to have back by now.
 */
export async function checked<T>(
  confirmed: Confirmation<T>,
  { confirm, readAgain }: Review<T>,
): Promise<Confirmation<T> | Objection> {
  const isRead = await readAgain().catch(logFailure('Read again'));
  const now = confirm();
  if (!now) return { why: 'over' };
  const { total } = now.says;
  // One that wasn't known at the tap hasn't changed.
  const commission = confirmed.says.commission ?? now.says.commission;
  if (!sameValues({ ...confirmed.says, commission }, now.says)) {
    return {
      why: 'changed',
      total: isRead && total !== confirmed.says.total ? total : undefined,
      hasNewCommission: commission !== now.says.commission,
    };
  }
  if (!isRead) return { why: 'unchecked' };
  return total === undefined ? { why: 'stated' } : now;
}

/** What a review and its list say of the goods. In one order, as a server may name them in another each time. */
export function goodsSaid(lines: CartItem[]): unknown {
  const said = lines.map((line) => {
    const { product, quantity, price, icms_value, reference, additionals } = line;
    const services = additionals.map(({ name, price }) => [name, price]);
    const gifts = giftsOf(line).map(({ name, quantity }) => [name, quantity]);
    const { brand, name } = product;
    const model = reference?.reference_description;
    return [brand, name, quantity, price, icms_value, model, sorted(services), sorted(gifts)];
  });
  return sorted(said);
}

function sorted(parts: unknown[]): string[] {
  return parts.map((part) => JSON.stringify(part)).sort();
}
