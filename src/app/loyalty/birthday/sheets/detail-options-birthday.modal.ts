import { Component, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { documentTextOutline } from 'ionicons/icons';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { SheetComponent } from '../../../shell/widgets/sheet.component';

addIcons({ documentTextOutline });

/** How far a finger travels for each step, in pixels. */
const swipe = 100;

/** How the birthday programme works, step by step, or what can be won. */
@Component({
  selector: 'app-modal-detail-options-birthday',
  imports: [IonIcon, SheetComponent],
  templateUrl: './detail-options-birthday.modal.html',
  styleUrl: './detail-options-birthday.modal.scss',
})
export class DetailOptionsBirthdayModal {
  /** 1 how it works, 2 the prizes. */
  readonly optionNumber = input.required<1 | 2>();

  protected readonly steps = ['icon-cadastro (1)', 'icon-cpf 1', 'icon-sorte'];
  protected readonly prizes = ['Carro', 'Casa', 'Televisor', 'Um ano de compras'];
  protected readonly activeStep = signal(0);
  private touchedAt = 0;

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, optionNumber: 1 | 2): Promise<void> {
    return openModal(modals, {
      component: DetailOptionsBirthdayModal,
      componentProps: { optionNumber },
      cssClass: 'detail-option-birthday-modal',
    });
  }

  protected onTouchStart({ touches }: TouchEvent): void {
    this.touchedAt = touches[0].clientX;
  }

  protected onTouchMove({ touches }: TouchEvent): void {
    const leftwards = this.touchedAt - touches[0].clientX;
    if (Math.abs(leftwards) <= swipe) return;
    this.touchedAt = touches[0].clientX;
    const next = this.activeStep() + Math.sign(leftwards);
    if (next >= 0 && next < this.steps.length) this.activeStep.set(next);
  }

  protected async openRegulament(): Promise<void> {
    const { RegulamentModal } = await import('./regulament.modal');
    await RegulamentModal.open(this.modalController);
  }
}
