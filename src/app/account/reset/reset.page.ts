import { Component, input, resource, signal } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { failureText } from '../../shell/core/failure-text';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { ToastService } from '../../shell/core/toast.service';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { documentKind } from '../document-check-digits';
import { messageText } from '../error-lines';
import { loginIdentifierValidator } from '../form-validators';
import { withNext } from '../next-page';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

const sentText = 'Enviaremos por e-mail as instruções de como redefinir sua senha.';

/** Has the server send the way to a new password. */
@Component({
  selector: 'orvo-reset',
  imports: [ButtonComponent, FieldComponent, IonContent, SignInHeaderComponent],
  templateUrl: './reset.page.html',
  styleUrls: ['../sign-in-pages.scss', './reset.page.scss'],
})
export class ResetPage {
  /** The page that a guest asked for. */
  readonly next = input<string>();
  protected readonly cpf_or_cnpj = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, loginIdentifierValidator()],
  });
  protected readonly sending = oneAtATime();
  protected readonly isResetPass = signal(false);
  private readonly asked = signal<{ identifier: string } | undefined>(undefined);
  /**
   * The address to which the server writes. The page only shows it, so it may come late or not at all. Anybody can type
   * a CPF: the address of its account shows in part.
   */
  protected readonly email = resource({
    params: this.asked,
    loader: async ({ params: { identifier } }) =>
      documentKind(identifier)
        ? maskedEmail((await this.userService.validateCpfOrCnpjExistem(identifier)).email ?? '')
        : identifier,
  });

  constructor(
    private readonly userService: UserService,
    private readonly router: Router,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    protected readonly supportChat: SupportChatService,
  ) {}

  protected async save(): Promise<void> {
    if (this.cpf_or_cnpj.invalid) return;
    await this.sending.run(async () => {
      const isHere = pageOfTap(this.router);
      const identifier = this.cpf_or_cnpj.value;
      const account = documentKind(identifier) ? { cpf_or_cnpj: identifier } : { email: identifier };
      this.asked.set({ identifier });
      try {
        await this.loading.untilAnswered(
          () => this.userService.resetPassword({ ...account, by_phone: 0 }),
          '',
        );
        this.isResetPass.set(true);
        if (!isHere()) void this.toast.customToast('successToast', sentText);
      } catch (reason) {
        void this.toast.customToast('errorToast', failureText(reason, refusal(reason)), 'top', 3000);
      }
    });
  }

  protected async goBack(): Promise<void> {
    await this.navController.navigateBack('/auth', withNext(this.next()));
  }
}

/** Enough for its owner to know it again: "m•••••@vendaro.test". */
function maskedEmail(email: string): string {
  const at = email.lastIndexOf('@');
  return at > 0 ? `${email[0]}•••••${email.slice(at)}` : '';
}

function refusal(reason: unknown): string {
  const failure = failureOf(reason);
  const told = messageText(failure.field('email') ?? failure.field('phone') ?? '');
  return `Não foi possível solicitar sua redefinição, ${told || 'verifique se o seu email está correto.'}`;
}
