/*
 * Shows one fixed card under a header with a back arrow, and opens itself as a modal through a
 * static method. The card's text and picture stand in the template, so the class holds no data and
 * its code deals with opening and closing alone.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { HeaderComponent } from '../../shell/header/header.component';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';

/** No screen opens it yet: a mock-up of a customer's proofs of payment, which no server lists. */
@Component({
  selector: 'app-modal-view-receipts',
  imports: [BackArrowComponent, HeaderComponent, IonContent],
  template: `
    <vendaro-header title="Comprovantes">
      <app-back-arrow slot="start" (click)="close()" />
    </vendaro-header>
    <ion-content class="v-on-ground">
      <div class="v-page">
        <div class="v-card v-row">
          <span class="v-ic"
            ><img src="assets/imgs/icons/market_outline.svg" width="22" height="22" alt=""
          /></span>
          <p class="v-grow">
            <b>Comprovante da venda</b><br />R$ 900<br /><span class="v-muted">doc.png</span>
          </p>
        </div>
      </div>
    </ion-content>
  `,
})
export class ViewReceiptsModal {
  constructor(private readonly modalController: ModalController) {}

  /**
   * Static, because the caller has no instance yet: the controller creates one from the class
   * named here.
   */
  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: ViewReceiptsModal });
  }

  protected async close(): Promise<void> {
    // No data goes with the dismissal, so whoever waits for it learns just that the modal has
    // closed.
    await this.modalController.dismiss();
  }
}
