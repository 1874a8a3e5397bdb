import { Component, input } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { documentFormat } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { identifierFault } from '../../shell/form/field/field-errors';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { loginIdentifierValidator } from '../form-validators';
import { withNext } from '../next-page';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

/** Begins every registration: who has an account already is led to it. */
@Component({
  selector: 'vendaro-confirm-modal-register',
  imports: [ButtonComponent, FieldComponent, IonContent, SignInHeaderComponent],
  templateUrl: './first-step.page.html',
  styleUrl: '../sign-in-pages.scss',
})
export class FirstStepPage {
  /** The page that a guest asked for. */
  readonly next = input<string>();
  protected readonly cpf_or_cnpj = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, loginIdentifierValidator()],
  });
  protected readonly documentFormat = documentFormat;
  protected readonly asking = oneAtATime();

  constructor(
    private readonly userService: UserService,
    private readonly router: Router,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  protected async onSubmit(): Promise<void> {
    const document = this.cpf_or_cnpj.value;
    if (this.cpf_or_cnpj.invalid) {
      // The button waits for a whole document, the keyboard's "go" doesn't.
      const fault = document ? identifierFault(document) : 'Campo vazio.';
      await this.toast.customToast('errorToast', fault, 'top', 3000);
      return;
    }
    const isHere = pageOfTap(this.router);
    const known = await this.asking.run(() => this.hasAccount(document));
    if (!isHere()) return;
    if (known) await this.modalConfirmExist(document);
    else if (known === false) await this.setRegister(document);
  }

  protected async goBack(): Promise<void> {
    await this.navController.navigateBack('/auth', withNext(this.next()));
  }

  /** The server refuses a document without an account. When it can't be asked, the customer may register as well. */
  private hasAccount(document: string): Promise<boolean> {
    return this.loading
      .during(() => this.userService.validateCpfOrCnpjExistem(document), '')
      .then(
        () => true,
        () => false,
      );
  }

  private async modalConfirmExist(document: string): Promise<void> {
    const { AccountExistsModal } = await import('../account-exists/account-exists.modal');
    const page = await AccountExistsModal.open(this.modalController, document);
    if (page) await this.navController.navigateRoot(`/auth/${page}`, withNext(this.next()));
  }

  private async setRegister(document: string): Promise<void> {
    await this.navController.navigateForward(
      '/auth/register',
      withNext(this.next(), { cpfOrCnpj: document }),
    );
  }
}
