/*
 * Lets the customer pick one of three ways to deal with a missing product and hands the chosen
 * code to whoever opened the sheet. The choice lives in a signal while the sheet is open.
 * `advancedStage` dismisses with it, and the promise from `open` resolves to that value.
 */
import { Component, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { alertCircle } from 'ionicons/icons';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { HapticsService } from '../../device/haptics.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { MissingProductAnswer } from '../checkout-request.model';

addIcons({ alertCircle });

/**
 * Without the empty member of the type, so that a confirmed sheet always carries a real choice.
 */
type Answer = Exclude<MissingProductAnswer, ''>;

/**
 * `code` is what the caller receives, `title` and `text` are for the customer. The type rejects a
 * code that `MissingProductAnswer` doesn't know.
 */
const options: { code: Answer; title: string; text: string }[] = [
  {
    code: 'CALL_ME',
    title: 'Receber ligação',
    text: 'Entraremos em contato com você para decidir como proceder.',
  },
  {
    code: 'AUTHORIZE_REPLACEMENT',
    title: 'Autorizo a substituição',
    text: 'A troca do seu produto será realizada por um item similar ao que está em falta.',
  },
  {
    code: 'PROCEED',
    title: 'Continuar sem',
    text: 'Cancelaremos o item em falta e o estorno do valor correspondente será realizado.',
  },
];

/** Asks what the store shall do about a product that it lacks. */
@Component({
  selector: 'vendaro-of-product',
  imports: [ButtonComponent, IonIcon, IonRadio, IonRadioGroup, SheetComponent],
  templateUrl: './of-product.modal.html',
  styleUrl: './of-product.modal.scss',
})
export class OfProductModal {
  /**
   * A template reaches only members of its class, so the constant is exposed here.
   */
  protected readonly options = options;
  /**
   * Preselected, so confirming without a tap on any option answers `CALL_ME`. It has to be one of
   * the codes in `options`.
   */
  protected readonly selectedCheckbox = signal<Answer>('CALL_ME');

  constructor(
    private readonly modalController: ModalController,
    private readonly haptics: HapticsService,
  ) {}

  /** Undefined when the customer closes the sheet. */
  static open(modals: ModalController): Promise<Answer | undefined> {
    // Callers must tell undefined from an answer: the preselected code isn't sent when the sheet
    // is merely closed.
    return openModal(modals, { component: OfProductModal }, 'closing');
  }

  protected async advancedStage(): Promise<void> {
    this.haptics.notification('success');
    // Reads the signal only now, so the last selection counts.
    await this.modalController.dismiss(this.selectedCheckbox());
  }
}
