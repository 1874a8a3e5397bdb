import { Component, injectAsync, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '../../shell/core/modal-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { catchError, EMPTY, filter, from, map, type Observable, of, startWith, switchMap } from 'rxjs';
import { settings } from '../../../settings/settings';
import type {
  ExternalSaleProfile,
  NewUserEvent,
  PartnerProgrammeSwitch,
  User,
} from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { KeyboardService } from '../../device/keyboard.service';
import { StatusBarService } from '../../device/status-bar.service';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { logFailure } from '../../shell/core/log-failure';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { TabBarService } from '../../shell/core/tab-bar.service';
import { VersionService } from '../../shell/core/version.service';
import type { MarketCategories } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { SearchService } from '../../markets/search.service';
import { CategoryListHomeComponent } from '../category-list-home/category-list-home.component';
import { SelectStoreComponent } from '../select-store/select-store.component';
import { UpdateLayerComponent } from './update-layer.component';
import { WelcomeBannerComponent } from './welcome-banner.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';

addIcons({ chevronForwardOutline });

/** The home tab, the first screen of every start. */
@Component({
  selector: 'vendaro-menu',
  imports: [
    CategoryListHomeComponent,
    IonContent,
    IonHeader,
    IonIcon,
    SearchBarComponent,
    IonToolbar,
    SelectStoreComponent,
    UpdateLayerComponent,
    WelcomeBannerComponent,
  ],
  templateUrl: './menu.page.html',
  styleUrl: './menu.page.scss',
})
export class MenuPage implements ViewWillEnter {
  /** Null for a visitor; missing until the phone's store has answered. */
  protected readonly user = signal<User | null | undefined>(undefined);
  protected readonly external_profile = signal<ExternalSaleProfile | null>(null);
  protected readonly habilitarParceiro = signal<PartnerProgrammeSwitch | null>(null);
  protected readonly forceUpdate = signal(false);
  protected readonly showMessageSuccess = signal(false);
  /** The customer picker is on its way. */
  protected readonly modalOpen = signal(false);
  /** How often the first steps of a new account ran: they are due once. */
  protected runParamHome = 0;

  private entered = false;
  private cityShown?: string;
  private readonly salesOfForceService = injectAsync(() =>
    import('../../seller/sales-of-force.service').then((m) => m.SalesOfForceService),
  );

  constructor(
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly searchService: SearchService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    versionService: VersionService,
    personalData: PersonalDataService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly keyboard: KeyboardService,
    private readonly statusBar: StatusBarService,
    private readonly tabBar: TabBarService,
  ) {
    marketService.favoriteMarket$
      .pipe(
        filter((favorite) => favorite !== null),
        switchMap(({ city_code }) => this.getCityCategories(city_code)),
        takeUntilDestroyed(),
      )
      .subscribe((categories) => marketService.setMarketCategories(categories));
    userService.newUser$
      .pipe(
        filter((event) => event !== null),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.receiveNewUser(event));
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => {
      this.runParamHome = 0;
      this.showMessageSuccess.set(false);
      void this.paramHome();
    });
    // Begun here, the first visit has its store sooner than with the page's entry.
    void this.paramHome();
    void versionService.needUpdateVersion().then((needed) => this.forceUpdate.set(needed));
  }

  ionViewWillEnter(): void {
    this.statusBar.setBackground(settings.color);
    this.tabBar.show();
    if (this.entered) void this.paramHome();
    this.entered = true;
  }

  /** Looks for the typed products in all stores of the city. */
  protected async searchProduct(searchString: string): Promise<void> {
    this.keyboard.hide();
    await this.navController.navigateForward('/tabs/market', {
      queryParams: { searchType: 'menuSearch', searchString },
    });
    this.searchService.performProductSearch(searchString, false, true);
  }

  /** A salesperson chooses for whom he buys. */
  protected async vendaroVendas(): Promise<void> {
    if (this.modalOpen()) return;
    this.modalOpen.set(true);
    try {
      await (await this.salesOfForceService()).callCustomerModal();
    } catch (reason) {
      logFailure('Customer picker')(reason);
    } finally {
      this.modalOpen.set(false);
    }
  }

  /** A partner chooses the store in which he sells. */
  protected async chooseStoreSeller(): Promise<void> {
    const { ModalEscolhaDoverEletroModal } =
      await import('../modal-escolha-dover-eletro/modal-escolha-dover-eletro.modal');
    const addressC2C = this.addressService.addressList.find((address) => address.default);
    await ModalEscolhaDoverEletroModal.open(this.modalController, { addressC2C, notListMarket: true });
  }

  private receiveNewUser({ newUser, msgNewUser }: NewUserEvent): void {
    if (newUser && this.runParamHome < 1) {
      this.runParamHome++;
      void this.paramHome(true);
    }
    if (msgNewUser) this.showMessageSuccess.set(true);
  }

  /** Reads who is here, and what the home tab has for that person. */
  private async paramHome(newUser = false): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (user?.id !== this.user()?.id) await this.showLastKnown();
    this.user.set(user);
    try {
      const partnerSwitch = await this.userService.getSocinda();
      if (!(await this.isHere(user))) return;
      this.habilitarParceiro.set(partnerSwitch);
      // Read ahead: the store list looks for the customer's city among them.
      this.currentLocationService.getCities().catch(logFailure('Served cities'));
      if (!user) return;
      this.salesProfile(user).catch(logFailure('Sale profile'));
      await this.verifyAddres(newUser);
    } catch (reason) {
      logFailure('Home tab')(reason);
    }
  }

  /** What the servers said last time stands until they answer: entries that come later push the page down. */
  private async showLastKnown(): Promise<void> {
    const [profile, partnerSwitch] = await Promise.all([
      this.userService.getUserExternalProfileStorage(),
      this.userService.getStorageSocinda(),
    ]);
    this.external_profile.set(profile);
    this.habilitarParceiro.set(partnerSwitch);
  }

  /** False for a person who left while a server was still answering. */
  private async isHere(user: User | null): Promise<boolean> {
    return (await this.userService.getCurrentUser())?.id === user?.id;
  }

  private async salesProfile(user: User): Promise<void> {
    if (!user.external_sale_profile) return;
    const profile = await this.userService.getExternalProfile(0);
    if (!(await this.isHere(user))) return;
    this.external_profile.set(profile);
    const customers = await this.userService.getSellerCustomer();
    if (!(await this.isHere(user))) return;
    const customer = profile.is_customer ? profile.customer : customers;
    this.userService.setUserExternalProfileStorage({ ...profile, customer });
  }

  private async verifyAddres(newUser: boolean): Promise<void> {
    await this.addressService.get();
    if (newUser && !this.addressService.addressList.length) await this.modalAddAddress();
  }

  private async modalAddAddress(): Promise<void> {
    const { ModalAddAddressModal } = await import('../modal-add-address/modal-add-address.modal');
    if ((await ModalAddAddressModal.open(this.modalController)) !== 'newUser') return;
    this.tabBar.hide();
    await this.navController.navigateForward('/tabs/profile/add-address-maps', {
      queryParams: { telaAtual: 'novoUsuario', cartId: '', newUser: true },
    });
  }

  private getCityCategories(cityCode: string): Observable<MarketCategories> {
    const categories = from(this.marketService.getCityCategories(cityCode)).pipe(
      map((market) => {
        this.cityShown = cityCode;
        return { loading: false, market };
      }),
    );
    // Each visit reads the store and its city anew: the same cards stay meanwhile, and if it fails.
    if (cityCode === this.cityShown) return categories.pipe(catchError(() => EMPTY));
    this.cityShown = undefined;
    return categories.pipe(
      startWith({ loading: true, market: [] }),
      catchError(() => of({ loading: false, market: [] })),
    );
  }
}
