import { sameValues } from '../shell/core/same-values';
import { waitedFor } from '../shell/core/waited-for';
import { countsFor } from './known-answer';

/**
 * One tap that confirms an order: all that its screen said, and the request that follows from that. Whatever changes
 * afterwards makes another confirmation. An order leaves only while the screen still says what it said at the tap.
 */
export interface Confirmation<T> {
  says: Said;
  /** The one request that places the order. It is put together at the same time as `says`, not when it leaves. */
  send: () => Promise<T>;
}

/** All that matters to who pays: the total, the goods, the payment, the delivery. */
export interface Said extends Record<string, unknown> {
  /** Undefined while a part of it is missing. */
  total?: number;
}

/** The screen on which an order is confirmed. */
export interface Review<T> {
  /** What a tap would confirm at this moment; undefined once the screen shows that there is nothing to confirm. */
  confirm: () => Confirmation<T> | undefined;
  /** When the oldest amount of the total was asked for; 0 while one is missing or being read. */
  amountsFrom: () => number;
  /** Asks for all amounts anew, and ends once the screen shows the answers. */
  readAgain: () => Promise<unknown>;
}

/** The screen says something else by now. The total is left out where it is the same, or unknown. */
interface Change {
  why: 'changed';
  total?: number;
}

/** Why a confirmed order hasn't left. */
export type Objection =
  | Change
  /** The amounts are old, and couldn't be read again. */
  | { why: 'unchecked' }
  /** The screen shows it already. */
  | { why: 'over' };

/** In milliseconds. A fee that changes within this time before the tap may be charged unseen. */
const freshFor = 60_000;

/**
 * The confirmation to send, or why nothing is sent. Old amounts, and those from before a change of the carts, are read
 * again first. Then a new confirmation leaves: it says the same, but holds what the servers want to have back by now.
 */
export async function checked<T>(
  confirmed: Confirmation<T>,
  review: Review<T>,
  cartsChangedAt: () => number,
): Promise<Confirmation<T> | Objection> {
  const areWithin = (age: number) => {
    const from = review.amountsFrom();
    return from >= cartsChangedAt() && Date.now() - from <= age;
  };
  if (areWithin(freshFor)) return confirmed;
  let changedAt: number;
  do {
    changedAt = cartsChangedAt();
    await waitedFor(review.readAgain()).catch(() => undefined);
    // Another package may have been ordered meanwhile.
  } while (cartsChangedAt() !== changedAt);
  const now = review.confirm();
  if (!now) return { why: 'over' };
  const change = changeSince(confirmed, now);
  // A new total shows already, even where something else couldn't be read.
  if (change?.total !== undefined) return change;
  if (!areWithin(countsFor)) return { why: 'unchecked' };
  return change ?? now;
}

/** Undefined where the screen still says what was confirmed. */
export function changeSince<T>(confirmed: Confirmation<T>, now: Confirmation<T>): Change | undefined {
  if (sameValues(confirmed.says, now.says)) return undefined;
  const { total } = now.says;
  return { why: 'changed', total: total === confirmed.says.total ? undefined : total };
}
