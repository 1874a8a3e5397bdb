/*
 * Lists the pick-up stores, narrowed by a search term, and dismisses with the one to change to. On
 * opening it writes each measurable distance into the given options and marks the earlier choice,
 * or selects the first store if there is none. Selecting only stores the option; `addStore` then
 * closes with it, and null tells the opener to change nothing.
 */
import { Component, computed, input, type OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { Address } from '../../location/location.model';
import { pointOf, validPoint } from '../../location/point-of';
import type { MarketId } from '../../markets/market.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { greatCircleDistance } from '../../shell/widgets/great-circle-distance';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { searchFor } from '../../shell/widgets/without-accents';
import type { MarketDelivery, PickupOption } from '../electronics.model';

/**
 * The keys match the names of the component's inputs, through which the modal receives them.
 */
interface ListAddressStoreInputs {
  marketDelivery: Pick<MarketDelivery, 'pickup'>;
  chooseAddress: Address;
  /** What the customer chose here before. */
  chooseStore?: PickupOption | null;
}

/** Lets the customer choose the store in which he picks up a product. */
@Component({
  selector: 'app-list-address-store-modal',
  imports: [
    BackArrowComponent,
    ButtonComponent,
    IonContent,
    IonFooter,
    IonHeader,
    IonRadio,
    IonRadioGroup,
    NoHitsComponent,
    SearchBarComponent,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './list-address-store.modal.html',
  styleUrl: './list-address-store.modal.scss',
})
export class ListAddressStoreModal implements OnInit {
  readonly marketDelivery = input.required<ListAddressStoreInputs['marketDelivery']>();
  readonly chooseAddress = input.required<Address>();
  readonly chooseStore = input<PickupOption | null>(null);

  protected readonly filterTerm = signal('');
  /**
   * The search narrows only what is listed. A store selected earlier stays selected even when the
   * term hides it.
   */
  protected readonly list = computed(() => {
    const isMeant = searchFor(this.filterTerm());
    const { options } = this.marketDelivery().pickup;
    return options.filter(({ market }) => isMeant(market.company_name));
  });
  /**
   * Kept apart from `chosen`: an earlier choice is marked here while `chosen` is still null.
   */
  protected readonly selectedValue = signal<MarketId | undefined>(undefined);
  /** Null while the customer stays with his earlier choice. */
  private chosen: PickupOption | null = null;

  constructor(private readonly modalController: ModalController) {}

  /** The chosen option; null or undefined when the customer stays with his earlier choice. */
  static open(
    modals: ModalController,
    componentProps: ListAddressStoreInputs,
  ): Promise<PickupOption | null | undefined> {
    return openModal(modals, { component: ListAddressStoreModal, componentProps: { ...componentProps } });
  }

  ngOnInit(): void {
    const { options } = this.marketDelivery().pickup;
    const home = pointOf(this.chooseAddress());
    // The distances are written into the record of the page that opened this list, since it shows them too.
    for (const option of options) {
      // Coordinates may be missing in spite of their type. Without a valid point at either end the
      // option is skipped and its `distance` isn't written.
      const store = validPoint(option.market.coordinates?.lat, option.market.coordinates?.lng);
      if (!home || !store) continue;
      option.distance = greatCircleDistance(home.lat, home.lng, store.lat, store.lng, 'K').toFixed(1);
    }
    // An earlier choice is only marked, not put in `chosen`, so confirming it untouched answers
    // null. The first store goes through `select` instead, so confirming without a tap answers
    // that store. With no stores at all, the answer is null too.
    const before = this.chooseStore();
    if (before) this.selectedValue.set(before.market.id);
    else if (options.length) this.select(options[0].market.id);
  }

  select(marketId: MarketId): void {
    this.selectedValue.set(marketId);
    // Searches all options, not the filtered list, and finds the very object passed in, so the
    // opener gets back its own record with the distance. Tapping the earlier store again counts as
    // a choice and is answered as such.
    this.chosen = this.marketDelivery().pickup.options.find(({ market }) => market.id === marketId) ?? null;
  }

  addStore(): Promise<void> {
    return this.close(this.chosen);
  }

  protected async close(answer: PickupOption | null): Promise<void> {
    await this.modalController.dismiss(answer);
  }
}
