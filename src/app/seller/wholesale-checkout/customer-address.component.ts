import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { joined } from '../../location/address-lines';
import { WholesaleCheckout } from './wholesale-checkout';

addIcons({ locationOutline });

/** A centre always delivers to the address of the customer's record. */
@Component({
  selector: 'app-customer-address',
  imports: [IonIcon],
  template: `
    <section class="v-card v-stack">
      <h2>{{ heading() }}</h2>
      <p class="fact"><ion-icon name="location-outline" aria-hidden="true" />{{ address() }}</p>
    </section>
  `,
  styleUrl: '../../checkout/step.scss',
})
export class CustomerAddressComponent {
  readonly heading = input.required<string>();

  protected readonly address = computed(() => {
    const { address, city, state } = this.checkout.basis().customer;
    return joined([joined([address, city], ', '), state], ' - ');
  });

  constructor(private readonly checkout: WholesaleCheckout) {}
}
