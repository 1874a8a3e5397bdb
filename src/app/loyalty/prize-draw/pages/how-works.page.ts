/*
 * A plain page with two ways on: the close button goes to the draw's first page, and the main
 * button opens the regulation in a sheet above this one. It holds no state and reads nothing from
 * the campaign.
 */
import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import { ButtonComponent } from '../../../shell/widgets/button.component';

// Registers the icon under its name, without which `close-outline` in the template would have no
// drawing to show.
addIcons({ closeOutline });

/** Leads to the draw's regulation. No screen leads here. */
@Component({
  selector: 'vendaro-how-works',
  imports: [ButtonComponent, IonContent, IonIcon],
  template: `
    <ion-content>
      <div class="v-page v-stack">
        <button
          type="button"
          class="v-icon-btn close"
          aria-label="Fechar"
          (click)="navController.navigateRoot('/prize-draw')"
        >
          <ion-icon name="close-outline" aria-hidden="true" />
        </button>
        <img src="assets/imgs/prize.svg" alt="" width="176" height="132" />
        <vendaro-button action="Ver regulamento" (click)="openRegulation()" />
      </div>
    </ion-content>
  `,
  styleUrl: '../draw-page.scss',
})
export class HowWorksPage {
  constructor(
    private readonly modalController: ModalController,
    protected readonly navController: NavController,
  ) {}

  /**
   * The sheet and the regulation's text are loaded at the first tap, which keeps them out of this
   * page's own bundle. A failed import rejects the returned promise.
   */
  protected async openRegulation(): Promise<void> {
    const { RegulationModal } = await import('./regulation.modal');
    await RegulationModal.open(this.modalController);
  }
}
