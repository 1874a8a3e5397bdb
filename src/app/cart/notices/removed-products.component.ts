/*
 * Shows a notice in the cart as long as `CartChecksService` holds removed items for it. The
 * service owns that state: the close button has it forget them, and the link opens a sheet with
 * the same items. The component keeps no copy.
 */
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle, closeOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { CartChecksService } from '../cart-body/cart-checks.service';

// Registered under camel-case names, which the template uses with hyphens, as in `alert-circle`.
addIcons({ alertCircle, closeOutline });

/** Says that the server's check has taken products out of a cart, until the customer has seen it. */
@Component({
  selector: 'app-removed-products',
  imports: [IonIcon],
  template: `
    @if (removedItems().length > 0) {
      <div class="v-note is-amber" role="status">
        <ion-icon name="alert-circle" aria-hidden="true" />
        <p class="v-grow">
          Alguns produtos ficaram indisponíveis.
          <button type="button" class="v-link" (click)="openUnavailableProducts()">Ver produtos</button>
        </p>
        <button
          type="button"
          class="v-icon-btn"
          aria-label="Fechar aviso"
          (click)="checks.forgetRemoved(cartId())"
        >
          <ion-icon name="close-outline" aria-hidden="true" />
        </button>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    :host(:empty) {
      display: none;
    }
    div {
      align-items: center;
      margin-top: var(--v-3);
      padding-block: var(--v-2) 0;
      padding-inline-end: 0;
    }
    .v-link {
      display: flex;
      margin-top: -10px;
    }
  `,
})
export class RemovedProductsComponent {
  readonly cartId = input.required<number>();

  /**
   * A cart without a check, or a check without removed items, gives an empty list. Then the
   * template renders no element, and the `:empty` style takes the host out of the layout.
   */
  protected readonly removedItems = computed(
    () => this.checks.cartChanged(this.cartId())?.removed_items ?? [],
  );

  constructor(
    protected readonly checks: CartChecksService,
    private readonly modalController: ModalController,
  ) {}

  protected async openUnavailableProducts(): Promise<void> {
    // Imported only on a tap, so the sheet's code isn't loaded for customers who never open it.
    const { UnavailableProductsModal } = await import('./unavailable-products.modal');
    // Passes the list as it is at this moment: the open sheet doesn't follow later checks.
    await UnavailableProductsModal.open(this.modalController, this.removedItems());
  }
}
