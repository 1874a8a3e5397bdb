import { Component, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { NavController } from '@ionic/angular/nav-controller';
import { StatusBarService } from '../../device/status-bar.service';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { documentKind } from '../document-check-digits';
import { loginIdentifierValidator } from '../form-validators';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

/** Has the server send the way to a new password. */
@Component({
  selector: 'orvo-reset',
  imports: [ButtonComponent, IonContent, IonInput, ReactiveFormsModule, SignInHeaderComponent],
  templateUrl: './reset.page.html',
  styleUrls: ['../sign-in-pages.scss', './reset.page.scss'],
})
export class ResetPage implements ViewWillEnter {
  protected readonly cpf_or_cnpj = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, loginIdentifierValidator()],
  });
  protected readonly sending = signal(false);
  protected readonly isResetPass = signal(false);
  /** Where the server writes to. */
  protected readonly email = signal('');

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly statusBar: StatusBarService,
    protected readonly supportChat: SupportChatService,
  ) {}

  ionViewWillEnter(): void {
    this.statusBar.setBackground('#ffffff');
  }

  protected async save(): Promise<void> {
    if (this.cpf_or_cnpj.invalid || this.sending()) return;
    this.sending.set(true);
    try {
      await this.loading.during(() => this.request(this.cpf_or_cnpj.value), '');
      this.isResetPass.set(true);
    } catch (reason) {
      await this.toast.customToast('errorToast', refusal(reason), 'top', 3000);
    } finally {
      this.sending.set(false);
    }
  }

  protected async auth(): Promise<void> {
    await this.navController.navigateBack('/auth');
  }

  private request(identifier: string): Promise<unknown> {
    if (!documentKind(identifier)) {
      this.email.set(identifier);
      return this.userService.resetPassword({ email: identifier, by_phone: 0 });
    }
    // Only for the customer to read: its answer may come late or not at all.
    this.email.set('');
    this.userService.validateCpfOrCnpjExistem(identifier).then(
      ({ email }) => {
        if (this.cpf_or_cnpj.value === identifier) this.email.set(email ?? '');
      },
      () => undefined,
    );
    return this.userService.resetPassword({ cpf_or_cnpj: identifier, by_phone: 0 });
  }
}

function refusal(reason: unknown): string {
  const { email, phone } = (failureOf(reason).body ?? {}) as { email?: string; phone?: string };
  const told = email ?? phone ?? 'verifique se o seu email está correto.';
  return `Não foi possível solicitar sua redefinição, ${told}`;
}
