import { Component, input } from '@angular/core';
import { CardBrandComponent } from '../checkout/card-brand.component';
import { CardNumberPipe } from '../shell/widgets/card-number.pipe';
import type { PaymentChoice } from './electronics.model';

/** A card or Pix: its picture and its name. What is put inside stands above the name. */
@Component({
  selector: 'app-payment-method',
  imports: [CardBrandComponent, CardNumberPipe],
  template: `
    @if (method().type === 'pix') {
      <img src="assets/imgs/icons/payment-pix.png" alt="" width="44" height="28" />
    } @else {
      <app-card-brand [card]="method()" />
    }
    <span class="v-grow">
      <ng-content />
      {{ method().brand ?? method().type }}
      <strong class="v-num">{{ method().card_number | cardNumber }}</strong>
    </span>
  `,
  styles: `
    :host {
      gap: var(--v-3);
    }
    img {
      flex: none;
      object-fit: contain;
    }
    strong {
      display: inline-block;
    }
  `,
  host: { class: 'v-row v-grow' },
})
export class PaymentMethodComponent {
  readonly method = input.required<Pick<PaymentChoice, 'type' | 'card_number'> & { brand?: string }>();
}
