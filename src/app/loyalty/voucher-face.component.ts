/*
 * Draws a voucher's amount beside the Vendaro logo, with a gift icon above the figure inside a
 * dashed frame. It holds no state: the amount is a required input, which numberToBRL formats after
 * a fixed R$. The host is a wrapping flex row, so the logo drops below the frame when the width is
 * too small for both.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { giftOutline } from 'ionicons/icons';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';

// Registered under gift-outline, the name that the template uses.
addIcons({ giftOutline });

/** A voucher, drawn as a gift card. */
@Component({
  selector: 'app-voucher-face',
  imports: [IonIcon, NumberToBRLPipe],
  template: `
    <div class="value">
      <ion-icon name="gift-outline" aria-hidden="true" />
      <span class="v-price is-hero"><small>R$ </small>{{ amount() | numberToBRL }}</span>
    </div>
    <img src="assets/imgs/icons/vendaro.png" alt="Vendaro" width="104" />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-around;
      gap: var(--v-3);
      padding: var(--v-5) var(--v-4);
      border-radius: var(--v-r-card);
      background: var(--v-tint-2);
    }
    .value {
      display: grid;
      justify-items: center;
      gap: var(--v-1);
      padding: var(--v-3) var(--v-4);
      border: 2px dashed var(--v-blue);
      border-radius: var(--v-r-control);
    }
    ion-icon {
      font-size: 32px;
    }
  `,
})
export class VoucherFaceComponent {
  /** In reais. */
  readonly amount = input.required<number>();
}
