import type { Buyer } from '../markets/buyer';
import type { Cart, CartProductEntry } from './cart.model';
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
  /** What the line is to hold; 0 for none. Screens show it until the carts have it. */
  quantity?: number;
  /** In place of `quantity`, for an add and for a screen whose carts lack the line: so many units more. */
  more?: number;
}

/** What the screen showed when the customer tapped. */
export interface Seen {
  carts: Cart[];
  /** Of the change's line. */
  quantity: number;
}

/** A wish on its way into the carts. */
export interface QueuedChange extends CartWish {
  send: Send;
  seen?: Seen;
  /** What the screen has shown of the change's line since the tap. */
  promised?: number;
  /** Whoever asked for it tells the customer of a failure. */
  quiet?: boolean;
  /** What an add puts into the carts. A later add of the same contents is a second try. */
  contents?: string;
  /** What a second try still has to do where the first one has arrived after all. */
  complete?: Send;
  /** An add of it that got no answer, and the carts before that. */
  lostAdd?: { before: Cart[]; added: CartProductEntry[] };
  /** In milliseconds: the pauses before further tries where no answer comes. Only the last failure is told. */
  retryPauses?: number[];
  /** The server has it, and the carts are yet to be read. */
  isAccepted?: boolean;
}
