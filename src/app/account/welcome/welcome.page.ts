import { Component, input } from '@angular/core';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { arrowBackOutline } from 'ionicons/icons';
import { settings } from '../../../settings/settings';
import { StatusBarService } from '../../device/status-bar.service';
import { UserService } from '../user.service';

addIcons({ arrowBackOutline });

/** Where a guest chooses between a new account and his own. */
@Component({
  selector: 'orvo-auth',
  imports: [IonButton, IonContent, IonIcon],
  templateUrl: './welcome.page.html',
  styleUrl: './welcome.page.scss',
})
export class WelcomePage implements ViewWillEnter, ViewWillLeave {
  /** The page that a guest asked for and may not see. */
  readonly next = input<string>();

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
    private readonly statusBar: StatusBarService,
  ) {}

  ionViewWillEnter(): void {
    this.statusBar.hide();
    if (!this.next()) void this.leaveWhenSignedIn();
  }

  ionViewWillLeave(): void {
    this.statusBar.show();
  }

  protected async navigate(): Promise<void> {
    this.statusBar.setBackground(settings.color);
    await this.navController.navigateRoot('/tabs/menu');
  }

  protected async setRegister(): Promise<void> {
    await this.navController.navigateForward('/auth/confirmModal');
  }

  protected async setLogin(): Promise<void> {
    await this.navController.navigateRoot('/auth/login');
  }

  private async leaveWhenSignedIn(): Promise<void> {
    if (await this.userService.getCurrentUser()) await this.navController.navigateRoot('/tabs/profile');
  }
}
