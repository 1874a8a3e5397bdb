import { Component, input } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { warningOutline } from 'ionicons/icons';
import { filter } from 'rxjs';
import { nextPage } from '../../account/next-page';
import { PhoneNumberVerificationService } from '../../account/phone-number-verification.service';
import { UserService } from '../../account/user.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { HeaderComponent } from '../../shell/header/header.component';

addIcons({ warningOutline });

/** The account's own data. So far the customer proves here that the phone is his. */
@Component({
  selector: 'orvo-profile-detail',
  imports: [HeaderComponent, IonContent, IonIcon],
  templateUrl: './profile-detail.page.html',
})
export class ProfileDetailPage {
  /** The page that the customer had asked for before he signed in. */
  readonly next = input<string>();
  protected readonly currentUser = toSignal(this.userService.currentUser$);
  private readonly newUser = toSignal(this.userService.newUser$);

  constructor(
    private readonly userService: UserService,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly toast: ToastService,
    route: ActivatedRoute,
  ) {
    route.queryParamMap
      .pipe(
        filter((query) => !!query.get('phoneNotVerified')),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.openModalValidation());
  }

  protected async requestCodeValidation(): Promise<void> {
    await this.phoneNumberVerificationService.requestCodeValidation();
  }

  /** Asked on the way from sign-in and registration, which goes on whatever the answer. */
  private async openModalValidation(): Promise<void> {
    const { PhonePromptModal } = await import('../../account/phone-prompt/phone-prompt.modal');
    const verified = await PhonePromptModal.open(this.modalController);
    await this.navController.navigateRoot(nextPage(this.next()) ?? '/tabs/profile');
    if (this.newUser()?.newUser) this.userService.evtNewUser({ newUser: false, msgNewUser: true });
    if (!verified) return;
    void this.toast.customToast('successToast', 'Código verificado com sucesso!', 'top', 3000);
    await this.phoneNumberVerificationService.keepVerified();
  }
}
