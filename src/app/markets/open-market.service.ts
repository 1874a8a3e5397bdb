import { Injectable, injectAsync } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { withNext } from '../account/next-page';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { oneAtATime } from '../shell/core/one-at-a-time';
import { buyerOf } from './buyer';
import type { ListedMarket, Market, MarketId } from './market.model';
import { type Answers, type Visit, VisitService } from './visit.service';
import { frontRoute } from './wholesale';

interface OpenMarketOptions {
  /**
   * What this way asks before a store opens whose kind wants an answer: where to deliver, and for whom a
   * salesperson buys. What it doesn't ask is answered on the store's pages.
   */
  questions?: ('address' | 'customer')[];
  /** What is known already. */
  answers?: Answers;
  /** Stand beside the store's id in the store front's address. */
  parameters?: { selectedCategory: string; modalC2C: boolean; backHome?: boolean };
  queryParams?: { selectedCategory?: string };
  /** No way leads back to the pages of the former sale. */
  asRoot?: boolean;
}

type OpenMarketOutcome =
  | 'opened'
  /** Another page opened: the customer signs in or adds an address first. */
  | 'elsewhere'
  /** No distribution centre serves the address. */
  | 'notServed'
  /** The customer left a question open or went to another page, or a store was just being opened. */
  | 'cancelled';

const wait = 'Carregando...';

/** The way into a store from a screen that shows it. */
@Injectable({ providedIn: 'root' })
export class OpenMarketService {
  private readonly opening = oneAtATime();
  private readonly shelfService = injectAsync(() =>
    import('../storefront/shelf.service').then((m) => m.ShelfService),
  );

  constructor(
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loading: LoadingService,
  ) {}

  async open(market: ListedMarket, options: OpenMarketOptions = {}): Promise<OpenMarketOutcome> {
    const outcome = await this.opening.run<OpenMarketOutcome>(async () => {
      const hasLeft = this.stay();
      const { questions = [] } = options;
      const asks = {
        address: questions.includes('address') && market.is_external_sale,
        customer: questions.includes('customer') && market.is_salesforce_flow,
      };
      const isVisitor = !(await this.userService.getCurrentUser());
      if (isVisitor && (asks.address || asks.customer)) return this.signInFirst(market.id);

      const address = asks.address ? await this.askAddress(market.id) : undefined;
      if (typeof address === 'string') return address;
      this.shelfService()
        .then((shelf) => shelf.readBannersAhead(market.id))
        .catch(logFailure('Banners ahead'));
      const visit = await this.prepare(market, { ...options.answers, address });
      const answered = asks.customer && !hasLeft() ? await this.askCustomer(visit) : visit;
      return answered && !hasLeft() ? this.show(answered, options) : 'cancelled';
    });
    return outcome ?? 'cancelled';
  }

  /** For a way that leads past the store's front. False when the customer has gone elsewhere meanwhile. */
  async enter(market: Market): Promise<boolean> {
    const entered = await this.opening.run(async () => {
      const hasLeft = this.stay();
      const visit = await this.prepare(market, {});
      if (hasLeft()) return false;
      this.visits.begin(visit);
      return true;
    });
    return !!entered;
  }

  /** Begins a visit at the store's front. */
  async show(visit: Visit, options: Omit<OpenMarketOptions, 'questions'> = {}): Promise<OpenMarketOutcome> {
    const { market } = visit;
    const shelf = await this.shelfService();
    this.visits.begin(visit);
    if (!market.is_salesforce_galpori) await shelf.readAhead();
    const opened = await this.navController[options.asRoot ? 'navigateRoot' : 'navigateForward'](
      [...frontRoute(market.id, market), options.parameters ?? {}],
      { queryParams: options.queryParams },
    );
    return opened ? 'opened' : 'elsewhere';
  }

  /** While a server kept him waiting, the way back or a push message may have led the customer elsewhere. */
  private stay(): () => boolean {
    const page = () => this.router.url.split('?')[0];
    const chosenOn = page();
    return () => page() !== chosenOn;
  }

  private prepare(market: Market, answers: Answers): Promise<Visit> {
    return this.loading.unlessSoon(this.visits.prepare(market, answers), wait);
  }

  /** The store list then asks what this store wants to know, as it does after a new address. */
  private async signInFirst(marketId: MarketId): Promise<OpenMarketOutcome> {
    const next = `/tabs/market?addressAdded=true&marketId=${encodeURIComponent(marketId)}`;
    await this.navController.navigateRoot('/tabs/profile/auth', withNext(next));
    return 'elsewhere';
  }

  private async askAddress(marketId: MarketId): Promise<Answers['address'] | OpenMarketOutcome> {
    const { MarketAddressModal } = await import('./market-address/market-address.modal');
    const answer = await MarketAddressModal.open(this.modalController, marketId);
    switch (answer?.action) {
      case 'detail':
        this.addressService.setExternalMarketAddress(answer.address.id, marketId);
        return answer.address;
      case 'new-address':
        return this.addAddress(marketId, answer.isCurrentLocation);
      case 'no-service-region':
        return (await this.offerAnotherAddress()) ? this.addAddress(marketId) : 'notServed';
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

  /** The same visit, once a salesperson has said for whom he buys. */
  private async askCustomer(visit: Visit): Promise<Visit | undefined> {
    const [user, profile] = await Promise.all([
      this.userService.getCurrentUser(),
      this.userService.getUserExternalProfileStorage(),
    ]);
    if (!buyerOf(visit.market, { ...visit, user, profile }).lacksCustomer) return visit;
    const { CustomerPickerModal } = await import('../seller/customer-picker/customer-picker.modal');
    const answers = await CustomerPickerModal.open(this.modalController);
    return answers && this.loading.unlessSoon(this.visits.servedTo(visit, answers), wait);
  }
}
