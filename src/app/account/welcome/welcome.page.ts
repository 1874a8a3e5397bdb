import { Component, input } from '@angular/core';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { arrowBackOutline } from 'ionicons/icons';
import { withNext } from '../next-page';
import { UserService } from '../user.service';

addIcons({ arrowBackOutline });

/** Where a guest chooses between a new account and his own. */
@Component({
  selector: 'orvo-auth',
  imports: [IonButton, IonContent, IonIcon],
  templateUrl: './welcome.page.html',
  styleUrl: './welcome.page.scss',
})
export class WelcomePage implements ViewWillEnter {
  /** The page that a guest asked for and may not see. */
  readonly next = input<string>();

  constructor(
    private readonly userService: UserService,
    private readonly navController: NavController,
  ) {}

  ionViewWillEnter(): void {
    if (!this.next()) void this.leaveWhenSignedIn();
  }

  protected async goHome(): Promise<void> {
    await this.navController.navigateRoot('/tabs/menu');
  }

  protected async setRegister(): Promise<void> {
    await this.navController.navigateForward('/auth/confirmModal', withNext(this.next()));
  }

  protected async setLogin(): Promise<void> {
    await this.navController.navigateRoot('/auth/login', withNext(this.next()));
  }

  private async leaveWhenSignedIn(): Promise<void> {
    if (await this.userService.getCurrentUser()) await this.navController.navigateRoot('/tabs/profile');
  }
}
