/*
 * Shows the form that fits the typed document, sends what it emits and decides where the customer
 * goes next. Both kinds of registration meet in `register`, which runs them through `registering`
 * and then either lists the errors for five seconds or navigates on. The page asked for in `next`
 * takes precedence after a registration and is kept when the customer goes back.
 */
import { Component, computed, input, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { closeCircle } from 'ionicons/icons';
import { PlatformService } from '../../device/platform.service';
import { failureOf, HttpFailure } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { documentKind } from '../document-check-digits';
import { errorLines } from '../error-lines';
import { nextPage, withNext } from '../next-page';
import { SignInHeaderComponent } from '../sign-in-header/sign-in-header.component';
import type { User } from '../user.model';
import { UserService } from '../user.service';
import { CompanyFormComponent } from './company-form/company-form.component';
import { PersonFormComponent } from './person-form/person-form.component';
import type { CompanyRegistration, PersonRegistration } from './registration-body';

addIcons({ closeCircle });

const errorsShownFor = 5000;

/** Opens an account for the CPF or CNPJ that was typed on the page before. */
@Component({
  selector: 'orvo-register',
  imports: [CompanyFormComponent, IonIcon, PersonFormComponent, SignInHeaderComponent],
  templateUrl: './register.page.html',
  styleUrl: './register.page.scss',
})
export class RegisterPage {
  /** With its mask. */
  readonly cpfOrCnpj = input('');
  /** The page to open after the registration, in place of the profile. */
  readonly next = input<string>();
  protected readonly isCompany = computed(() => documentKind(this.cpfOrCnpj()) === 'CNPJ');
  protected readonly registering = oneAtATime();
  protected readonly errors = signal<string[]>([]);
  /**
   * Sent with both kinds of registration: 2 on iOS and 4 elsewhere. The forms leave it out of what
   * they emit.
   */
  private readonly platformCurrent = this.platform.isIos ? 2 : 4;
  private errorTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly loadingService: LoadingService,
    private readonly platform: PlatformService,
  ) {}

  protected registerPerson(values: Omit<PersonRegistration, 'platformCurrent'>): Promise<void> {
    const { platformCurrent } = this;
    return this.register(() => this.userService.formRegister('pf', { ...values, platformCurrent }));
  }

  protected registerCompany(values: Omit<CompanyRegistration, 'platformCurrent'>): Promise<void> {
    const { platformCurrent } = this;
    return this.register(() => this.userService.formRegister('pj', { ...values, platformCurrent }));
  }

  protected async goBack(): Promise<void> {
    // Returning to the sign-in takes `next` along, so the customer still gets to that page
    // afterwards. Without a usable one he goes to the profile.
    if (nextPage(this.next())) await this.navController.navigateRoot('/auth', withNext(this.next()));
    else await this.navController.navigateRoot('/tabs/profile');
  }

  private async register(request: () => Promise<User>): Promise<void> {
    await this.registering.run(async () => {
      // Messages of the attempt before would otherwise stand there while the new one runs.
      this.errors.set([]);
      // The account service tells of each failure that the server doesn't explain.
      const answer = await this.loadingService.untilAnswered(request, 'Cadastrando...').catch(failureOf);
      // `failureOf` handles the rejection, so a failure arrives here as a value and is told from a
      // user by its class.
      if (answer instanceof HttpFailure) this.explain(errorLines(answer));
      else await this.navigate(answer);
    });
  }

  private explain(errors: string[]): void {
    this.errors.set(errors);
    // With errors at 0 and again at 3 seconds, the first timer would otherwise remove the second
    // list at 5, after only 2 seconds.
    clearTimeout(this.errorTimer);
    this.errorTimer = setTimeout(() => this.errors.set([]), errorsShownFor);
  }

  private async navigate(user: User): Promise<void> {
    const next = nextPage(this.next());
    // One of the two is enough: a completed account whose phone isn't verified still counts as
    // new.
    const isNew = !user.is_completed || !user.phone_verified;
    if (isNew) {
      this.userService.setStorageFirstLogin(true);
      // The home tab leads a new customer through his first steps, now or when he gets there.
      this.userService.evtNewUser({ newUser: true, msgNewUser: false });
    }
    // A new customer with a `next` page goes there first, and the marks set above remain for
    // later. Only a customer who isn't new and has no such page is led back to the profile.
    if (next) await this.navController.navigateRoot(next);
    else if (isNew) await this.navController.navigateRoot('/tabs/menu');
    else await this.navController.navigateBack('/tabs/profile');
  }
}
