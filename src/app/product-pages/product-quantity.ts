import { computed, signal, type Signal } from '@angular/core';
import { countOf, type Terms } from '../cart/quote';
import type { Product } from '../products/product.model';
import { type Bounds, boundsOf, capQuantity, startQuantity, stepOf } from '../products/quantity-rules';
import type { PageRules } from './page-rules';

/** The counter of a product page. It starts with what the cart holds, and counts the customer's taps from there. */
export class ProductQuantity {
  /** How far the customer has counted up or down; undefined until he touches the counter. */
  private readonly counted = signal<number | undefined>(undefined);
  /** The quantity of the product that the page showed before this one. */
  private readonly carriedOver = signal(0);

  /** Follows the cart, which may be read late. */
  private readonly start = computed(() => {
    if (this.inCart()) return this.inCart();
    const product = this.product();
    const start = startQuantity(product, this.rules().place);
    const fitsStep = this.carriedOver() % stepOf(product) === 0;
    return fitsStep ? Math.max(start, this.carriedOver()) : start;
  });

  /** Stock and order limit as the counter counts them, which may be in packages. */
  readonly bounds = computed<Bounds>(() => {
    const { stock, limit } = boundsOf(this.product());
    const terms = this.terms();
    return {
      stock: isBound(stock) ? countOf(Number(stock), terms) : null,
      limit: isBound(limit) ? countOf(Number(limit), terms) : null,
    };
  });

  readonly quantity = computed(() => {
    const counted = this.counted();
    if (counted === undefined && this.inCart()) return this.inCart();
    // The cart may come to hold less than the customer has already counted down.
    const wanted = Math.max(stepOf(this.product()), this.start() + (counted ?? 0));
    return capQuantity(this.product(), wanted, this.bounds()).quantity;
  });

  constructor(
    private readonly product: Signal<Product>,
    /** 0 on a page that only adds to whatever the cart holds. */
    private readonly inCart: Signal<number>,
    private readonly terms: Signal<Terms>,
    private readonly rules: Signal<PageRules>,
  ) {}

  countTo(quantity: number): void {
    this.counted.set(quantity - this.start());
  }

  /** Forgets the customer's taps. */
  restart(): void {
    this.counted.set(undefined);
  }

  /** For another product, which takes over the quantity of the last one where it can be bought so. */
  restartWith(carriedOver: number): void {
    this.restart();
    this.carriedOver.set(carriedOver);
  }
}

function isBound(units?: number | null): units is number {
  return units !== null && units !== undefined;
}
