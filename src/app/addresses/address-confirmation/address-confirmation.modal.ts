/*
 * Shows an address in one line, asks for its house number and closes with the answer beside the
 * caller's own address object. With `edit` set, the line and the first number come from the stored
 * address, and otherwise from the components of the place. Both kinds of answer leave through
 * `answer`, which dismisses the sheet.
 */
import { Component, computed, input, type OnInit, viewChildren } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import type { MapsPlace } from '../../device/maps.service';
import { areaLine, joined, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { FieldComponent, showWrongFields } from '../../shell/form/field/field.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { placeSummary } from '../place-summary';

/**
 * Stands in when no place is given, so that `placeSummary` has an object to read.
 */
const unknownPlace: MapsPlace = { address_components: [], formatted_address: '' };

/** No screen reads more than `number`, which is missing when the customer goes on without one. */
interface NumberAnswer<T> {
  action: 'confirm-address' | 'without-number';
  number?: string;
  returnedAddress: T;
}

/** Asks for the house number of an address that the customer adds or edits. */
@Component({
  selector: 'vendaro-addres-confirmation-modal',
  imports: [FieldComponent, IonButton, SheetComponent],
  templateUrl: './address-confirmation.modal.html',
  styleUrl: './address-confirmation.modal.scss',
})
export class AddressConfirmationModal<T> implements OnInit {
  readonly address = input.required<T>();
  /** What the maps service knows of a new address. */
  readonly place = input<MapsPlace>();
  readonly edit = input(false);

  private readonly summary = computed(() => placeSummary(this.place() ?? unknownPlace));
  /**
   * The cast is unchecked: whoever sets `edit` must pass an address with the fields of a stored
   * one.
   */
  private readonly stored = computed(() => (this.edit() ? (this.address() as Address) : undefined));
  protected readonly text = computed(() => {
    const stored = this.stored();
    if (stored) return joined([streetLine(stored), areaLine(stored)], ' - ');
    const { streetName, neighboorhood, city } = this.summary();
    // The inner call puts a comma between street and district, the outer one a dash before the
    // city: "Rua A, Centro - Recife".
    return joined([joined([streetName, neighboorhood], ', '), city], ' - ');
  });
  protected readonly number = new FormControl('', { nonNullable: true, validators: Validators.required });
  private readonly fields = viewChildren(FieldComponent);

  constructor(private readonly modalController: ModalController) {}

  /** Undefined when the customer closes the sheet. */
  static open<T>(
    modals: ModalController,
    inputs: { address: T; place?: MapsPlace; edit?: boolean },
  ): Promise<NumberAnswer<T> | undefined> {
    return openModal(modals, {
      component: AddressConfirmationModal,
      componentProps: inputs,
      cssClass: 'addres-confirmation-modal',
    });
  }

  /**
   * The inputs have their values from here on; reading the required `address` in the constructor
   * would throw.
   */
  ngOnInit(): void {
    const stored = this.stored();
    const number = stored ? stored.number : this.summary().streetNumber;
    // "S/N", however it is written, is no number.
    this.number.setValue(number && /\d/.test(number) ? number : '');
  }

  protected async confirm(): Promise<void> {
    // An empty number keeps the sheet open and marks the field. Going on without a number doesn't
    // pass through this check.
    if (this.number.invalid) return showWrongFields(this.fields());
    await this.answer({ action: 'confirm-address', number: this.number.value });
  }

  protected async answer(answer: Omit<NumberAnswer<T>, 'returnedAddress'>): Promise<void> {
    // The number travels beside the address and isn't written into it: the caller has to combine
    // the two.
    await this.modalController.dismiss({ ...answer, returnedAddress: this.address() });
  }
}
