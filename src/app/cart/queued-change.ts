import type { Buyer } from '../markets/buyer';
import type { Cart } from './cart.model';
import type { ChangeSubject } from './change-subject';

/**
 * Makes the requests of one change when its turn has come. `carts` are what the server holds at that moment: only
 * they tell whether a product has to be added or its line updated. `quantity` is what the line is to hold then. Where
 * an answer is missing it may be called once more, with the carts of then. An add comes last: it isn't sent twice.
 */
export type Send = (carts: Cart[], quantity: number) => Promise<unknown>;

/** What the customer asked for with a tap. */
export interface CartWish {
  /** Who buys where, as the screen showed it at the tap. */
  buyer: Buyer;
  about: ChangeSubject;
  /** What the screen shows of the line from now on; 0 for none. */
  quantity?: number;
  /** In place of `quantity`, for what is added to whatever the line holds: so many units. */
  more?: number;
}

/** A wish on its way into the carts. */
export interface QueuedChange extends CartWish {
  send: Send;
  /** The carts on the screen before the tap, and what it showed of the line. */
  seen: { carts: Cart[]; quantity: number };
  /** What the line is to hold, once that was counted from what it held: see `targetOf`. */
  target?: number;
  /** The buyer's order was under way at the tap. */
  isDuringOrder?: boolean;
  /** What an add puts into the carts. A later add of the same contents is a second try. */
  contents?: string;
  /** For steppers, in milliseconds: the pauses before further tries where no answer comes. */
  retryPauses?: number[];
}
