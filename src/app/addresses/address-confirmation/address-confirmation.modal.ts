import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { ModalController } from '../../shell/core/modal-controller';
import type { MapsPlace } from '../../device/maps.service';
import { areaLine, joined, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { openModal } from '../../shell/core/open-modal';
import { placeSummary } from '../place-summary';

/** The house number, or the choice to go on without one; `returnedAddress` is the record that came in. */
export interface NumberAnswer<T> {
  action: 'confirm-address' | 'without-number';
  number?: string;
  returnedAddress: T;
}

/** Asks for the house number of an address that the customer adds or edits. */
@Component({
  selector: 'vendaro-addres-confirmation-modal',
  imports: [IonButton, IonInput],
  templateUrl: './address-confirmation.modal.html',
})
export class AddressConfirmationModal<T> {
  readonly address = input.required<T>();
  /** What the maps service knows of a new address. */
  readonly place = input<MapsPlace>();
  readonly edit = input(false);

  private readonly summary = computed(() => placeSummary(this.place() ?? nowhere));
  private readonly stored = computed(() => (this.edit() ? (this.address() as Address) : undefined));
  protected readonly text = computed(() => {
    const stored = this.stored();
    if (stored) return joined([streetLine(stored), areaLine(stored)], ' - ');
    const { streetName, neighboorhood, city } = this.summary();
    return joined([joined([streetName, neighboorhood], ', '), city], ' - ');
  });
  protected readonly number = linkedSignal(() =>
    onlyNumber(this.stored() ? this.stored()?.number : this.summary().streetNumber),
  );
  protected readonly hasError = signal(false);

  constructor(private readonly modalController: ModalController) {}

  /** Undefined when the customer closes the sheet. */
  static open<T>(
    modals: ModalController,
    inputs: { address: T; place?: MapsPlace; edit?: boolean },
  ): Promise<NumberAnswer<T> | undefined> {
    return openModal(modals, {
      component: AddressConfirmationModal,
      componentProps: inputs,
      cssClass: ['v-sheet', 'addres-confirmation-modal'],
    });
  }

  protected typeNumber(text: string | null | undefined): void {
    this.number.set(text ?? '');
    this.hasError.set(!text);
  }

  protected async confirm(): Promise<void> {
    this.hasError.set(!this.number());
    if (this.number()) await this.answer({ action: 'confirm-address', number: this.number() });
  }

  protected async answer(answer: Omit<NumberAnswer<T>, 'returnedAddress'>): Promise<void> {
    await this.modalController.dismiss({ ...answer, returnedAddress: this.address() });
  }
}

const nowhere: MapsPlace = { address_components: [], formatted_address: '' };

/** "S/N" is no number. */
function onlyNumber(text: string | null | undefined): string {
  return (text ?? '').replace(/[^\d.]/g, '');
}
