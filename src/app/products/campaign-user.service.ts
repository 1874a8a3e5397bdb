import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { Parameters } from '../device/http-transport.service';
import { StorageService } from '../device/storage.service';
import type { Market } from '../markets/market.model';
import { CampaignHttpService } from '../shell/core/http.service';
import { numberIn } from '../shell/core/number-in';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, innerRecordsOf, recordOf, recordsOf, storedRecordOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type {
  CampaignCategory,
  CampaignItemPage,
  CampaignItemQuery,
  CampaignSwitch,
  ClientCampaignProduct,
  CrmCity,
  CrmMarket,
  CrmState,
  LoyaltyOffer,
  StateWithCampaign,
} from './loyalty-offer.model';
import { hasPrice, productsOf, termFields } from './product-of';
import type { ProductId } from './product.model';
import { segmentedHeaders } from './segmented-headers';

const endPoints = {
  campaignClient: `${settings.campaingnsUrl}/api/campaign-client`,
  campaignEnabled: `${settings.campaingnsUrl}/api/vd/campaign-in-app-enabled`,
  marketsByState: `${settings.campaingnsUrl}/api/vd/markets-by-states`,
  campaignItemList: `${settings.apiUrl}/api/campaigns/on/api/v1/campaign_item/list/crm/`,
  campaignCategory: `${settings.apiUrl}/api/campaigns/v1/campaign_item/list/categories/`,
  marketsWithCampaign: `${settings.campaingnsUrl}/api/markets-with-campaign`,
  campaignProduct: `${settings.campaingnsUrl}/api/product`,
  cityClient: `${settings.apiUrl}/api/products/market/by_states/`,
};

const tillMarket: Fields<CrmMarket> = {
  texts: ['name', 'company_name', 'logo', 'image', 'full_address', 'business_time'],
};

/** The loyalty prices of a customer, and the stores that grant them. */
@Injectable({ providedIn: 'root' })
export class CampaignUserService {
  constructor(
    private readonly campaignApiClient: CampaignHttpService,
    private readonly storage: StorageService,
  ) {}

  /** Pages count from 1. */
  async getCampaignItemList(query: CampaignItemQuery, page = 1): Promise<CampaignItemPage> {
    const url = `${endPoints.campaignItemList}?page=${page}`;
    const answer = foundRecordOf<CampaignItemPage>(await orNothing(this.campaignApiClient.ask(url, query)), {
      records: { departament: { texts: ['image'] } },
    });
    if (!answer) return { data: [], total: 0 };
    const offers = recordsOf<LoyaltyOffer>(answer.data, ({ data }) => !!data && hasPrice(data), {
      numbers: ['sell_limit_per_customer'],
      records: {
        data: termFields,
        product: {
          numbers: ['physical_bulk_portion', 'sell_limit_per_customer'],
          dates: ['start_date', 'end_date'],
        },
      },
    });
    return { ...answer, data: offers.flatMap((offer) => drawable(offer, query.physical_market)) };
  }

  async getCampaignCategory(
    query: Pick<CampaignItemQuery, 'market_id' | 'client_id'>,
  ): Promise<CampaignCategory[]> {
    const asking = this.campaignApiClient.ask(endPoints.campaignCategory, query, segmentedHeaders);
    return recordsOf(await orNothing(asking), 'id', 'name', { texts: ['name'] });
  }

  /** By an offer's `product_id`. The description is markup. */
  async getProduct(productId: ProductId): Promise<{ description?: string | null }> {
    return recordOf(
      await this.campaignApiClient.get(`${endPoints.campaignProduct}/${pathSegment(productId)}`),
    );
  }

  async getMarketByStateList(): Promise<CrmState[]> {
    return statesOf(await this.campaignApiClient.get(endPoints.marketsByState));
  }

  async getCityClient(): Promise<CrmState[]> {
    return statesOf(await this.campaignApiClient.get(endPoints.cityClient));
  }

  async getCampaignMarketSelected(): Promise<Market | CrmMarket | null> {
    return storedRecordOf<Market | CrmMarket>(
      await this.storage.get('campaignMarketSelected'),
      'id',
      tillMarket as Fields<Market | CrmMarket>,
    );
  }

  /** Chooses the store whose loyalty prices are shown. */
  setCampaignMarketSelected(market: Market | CrmMarket): Promise<void> {
    return this.storage.set('campaignMarketSelected', market);
  }

  // No screen calls what follows: the loyalty prices' switch, a customer's own campaigns, and helpers of lists.

  async getCampaignEnabled(): Promise<CampaignSwitch> {
    return recordOf<CampaignSwitch>(await this.campaignApiClient.get(endPoints.campaignEnabled), {
      flags: ['enabled'],
    });
  }

  async getCampaignEnableStorage(): Promise<CampaignSwitch | null> {
    return storedRecordOf(await this.storage.get('homeCampaignEnabled'));
  }

  setCampaignEnableStorage(record: CampaignSwitch): Promise<void> {
    return this.storage.set('homeCampaignEnabled', record);
  }

  removeCampaignEnableStorage(): Promise<void> {
    return this.storage.remove('homeCampaignEnabled');
  }

  removeCampaignMarketSelected(): Promise<void> {
    return this.storage.remove('campaignMarketSelected');
  }

  async getCampaignClient(marketId: number | string, cpf: string): Promise<ClientCampaignProduct[]> {
    const url = `${endPoints.campaignClient}/${pathSegment(marketId)}/${pathSegment(cpf)}`;
    return recordsOf(await this.campaignApiClient.get(url), 'name');
  }

  async getMarketsWithCampaign(cpf: string): Promise<StateWithCampaign[]> {
    const url = `${endPoints.marketsWithCampaign}/${pathSegment(cpf)}`;
    return recordsOf(await this.campaignApiClient.get(url), 'name');
  }

  /** Placeholders for a list that is being read. */
  makeProducts(): { loading: true }[] {
    return Array.from({ length: 10 }, () => ({ loading: true }));
  }

  objectToQueryParam(record: Parameters): string {
    return Object.entries(record)
      .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
      .join('&');
  }
}

/** The offer ready to be drawn, or none where its product lacks what a card needs. */
function drawable(offer: LoyaltyOffer, isAtTill = false): LoyaltyOffer[] {
  const data = { ...offer.data, price: numberIn(offer.data.price) };
  // An offer that holds at a store's till may name its product by `product_id` alone, and only its price by weight.
  const { product_id, bulk_price, id = product_id, price } = offer.product ?? {};
  const shown = { ...offer.product, id, price: price ?? (isAtTill ? bulk_price : null) };
  return productsOf([shown]).map((product) => ({ ...offer, product, data }));
}

function statesOf(answer: unknown): CrmState[] {
  return recordsOf<CrmState>(answer, 'name').map((state) => ({
    ...state,
    cities: innerRecordsOf<CrmCity>(state.cities, 'name').map((city) => ({
      ...city,
      markets: innerRecordsOf<CrmMarket>(city.markets, 'id', tillMarket),
    })),
  }));
}
