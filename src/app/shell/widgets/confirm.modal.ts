import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ModalController } from '../core/modal-controller';
import { openModal } from '../core/open-modal';
import { SheetComponent } from './sheet.component';

interface Question {
  heading: string;
  /** Line breaks are kept. */
  text?: string;
  /** Words of the text that stand in bold, in a question without a picture. */
  bold?: string;
  /** With a picture the heading stands under it. */
  image?: string;
  yes: string;
  /** Text of the second button. Without one, the customer refuses by closing the sheet. */
  no?: string;
  /** A yes destroys something. */
  danger?: boolean;
  /** Classes of the modal, which tell one question from another. */
  name?: string;
}

/** Asks a question that has two answers. */
@Component({
  selector: 'app-confirm-modal',
  imports: [IonButton, SheetComponent],
  template: `
    @let asked = question();
    <app-sheet [heading]="asked.image ? '' : asked.heading">
      <div class="v-stack">
        @if (asked.image) {
          <div class="v-empty">
            <img [src]="asked.image" alt="" />
            <h2>{{ asked.heading }}</h2>
            <p>{{ asked.text }}</p>
          </div>
        } @else if (asked.text) {
          <!-- prettier-ignore -->
          <p class="v-muted">{{ text().before }}<strong>{{ text().bold }}</strong>{{ text().after }}</p>
        }
        <ion-button expand="block" [color]="asked.danger ? 'danger' : undefined" (click)="answer(true)">
          {{ asked.yes }}
        </ion-button>
        @if (asked.no) {
          <ion-button expand="block" fill="outline" (click)="answer(false)">{{ asked.no }}</ion-button>
        }
      </div>
    </app-sheet>
  `,
  styles: `
    p {
      white-space: pre-line;
    }
  `,
})
export class ConfirmModal {
  readonly question = input.required<Question>();

  protected readonly text = computed(() => {
    const { text = '', bold } = this.question();
    if (!bold) return { before: text };
    const [before, ...rest] = text.split(bold);
    return { before, bold, after: rest.join(bold) };
  });

  constructor(private readonly modalController: ModalController) {}

  /** Closing the sheet is a no. */
  static async open(modals: ModalController, question: Question): Promise<boolean> {
    const options = { component: ConfirmModal, componentProps: { question }, cssClass: question.name };
    return (await openModal<boolean>(modals, options)) === true;
  }

  protected async answer(yes: boolean): Promise<void> {
    await this.modalController.dismiss(yes);
  }
}
