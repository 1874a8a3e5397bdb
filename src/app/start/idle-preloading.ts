import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, from, type Observable, of, switchMap } from 'rxjs';
import { PageService } from '../device/page.service';
import { StartUpService } from './start-up.service';

/** Fetches the other pages while the customer only looks, each in a moment of rest. */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  /** Each function lets one page be fetched. The next one to be called stands first. */
  private readonly waiting: (() => void)[] = [];
  /** Where in the queue the next page goes. */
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
      // A table of routes that has just arrived asks for all its pages in one breath. They go to the front of the queue,
      // in the table's order: the tabs' pages before rarer ones.
      this.waiting.splice(this.place, 0, resolve);
      this.place++;
      queueMicrotask(() => {
        this.place = 0;
      });
    });
  }

  private async callNext(): Promise<void> {
    while (this.waiting.length > 0) {
      await this.page.leftAlone();
      this.waiting.shift()?.();
    }
  }
}
