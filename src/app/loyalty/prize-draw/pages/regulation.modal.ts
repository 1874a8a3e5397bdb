/*
 * Switches one sheet between the regulation's paragraphs and a picture of the full document. Two
 * signals decide what shows: `regulation` picks the text, and without it `loading` picks the
 * spinner over the picture. The button below flips between the two views, so its "Voltar" returns
 * to the text and does not close the sheet.
 */
import { Component, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { regulationText } from '../../regulation-text';

/** The draw's regulation as a text, and as the document that was filed. */
@Component({
  selector: 'vendaro-regulation',
  imports: [ButtonComponent, IonSpinner, SheetComponent],
  template: `
    <app-sheet heading="Regulamento">
      <div class="v-stack paper" role="group" tabindex="0" aria-label="Texto do regulamento">
        @if (regulation()) {
          @for (paragraph of paragraphs; track $index) {
            <p>{{ paragraph }}</p>
          }
        } @else if (loading()) {
          <ion-spinner aria-label="Carregando" />
        } @else {
          <img src="assets/imgs/icons/regulamento-e-certificado.jpg" alt="Regulamento completo" />
        }
      </div>
      <vendaro-button
        [action]="regulation() ? 'Ver regulamento completo' : 'Voltar'"
        (click)="openLocalPdf()"
      />
    </app-sheet>
  `,
  styles: `
    .paper {
      height: 50dvh;
      margin-bottom: var(--v-4);
      overflow-y: auto;
    }
    ion-spinner {
      place-self: center;
    }
  `,
})
export class RegulationModal {
  protected readonly paragraphs = regulationText;
  /** The text shows, and not the document. */
  protected readonly regulation = signal(true);
  /**
   * Has no visible effect at first, since the template looks at `regulation` before it.
   */
  protected readonly loading = signal(true);

  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: RegulationModal, cssClass: 'modal-list-payment' });
  }

  /**
   * From the text, a tap shows the spinner, and 5000 ms later the picture takes its place. The
   * wait is a fixed time and does not depend on the picture, whose element is created only when
   * the spinner goes.
   */
  protected openLocalPdf(): void {
    this.loading.set(true);
    this.regulation.update((text) => !text);
    setTimeout(() => this.loading.set(false), 5000);
  }
}
