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
  /** Left out where the total is the same as before, but its instalments or the wallet's part changed. */
  newTotal?: number;
  /** There is nothing left to confirm: the customer has left, or sees that the cart is closed. */
  isOver?: boolean;
}

interface Confirmed {
  /** None while a part of it is missing. */
  total?: number;
  installments?: number;
  /** What the wallet pays of the total. */
  wallet?: number;
}

/** The amounts that a checkout shows for confirmation, and when they were read. */
export class Amounts {
  private readAt = Date.now();
  /** What the customer saw before a reading that failed or came too late: he hasn't been told of a change yet. */
  private unchecked?: { seen?: Confirmed };

  constructor(private readonly source: Source) {}

  get areOld(): boolean {
    return Date.now() - this.readAt > freshFor;
  }

  /** For a checkout that reads all its amounts anew for reasons of its own. */
  noteReading(): void {
    this.readAt = Date.now();
    this.unchecked = undefined;
  }

  /** Null where the customer still sees what he saw before. */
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
