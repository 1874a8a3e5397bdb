import { Injectable, signal } from '@angular/core';

/** As the `info` of a navigation, it ends the pages of the stores' tab: nobody goes back to a cart that was ordered. */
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
