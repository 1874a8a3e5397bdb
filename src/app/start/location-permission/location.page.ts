import { Component, type OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { PlatformService } from '../../device/platform.service';
import { PositionService } from '../../device/position.service';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ButtonComponent } from '../../shell/widgets/button.component';

/** Explains how to let the app know the position, and leaves once it may. No screen leads here. */
@Component({
  selector: 'app-location',
  imports: [ButtonComponent, IonContent],
  templateUrl: './location.page.html',
  styleUrl: './location.page.scss',
})
export class LocationPage implements OnInit {
  protected readonly isIos = this.platform.isIos;
  protected readonly verifying = oneAtATime();
  protected readonly isLocationAvailable = signal(true);
  protected readonly isLocationEnabled = signal(true);

  constructor(
    private readonly platform: PlatformService,
    private readonly position: PositionService,
    private readonly navController: NavController,
  ) {}

  ngOnInit(): void {
    void this.verify();
  }

  protected async verify(): Promise<void> {
    await this.verifying.run(async () => {
      const available = await this.position.isLocationAvailable();
      const enabled = await this.position.isLocationEnabled();
      this.isLocationAvailable.set(available);
      this.isLocationEnabled.set(enabled);
      if (available && enabled) await this.navController.navigateRoot('/');
      else void this.askForPosition();
    });
  }

  private async askForPosition(): Promise<void> {
    // A phone only asks while its location is on, so any answer tells that it is.
    await this.position.requestLocationAuthorization().then(
      () => this.isLocationEnabled.set(true),
      () => this.isLocationEnabled.set(false),
    );
  }
}
