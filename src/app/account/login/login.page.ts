import { Component, input, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonInput } from '@ionic/angular/ion-input';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { eyeOffOutline, eyeOutline } from 'ionicons/icons';
import { StatusBarService } from '../../device/status-bar.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { within } from '../../shell/core/within';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { loginIdentifierValidator } from '../form-validators';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import { UserService } from '../user.service';

addIcons({ eyeOffOutline, eyeOutline });

/** How long a signed-in customer waits at most for what only the next screens want to know. */
const patience = 5000;

@Component({
  selector: 'orvo-login',
  imports: [ButtonComponent, IonContent, IonIcon, IonInput, ReactiveFormsModule, SignInHeaderComponent],
  templateUrl: './login.page.html',
  styleUrl: '../sign-in-pages.scss',
})
export class LoginPage implements ViewWillEnter {
  /** The page to open after the sign-in, in place of the profile. */
  readonly nextURL = input<string>();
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
  protected readonly passwordShown = signal(false);
  protected readonly signingIn = signal(false);

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly statusBar: StatusBarService,
  ) {}

  ionViewWillEnter(): void {
    this.statusBar.setBackground('#ffffff');
  }

  protected async onSubmit(): Promise<void> {
    if (this.loginFormGroup.invalid || this.signingIn()) return;
    this.signingIn.set(true);
    try {
      await this.loading.during(() => this.signIn(), 'Autenticando');
      await this.navigate();
    } catch {
      // The account service has told the customer.
    } finally {
      this.signingIn.set(false);
    }
  }

  protected async auth(): Promise<void> {
    await this.navController.navigateBack('/auth');
  }

  protected async redefinePassword(): Promise<void> {
    await this.navController.navigateForward('/auth/resetPassword');
  }

  protected async setRegister(): Promise<void> {
    await this.navController.navigateForward('/auth/confirmModal');
  }

  private async signIn(): Promise<void> {
    const { email, password } = this.loginFormGroup.getRawValue();
    await this.userService.formLogin({ email: email.toLowerCase(), password });
    // Unanswered, the partner programme counts as closed.
    await within(patience, this.userService.getSocinda()).catch(logFailure('Partner programme'));
  }

  private async navigate(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    const next = this.nextURL();
    if (!user?.is_completed || !user.phone_verified) {
      const queryParams = { phoneNotVerified: true };
      await this.navController.navigateRoot('/tabs/profile/detail', { queryParams });
    } else if (next) {
      await this.navController.navigateRoot(next);
    } else {
      await this.navController.navigateBack('/tabs/profile');
    }
  }
}
