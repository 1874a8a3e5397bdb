import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { addIcons } from 'ionicons';
import { eyeOffOutline, eyeOutline, informationCircleOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { MoneyFieldComponent } from '../../shell/form/money-field.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { PaymentDraft } from '../payment-draft';

addIcons({ eyeOffOutline, eyeOutline, informationCircleOutline });

/** The wallet's balance, and how much of it pays this order. */
@Component({
  selector: 'app-wallet-block',
  imports: [IonIcon, IonToggle, MoneyFieldComponent, NumberToBRLPipe],
  templateUrl: './wallet-block.component.html',
  styleUrl: './wallet-block.component.scss',
  host: { class: 'v-card' },
})
export class WalletBlockComponent {
  readonly payment = input.required<PaymentDraft>();

  constructor(private readonly modalController: ModalController) {}

  protected async openPaymentInfoModal(): Promise<void> {
    const { CashbackInfoModal } = await import('../cashback-info/cashback-info.modal');
    await CashbackInfoModal.open(this.modalController);
  }
}
