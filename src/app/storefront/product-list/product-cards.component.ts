import { Component, computed, input, output } from '@angular/core';
import { PriceVariationService } from '../../products/price-variation.service';
import type { Product } from '../../products/product.model';
import type { ListOrigin } from '../product-route';
import { CardBlockComponent } from './card-block.component';

const cardsPerBlock = 30;

/** The cards of a list of any length, three a row, inside an `ion-content`. Only those near the screen exist. */
@Component({
  selector: 'app-product-cards',
  imports: [CardBlockComponent],
  template: `
    @for (block of blocks(); track block.start) {
      <app-card-block
        [products]="block.products"
        [start]="block.start"
        [continued]="!$last"
        [origin]="origin()"
        (productSelected)="productSelected.emit($event)"
      />
    }
  `,
  styles: ':host { display: block } app-card-block + app-card-block { margin-top: var(--v-6) }',
})
export class ProductCardsComponent {
  /** At the buyer's prices. */
  readonly products = input.required<Product[]>();
  readonly origin = input<ListOrigin>({});
  /** A product's page is about to open. */
  readonly productSelected = output<boolean>();

  protected readonly blocks = computed(() => {
    const products = this.products();
    return Array.from({ length: Math.ceil(products.length / cardsPerBlock) }, (_, index) => {
      const start = index * cardsPerBlock;
      return { start, products: products.slice(start, start + cardsPerBlock) };
    });
  });

  constructor(priceVariationService: PriceVariationService) {
    // Prices that a seller gave on another list, to products that he didn't put into a cart, end here.
    void priceVariationService.removeCustomPriceProducts();
  }
}
