import { Component, input } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { within } from '../../shell/core/within';
import { FieldComponent } from '../../shell/form/field/field.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { loginIdentifierValidator } from '../form-validators';
import { pageAfterSignIn, withNext } from '../next-page';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

/** In milliseconds: how long a sign-in waits for the partner programme, which only later screens ask about. */
const patience = 5000;

@Component({
  selector: 'orvo-login',
  imports: [ButtonComponent, FieldComponent, IonContent, ReactiveFormsModule, SignInHeaderComponent],
  templateUrl: './login.page.html',
  styleUrl: '../sign-in-pages.scss',
})
export class LoginPage {
  /** The page to open after the sign-in, in place of the profile. */
  readonly next = input<string>();
  protected readonly loginFormGroup = new FormGroup({
    email: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, loginIdentifierValidator()],
    }),
    password: new FormControl('', {
      nonNullable: true,
      validators: [Validators.required, Validators.minLength(8)],
    }),
  });
  protected readonly signingIn = oneAtATime();

  constructor(
    private readonly userService: UserService,
    private readonly router: Router,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
  ) {}

  protected async onSubmit(): Promise<void> {
    if (this.loginFormGroup.invalid) return;
    await this.signingIn.run(async () => {
      const isHere = pageOfTap(this.router);
      const signedIn = await this.loading
        .untilAnswered(() => this.signIn(), 'Autenticando')
        .catch(logFailure('Sign-in'));
      if (signedIn && isHere()) await this.navigate();
    });
  }

  protected async goBack(): Promise<void> {
    await this.navController.navigateBack('/auth', withNext(this.next()));
  }

  protected async redefinePassword(): Promise<void> {
    await this.navController.navigateForward('/auth/resetPassword', withNext(this.next()));
  }

  protected async setRegister(): Promise<void> {
    await this.navController.navigateForward('/auth/confirmModal', withNext(this.next()));
  }

  /** False when it failed, which the account service has told the customer. */
  private async signIn(): Promise<boolean> {
    const { email, password } = this.loginFormGroup.getRawValue();
    try {
      await this.userService.formLogin({ email: email.toLowerCase(), password }, this.next());
    } catch {
      return false;
    }
    // Unanswered, the partner programme counts as closed.
    await within(patience, this.userService.getSocinda()).catch(logFailure('Partner programme'));
    return true;
  }

  private async navigate(): Promise<void> {
    const page = pageAfterSignIn(await this.userService.getCurrentUser(), this.next());
    if (page === '/tabs/profile') await this.navController.navigateBack(page);
    else await this.navController.navigateRoot(page);
  }
}
