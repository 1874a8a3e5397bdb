import { Injectable, injectAsync } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { withNext } from '../account/next-page';
import type { ExternalSaleProfile, SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import { PageStoreService } from '../device/page-store.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import type { Address } from '../location/location.model';
import { ufOf } from '../location/uf-of';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { ToastService } from '../shell/core/toast.service';
import { CampaignPricesService } from './campaign-prices.service';
import { CustomerCreditService } from './customer-credit.service';
import type { ListedMarket, MarketId } from './market.model';
import { MarketService } from './market.service';

interface OpenMarketOptions {
  /**
   * What is settled before the store opens: 'everything' that its kind asks for (whether it is open at all, where
   * to deliver, for whom a salesperson buys, campaign prices), only the salesperson's 'customer', or 'nothing'.
   */
  settle: 'everything' | 'customer' | 'nothing';
  /** Stand beside the store's id in the store front's address. */
  parameters?: { selectedCategory: string; modalC2C: boolean; backHome?: boolean };
  queryParams?: { selectedCategory?: string };
  /** The store was chosen among those of the electronics channel. */
  dover?: boolean;
  /** Whom a salesperson buys for, where that is known already. */
  customer?: SellerCustomer;
  /** No way leads back to the pages of the former sale. */
  asRoot?: boolean;
}

type OpenMarketOutcome =
  | 'opened'
  /** The customer read that the store is closed. */
  | 'closed'
  /** Another page opened: the customer signs in or adds an address first. */
  | 'elsewhere'
  /** No distribution centre serves the address. */
  | 'notServed'
  /** The customer left a question open or went to another page, or a store was just being opened. */
  | 'cancelled';

const wait = 'Carregando...';

/** The one way into a store, from whichever screen. */
@Injectable({ providedIn: 'root' })
export class OpenMarketService {
  private readonly opening = oneAtATime();
  /** The page on which the store was chosen. */
  private chosenOn = '';
  private readonly priceVariationService = injectAsync(() =>
    import('../products/price-variation.service').then((m) => m.PriceVariationService),
  );
  private readonly shelfService = injectAsync(() =>
    import('../storefront/shelf.service').then((m) => m.ShelfService),
  );
  private readonly checkoutDoverService = injectAsync(() =>
    import('../electronics/checkout-dover.service').then((m) => m.CheckoutDoverService),
  );

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly currentLocationService: CurrentLocationService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly customerCredit: CustomerCreditService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly pageStore: PageStoreService,
  ) {
    // A push message, an address or a found product leads into a store past `open`, also in a later run of the app.
    marketService.marketChanged.subscribe((market) => {
      if (!market) return;
      const settled = pageStore.get('settledMarket');
      if (settled && settled !== String(market.id)) this.clearCustomerStorageData();
      pageStore.set('settledMarket', String(market.id));
    });
  }

  async open(market: ListedMarket, options: OpenMarketOptions): Promise<OpenMarketOutcome> {
    const outcome = await this.opening.run<OpenMarketOutcome>(async () => {
      this.chosenOn = this.page();
      this.clearCustomerStorageData();
      this.pageStore.set('settledMarket', String(market.id));
      if (options.customer) await this.takeCustomer(market, options.customer);
      const everything = options.settle === 'everything';
      if (everything && market.disabled) return this.showClosed(market);
      if (everything && market.is_external_sale) return this.openForAddress(market, options);
      if (options.settle !== 'nothing' && !(await this.settleCustomer(market, options))) return 'cancelled';
      return this.enter(market, options);
    });
    return outcome ?? 'cancelled';
  }

  /** Whom a salesperson buys for, and at which prices, ends when he looks for another store. */
  clearCustomerStorageData(): void {
    this.userService.removeCustomerStorage();
    this.userService.removeBalanceStorage();
    void this.marketService.removeStorageVendaAvulsa();
    void this.priceVariationService().then((prices) => prices.removeCustomPriceProducts());
    void this.campaignPrices.removeStorageCampaignProducts();
  }

  private page(): string {
    return this.router.url.split('?')[0];
  }

  /** While a server kept him waiting, the way back or a push message may have led the customer elsewhere. */
  private hasLeft(): boolean {
    return this.page() !== this.chosenOn;
  }

  private async enter(market: ListedMarket, options: OpenMarketOptions): Promise<OpenMarketOutcome> {
    const shelf = await this.shelfService();
    if (this.hasLeft()) return 'cancelled';
    this.marketService.setMarket(market);
    const front =
      options.customer && market.is_salesforce_galpori ? 'market-detail-forca-de-vendas' : 'market-detail';
    if (front === 'market-detail') await shelf.readAhead();
    const opened = await this.navController[options.asRoot ? 'navigateRoot' : 'navigateForward'](
      ['/tabs/market', front, market.id, options.parameters ?? {}],
      { queryParams: options.queryParams },
    );
    const electronics = await this.checkoutDoverService();
    electronics.produtoDover(opened && !!options.dover);
    electronics.socinda(opened && !!options.parameters?.modalC2C);
    return opened ? 'opened' : 'elsewhere';
  }

  private async showClosed(market: ListedMarket): Promise<OpenMarketOutcome> {
    this.marketService.setMarket(market);
    const { ClosedMarketModal } = await import('./closed-market/closed-market.modal');
    await ClosedMarketModal.open(this.modalController, market);
    return 'closed';
  }

  private async openForAddress(market: ListedMarket, options: OpenMarketOptions): Promise<OpenMarketOutcome> {
    if (!(await this.userService.getCurrentUser())) {
      // The store list then asks where to deliver, as it does after a new address.
      const next = `/tabs/market?addressAdded=true&marketId=${encodeURIComponent(market.id)}`;
      await this.navController.navigateRoot('/tabs/profile/auth', withNext(next));
      return 'elsewhere';
    }
    const { MarketAddressModal } = await import('./market-address/market-address.modal');
    const answer = await MarketAddressModal.open(this.modalController, market.id);
    switch (answer?.action) {
      case 'detail':
        this.addressService.setExternalMarketAddress(answer.address.id, market.id);
        await this.loadCampaignPrices(market, answer.address);
        return this.enter(market, options);
      case 'new-address':
        return this.addAddress(market.id, answer.isCurrentLocation);
      case 'no-service-region':
        return (await this.offerAnotherAddress()) ? this.addAddress(market.id) : 'notServed';
      default:
        return 'cancelled';
    }
  }

  private async offerAnotherAddress(): Promise<boolean> {
    const { ConfirmModal } = await import('../shell/widgets/confirm.modal');
    return ConfirmModal.open(this.modalController, {
      name: 'vendaro-no-service-region no-service-modal',
      image: 'assets/imgs/not-delivered.svg',
      heading: 'Infelizmente ainda não atendemos neste endereço!',
      text: 'Estamos trabalhando nisso e em breve atenderemos sua região',
      yes: 'Adicionar novo endereço',
    });
  }

  private async addAddress(marketId: MarketId, isCurrentLocation?: boolean): Promise<OpenMarketOutcome> {
    await this.navController.navigateForward(['/tabs/profile/add-address-maps'], {
      queryParams: { telaAtual: 'external_market', marketId, categoryId: '', isCurrentLocation },
    });
    return 'elsewhere';
  }

  /** False when a salesperson doesn't say for whom he buys. */
  private async settleCustomer(market: ListedMarket, { settle }: OpenMarketOptions): Promise<boolean> {
    const everything = settle === 'everything';
    // The home tab shows this store already as the customer's own.
    if (!everything) this.marketService.setMarket(market);

    const user = await this.userService.getCurrentUser();
    if (user && market.is_salesforce_flow) {
      const profile = await this.readSaleProfile(true);
      const isSeller = (profile ?? user.external_sale_profile)?.is_seller;
      if (isSeller && (this.hasLeft() || !(await this.askCustomer(market)))) return false;
    } else if (everything && user?.external_sale_profile) {
      await this.readSaleProfile(false);
    }
    if (everything) await this.loadCampaignPrices(market);
    return true;
  }

  /** Keeps the sale profile for the screens of the store, and in it the customers to choose from. */
  private async readSaleProfile(withCustomers: boolean): Promise<ExternalSaleProfile | null> {
    const ask = () =>
      Promise.all([
        this.userService.getExternalProfile().catch(logFailure('Sale profile')),
        withCustomers ? this.userService.getSellerCustomer().catch(logFailure('Customers')) : undefined,
      ]);
    const [read, customer] = (await this.loading.during(ask, wait).catch(logFailure('Sale profile'))) ?? [];
    // A salesperson stays one while a server fails: else he would buy for himself.
    const profile = read ?? (await this.userService.getUserExternalProfileStorage());
    if (profile) this.userService.setUserExternalProfileStorage({ ...profile, customer: customer ?? null });
    if (withCustomers && profile?.is_seller && !customer) {
      void this.toast.customToast('errorToast', 'Ops! Não foi possível carregar seus clientes.');
    }
    return profile;
  }

  private async askCustomer(market: ListedMarket): Promise<boolean> {
    const { CustomerPickerModal } = await import('../seller/customer-picker/customer-picker.modal');
    const choice = await CustomerPickerModal.open(this.modalController);
    if (choice?.action === 'venda avulsa') {
      void this.marketService.setStorageVendaAvulsa();
      return true;
    }
    if (choice?.action !== 'customer_selected') return false;
    await this.customerCredit.getCustomerBalance(market, choice.customer, wait);
    return true;
  }

  private async takeCustomer(market: ListedMarket, customer: SellerCustomer): Promise<void> {
    this.userService.setCustomerStorage(customer);
    // In the same step: this customer never has the former store's carts.
    this.marketService.setMarket(market);
    if (market.is_salesforce_flow || market.is_salesforce_galpori)
      await this.customerCredit.getCustomerBalance(market, customer, wait);
  }

  /** Without them the store shows its ordinary prices. */
  private async loadCampaignPrices(market: ListedMarket, address?: Address): Promise<void> {
    if (!market.is_wholesale && !market.is_external_sale) return;
    const { currentLocation, marketCurrentLocation } = this.currentLocationService;
    // The default city stands in for a phone that doesn't tell its place: the one he shops for is nearer the truth.
    const phone = currentLocation?.code ? null : currentLocation;
    const place = address ?? phone ?? marketCurrentLocation ?? currentLocation;
    const query = {
      filial_id: market.is_wholesale ? market.filial_id : null,
      state: ufOf(place?.state) ?? '',
      city: place?.city ?? place?.name ?? '',
    };
    const ask = () => this.campaignPrices.getCampaignProducts(query);
    const prices = await this.loading.during(ask, wait).catch(logFailure('Campaign prices'));
    if (prices && !this.hasLeft()) await this.campaignPrices.setStorageCampaignProducts(prices);
  }
}
