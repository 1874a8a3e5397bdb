import { Component, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import type { Address } from '../location/location.model';
import type { MarketId } from '../markets/market.model';
import { AttentionComponent } from './attention.component';

/** Says that an address isn't on the map yet, and leads to the page where the customer places it. */
@Component({
  selector: 'app-unplaced-address',
  imports: [AttentionComponent],
  template: `
    <app-attention tone="amber">
      Falta marcar este endereço no mapa para sabermos o que chega até você.<br />
      <button type="button" class="v-link" (click)="placeOnMap()">Marcar no mapa</button>
    </app-attention>
  `,
})
export class UnplacedAddressComponent {
  readonly address = input.required<Address>();
  readonly marketId = input.required<MarketId>();
  /** The screen to come back to. */
  readonly telaAtual = input.required<'salesforce-product-detail' | 'checkout-dover-eletro'>();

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
      },
    });
  }
}
