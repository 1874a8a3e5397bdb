import { Component } from '@angular/core';
import { ModalController } from '../../shell/core/modal-controller';
import { pointOf } from '../../location/point-of';
import { UnplacedAddressComponent } from '../../location/unplaced-address.component';
import { addressLine } from '../address-line';
import { CheckoutDoverService } from '../checkout-dover.service';
import { PlaceComponent } from '../place.component';
import { LineOffers } from './line-offers';
import { ProductItemComponent } from './product-item.component';

/** The address, and for each line of the cart whether it is delivered there or picked up. */
@Component({
  selector: 'app-step-one',
  imports: [PlaceComponent, ProductItemComponent, UnplacedAddressComponent],
  template: `
    @let address = checkoutDoverService.chooseAddress();
    <div class="v-sec"><h2>Endereço de entrega</h2></div>
    <div class="v-card">
      <app-place [address]="address ? addressLine(address) : 'Você não possui endereço cadastrado.'">
        <button
          type="button"
          class="v-link"
          [disabled]="lines.state() !== 'ready'"
          (click)="openListAddress()"
        >
          {{ address ? 'Trocar endereço' : 'Cadastrar' }}
        </button>
      </app-place>
    </div>
    @if (address && !pointOf(address)) {
      <app-unplaced-address
        telaAtual="checkout-dover-eletro"
        [address]="address"
        [marketId]="checkoutDoverService.marketId()"
      />
    } @else if (address && lines.forms().length > 0) {
      <div class="v-sec"><h2>Receba em casa ou retire na loja</h2></div>
      @for (item of lines.forms(); track $index) {
        <app-product-item [item]="item" [address]="address" />
      }
    }
  `,
  styleUrl: '../../checkout/step.scss',
  host: { class: 'v-page v-stack' },
})
export class StepOneComponent {
  protected readonly addressLine = addressLine;
  protected readonly pointOf = pointOf;

  constructor(
    protected readonly checkoutDoverService: CheckoutDoverService,
    protected readonly lines: LineOffers,
    private readonly modalController: ModalController,
  ) {}

  protected async openListAddress(): Promise<void> {
    const { ListAddressModal } = await import('../../location/list-address/list-address.modal');
    const answer = await ListAddressModal.open(this.modalController, {
      telaAtual: 'checkout-dover-eletro',
      marketId: this.checkoutDoverService.marketId(),
    });
    if (answer?.address) this.lines.selectAddress(answer.address);
  }
}
