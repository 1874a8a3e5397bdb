import { Injectable, signal } from '@angular/core';

/** The `info` of a navigation that leaves the stores' tab with nothing to come back to. */
export const endsStoresTab = 'endsStoresTab';

/** Pages with an action at the bottom hide the tab bar while they are shown. */
@Injectable({ providedIn: 'root' })
export class TabBarService {
  private readonly shown = signal(true);
  readonly visible = this.shown.asReadonly();

  show(): void {
    this.shown.set(true);
  }

  hide(): void {
    this.shown.set(false);
  }
}
