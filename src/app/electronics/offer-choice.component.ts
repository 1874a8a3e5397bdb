/*
 * Presents the ways an item can be had and passes the customer's choice to the host through two
 * outputs. What is shown derives from the inputs alone, so a choice becomes visible only once the
 * host feeds it back. The store comes from a modal that is loaded when it is first opened.
 */
import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import type { DeliveryType } from '../cart/checkout-request.model';
import type { Address } from '../location/location.model';
import { ModalController } from '../shell/core/modal-controller';
import { ButtonEmptyComponent } from '../shell/widgets/button-empty.component';
import { NumberToBRLPipe } from '../shell/widgets/number-to-brl.pipe';
import { HapticsService } from '../device/haptics.service';
import { AttentionComponent } from './attention.component';
import type { MarketDelivery, PickupOption } from './electronics.model';
import { deliveryFeeOf, deliveryOf } from './offer-rules';
import { PlaceComponent } from './place.component';

addIcons({ chevronForwardOutline });

/** Delivery or pick-up, and in which store. It only reports a choice: the host keeps it. */
@Component({
  selector: 'app-offer-choice',
  imports: [
    AttentionComponent,
    ButtonEmptyComponent,
    IonIcon,
    IonRadio,
    IonRadioGroup,
    NumberToBRLPipe,
    PlaceComponent,
  ],
  templateUrl: './offer-choice.component.html',
  styles: `
    ion-radio-group {
      display: block;
    }
    ion-radio {
      padding-block: var(--v-2);
    }
    ion-radio::part(label) {
      flex: 1;
    }
    .way {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      gap: 0 var(--v-3);
      font-size: var(--v-t-body);
      line-height: var(--v-l-body);
    }
    .way > span {
      flex: 1 1 8rem;
    }
    .free {
      color: var(--v-green-text);
    }
  `,
  host: { class: 'v-stack' },
})
export class OfferChoiceComponent {
  readonly offers = input.required<MarketDelivery>();
  readonly address = input.required<Address>();
  /**
   * Null while neither way is chosen.
   */
  readonly deliveryType = input.required<DeliveryType | null>();
  /**
   * Left undefined, it makes `pickup` show the first store offered.
   */
  readonly chooseStore = input<PickupOption>();
  readonly disabled = input(false);
  /** Why the delivery, though offered, can't be chosen. */
  readonly deliveryRefusal = input('');
  readonly typeChosen = output<DeliveryType>();
  readonly storeChosen = output<PickupOption>();

  /**
   * Undefined when the offers hold an empty delivery object, so this tells whether delivery is
   * offered at all.
   */
  protected readonly delivery = computed(() => deliveryOf(this.offers()));
  /**
   * Templates reach only members of the class, so the imported function is exposed as one.
   */
  protected readonly deliveryFeeOf = deliveryFeeOf;
  /**
   * The same default as in `offerFor`, so the store shown is the one a pick-up would be ordered
   * from. Undefined when no store is offered.
   */
  protected readonly pickup = computed(() => this.chooseStore() ?? this.offers().pickup.options.at(0));

  constructor(
    private readonly modalController: ModalController,
    private readonly taptic: HapticsService,
  ) {}

  protected async openListStore(): Promise<void> {
    this.taptic.notification('success');
    const { ListAddressStoreModal } = await import('./list-address-store/list-address-store.modal');
    // The offers are passed on as the same object, not a copy: the modal writes the distances into
    // these options. Only a store the host has set goes in as the earlier choice. The default one
    // doesn't, so confirming it in the modal is answered with that store and emitted.
    const store = await ListAddressStoreModal.open(this.modalController, {
      marketDelivery: this.offers(),
      chooseAddress: this.address(),
      chooseStore: this.chooseStore() ?? null,
    });
    // Null or undefined means that the earlier choice stands, so the host hears nothing.
    if (store) this.storeChosen.emit(store);
  }
}
