import { Injectable, Injector } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { Platform } from '@ionic/angular/platform';
import { filter, firstValueFrom } from 'rxjs';
import { documentOf } from '../account/document-of';
import { BackButtonService } from '../device/back-button.service';
import { HttpTransportService } from '../device/http-transport.service';
import { PageStoreService } from '../device/page-store.service';
import { PageService } from '../device/page.service';
import { PlatformService } from '../device/platform.service';
import { SplashScreenService } from '../device/splash-screen.service';
import { StatusBarService } from '../device/status-bar.service';
import { StorageService } from '../device/storage.service';
import type { StoredKey } from '../device/stored-keys';
import { ThemeService } from '../device/theme.service';
import { HomeCustomerService } from '../home/menu/home-customer.service';
import { CurrentLocationService } from '../location/current-location.service';
import { MarketService } from '../markets/market.service';
import { AlertsService } from '../shell/core/alerts.service';
import { logFailure } from '../shell/core/log-failure';
import { within } from '../shell/core/within';
import { settings } from '../../settings/settings';
import { sleep } from '../device/sleep';
import { FrameService } from './frame.service';

const homeTab = '/tabs/menu';

/** Forgotten at each start: how far the customer was on a way that ended with the last launch, and old keys. */
const staleKeys: StoredKey[] = [
  'locations',
  'MapLocationSelectComponent',
  'currentLocation',
  'isAddingAddressFromMarketList',
  'showModalAddresListStorage',
];

/** In milliseconds: the first screen waits no longer for the phone's store. */
const patience = 2000;

const failedStarts = 'failedStarts';
const mostReloads = 3;

/** Leads from the loaded page to the first screen, and does what that screen doesn't need only once it is open. */
@Injectable({ providedIn: 'root' })
export class StartUpService {
  private firstScreenAtRest!: () => void;
  /** Ends once the first screen has what it shows: then there is time for other work. */
  readonly atRest = new Promise<void>((resolve) => (this.firstScreenAtRest = resolve));

  constructor(
    private readonly ionic: Platform,
    private readonly platform: PlatformService,
    private readonly theme: ThemeService,
    private readonly backButton: BackButtonService,
    private readonly statusBar: StatusBarService,
    private readonly frame: FrameService,
    private readonly splashScreen: SplashScreenService,
    private readonly storage: StorageService,
    private readonly homeCustomer: HomeCustomerService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly marketService: MarketService,
    private readonly navController: NavController,
    private readonly transport: HttpTransportService,
    private readonly page: PageService,
    private readonly pageStore: PageStoreService,
    private readonly alertsService: AlertsService,
    private readonly injector: Injector,
  ) {}

  async run(): Promise<void> {
    let uncovered = Promise.resolve();
    try {
      await this.ionic.ready();
      uncovered = this.prepare();
      // The first requests leave and the phone gets a breath before the first screen is built.
      await Promise.all([within(patience, this.prepareHome()), sleep(0)]);
      for (const key of staleKeys) void this.storage.remove(key);
      await this.openFirstScreen();
      this.pageStore.remove(failedStarts);
    } catch (reason) {
      console.error('ERRO AO INICIAR O APP', reason);
      if (this.startOver()) return;
      await this.navController.navigateRoot(homeTab);
    }
    void uncovered.then(() => this.sayUnheard());
    void this.publishLocation();
    this.fetchNextScreens().catch(logFailure('Next screens'));
    await this.transport.quiet();
    this.firstScreenAtRest();
    const { AfterStartService } = await import('./after-start.service');
    this.injector.get(AfterStartService).run();
  }

  /** Ends when the first screen can be seen. */
  private prepare(): Promise<void> {
    this.theme.loadStyle(settings.platform);
    this.backButton.disable();
    this.statusBar.setDefaultStyle();
    this.frame.followPages();
    return this.splashScreen.hideOverFirstPage();
  }

  /**
   * A phone begins at home, unless the app has started anew by itself. In a browser an address may be typed or kept, and
   * may be wrong.
   */
  private get typedAddress(): string | undefined {
    const { handover } = this.page;
    const address = handover?.address ?? (this.platform.isPhone ? '/' : this.page.address);
    return address === '/' ? undefined : address;
  }

  /** What the customer hasn't heard on the page before this one. */
  private sayUnheard(): void {
    const words = this.page.handover?.words.join(' ');
    if (words) void this.alertsService.showToast(words);
    this.page.endHandover();
  }

  private async prepareHome(): Promise<void> {
    const document = documentOf(await this.homeCustomer.recall());
    if (!this.typedAddress) this.marketService.readFavoriteAhead(document);
    await this.marketService.recall(document);
  }

  /** On the first launch this asks a server, for which the first screen doesn't wait. */
  private async publishLocation(): Promise<void> {
    const city = await this.currentLocationService.getDefaultLocation(true);
    // By now the customer may have let the phone find him.
    if (!this.currentLocationService.currentLocation) this.currentLocationService.changeLocation(city);
  }

  private async openFirstScreen(): Promise<void> {
    const typed = this.typedAddress;
    const open = (url: string) => this.navController.navigateRoot(url, { replaceUrl: true });
    if (typed) await open(typed).catch(() => open(homeTab));
    else await open(homeTab);
  }

  /**
   * Fetches the code of the screens to which most customers go next, in that order, whenever no request is
   * under way.
   */
  private async fetchNextScreens(): Promise<void> {
    await this.page.idle();
    await this.transport.quiet(0);
    await Promise.all([
      import('../storefront/search/search.page'),
      import('../storefront/market-detail/market-detail.page'),
    ]);
    await firstValueFrom(this.marketService.marketChanged.pipe(filter(Boolean)));
    await this.transport.quiet(0);
    await import('../cart/cart-detail/cart-detail.page');
    await this.transport.quiet(0);
    await import('../checkout/checkout-new/checkout-new.page');
  }

  /** Reloads the page after a failed start. False when that has failed too often: then the home tab has to do. */
  private startOver(): boolean {
    const failures = Number(this.pageStore.get(failedStarts)) + 1;
    // Where the count can't be stored, the reloads would never end.
    if (failures > mostReloads || !this.pageStore.set(failedStarts, String(failures))) {
      this.pageStore.remove(failedStarts);
      return false;
    }
    this.page.reload();
    return true;
  }
}
