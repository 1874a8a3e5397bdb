import { Component, computed, injectAsync, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { filter, firstValueFrom, map } from 'rxjs';
import type { NewUserEvent } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { HttpTransportService } from '../../device/http-transport.service';
import { KeyboardService } from '../../device/keyboard.service';
import { PageStoreService } from '../../device/page-store.service';
import { PageService } from '../../device/page.service';
import { AddressService } from '../../location/address.service';
import { CurrentLocationService } from '../../location/current-location.service';
import { BirthdayVendaroComponent } from '../../loyalty/birthday/birthday-vendaro.component';
import type { MarketCategory } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { SearchService } from '../../markets/search.service';
import { failureOf } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { CategoryListHomeComponent } from '../category-list-home/category-list-home.component';
import { SelectStoreComponent } from '../select-store/select-store.component';
import { HomeCustomerService } from './home-customer.service';
import { WelcomeBannerComponent } from './welcome-banner.component';

addIcons({ chevronForwardOutline });

/** The home tab, the first screen of every start. */
@Component({
  selector: 'vendaro-menu',
  imports: [
    BirthdayVendaroComponent,
    CategoryListHomeComponent,
    IonContent,
    IonHeader,
    IonIcon,
    SearchBarComponent,
    IonToolbar,
    SelectStoreComponent,
    SteadyTapsDirective,
    WelcomeBannerComponent,
  ],
  templateUrl: './menu.page.html',
  styleUrl: './menu.page.scss',
})
export class MenuPage implements ViewWillEnter, ViewWillLeave {
  protected readonly user = this.customer.user;
  protected readonly external_profile = this.customer.externalProfile;
  protected readonly habilitarParceiro = this.customer.partnerProgramme;
  protected readonly showMessageSuccess = signal(false);
  protected readonly pickingCustomer = oneAtATime();
  /** How often a new account was led through its first steps: once is enough, until another account is opened. */
  protected readonly newUserRuns = signal(0);
  /** Whether the group's birthday is being celebrated. What the server said last time holds until it answers. */
  protected readonly birthday = signal<'expected' | 'running' | 'none'>(
    this.pageStore.get('noBirthdayCampaign') ? 'none' : 'expected',
  );

  /** What the customer may aim at, from top to bottom. Missing until his store is known. */
  protected readonly storeCards = computed(() => {
    const { market } = this.favorite() ?? {};
    if (!market) return undefined;
    const entries = [!!this.external_profile()?.is_seller, !!this.habilitarParceiro()?.c2c_enabled];
    return [...entries, market.id, !!market.online_sell];
  });
  /** The same of what follows his store. */
  protected readonly kindCards = computed(() => {
    const kinds = this.kinds();
    if (!kinds || kinds.loading) return undefined;
    return [this.birthday() === 'none', ...kinds.market.map(({ category_id }) => category_id)];
  });
  private readonly favorite = toSignal(this.marketService.favoriteMarket$);
  private readonly kinds = toSignal(this.marketService.marketCategories$);

  /** A new customer has still to be asked for his first address. That happens only while this page shows. */
  private addressDue = false;

  /** Nothing more is to be learnt of the customer's addresses. False where they couldn't be read. */
  protected readonly addressesRead = signal(false);

  private readonly store = viewChild.required(SelectStoreComponent);
  private wasEntered = false;
  private isShown = true;
  private readonly salesOfForceService = injectAsync(() =>
    import('../../seller/sales-of-force.service').then((m) => m.SalesOfForceService),
  );
  private readonly marketPlace = injectAsync(() =>
    import('../../markets/market-place.service').then((m) => m.MarketPlaceService),
  );
  private readonly birthDayVendaroService = injectAsync(() =>
    import('../../loyalty/birthday/birthday-vendaro.service').then((m) => m.BirthDayVendaroService),
  );

  constructor(
    private readonly customer: HomeCustomerService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly searchService: SearchService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly keyboard: KeyboardService,
    private readonly page: PageService,
    private readonly pageStore: PageStoreService,
    private readonly transport: HttpTransportService,
  ) {
    userService.newUser$
      .pipe(
        filter((event) => event !== null),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.receiveNewUser(event));
    // The first visit doesn't wait for `ionViewWillEnter`, so that the customer's store shows sooner.
    this.refresh()
      .then(() => this.readStoresAhead())
      .catch(logFailure('Stores ahead'));
    void this.verifyCampaign();
  }

  ionViewWillEnter(): void {
    this.isShown = true;
    if (this.wasEntered) void this.comeBack();
    this.wasEntered = true;
  }

  ionViewWillLeave(): void {
    this.isShown = false;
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
    const isHere = pageOfTap(this.router);
    await this.pickingCustomer
      .run(async () => (await this.salesOfForceService()).callCustomerModal(isHere))
      .catch(logFailure('Customer picker'));
  }

  /** A partner chooses the store in which he sells. */
  protected async chooseStoreSeller(): Promise<void> {
    const { ModalEscolhaDoverEletroModal } =
      await import('../modal-escolha-dover-eletro/modal-escolha-dover-eletro.modal');
    const addressC2C = this.addressService.addressList.find((address) => address.default);
    await ModalEscolhaDoverEletroModal.open(this.modalController, { addressC2C, notListMarket: true });
  }

  private receiveNewUser({ newUser, msgNewUser }: NewUserEvent): void {
    if (newUser && this.newUserRuns() < 1) {
      this.newUserRuns.set(1);
      this.addressDue = true;
      void this.refresh();
    }
    if (msgNewUser) this.showMessageSuccess.set(true);
  }

  /** For the same customer the page slides in with its old content, and is read again afterwards. */
  private async comeBack(): Promise<void> {
    await this.page.idle();
    const former = this.user();
    await this.customer.recall();
    // He may have changed them on the page from which he comes.
    this.addressesRead.set(false);
    if (this.user() === former) this.store().readAgain();
    // The last question got no answer.
    if (this.birthday() === 'none' && !this.pageStore.get('noBirthdayCampaign')) void this.verifyCampaign();
    await this.readForCustomer();
  }

  private async verifyCampaign(): Promise<void> {
    await this.page.idle();
    try {
      // The customer's store and the kinds of store come first.
      const first = Promise.race([this.kindsOfStore(), this.transport.quiet(0)]);
      const [birthday] = await Promise.all([this.birthDayVendaroService(), first]);
      await waitedFor(birthday.verifyCampaignActive());
      this.birthday.set('running');
      this.pageStore.remove('noBirthdayCampaign');
    } catch (reason) {
      this.birthday.set('none');
      if (failureOf(reason).status === 404) this.pageStore.set('noBirthdayCampaign', 'true');
    }
  }

  /** Most customers go on to the stores of the first kind: their list is read before they tap. */
  private async readStoresAhead(): Promise<void> {
    const [first] = await this.kindsOfStore();
    await (await this.marketPlace()).readAhead(first.category_id);
  }

  /** Ends once there are some. */
  private kindsOfStore(): Promise<MarketCategory[]> {
    return firstValueFrom(
      this.marketService.marketCategories$.pipe(
        map((categories) => categories?.market ?? []),
        filter((kinds) => kinds.length > 0),
      ),
    );
  }

  private async refresh(): Promise<void> {
    await this.customer.recall();
    // His store comes first.
    await this.page.idle();
    await this.readForCustomer();
  }

  private async readForCustomer(): Promise<void> {
    this.customer.readEntries();
    // For the list of stores, which looks for the customer's city among them.
    this.currentLocationService.getCities().catch(logFailure('Served cities'));
    try {
      if (this.user()) await this.verifyAddress();
      this.addressesRead.set(true);
    } catch (reason) {
      logFailure('Home tab')(reason);
    }
  }

  private async verifyAddress(): Promise<void> {
    const { results } = await this.addressService.get();
    const isLeaving = !this.isShown || !!this.router.currentNavigation();
    if (!this.addressDue || isLeaving) return;
    this.addressDue = false;
    if (results.length === 0) await this.askForAddress();
  }

  private async askForAddress(): Promise<void> {
    const { ModalAddAddressModal } = await import('../modal-add-address/modal-add-address.modal');
    if ((await ModalAddAddressModal.open(this.modalController)) !== 'newUser') return;
    await this.navController.navigateForward('/tabs/profile/add-address-maps', {
      queryParams: { telaAtual: 'novoUsuario', cartId: '', newUser: true },
    });
  }
}
