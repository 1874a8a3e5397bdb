import { Directive, ElementRef } from '@angular/core';

/** How far a list is pulled down to be read again: the same on every screen. */
@Directive({ selector: 'ion-refresher[appPull]' })
export class PullDirective {
  constructor({ nativeElement }: ElementRef<HTMLIonRefresherElement>) {
    Object.assign(nativeElement, { pullFactor: 0.5, pullMin: 100, pullMax: 200 });
  }
}
