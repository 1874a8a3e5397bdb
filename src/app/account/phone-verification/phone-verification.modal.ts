/*
 * Asks the account service for a code and hands back what the customer types. `ngOnInit` compares
 * the time of the last request with a 60-second pause and either counts down what is left of it or
 * asks for a code at once. Requests and checks both go through the one `asking` runner and report
 * their outcome in a toast. The time of a successful request goes to the user storage, from which
 * the next opening can tell how recent it was.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  input,
  linkedSignal,
  type OnInit,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { closeOutline, phonePortraitOutline } from 'ionicons/icons';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { digitsOf } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { countdown } from '../../shell/core/countdown';
import { clockOf } from '../../shell/widgets/clock-of';
import type { User } from '../user.model';
import { UserService } from '../user.service';

addIcons({ closeOutline, phonePortraitOutline });

/** Between two codes, in seconds. */
const pause = 60;

/** No screen opens it yet: sends an SMS code by itself and asks for it, on a screen of its own. */
@Component({
  selector: 'orvo-phone-verification-modal',
  imports: [ButtonComponent, FieldComponent, IonButton, IonContent, IonHeader, IonIcon, IonTitle, IonToolbar],
  templateUrl: './phone-verification.modal.html',
})
export class PhoneVerificationModal implements OnInit {
  readonly user = input.required<User>();
  /**
   * Starts as the user passed in and is replaced by the stored one once a request is remembered. A
   * new `user` input would overwrite it again.
   */
  protected readonly currentUser = linkedSignal(this.user);
  /**
   * `minLength` lets an empty value pass, so `required` has to stand beside it.
   */
  protected readonly code = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.minLength(6), Validators.maxLength(6)],
  });
  protected readonly digitsOnly = digitsOf;
  protected readonly asking = oneAtATime();
  /** Seconds until a new code may be sent. */
  protected readonly left = signal(pause);
  protected readonly leftText = computed(() => clockOf(this.left()));
  private readonly field = viewChild.required(FieldComponent);

  constructor(
    private readonly userService: UserService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly destroyRef: DestroyRef,
  ) {
    // A required view child can't be read before the view exists, so the focus waits for the first
    // render and then another 400 milliseconds.
    afterNextRender(() => setTimeout(() => this.field().focus(), 400));
  }

  static async open(modals: ModalController, user: User): Promise<void> {
    await openModal(modals, { component: PhoneVerificationModal, componentProps: { user } });
  }

  ngOnInit(): void {
    const { last_phone_verification: last } = this.user();
    // Without an earlier request `passed` equals the pause, which counts as not recent. A code
    // sent 20 seconds ago leaves 40 to wait. With the clock 10 seconds behind, `passed` is -10 and
    // the full 60 are counted; an hour behind, a new code is requested.
    const passed = last ? Math.floor((Date.now() - Date.parse(last)) / 1000) : pause;
    // `passed` is negative when the phone's clock was set back after the last code.
    const isRecent = Math.abs(passed) < pause;
    if (isRecent) this.start(pause - Math.max(0, passed));
    else void this.requestCode();
  }

  protected async requestCode(): Promise<void> {
    await this.asking.run(async () => {
      try {
        await this.loading.untilAnswered(() => this.userService.requestPhoneVerification());
        this.rememberRequest();
        await this.toast.customToast('successToast', 'Código enviado.', 'top', 2000);
      } catch (reason) {
        const text = failureText(reason, 'Código não enviado, tente novamente mais tarde.');
        await this.toast.customToast('errorToast', text, 'top', 2000);
      }
      // A failed request gets here too, because the `catch` doesn't return: the countdown begins
      // again at 60 either way.
      this.start(pause);
    });
  }

  protected async validateCode(): Promise<void> {
    await this.asking.run(async () => {
      try {
        const answer = await this.loading.untilAnswered(() => this.userService.verifyPhone(this.code.value));
        await this.toast.customToast('successToast', 'Número verificado com sucesso.', 'top', 2000);
        // A rejected check never comes this far, so the screen stays open for another try.
        if (answer) await this.close();
      } catch (reason) {
        await this.toast.customToast('errorToast', failureText(reason, 'Código inválido.'), 'top', 2000);
      }
    });
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }

  private start(seconds: number): void {
    // The `DestroyRef` is passed along because `start` runs outside an injection context, where
    // `takeUntilDestroyed` can't find one for itself.
    countdown(seconds)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((left) => this.left.set(left));
  }

  /** A customer who soon opens this screen again gets no second code. */
  private rememberRequest(): void {
    // Nobody waits for the storage, and its failure is swallowed: the code has been sent by then,
    // and an error toast would say otherwise.
    this.userService.updateUserStorage({ last_phone_verification: new Date().toISOString() }).then(
      (user) => this.currentUser.set(user),
      () => undefined,
    );
  }
}
