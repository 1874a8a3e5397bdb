import { Component } from '@angular/core';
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
  storefrontOutline,
} from 'ionicons/icons';
import { UserService } from '../../account/user.service';
import { SupportChatService } from '../../shell/core/support-chat.service';
import { cards, information, list, type MenuEntry } from './menu-entries';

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
  storefrontOutline,
});

/** The way to everything that belongs to the signed-in user, and out. */
@Component({
  selector: 'orvo-profile',
  imports: [IonContent, IonHeader, IonIcon, IonToolbar],
  templateUrl: './profile.page.html',
  styleUrl: './profile.page.scss',
})
export class ProfilePage {
  protected readonly user = toSignal(this.userService.currentUser$);
  protected readonly cards = cards;
  protected readonly menus = [{ entries: list }, { title: 'Informações', entries: information }];

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly supportChat: SupportChatService,
  ) {}

  protected async openLink({ id, url, queryParams }: MenuEntry): Promise<void> {
    if (url) await this.navController.navigateForward([url], { queryParams });
    else if (id === 'suporte-whatsapp') await this.supportChat.open();
    else await this.logout();
  }

  protected openNotifications(): void {
    void this.navController.navigateForward('/tabs/profile/notification');
  }

  private async logout(): Promise<void> {
    await this.userService.logout();
    await this.navController.navigateForward('/tabs/menu');
  }
}
