import { Component } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';

/** The shapes of the first product cards, until they come. */
@Component({
  selector: 'app-products-awaited',
  imports: [IonSkeletonText],
  template: `
    @for (card of [1, 2, 3, 4, 5, 6]; track card) {
      <div class="v-stack">
        <ion-skeleton-text animated class="picture" />
        <ion-skeleton-text animated class="name" />
        <ion-skeleton-text animated class="price" />
      </div>
    }
  `,
  styles: `
    .picture {
      --border-radius: var(--v-r-control);
      height: 140px;
    }
    .name {
      width: 90%;
      height: 3rem;
    }
    .price {
      width: 60%;
      height: var(--v-l-title);
      margin-top: var(--v-4);
    }
  `,
  host: { class: 'v-products', role: 'status', 'aria-label': 'Carregando' },
})
export class ProductsAwaitedComponent {}
