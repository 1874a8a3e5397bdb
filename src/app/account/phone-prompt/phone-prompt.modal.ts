import { Component, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '../../shell/core/modal-controller';
import { addIcons } from 'ionicons';
import { callOutline, closeOutline } from 'ionicons/icons';
import { LoadingService } from '../../shell/core/loading.service';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { ConfirmCodeModal } from '../confirm-code/confirm-code.modal';
import { PhoneNumberVerificationService } from '../phone-number-verification.service';
import { UserService } from '../user.service';

addIcons({ callOutline, closeOutline });

/** Offers to send the SMS code, then asks for it. */
@Component({
  selector: 'vendaro-phone-validation-modal',
  imports: [IonIcon],
  templateUrl: './phone-prompt.modal.html',
})
export class PhonePromptModal {
  protected readonly currentUser = toSignal(this.userService.currentUser$);
  private readonly sending = signal(false);

  constructor(
    private readonly userService: UserService,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /** Whether the customer proved that the phone is his. */
  static async open(modals: ModalController): Promise<boolean> {
    const validationSuccess = await openModal<boolean>(modals, {
      component: PhonePromptModal,
      cssClass: 'v-sheet',
    });
    return !!validationSuccess;
  }

  protected async sendRequestForCode(): Promise<void> {
    if (this.sending()) return;
    this.sending.set(true);
    const sent = await this.loading
      .during(() => this.phoneNumberVerificationService.sendCode(), 'Enviando...')
      .then(
        () => true,
        () => false,
      );
    this.sending.set(false);
    if (!sent) await this.askEarlierCode();
    else if (await ConfirmCodeModal.open(this.modalController)) await this.close(true);
  }

  protected async close(validationSuccess = false): Promise<void> {
    await this.modalController.dismiss(validationSuccess);
  }

  /** An earlier code may still be good, and there the customer can ask for a new one. */
  private async askEarlierCode(): Promise<void> {
    // The refusal may have ended the sign-in, and with it this modal.
    if (!(await this.userService.getCurrentUser())) return;
    const text = 'Código não enviado, tente novamente mais tarde.';
    void this.toast.customToast('errorToast', text, 'top', 3000);
    await this.close();
    if (await ConfirmCodeModal.open(this.modalController)) {
      await this.phoneNumberVerificationService.keepVerified();
    }
  }
}
