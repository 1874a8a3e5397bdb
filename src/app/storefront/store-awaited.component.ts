/*
 * Shows placeholders for products while the store is read, and a failure notice with a retry once
 * `failed` is true. The retry calls `read()`, which resets `failed` first, so the placeholders
 * return during the new attempt.
 */
import { Component } from '@angular/core';
import { ProductsAwaitedComponent } from '../products/products-awaited.component';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { StoreOfPage } from './store-of-page';

/** Stands in a page that was opened by its address until its store is read. */
@Component({
  selector: 'app-store-awaited',
  imports: [LoadFailedComponent, ProductsAwaitedComponent],
  template: `
    @if (store.failed()) {
      <app-load-failed (retry)="store.read()" />
    } @else {
      <app-products-awaited />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    app-products-awaited {
      margin-inline: calc(-1 * var(--v-page));
    }
  `,
  host: { class: 'v-page' },
})
export class StoreAwaitedComponent {
  /**
   * Comes from the `providers` of the page around it, so this component works only inside a page
   * that lists `StoreOfPage`.
   */
  constructor(protected readonly store: StoreOfPage) {}
}
