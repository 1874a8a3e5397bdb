import { Component, computed, effect, input, resource, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { warningOutline } from 'ionicons/icons';
import { filter } from 'rxjs';
import { CompanyChoices } from '../../account/company-choices';
import { confirmSaveInformation } from '../../account/confirm-save-information';
import { errorLines } from '../../account/error-lines';
import { nextPage } from '../../account/next-page';
import { PhoneNumberVerificationService } from '../../account/phone-number-verification.service';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { failureOf } from '../../shell/core/http-failure';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { untilKnown } from '../../shell/core/until-known';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { tellFailure } from '../tell-failure';
import { AccountForms, type FormName } from './account-forms';
import { CompanyDataComponent, type CompanyTab } from './company-data.component';
import { PersonDataComponent } from './person-data.component';

addIcons({ warningOutline });

/** A customer's data, a person's or a company's, and the way to confirm his phone number. */
@Component({
  selector: 'orvo-profile-detail',
  imports: [
    ButtonComponent,
    CompanyDataComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonIcon,
    LoadFailedComponent,
    PersonDataComponent,
  ],
  providers: [CompanyChoices],
  templateUrl: './profile-detail.page.html',
})
export class ProfileDetailPage {
  /** The page that the customer had asked for before he came here. */
  readonly next = input<string>();
  /** No screen sets it yet: the customer was sent here to confirm his name, and goes back once he has saved. */
  readonly firstNameRequired = input<string>();

  protected readonly forms = new AccountForms();
  protected readonly currentUser = toSignal(this.userService.currentUser$);
  protected readonly typeUserIsPJ = computed(() => !!this.currentUser()?.company?.cnpj);
  protected readonly selectedTab = signal<CompanyTab>('representative');
  /**
   * The forms show the user that the phone keeps at once. His consents may be out of date there, so nothing is saved
   * before the server's profile has come.
   */
  protected readonly profile = resource({
    params: () => this.visit(),
    loader: () => waitedFor(this.userService.getProfile()),
  });
  protected readonly saving = oneAtATime();
  /** Why the server refused the last save. */
  protected readonly profileFormErrors = signal<string[]>([]);
  protected readonly canSave = computed(() => {
    this.formChange();
    return this.profile.hasValue() && this.forms[this.shownForm()].valid;
  });

  /** Another object at each visit, so that the profile is read anew. */
  private readonly visit = signal<object | undefined>(undefined);
  private readonly shownForm = computed(() => (this.typeUserIsPJ() ? this.selectedTab() : 'person'));
  /** Read by what depends on the forms, which are no signals themselves. */
  private readonly formChange = toSignal(this.forms.changes$);
  private readonly newUser = toSignal(this.userService.newUser$);
  private readonly validating = oneAtATime();

  constructor(
    /** Read for every account: only the profile tells whether it is a company's. */
    protected readonly choices: CompanyChoices,
    private readonly userService: UserService,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
    route: ActivatedRoute,
  ) {
    effect(() => {
      const user = this.currentUser();
      if (user) untracked(() => this.forms.fill(user));
    });
    route.queryParamMap
      .pipe(
        filter((query) => !!query.get('phoneNotVerified')),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.openModalValidation());
    if (route.snapshot.queryParamMap.get('firstNameRequired')) void this.presentProfileCompletationConfirm();
  }

  ionViewWillEnter(): void {
    this.visit.set({});
  }

  protected async save(): Promise<void> {
    const isHere = pageOfTap(this.router);
    const isSaved = await this.saveForm(this.shownForm());
    if (!isSaved || !isHere()) return;
    const next = nextPage(this.next());
    if (next) await this.navController.navigateForward(next);
    else if (this.firstNameRequired()) this.navController.back();
  }

  /** The code goes to the number that the server knows, so a changed one is saved first. */
  protected requestCodeValidation(): Promise<void> {
    return this.validating.run(async () => {
      const isHere = pageOfTap(this.router);
      const user = this.currentUser();
      const unsaved = user ? this.forms.withUnsavedPhone(user) : [];
      if (unsaved.length > 0 && !(await confirmSaveInformation(this.modalController))) return;
      for (const name of unsaved) {
        if (name !== 'person') this.selectedTab.set(name);
        if (!(await this.saveForm(name))) return;
      }
      if (isHere()) await this.phoneNumberVerificationService.requestCodeValidation();
    });
  }

  /** Saves one form and tells the customer how it went. True once the server has its data. */
  private async saveForm(name: FormName): Promise<boolean | undefined> {
    return this.saving.run(async () => {
      this.profileFormErrors.set([]);
      if (!this.profile.hasValue()) {
        tellFailure(this.toast);
        return false;
      }
      if (this.forms[name].invalid) {
        this.forms[name].markAllAsTouched();
        this.askForCorrections();
        return false;
      }
      if (!(await this.sendForm(name))) return false;
      void this.toast.customToast('successToast', 'Salvo com sucesso.', 'top', 2000);
      await waitedFor(this.userService.getProfile()).catch(logFailure('Profile'));
      // When the answer to the save was published, the sent fields still counted as changed and were left as they were.
      const user = this.currentUser();
      if (user) this.forms.fill(user);
      return true;
    });
  }

  private async sendForm(name: FormName): Promise<boolean> {
    const kind = name === 'person' ? this.userService.userPF : this.userService.userPJ;
    const send = (body: object) => {
      const update = () => this.userService.update(body, kind);
      const findHeld = async () => {
        const profile = (await this.userService.getProfile()) as User;
        return this.forms.isHeld(name, body, profile) ? profile : undefined;
      };
      return this.loading.untilAnswered(() => untilKnown(update, findHeld));
    };
    try {
      await this.forms.save(name, send);
      return true;
    } catch (reason) {
      const errors = errorLines(failureOf(reason));
      this.profileFormErrors.set(errors);
      if (errors.length > 0) this.askForCorrections();
      else tellFailure(this.toast, reason);
      return false;
    }
  }

  private askForCorrections(): void {
    void this.toast.customToast('errorToast', 'Corrija os erros informados no formulário.', 'top', 3000);
  }

  private async presentProfileCompletationConfirm(): Promise<void> {
    await ConfirmModal.open(this.modalController, {
      heading: 'Complete seu cadastro',
      text:
        'Precisamos que confirme suas informações no campo Nome Completo para faturamento de pedidos.\n' +
        'Para mais informações consulte nossos Termos de Uso e Políticas de Privacidade.',
      bold: 'Nome Completo',
      yes: 'Confirmar',
      no: 'Cancelar',
    });
  }

  /** For a customer whom sign-in or registration has sent here: whatever he answers, he is led on. */
  private async openModalValidation(): Promise<void> {
    const isHere = pageOfTap(this.router);
    const { PhonePromptModal } = await import('../../account/phone-prompt/phone-prompt.modal');
    await PhonePromptModal.open(this.modalController);
    if (isHere()) await this.navController.navigateRoot(nextPage(this.next()) ?? '/tabs/profile');
    if (this.newUser()?.newUser) this.userService.evtNewUser({ newUser: false, msgNewUser: true });
  }
}
