import { Component, DestroyRef } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { callOutline } from 'ionicons/icons';
import { filter } from 'rxjs';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { ConfirmCodeModal } from '../confirm-code/confirm-code.modal';
import { PhoneNumberVerificationService } from '../phone-number-verification.service';
import { UserService } from '../user.service';

addIcons({ callOutline });

/** Offers to send the SMS code, then asks for it. Closes once the phone is verified, and after a failed send. */
@Component({
  selector: 'vendaro-phone-validation-modal',
  imports: [IonIcon, SheetComponent],
  templateUrl: './phone-prompt.modal.html',
  styleUrl: '../phone-line.scss',
})
export class PhonePromptModal {
  protected readonly currentUser = toSignal(this.userService.currentUser$);
  private readonly sending = oneAtATime();

  constructor(
    private readonly userService: UserService,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly destroyRef: DestroyRef,
  ) {
    userService.userSubject
      .pipe(
        filter((user) => user.phone_verified),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.close());
  }

  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: PhonePromptModal });
  }

  protected async sendRequestForCode(): Promise<void> {
    await this.sending.run(async () => {
      const sent = await this.send();
      if (this.destroyRef.destroyed) return;
      // The sheet opens even when no code could be sent: an earlier one may still be good, and it can send a new one.
      await ConfirmCodeModal.open(this.modalController, { success: 'Código verificado com sucesso!' });
      if (!sent) await this.close();
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }

  private async send(): Promise<boolean> {
    try {
      await this.loading.untilAnswered(() => this.phoneNumberVerificationService.sendCode(), 'Enviando...');
      return true;
    } catch (reason) {
      const text = failureText(reason, 'Código não enviado, tente novamente mais tarde.');
      void this.toast.customToast('errorToast', text, 'top', 3000);
      return false;
    }
  }
}
