import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { settings } from '../../settings/settings';
import type { DistributionCenter, ExternalSaleProfile, SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import { CartService } from '../cart/cart.service';
import type { Market, MarketId } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { OpenMarketService } from '../markets/open-market.service';
import { HttpService } from '../shell/core/http.service';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { orNothing } from '../shell/core/or-nothing';
import { pageOfTap } from '../shell/core/page-of-tap';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf, resultsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import { ToastService } from '../shell/core/toast.service';
import type { DiscountList, ProgressiveCombo } from './discount.model';

const listFields: Fields<DiscountList> = {
  texts: ['name', 'image', 'conventional_price_icms', 'low_price_icms'],
  numbers: [
    'count_product_in_market',
    'conventional_price',
    'low_price',
    'discount_percent',
    'min_items_quantity',
    'min_value',
  ],
  dates: ['end_date'],
};
const comboFields: Fields<ProgressiveCombo> = {
  texts: ['name', 'banner_mobile', 'campaign_type'],
  numbers: ['max_discount'],
};

/** The store and the customer whose discounts are asked for. */
export interface DiscountQuery {
  marketId: MarketId;
  /** The customer's state. */
  priceTable: string;
  /** The distribution centres that serve the customer. */
  marketIds?: number[] | null;
  document: string;
}

/** Sales of a salesperson to the companies that he looks after. */
@Injectable({ providedIn: 'root' })
export class SalesOfForceService {
  constructor(
    private readonly http: HttpService,
    private readonly userService: UserService,
    private readonly marketService: MarketService,
    private readonly cartService: CartService,
    private readonly openMarket: OpenMarketService,
    private readonly modalController: ModalController,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /** Asks the salesperson for a customer and a centre, and opens that centre's store. Until then nothing changes. */
  async callCustomerModal(isHere = pageOfTap(this.router)): Promise<void> {
    const { CustomerModal } = await import('./customer/customer.modal');
    if (!isHere()) return;
    const choice = await CustomerModal.open(this.modalController);
    if (choice?.action === 'customer_selected') await this.redirectForce(choice.center, choice.customer);
  }

  /** Ends the former sale and begins one to this customer. The store opens also when the carts can't be read. */
  async montageMarketForceSale(market: Market, customer: SellerCustomer): Promise<void> {
    await this.openMarket.open(market, { answers: { customer }, asRoot: true });
    // A store that was open already doesn't read the new customer's carts by itself.
    this.cartService.cartLoad().catch(logFailure('cart error'));
  }

  async getListaSugerida(query: DiscountQuery): Promise<{ results: DiscountList[] }> {
    return campaignsOf(await this.readCampaigns('combos', query), listFields);
  }

  getProgressiveCombo(query: DiscountQuery): Promise<{ results: ProgressiveCombo[] }>;
  getProgressiveCombo(query: DiscountQuery, comboId: number): Promise<ProgressiveCombo>;
  async getProgressiveCombo(query: DiscountQuery, comboId?: number): Promise<object> {
    if (comboId === undefined) {
      return campaignsOf(await this.readCampaigns('progressive', query), comboFields);
    }
    const combo = await this.readCampaigns(`progressive/${pathSegment(comboId)}`, query);
    return recordOf<ProgressiveCombo>(combo, 'id', comboFields);
  }

  private async redirectForce(center: DistributionCenter, customer: SellerCustomer): Promise<void> {
    const isHere = pageOfTap(this.router);
    const readStore = () => this.marketService.getBySlug(center.slug);
    const store = await this.loading
      .during(readStore, 'Carregando...')
      .catch(logFailure('Store of a centre'));
    if (!store) return this.toast.customToast('errorToast', 'Ops! Não foi possível abrir o estabelecimento.');
    if (isHere()) await this.montageMarketForceSale(store, customer);
  }

  private async readCampaigns(kind: string, query: DiscountQuery): Promise<unknown> {
    const profile = await this.userService.getUserExternalProfileStorage();
    const parameters = [
      ...walletsOf(profile).map((wallet) => `product_wallets[]=${wallet}`),
      ...(query.marketIds ?? []).map((id) => `market_ids[]=${id}`),
      `price_table=${query.priceTable}`,
      `document=${encodeURIComponent(query.document)}`,
    ];
    const market = `${settings.apiUrl}/api/products/market/${pathSegment(query.marketId)}`;
    return orNothing(this.http.get(`${market}/campaigns/${kind}/?${parameters.join('&')}`));
  }
}

function walletsOf(profile: ExternalSaleProfile | null): string[] {
  if (!profile?.is_seller) return [];
  const wallets = (profile.seller?.product_wallets ?? []).map(({ external_id }) => external_id);
  // Without any wallet in the request, the server would take the salesperson for a customer.
  return wallets.length > 0 ? wallets : [''];
}

function campaignsOf<Campaign extends { id: number; name: string }>(
  answer: unknown,
  fields: Fields<Campaign>,
): { results: Campaign[] } {
  return { results: resultsOf<Campaign>(answer, 'id', 'name', fields) };
}
