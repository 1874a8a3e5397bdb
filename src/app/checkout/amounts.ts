import { sameValues } from '../shell/core/same-values';

/** In milliseconds. */
const freshFor = 60_000;

interface Source {
  /** Reads anew all that the total depends on, and ends once the screen shows it. Rejects where that fails. */
  read: () => Promise<unknown>;
  /** What the customer confirms; undefined without an open cart. */
  shown: () => Confirmed | undefined;
}

interface Confirmed {
  /** None while a part of it is missing. */
  total?: number;
  installments?: number;
}

/** What the customer of a checkout confirms, and since when it stands there. */
export class Amounts {
  private readAt = Date.now();

  constructor(private readonly source: Source) {}

  get areOld(): boolean {
    return Date.now() - this.readAt > freshFor;
  }

  /** The checkout reads all of them for reasons of its own. */
  noteReading(): void {
    this.readAt = Date.now();
  }

  /** Null where the customer still sees what he saw before; else the total, if it is another one. */
  async readAgain(): Promise<{ newTotal?: number } | null> {
    const [before, startedAt] = [this.source.shown(), Date.now()];
    await this.source.read();
    this.readAt = startedAt;
    const now = this.source.shown();
    if (now && sameValues(now, before)) return null;
    return now?.total === before?.total ? {} : { newTotal: now?.total };
  }
}
