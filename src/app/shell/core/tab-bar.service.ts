import { Injectable, signal } from '@angular/core';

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
