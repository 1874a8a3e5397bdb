import type { MarketId } from '../markets/market.model';
import type { CampaignItem, Product } from './product.model';

/** 1 rising, -1 falling, 0 in no such order. */
export type SortDirection = 1 | -1 | 0;

/** Which loyalty offers are wanted. */
export interface CampaignItemQuery {
  /** The store's `external_code`. */
  market_id?: number | string;
  /** The customer's CNPJ or CPF, in digits. */
  client_id?: string;
  /** Offers for buying in the app. */
  online_market?: true;
  /** Offers granted at the store's till. */
  physical_market?: true;
  market?: MarketId;
  sort_price?: SortDirection;
  sort_name?: SortDirection;
  /** A search term. */
  product?: string;
  price_range?: [least: number, most: number];
  category_id?: number | string;
}

export interface CampaignItemPage {
  data: LoyaltyOffer[];
  /** Number of offers on all pages. */
  total: number;
  /** The picture of the loyalty department in a store front. */
  departament?: { image?: string } | null;
}

/** A product at the price that a store grants to customers who give their CPF or CNPJ. */
export interface LoyaltyOffer {
  product: Product & {
    product_id?: number;
    /** In grams. */
    physical_bulk_portion?: number;
    sell_limit_per_customer?: number | null;
    start_date?: string | null;
    end_date?: string | null;
  };
  data: Omit<CampaignItem['data'], 'product_id' | 'campaing_type'>;
  /** The offer's token; goes back with the cart line. */
  validation: string | null;
  sell_limit_per_customer?: number | null;
}

export interface CampaignCategory {
  id: number | string;
  name: string;
}

/** No screen asks for it yet: whether the app shows loyalty prices at all. */
export interface CampaignSwitch {
  enabled: boolean;
}

/** A state with the stores whose tills grant loyalty prices. */
export interface CrmState {
  name: string;
  uf: string;
  cities: CrmCity[];
}

export interface CrmCity {
  name: string;
  markets: CrmMarket[];
}

export interface CrmMarket {
  id: number;
  name: string;
  company_name: string;
  external_code: number | string;
  /** May be empty. */
  logo?: string;
  image?: string;
  full_address?: string;
  /** Markup. */
  business_time?: string;
}

/** A state with the stores in which one customer has campaigns. */
export interface StateWithCampaign {
  name: string;
  market_list: { city: string; company_name: string; filial_id: number }[];
}

export type ClientCampaignProduct = Pick<
  Product,
  'image' | 'brand' | 'name' | 'measure' | 'measure_type' | 'bulk' | 'price' | 'bulk_price'
> & { campaign_price: number };
