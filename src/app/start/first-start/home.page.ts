import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { PositionService } from '../../device/position.service';
import { StorageService } from '../../device/storage.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { OnesignalService } from '../push/onesignal.service';

/** Greets a new customer, and asks for the position on the way to the home tab. No screen leads here. */
@Component({
  selector: 'orvo-home',
  imports: [ButtonComponent, IonContent],
  templateUrl: './home.page.html',
  styleUrl: './home.page.scss',
  // A tap anywhere on the page leads on.
  host: { '(click)': 'getLocation()' },
})
export class HomePage {
  private readonly beginning = oneAtATime();

  constructor(
    private readonly onesignalService: OnesignalService,
    private readonly position: PositionService,
    private readonly storage: StorageService,
    private readonly navController: NavController,
    private readonly currentLocationService: CurrentLocationService,
  ) {}

  protected async getLocation(): Promise<void> {
    await this.beginning.run(() => this.begin()).catch(logFailure('First start'));
  }

  private async begin(): Promise<void> {
    this.onesignalService.promptLocation();
    const available = await this.position.isLocationAvailable();
    await this.storage.set('alreadyStart', true);
    await this.navController.navigateRoot('/tabs/menu');
    if (!available) await this.askForPosition();
  }

  /** The customer is on the home tab already, whatever he answers. */
  private async askForPosition(): Promise<void> {
    const answer = await this.position.requestLocationAuthorization();
    if (answer !== 'DENIED_ALWAYS' && answer !== 'DENIED_ONCE') return;
    this.currentLocationService.changeLocation(await this.currentLocationService.getDefaultLocation(true));
  }
}
