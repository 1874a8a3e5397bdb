import { booleanAttribute, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';
import { ModalController } from '../core/modal-controller';

addIcons({ closeOutline });

/**
 * The frame of a modal that rises from the bottom edge: as high as its content, and scrolling when room is short.
 * Its heading, else the first one of its content, names the dialog. The cross closes it without an answer.
 */
@Component({
  selector: 'app-sheet',
  imports: [IonIcon],
  template: `
    @if (heading() || closable()) {
      <div class="v-sheet-head">
        @if (heading()) {
          <h2>{{ heading() }}</h2>
        }
        @if (closable()) {
          <button type="button" class="v-icon-btn" aria-label="Fechar" (click)="close()">
            <ion-icon name="close-outline" aria-hidden="true" />
          </button>
        }
      </div>
    }
    <ng-content />
  `,
})
export class SheetComponent {
  readonly heading = input<string | null | undefined>('');
  /** Off where the customer has to answer. */
  readonly closable = input(true, { transform: booleanAttribute });

  constructor(private readonly modalController: ModalController) {}

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
