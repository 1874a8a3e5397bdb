import { signal } from '@angular/core';
import type { FaqEntry } from './questions';

/**
 * Opens and closes the answers of the help page. All its lists share one open position: an answer shows while
 * its entry is active and stands at that position.
 */
export class Accordion {
  private readonly active = signal<readonly FaqEntry[]>([]);
  private readonly selectedCartIndex = signal<number | undefined>(undefined);

  isActive(entry: FaqEntry): boolean {
    return this.active().includes(entry);
  }

  showsAnswer(entry: FaqEntry, position: number): boolean {
    return this.isActive(entry) && position === this.selectedCartIndex();
  }

  /** Entries that aren't in the shown list stay active. */
  toggle(shown: readonly FaqEntry[], position: number): void {
    const elsewhere = this.active().filter((entry) => !shown.includes(entry));
    const closes = position === this.selectedCartIndex();
    this.active.set(closes ? elsewhere : [...elsewhere, shown[position]]);
    this.selectedCartIndex.set(closes ? undefined : position);
  }
}
