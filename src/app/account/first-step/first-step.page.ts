import { Component, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { StatusBarService } from '../../device/status-bar.service';
import { LoadingService } from '../../shell/core/loading.service';
import { ToastService } from '../../shell/core/toast.service';
import { documentFormat } from '../../shell/form/field-format';
import { FormatDirective } from '../../shell/form/format.directive';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { loginIdentifierValidator } from '../form-validators';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

/** Begins every registration: who has an account already is led to it. */
@Component({
  selector: 'vendaro-confirm-modal-register',
  imports: [
    ButtonComponent,
    IonContent,
    FormatDirective,
    IonInput,
    ReactiveFormsModule,
    SignInHeaderComponent,
  ],
  templateUrl: './first-step.page.html',
  styleUrl: '../sign-in-pages.scss',
})
export class FirstStepPage implements ViewWillEnter {
  protected readonly cpf_or_cnpj = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, loginIdentifierValidator()],
  });
  protected readonly documentFormat = documentFormat;
  protected readonly asking = signal(false);

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly statusBar: StatusBarService,
  ) {}

  ionViewWillEnter(): void {
    this.statusBar.setBackground('#ffffff');
  }

  protected async onSubmit(): Promise<void> {
    if (this.asking()) return;
    const document = this.cpf_or_cnpj.value;
    if (this.cpf_or_cnpj.invalid) {
      // The button waits for a whole document, the keyboard's "go" doesn't.
      await this.toast.customToast('errorToast', documentFault(document), 'top', 3000);
      return;
    }
    this.asking.set(true);
    // The server refuses a document without an account; whoever can't be looked up may register too.
    const known = await this.loading
      .during(() => this.userService.validateCpfOrCnpjExistem(document), '')
      .then(
        () => true,
        () => false,
      );
    this.asking.set(false);
    if (known) await this.modalConfirmExist(document);
    else await this.setRegister(document);
  }

  protected async auth(): Promise<void> {
    await this.navController.navigateBack('/auth');
  }

  private async modalConfirmExist(document: string): Promise<void> {
    const { AccountExistsModal } = await import('../account-exists/account-exists.modal');
    await AccountExistsModal.open(this.modalController, document);
  }

  private async setRegister(document: string): Promise<void> {
    await this.navController.navigateForward('/auth/register', { queryParams: { cpfOrCnpj: document } });
  }
}

/** What is wrong with a document, by the length of its masked text. */
function documentFault({ length }: string): string {
  if (length === 0) return 'Campo vazio.';
  if (length < 14) return 'CPF Incompleto.';
  if (length === 14) return 'CPF invalido.';
  return length < 18 ? 'CNPJ Incompleto.' : 'CNPJ invalido.';
}
