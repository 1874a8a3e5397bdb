import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, from, type Observable, of, switchMap } from 'rxjs';
import { PageService } from '../device/page.service';
import { StartUpService } from './start-up.service';

/** In milliseconds. Who tapped or scrolled more lately than this is likely to go on. */
const rest = 4000;

/** Fetches the other pages while the customer only looks, each in a moment of rest. */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private readonly waiting: (() => void)[] = [];
  private place = 0;

  constructor(
    private readonly startUp: StartUpService,
    private readonly page: PageService,
  ) {}

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    // A page that can't be had now is fetched again when it is opened.
    return from(this.turn()).pipe(
      switchMap(load),
      catchError(() => of(null)),
    );
  }

  private turn(): Promise<void> {
    return new Promise((resolve) => {
      if (this.waiting.length === 0) void this.startUp.atRest.then(() => this.callNext());
      // What a route that just arrived leads to goes first, in its own order: the tabs' pages before rarer ones.
      this.waiting.splice(this.place++, 0, resolve);
      queueMicrotask(() => (this.place = 0));
    });
  }

  private async callNext(): Promise<void> {
    while (this.waiting.length > 0) {
      await this.page.idle();
      if (this.page.untouchedFor > rest) this.waiting.shift()?.();
    }
  }
}
