/*
 * Draws the outline of a store's front, a banner and five round departments, for as long as the
 * store it is given has not failed. Once it fails the outline goes, and only the
 * StoreAwaitedComponent below it stays, which is drawn in both cases.
 */
import { Component } from '@angular/core';
import { StoreAwaitedComponent } from './store-awaited.component';
import { StoreOfPage } from './store-of-page';

/** Holds the place of a store's front until its store is read and its banner is known, so that nothing jumps. */
@Component({
  selector: 'app-front-awaited',
  imports: [StoreAwaitedComponent],
  template: `
    @if (!store.failed()) {
      <div class="v-awaited">
        <i class="banner"></i>
        <div class="departments">
          @for (place of [1, 2, 3, 4, 5]; track place) {
            <i></i>
          }
        </div>
      </div>
    }
    <app-store-awaited />
  `,
  styles: `
    :host {
      display: block;
    }
    .banner {
      height: 128px;
      margin: var(--v-1) var(--v-page) var(--v-2);
      border-radius: var(--v-r-card);
    }
    .departments {
      display: flex;
      gap: 1rem;
      height: calc(74px + 2 * var(--v-l-small));
      margin-top: var(--v-touch);
      padding-inline-start: var(--v-page);
      overflow: hidden;
    }
    .departments > * {
      flex: none;
      width: 60px;
      height: 60px;
      border-radius: 50%;
    }
  `,
})
export class FrontAwaitedComponent {
  /**
   * Nothing is provided here, so this is the instance of the enclosing page. With a provider of
   * its own the component would watch a store that nobody started.
   */
  constructor(protected readonly store: StoreOfPage) {}
}
