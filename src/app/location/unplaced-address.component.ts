import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import type { MarketId } from '../markets/market.model';
import type { Address } from './location.model';

addIcons({ alertCircle });

/** Says that an address isn't on the map yet, and leads to the page where the customer places it. */
@Component({
  selector: 'app-unplaced-address',
  imports: [IonIcon],
  template: `
    <div class="v-note is-amber">
      <ion-icon name="alert-circle" aria-hidden="true" />
      <p class="v-grow">
        <b>Atenção!</b><br />
        Falta marcar este endereço no mapa para sabermos o que chega até você.<br />
        <button type="button" class="v-link" (click)="placeOnMap()">Marcar no mapa</button>
      </p>
    </div>
  `,
})
export class UnplacedAddressComponent {
  readonly address = input.required<Address>();
  readonly marketId = input.required<MarketId>();
  /** The screen to come back to. */
  readonly telaAtual = input.required<'checkout' | 'salesforce-product-detail' | 'checkout-dover-eletro'>();
  /** What the checkout needs to open again. */
  readonly cartId = input<number | string>();
  readonly exchangeProduct = input<string>();

  constructor(private readonly navController: NavController) {}

  protected async placeOnMap(): Promise<void> {
    const { id: addressId, number } = this.address();
    await this.navController.navigateForward(['/tabs/profile/confirm-location'], {
      queryParams: {
        isEdit: true,
        addressId,
        selectedNumber: number,
        telaAtual: this.telaAtual(),
        marketId: this.marketId(),
        cartId: this.cartId(),
        exchangeProduct: this.exchangeProduct(),
      },
    });
  }
}
