/*
 * Gives its HTML template a product, the chosen quantity and the function that works out what they
 * pay back. When the template renders nothing, the styles hide the host, so it leaves no gap in
 * the page.
 */
import { Component, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';
import type { Product } from '../../products/product.model';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { cashbackFor } from './cashback-for';

addIcons({ informationCircleOutline });

/** What a quantity of a product pays back. */
@Component({
  selector: 'product-cashback',
  imports: [IonIcon, NumberToBRLPipe],
  templateUrl: './product-cashback.component.html',
  styles: `
    :host {
      display: grid;
      gap: var(--v-2);
    }
    :host(:empty) {
      display: none;
    }
    .offer {
      padding: var(--v-1);
      border-radius: var(--v-r-control);
      background: var(--v-purple-soft);
    }
    .v-small b {
      margin-inline-end: 0.25em;
    }
    .v-icon-btn {
      color: var(--v-purple-text);
    }
  `,
})
export class ProductCashbackComponent {
  readonly product = input.required<Product>();
  readonly quantity = input.required<number>();

  protected readonly quantityReturn = signal(true);
  /**
   * A template reaches only what its class holds, so the imported function needs a field to be
   * called from there.
   */
  protected readonly cashbackFor = cashbackFor;
}
