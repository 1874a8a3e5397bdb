import { Injectable } from '@angular/core';
import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { ToastService } from '../shell/core/toast.service';
import { errorLines } from './error-lines';
import { UserService } from './user.service';

/** Proves by an SMS code that a phone number is the customer's. */
@Injectable({ providedIn: 'root' })
export class PhoneNumberVerificationService {
  private readonly validating = oneAtATime();

  constructor(
    private readonly userService: UserService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  sendCode(): Promise<unknown> {
    return this.userService.requestPhoneVerification();
  }

  /** Fails on a wrong code. A code counts once: after a try without an answer, the profile tells what it did. */
  async verifyCode(code: string): Promise<unknown> {
    try {
      return await this.userService.verifyPhone(code);
    } catch (reason) {
      const profile = await this.userService.getProfile().catch(logFailure('Profile'));
      if (profile?.phone_verified) return profile;
      throw reason;
    }
  }

  /**
   * The whole way, for screens that want a verified phone before they go on: sends the code, asks for it and
   * keeps the news. Tells the customer how it went and answers whether the phone is verified.
   */
  async requestCodeValidation(): Promise<boolean> {
    return (await this.validating.run(() => this.validate())) ?? false;
  }

  /** Has the stored user know what the server has accepted. */
  async keepVerified(): Promise<void> {
    const keep = () => this.userService.updateUserStorage({ phone_verified: true });
    await this.userService.getProfile().catch(keep).catch(logFailure('Profile'));
  }

  private async validate(): Promise<boolean> {
    try {
      await this.loading.untilAnswered(() => this.sendCode(), 'carregando...');
    } catch (reason) {
      const failure = failureOf(reason);
      const [refusal] = errorLines(failure);
      await this.toast.customToast('errorToast', failureText(failure, refusal), 'top', 3000);
      // Without an answer the code may be on its way.
      if (!isAnswerLost(failure)) return false;
    }
    const { ConfirmCodeModal } = await import('./confirm-code/confirm-code.modal');
    if (!(await ConfirmCodeModal.open(this.modalController))) return false;
    void this.toast.customToast('successToast', 'Código verificado com sucesso !!!', 'top', 3000);
    await this.keepVerified();
    return true;
  }
}
