/*
 * Asks a question with two possible answers and resolves with the one given. The modal itself
 * changes no setting: `open` shows it, `answer` dismisses it with the action, and the opener has
 * to act on the result.
 */
import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { openModal } from '../../shell/core/open-modal';

addIcons({ closeOutline });

/**
 * Callers should test for 'confirm', since a modal that closes without data gives undefined rather
 * than 'dismiss'.
 */
export interface SwitchAnswer {
  action: 'confirm' | 'dismiss';
}

/** Tells that the app may not know the position, and offers the way to the phone's settings. */
@Component({
  selector: 'vendaro-location-switch-confirmation-modal',
  imports: [IonButton, IonIcon],
  templateUrl: './location-switch-confirmation.modal.html',
})
export class LocationSwitchConfirmationModal {
  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController): Promise<SwitchAnswer | undefined> {
    return openModal(modals, {
      component: LocationSwitchConfirmationModal,
      cssClass: ['v-sheet', 'location-switch-modal'],
    });
  }

  protected async answer(action: SwitchAnswer['action']): Promise<void> {
    await this.modalController.dismiss({ action } satisfies SwitchAnswer);
  }
}
