/*
 * Has the customer confirm that missing stock may reduce the order and be refunded. The sheet's
 * two buttons both dismiss it, and only the value they pass along differs. `open` turns that value
 * into a plain yes or no for its caller.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { HapticsService } from '../../device/haptics.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

addIcons({ alertCircle });

/** Warns before a checkout without replacements. It shares its element's name with `OfProductModal`. */
@Component({
  selector: 'vendaro-of-product',
  imports: [ButtonComponent, IonButton, IonIcon, SheetComponent],
  template: `
    <app-sheet heading="Atenção:">
      <div class="v-stack">
        <p class="v-note is-amber">
          <ion-icon name="alert-circle" aria-hidden="true" />
          Pode ser que a quantidade dos produtos diminua devido a disponibilidade no estoque. Nestes casos, os
          valores referentes aos produtos em falta serão estornados.
        </p>
        <vendaro-button action="Ok, avançar!" (click)="advance()" />
        <ion-button expand="block" fill="clear" (click)="goBack()">Voltar</ion-button>
      </div>
    </app-sheet>
  `,
})
export class StockWarningModal {
  constructor(
    private readonly modalController: ModalController,
    private readonly haptics: HapticsService,
  ) {}

  /** Whether the customer goes on. */
  static async open(modals: ModalController): Promise<boolean> {
    // Same element name as `OfProductModal`, but here the class is handed over, so the name
    // doesn't decide which sheet opens.
    const options = { component: StockWarningModal, cssClass: 'modal-list-payment' };
    // Only an explicit `true` counts as consent. The back button dismisses without a value, and
    // anything else than `true` gives false too.
    return (await openModal(modals, options, 'closing')) === true;
  }

  protected async advance(): Promise<void> {
    this.haptics.notification('success');
    // This `true` is what `open` compares with. Without it, going on would look like going back.
    await this.modalController.dismiss(true);
  }

  protected async goBack(): Promise<void> {
    // No value goes along, so `open` answers false.
    await this.modalController.dismiss();
  }
}
