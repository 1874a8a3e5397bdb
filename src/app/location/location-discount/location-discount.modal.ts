/*
 * Lets the customer choose one of the discounts handed to `open` and resolves with its id. The
 * list arrives as a required input, the choice lives in the `selected` signal, and `confirm` sends
 * that signal's value back as the modal's answer.
 */
import { Component, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { addIcons } from 'ionicons';
import { locationOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { LocationDiscount } from '../location.model';

// Registers the icon once, when the module loads, so that `ion-icon` can find it by name.
addIcons({ locationOutline });

/** Without `discountSelected` the customer goes on without a discount. */
interface DiscountAnswer {
  discountSelected?: LocationDiscount['id'];
}

/** Offers the discounts that belong to the place of a new address. */
@Component({
  selector: 'vendaro-location-discount-modal',
  imports: [IonButton, IonIcon, IonRadio, IonRadioGroup, SheetComponent],
  templateUrl: './location-discount.modal.html',
  styleUrl: './location-discount.modal.scss',
})
export class LocationDiscountModal {
  readonly locationDiscounts = input.required<LocationDiscount[]>();
  /**
   * Nothing is chosen at first. Confirming in that state answers with `discountSelected`
   * undefined, which differs from closing the sheet, where the whole answer is undefined.
   */
  protected readonly selected = signal<LocationDiscount['id'] | undefined>(undefined);

  constructor(private readonly modalController: ModalController) {}

  /** Undefined when the customer closes the sheet instead of confirming it. */
  static open(
    modals: ModalController,
    locationDiscounts: LocationDiscount[],
  ): Promise<DiscountAnswer | undefined> {
    return openModal(modals, {
      component: LocationDiscountModal,
      componentProps: { locationDiscounts },
    });
  }

  protected async confirm(): Promise<void> {
    // `satisfies` checks the record against the type that `open` promises, so the two can't drift
    // apart unnoticed.
    await this.modalController.dismiss({ discountSelected: this.selected() } satisfies DiscountAnswer);
  }
}
