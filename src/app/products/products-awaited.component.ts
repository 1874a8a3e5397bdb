import { Component } from '@angular/core';

/** The shapes of the first product cards, until they come. */
@Component({
  selector: 'app-products-awaited',
  template: `
    @for (card of [1, 2, 3, 4, 5, 6]; track card) {
      <div class="v-stack">
        <i class="picture"></i>
        <i class="name"></i>
        <i class="price"></i>
      </div>
    }
  `,
  styles: `
    .picture {
      height: 140px;
      border-radius: var(--v-r-control);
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
  host: { class: 'v-products v-awaited', role: 'status', 'aria-label': 'Carregando' },
})
export class ProductsAwaitedComponent {}
