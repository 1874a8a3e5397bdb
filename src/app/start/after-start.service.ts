import { Injectable } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { UserService } from '../account/user.service';
import { AdPixelService } from '../device/ad-pixel.service';
import { AdvertisingIdService } from '../device/advertising-id.service';
import { MapsService } from '../device/maps.service';
import { PageService } from '../device/page.service';
import { PlatformService } from '../device/platform.service';
import { ScreenRecordingService } from '../device/screen-recording.service';
import { logFailure } from '../shell/core/log-failure';
import { within } from '../shell/core/within';
import { FrameService } from './frame.service';
import { OnesignalService } from './push/onesignal.service';

/** In milliseconds: who never rests is counted all the same. */
const patience = 10_000;

/** The part of a start that nobody waits for: it begins when the first screen is open and at rest. */
@Injectable({ providedIn: 'root' })
export class AfterStartService {
  constructor(
    private readonly platform: PlatformService,
    private readonly maps: MapsService,
    private readonly screenRecording: ScreenRecordingService,
    private readonly adPixel: AdPixelService,
    private readonly advertisingId: AdvertisingIdService,
    private readonly onesignalService: OnesignalService,
    private readonly userService: UserService,
    private readonly page: PageService,
    private readonly frame: FrameService,
    private readonly router: Router,
  ) {}

  run(): void {
    const leftAlone = this.page.leftAlone();
    void leftAlone.then(() => this.maps.prepare());
    this.reportPageViews(leftAlone);
    if (this.platform.isAndroid) this.recordScreens();
    void this.setUpPush();
    if (this.platform.isIos) {
      // While iOS asks whether advertisers may know the phone, it may not ask about push messages: hence once more.
      const answered = this.advertisingId.getAdvertisingInfo().catch(logFailure('Advertising id'));
      void answered.then(() => this.setUpPush());
    }
  }

  private reportPageViews(leftAlone: Promise<void>): void {
    const started = within(patience, leftAlone).then(() => this.adPixel.start());
    this.frame.openedPages$.subscribe((kind) => {
      void started.then(() => this.page.idle()).then(() => this.adPixel.pageView(kind));
    });
  }

  private recordScreens(): void {
    this.screenRecording.start(this.router.url).catch(logFailure('Screen recording'));
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationStart) this.screenRecording.prepareFor(event.url);
      if (event instanceof NavigationEnd) this.screenRecording.goOnAt(event.urlAfterRedirects);
    });
  }

  private async setUpPush(): Promise<void> {
    await this.onesignalService.init().catch(logFailure('Push messages'));
    await this.userService.registerNotificationId().catch(logFailure('Push registration'));
  }
}
