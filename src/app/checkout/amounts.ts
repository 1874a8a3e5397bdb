import { sameValues } from '../shell/core/same-values';
import { waitedFor } from '../shell/core/waited-for';

/** In milliseconds. */
const freshFor = 60_000;

interface Source {
  /**
   * Reads anew all that the total depends on, and ends once the screen shows it or is left. Rejects where that
   * fails.
   */
  read: () => Promise<unknown>;
  /** What the customer confirms; undefined once he has left, or sees that the cart is closed. */
  shown: () => Confirmed | undefined;
}

export interface AmountChange {
  newTotal?: number;
  /** There is nothing left to confirm, which the customer sees. */
  isOver?: boolean;
}

interface Confirmed {
  /** None while a part of it is missing. */
  total?: number;
  installments?: number;
  /** What the wallet pays of it. */
  wallet?: number;
}

/** What the customer of a checkout confirms, and since when it stands there. */
export class Amounts {
  private readAt = Date.now();
  /** What the customer saw before a reading that failed or came too late: he hasn't been told of a change yet. */
  private unchecked?: { seen?: Confirmed };

  constructor(private readonly source: Source) {}

  get areOld(): boolean {
    return Date.now() - this.readAt > freshFor;
  }

  /** The checkout reads all of them for reasons of its own. */
  noteReading(): void {
    this.readAt = Date.now();
    this.unchecked = undefined;
  }

  /** Null where the customer still sees what he saw before; else the total, if it is another one. */
  async readAgain(): Promise<AmountChange | null> {
    this.unchecked ??= { seen: this.source.shown() };
    const before = this.unchecked.seen;
    const startedAt = Date.now();
    this.readAt = 0;
    await waitedFor(this.source.read());
    this.readAt = startedAt;
    this.unchecked = undefined;
    const now = this.source.shown();
    if (!now) return { isOver: true };
    if (sameValues(now, before)) return null;
    return now.total === before?.total ? {} : { newTotal: now.total };
  }
}
