import { Component, input } from '@angular/core';
import type { CartItem } from '../../cart/cart.model';
import type { Market } from '../../markets/market.model';
import { ModalController } from '../../shell/core/modal-controller';

/** A sales-force review's glance at the cart, and the way to all its lines. */
@Component({
  selector: 'app-purchase-list',
  template: `
    @let count = items().length;
    <section class="v-card v-stack">
      <h2>Lista de compra</h2>
      <div class="v-row store">
        <div class="pictures">
          @for (item of items().slice(0, 3); track $index) {
            <img
              [src]="item.product.image || 'assets/imgs/icons/notImage.png'"
              alt=""
              width="52"
              height="52"
            />
          }
        </div>
        <p class="v-grow">
          <b>{{ market().company_name }}</b>
          <span class="v-muted"> ({{ count }}&nbsp;{{ count === 1 ? 'item' : 'itens' }})</span>
        </p>
      </div>
      <button type="button" class="v-link" (click)="openList()">ver lista de compra</button>
    </section>
  `,
  styleUrl: '../step.scss',
  styles: `
    .store {
      flex-wrap: wrap;
    }
    .v-grow {
      flex-basis: 8rem;
    }
    .pictures {
      display: flex;
    }
    .pictures img {
      box-sizing: border-box;
      padding: var(--v-2);
      border: 2px solid var(--v-surface);
      border-radius: 50%;
      background: var(--v-ground);
      object-fit: contain;
    }
    img + img {
      margin-inline-start: -14px;
    }
  `,
})
export class PurchaseListComponent {
  readonly market = input.required<Market>();
  readonly items = input.required<CartItem[]>();

  constructor(private readonly modalController: ModalController) {}

  protected async openList(): Promise<void> {
    const { ListCartModal } = await import('../../cart/list-cart/list-cart.modal');
    const list = { items: this.items(), marketId: this.market().id };
    await ListCartModal.open(this.modalController, list, 'list-products');
  }
}
