import { Injectable, injectAsync } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { withNext } from '../account/next-page';
import { isInSales } from '../account/user-fields';
import { AddressService } from '../location/address.service';
import type { Address } from '../location/location.model';
import { failureOf } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import type { MarketAddressChoice } from './market-address/market-address.modal';
import type { ListedMarket, Market, MarketId } from './market.model';
import type { Answers, Visit } from './visit.model';
import { VisitService } from './visit.service';
import { frontRoute } from './wholesale';

interface OpenMarketOptions {
  /**
   * What to ask before the store opens, if its kind needs the answer: where to deliver, and for whom a salesperson
   * buys. The store's pages ask for the rest.
   */
  questions?: ('address' | 'customer')[];
  /** Answers that are known already. */
  answers?: Answers;
  /** Stand beside the store's id in the store front's address. */
  parameters?: { selectedCategory: string; modalC2C: boolean; backHome?: boolean };
  queryParams?: { selectedCategory?: string };
  /** No way leads back to the pages of the former sale. */
  asRoot?: boolean;
}

/** The mark of the stores that ask it. */
const askedWhere = { address: 'is_external_sale', customer: 'is_salesforce_flow' } as const;

type OpenMarketOutcome =
  | 'opened'
  /** Another page opened: the customer signs in or adds an address first. */
  | 'elsewhere'
  /** No distribution centre serves the address. */
  | 'notServed'
  /**
   * The customer left a question open or went to another page, a store was already being opened, or this one couldn't
   * be.
   */
  | 'cancelled';

const wait = 'Carregando...';
const notOpened = 'Não foi possível abrir a loja, tente novamente.';

/** The way into a store from a screen that shows it. */
@Injectable({ providedIn: 'root' })
export class OpenMarketService {
  private readonly opening = oneAtATime();
  private readonly shelfService = injectAsync(() =>
    import('../storefront/shelf.service').then((m) => m.ShelfService),
  );

  constructor(
    private readonly visits: VisitService,
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  async open(market: ListedMarket, options: OpenMarketOptions = {}): Promise<OpenMarketOutcome> {
    const outcome = await this.opening.run(() => this.askAndShow(market, options));
    return outcome ?? 'cancelled';
  }

  /**
   * Begins a visit for a page that lies behind the store's front, and asks nothing. False when it can't begin, or the
   * customer has gone elsewhere meanwhile.
   */
  async enter(market: Market): Promise<boolean> {
    const entered = await this.opening.run(async () => {
      const isHere = pageOfTap(this.router);
      const store = await this.inFull(market);
      const visit = store && (await this.prepare(store));
      if (!visit || !isHere()) return false;
      this.visits.begin(visit);
      return true;
    });
    return !!entered;
  }

  /** Begins a visit, and opens the store's front unless the customer goes elsewhere meanwhile. */
  async show(visit: Visit, options: Omit<OpenMarketOptions, 'questions'> = {}): Promise<OpenMarketOutcome> {
    const { market } = visit;
    const isHere = pageOfTap(this.router);
    const shelf = await this.shelfService();
    this.visits.begin(visit);
    if (!market.is_salesforce_galpori) await shelf.readAhead(market.id);
    if (!isHere()) return 'cancelled';
    const front = [...frontRoute(market.id, market), options.parameters ?? {}];
    const { asRoot, queryParams } = options;
    const opened = asRoot
      ? await this.navController.navigateRoot(front, { queryParams })
      : await this.navController.navigateForward(front, { queryParams });
    return opened ? 'opened' : 'elsewhere';
  }

  private async askAndShow(listed: ListedMarket, options: OpenMarketOptions): Promise<OpenMarketOutcome> {
    const isHere = pageOfTap(this.router);
    const { questions = [] } = options;
    const { user, profile } = this.visits.buyer();
    // The front can show before the store's own record is read, unless that decides on a question, or on another front.
    const mayAsk = questions.some((question) => listed[askedWhere[question]] !== false);
    const mayBeWholesale = isInSales(profile ?? user?.external_sale_profile);
    const market = mayAsk || mayBeWholesale ? await this.inFull(listed) : listed;
    if (!market || !isHere()) return 'cancelled';
    const asksAddress = questions.includes('address') && !!market.is_external_sale;
    const asksCustomer = questions.includes('customer') && !!market.is_salesforce_flow;
    if (!user && (asksAddress || asksCustomer)) return this.signInFirst(market.id);

    let address: Address | undefined;
    if (asksAddress) {
      const { MarketAddressModal } = await import('./market-address/market-address.modal');
      const choice = await MarketAddressModal.open(this.modalController, market.id);
      if (choice?.action !== 'detail') return this.addAddressFirst(market.id, choice);
      address = choice.address;
      this.addressService.setExternalMarketAddress(address.id, market.id);
    }

    this.shelfService()
      .then((shelf) => shelf.readBannersAhead(market.id))
      .catch(logFailure('Banners ahead'));
    const prepared = await this.prepare(market, { ...options.answers, address });
    if (!prepared || !isHere()) return 'cancelled';
    const visit = asksCustomer ? await this.askCustomer(prepared, isHere) : prepared;
    return visit && isHere() ? this.show(visit, options) : 'cancelled';
  }

  private inFull(market: Market): Promise<Market | undefined> {
    return this.opened(this.visits.inFull(market), notOpened);
  }

  private prepare(market: Market, answers?: Answers): Promise<Visit | undefined> {
    return this.opened(
      this.visits.prepare(market, answers),
      'Não encontramos o cadastro da sua empresa. Fale com o suporte.',
    );
  }

  /** Undefined when it fails. The customer is told, and may tap the store again. */
  private async opened<T>(read: Promise<T>, textOfNone: string): Promise<T | undefined> {
    const isHere = pageOfTap(this.router);
    try {
      return await this.loading.unlessSoon(read, wait);
    } catch (reason) {
      logFailure('Visit')(reason);
      const text = failureOf(reason).status === 404 ? textOfNone : notOpened;
      if (isHere()) void this.toast.customToast('errorToast', text);
      return undefined;
    }
  }

  /** After the sign-in, the store list opens this store and asks its questions, as it does after a new address. */
  private async signInFirst(marketId: MarketId): Promise<OpenMarketOutcome> {
    const next = `/tabs/market?addressAdded=true&marketId=${encodeURIComponent(marketId)}`;
    await this.navController.navigateRoot('/tabs/profile/auth', withNext(next));
    return 'elsewhere';
  }

  /** For a customer who has chosen no address to which a distribution centre delivers. */
  private async addAddressFirst(
    marketId: MarketId,
    choice: Exclude<MarketAddressChoice, { action: 'detail' }> | undefined,
  ): Promise<OpenMarketOutcome> {
    if (!choice) return 'cancelled';
    if (choice.action === 'new-address') return this.addAddress(marketId, choice.isCurrentLocation);
    const addsAnother = await this.offerAnotherAddress();
    return addsAnother ? this.addAddress(marketId) : 'notServed';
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

  /** Asks a salesperson for whom he buys, if the visit needs a customer. Undefined when he chooses none or has left. */
  private async askCustomer(visit: Visit, isHere: () => boolean): Promise<Visit | undefined> {
    if (!this.visits.buyerIn(visit).lacksCustomer) return visit;
    const { CustomerPickerModal } = await import('../seller/customer-picker/customer-picker.modal');
    if (!isHere()) return undefined;
    const answers = await CustomerPickerModal.open(this.modalController);
    return answers && this.visits.servedTo(visit, answers);
  }
}
