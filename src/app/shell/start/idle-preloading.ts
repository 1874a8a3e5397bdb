import { Injectable } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, from, type Observable, of, switchMap } from 'rxjs';
import { PageService } from '../../device/page.service';
import { StartUpService } from './start-up.service';

/** Fetches the other pages while the customer looks at the first one, each in a moment of rest. */
@Injectable({ providedIn: 'root' })
export class IdlePreloading implements PreloadingStrategy {
  private turn = this.startUp.atRest;

  constructor(
    private readonly startUp: StartUpService,
    private readonly page: PageService,
  ) {}

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    this.turn = this.turn.then(() => this.page.idle());
    // A page that can't be had now is fetched again when it is opened.
    return from(this.turn).pipe(
      switchMap(load),
      catchError(() => of(null)),
    );
  }
}
