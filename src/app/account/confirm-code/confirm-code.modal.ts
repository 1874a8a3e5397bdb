import {
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  input,
  type OnInit,
  signal,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { callOutline } from 'ionicons/icons';
import { failureText } from '../../shell/core/failure-text';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { isRefusal } from '../../shell/core/is-refusal';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { openModal } from '../../shell/core/open-modal';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { countdown } from '../../shell/core/countdown';
import { PhoneNumberVerificationService } from '../phone-number-verification.service';
import { UserService } from '../user.service';

addIcons({ callOutline });

const codeLength = 6;
const validFor = 120;

/** Asks for the SMS code that was just sent to the customer's phone. */
@Component({
  selector: 'vendaro-phone-validation-confirm-code-modal',
  imports: [ButtonComponent, IonIcon, SheetComponent],
  templateUrl: './confirm-code.modal.html',
  styleUrls: ['../phone-line.scss', './confirm-code.modal.scss'],
})
export class ConfirmCodeModal implements OnInit {
  /** Tells the customer that his code was right, also when he has closed the sheet by then. */
  readonly success = input('Código verificado com sucesso !!!');

  protected readonly currentUser = toSignal(this.userService.currentUser$);
  /** In seconds. At 0 the boxes close and a new code is offered. */
  protected readonly timer = signal(validFor);
  protected readonly inputNumbers = signal<readonly string[]>(Array<string>(codeLength).fill(''));
  protected readonly complete = computed(() => this.inputNumbers().every((digit) => digit));
  protected readonly invalidCode = signal(false);
  protected readonly asking = oneAtATime();
  private readonly boxes = viewChildren<ElementRef<HTMLInputElement>>('box');

  constructor(
    private readonly modalController: ModalController,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly userService: UserService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly destroyRef: DestroyRef,
  ) {}

  /** For a customer to whom a code was just sent. */
  static async open(modals: ModalController, componentProps?: { success: string }): Promise<void> {
    await openModal(modals, { component: ConfirmCodeModal, componentProps });
  }

  ngOnInit(): void {
    this.startTimer();
  }

  /** The customer may have begun to type while the sheet was on its way. */
  ionViewDidEnter(): void {
    if (this.inputNumbers().every((digit) => !digit)) this.focus(0);
  }

  protected type(index: number, event: Event): void {
    const box = event.target as HTMLInputElement;
    const digits = box.value.replace(/\D/g, '');
    // Some keyboards offer the code from the message, and type it whole into whichever box has the focus.
    if (digits.length === codeLength) {
      this.fill(digits);
      return;
    }
    box.value = digits.slice(-1);
    this.inputNumbers.update((all) => all.with(index, box.value));
    if (box.value) this.focus(index + 1);
    // What a password manager writes comes without an `inputType`.
    else if ((event as Partial<InputEvent>).inputType?.startsWith('delete')) this.focus(index - 1);
  }

  /** Backspace in an empty box deletes nothing, so `type` doesn't hear of it. */
  protected stepBack(index: number, event: Event): void {
    if (!(event.target as HTMLInputElement).value) this.focus(index - 1);
  }

  protected paste(event: ClipboardEvent): void {
    event.preventDefault();
    const text = event.clipboardData?.getData('text').trim() ?? '';
    if (/^\d{6}$/.test(text)) this.fill(text);
  }

  protected async verify(): Promise<void> {
    if (!this.complete()) {
      await this.toast.customToast('errorToast', 'Por favor preencha todos os campos.', 'top', 3000);
      return;
    }
    await this.asking.run(async () => {
      const code = this.inputNumbers().join('');
      try {
        await this.loading.untilAnswered(() => this.phoneNumberVerificationService.verifyCode(code));
      } catch (reason) {
        // A right code may not have reached the server.
        const isWrong = isRefusal(reason);
        this.invalidCode.set(isWrong);
        // An open sheet says by itself that the code is wrong.
        if (isWrong && !this.destroyRef.destroyed) return;
        const text = isWrong ? 'Código inválido.' : failureText(reason);
        void this.toast.customToast('errorToast', text, 'top', 3000);
        return;
      }
      void this.toast.customToast('successToast', this.success(), 'top', 3000);
      await this.modalController.dismiss();
    });
  }

  protected async resend(): Promise<void> {
    await this.asking.run(async () => {
      try {
        const send = () => this.phoneNumberVerificationService.sendCode();
        await this.loading.untilAnswered(send, 'Carregando...');
        this.startTimer();
        await this.toast.customToast('successToast', 'Código reenviado com sucesso.', 'top', 2000);
      } catch (reason) {
        // The code may be on its way all the same: the boxes open again for it.
        if (isAnswerLost(reason)) this.startTimer();
        const text = failureText(reason, 'Erro ao reenviar os código de validação.');
        await this.toast.customToast('errorToast', text, 'top', 3000);
      }
    });
  }

  private startTimer(): void {
    countdown(validFor)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((left) => this.timer.set(left));
  }

  private fill(code: string): void {
    this.inputNumbers.set([...code]);
    this.boxes().forEach(({ nativeElement }, index) => (nativeElement.value = code[index]));
    this.focus(codeLength - 1);
  }

  private focus(index: number): void {
    this.boxes()
      .at(Math.min(Math.max(index, 0), codeLength - 1))
      ?.nativeElement.focus();
  }
}
