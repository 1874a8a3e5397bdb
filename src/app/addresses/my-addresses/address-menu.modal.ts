import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { pencilOutline, starOutline, trashOutline } from 'ionicons/icons';
import { joined, streetLine } from '../../location/address-lines';
import type { Address } from '../../location/location.model';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

addIcons({ pencilOutline, starOutline, trashOutline });

interface MenuChoice {
  action: 'makeDefault' | 'edit' | 'delete';
}

/** What the customer can do with one of his addresses. */
@Component({
  selector: 'vendaro-detail-popover-with-header',
  imports: [IonIcon, SheetComponent],
  templateUrl: './address-menu.modal.html',
})
export class AddressMenuModal {
  readonly address = input.required<Address>();
  protected readonly text = computed(() => joined([streetLine(this.address()), this.address().city], ' - '));

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, address: Address): Promise<MenuChoice | undefined> {
    return openModal(modals, {
      component: AddressMenuModal,
      componentProps: { address },
      cssClass: 'action-sheet-with-header',
    });
  }

  protected async choose(action: MenuChoice['action']): Promise<void> {
    await this.modalController.dismiss({ action } satisfies MenuChoice);
  }
}
