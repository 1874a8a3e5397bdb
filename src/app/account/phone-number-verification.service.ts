import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { failureText } from '../shell/core/failure-text';
import { failureOf } from '../shell/core/http-failure';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import { untilKnown } from '../shell/core/until-known';
import { errorLines } from './error-lines';
import { UserService } from './user.service';

/** Proves by an SMS code that a phone number is the customer's. */
@Injectable({ providedIn: 'root' })
export class PhoneNumberVerificationService {
  private readonly validating = oneAtATime();
  /** Whether the server accepts the code that it is checking now; false while it checks none. */
  private pendingCheck = Promise.resolve(false);

  constructor(
    private readonly userService: UserService,
    private readonly modalController: ModalController,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  sendCode(): Promise<unknown> {
    return this.userService.requestPhoneVerification();
  }

  /** Fails on a wrong code. After a right one all screens know that the phone is verified. */
  async verifyCode(code: string): Promise<void> {
    const check = this.check(code);
    const isAccepted = check.then(
      () => true,
      () => false,
    );
    this.pendingCheck = isAccepted;
    await check.finally(() => (this.pendingCheck = Promise.resolve(false)));
  }

  /** The whole way, for screens that want a verified phone before they go on: sends the code and asks for it. */
  async requestCodeValidation(): Promise<void> {
    await this.validating.run(() => this.validate());
  }

  private async validate(): Promise<void> {
    const isHere = pageOfTap(this.router);
    // The customer may have typed a code and closed its sheet before the answer. If it was right, he needs no other.
    const checking = this.loading.untilAnswered(() => this.pendingCheck, 'carregando...');
    const isVerified = await checking.catch(() => false);
    if (isVerified) return;
    try {
      await this.loading.untilAnswered(() => this.sendCode(), 'carregando...');
    } catch (reason) {
      const failure = failureOf(reason);
      const [refusal] = errorLines(failure);
      await this.toast.customToast('errorToast', failureText(failure, refusal), 'top', 3000);
      // Without an answer the code may be on its way.
      if (!isAnswerLost(failure)) return;
    }
    const { ConfirmCodeModal } = await import('./confirm-code/confirm-code.modal');
    if (isHere()) await ConfirmCodeModal.open(this.modalController);
  }

  private async check(code: string): Promise<void> {
    await untilKnown<unknown>(
      () => this.userService.verifyPhone(code),
      async () => (await this.userService.getProfile()).phone_verified || undefined,
    );
    this.userService.getProfile().catch(logFailure('Profile'));
  }
}
