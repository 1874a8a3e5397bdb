import { signal } from '@angular/core';
import type { FaqEntry } from './questions';

/** Which answer is open. One position serves all lists: an answer shows while its entry is marked and stands there. */
export class Accordion {
  private readonly active = signal<readonly FaqEntry[]>([]);
  private readonly selectedCartIndex = signal<number | undefined>(undefined);

  isActive(entry: FaqEntry): boolean {
    return this.active().includes(entry);
  }

  showsAnswer(entry: FaqEntry, position: number): boolean {
    return this.isActive(entry) && position === this.selectedCartIndex();
  }

  /** Entries that aren't in the shown list keep their mark. */
  toggle(shown: readonly FaqEntry[], position: number): void {
    const elsewhere = this.active().filter((entry) => !shown.includes(entry));
    const closes = position === this.selectedCartIndex();
    this.active.set(closes ? elsewhere : [...elsewhere, shown[position]]);
    this.selectedCartIndex.set(closes ? undefined : position);
  }
}
