import { Component, computed, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import {
  cardOutline,
  chatbubbleEllipsesOutline,
  chevronForwardOutline,
  documentTextOutline,
  locationOutline,
  lockClosedOutline,
  notificationsOutline,
  person,
  personOutline,
  receiptOutline,
  repeatOutline,
  statsChartOutline,
  storefrontOutline,
} from 'ionicons/icons';
import type { ExternalSaleProfile } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { RatingPromptService } from '../../device/rating-prompt.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { waitedFor } from '../../shell/core/waited-for';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { financesOf } from './finances';
import { cards, financialHistory, information, list, type MenuEntry } from './menu-entries';

addIcons({
  cardOutline,
  chatbubbleEllipsesOutline,
  chevronForwardOutline,
  documentTextOutline,
  locationOutline,
  lockClosedOutline,
  notificationsOutline,
  person,
  personOutline,
  receiptOutline,
  repeatOutline,
  statsChartOutline,
  storefrontOutline,
});

/** The menus of the signed-in user: his data, his purchases, the app's own pages and the sign-out. */
@Component({
  selector: 'orvo-profile',
  imports: [IonContent, IonHeader, IonIcon, IonToolbar, SteadyTapsDirective],
  templateUrl: './profile.page.html',
  styleUrl: './profile.page.scss',
})
export class ProfilePage {
  protected readonly user = toSignal(this.userService.currentUser$);
  protected readonly cards = cards;
  protected readonly menus = computed(() => [
    { entries: this.historyPaymentIsVisible() ? [...list, financialHistory] : list },
    { title: 'Informações', entries: information },
  ]);
  protected readonly entryIds = computed(() =>
    this.menus().flatMap(({ entries }) => entries.map(({ id }) => id)),
  );

  private readonly userId = computed(() => this.user()?.id);
  private readonly externalProfile = resource({
    params: this.userId,
    loader: () => waitedFor(this.firstEntry()),
  });
  private readonly historyPaymentIsVisible = computed(() => {
    const user = this.user();
    if (this.externalProfile.error()) return true;
    // While the sales profile is read, the user's own record tells. A line that came late would move those below it.
    const profile = this.externalProfile.isLoading()
      ? user?.external_sale_profile
      : this.externalProfile.value();
    return !!financesOf(user, profile);
  });

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly modalController: ModalController,
    private readonly supportChat: SupportChatService,
    private readonly ratingPrompt: RatingPromptService,
  ) {}

  /** Keeps the phone's note of whether the account is a company's up to date. */
  ionViewWillEnter(): void {
    this.userService.getProfile().catch(logFailure('Profile'));
  }

  protected async openLink({ id, url, queryParams }: MenuEntry): Promise<void> {
    if (url) await this.navController.navigateForward([url], { queryParams });
    else if (id === 'suporte-whatsapp') await this.supportChat.open();
    else if (id === 'avaliar-app') await this.ratingPrompt.requestReview();
    else if (id === 'history-payment') await this.openFinances();
    else if (id === 'sair') await this.userService.logout();
  }

  protected openNotifications(): void {
    void this.navController.navigateForward('/tabs/profile/notification');
  }

  private async firstEntry(): Promise<ExternalSaleProfile | null> {
    const { cpf } = await this.userService.getProfile();
    await this.salesProfile();
    // The server knows only the group's employees: for anybody else the look-up fails.
    if (cpf) this.userService.getCollaborator(cpf).catch(() => undefined);
    return this.userService.getUserExternalProfileStorage();
  }

  private async salesProfile(): Promise<void> {
    if (!financesOf(null, this.user()?.external_sale_profile)) return;
    await this.userService.keepExternalProfile(await this.userService.getCustomerExternalProfile());
  }

  private async openFinances(): Promise<void> {
    const user = this.user();
    const stored = await this.userService.getUserExternalProfileStorage();
    const finances = financesOf(user, stored ?? user?.external_sale_profile);
    if (finances?.of === 'customers')
      await this.navController.navigateForward('/tabs/profile/history-payment');
    else if (finances) await this.openClientDetails(finances.idClient);
  }

  private async openClientDetails(idClient: string): Promise<void> {
    const { DetailClientModal } = await import('../../partner/detail-client/detail-client.modal');
    await DetailClientModal.open(this.modalController, { idClient, isCustomer: true });
  }
}
