/** From the commerce server an id is a number, from the store index a text. */
export type MarketId = number | string;

interface MarketDay {
  /** "Hoje", "Amanhã", "Dia" or "Sem entrega". */
  description?: string;
  date?: string | null;
}

/**
 * A store, as the commerce server or the store index wrote it. The app never makes one up, it only adds fields
 * to one that it received.
 */
export interface Market {
  id: MarketId;
  /** Its key in the store index. */
  objectID?: string;
  slug?: string;
  company_name: string;
  /** Picture in lists, cards and the cart. */
  image?: string;
  /** Picture in the store front's header and the checkout. */
  imagem?: string;
  cnpj?: string;
  phone?: string;
  /** Branch code for requests about credit, campaigns and loyalty prices. */
  external_code?: number | string;
  /** Branch of the stored campaign prices of a wholesale store. */
  filial_id?: number | string | null;
  category_id?: string;

  full_address?: string;
  street?: string;
  number?: string;
  zipcode?: string;
  district?: string;
  city?: string;
  state?: string;
  location?: MarketPosition;
  /** Of a store that offers pick-up of electronics. */
  coordinates?: { lat: number; lng: number };

  /** Closed: it can be looked at, not entered. */
  disabled?: boolean;
  /** The stores of a product search carry a plain text here. */
  opening_status?: { status: OpeningStatus } | OpeningStatus | null;
  /** Markup. */
  business_time?: string;
  high_flow?: boolean;
  online_sell?: boolean;
  /** Of a favourite: it sells through the app. */
  partner?: boolean;

  has_delivery?: boolean;
  has_pickup?: boolean;
  delivery_day?: MarketDay | null;
  pickup_day?: MarketDay | null;
  delivery_tax_free?: boolean;
  delivery_estimated_time?: string;
  information_delivery?: string;
  information_pickup?: string;
  minimum_purchase_amount?: number;
  is_bookable_delivery?: boolean;
  delivery_starts_at?: string;
  delivery_ends_at?: string;
  delivery_window?: number;

  has_exchange?: boolean;
  is_split_orders?: boolean;
  is_nf_request?: boolean;
  installments?: number;
  provider?: { provider: string }[];

  is_cashback?: boolean;
  is_wholesale?: boolean;
  /** Served by distribution centres, which decide by the delivery address. */
  is_external_sale?: boolean;
  /** Not the mark above: only `onlyForSale` asks for this one. */
  external_sale?: boolean;
  /** Salespeople buy here for their customers, whom they choose before they enter. */
  is_salesforce_flow?: boolean;
  /** Set by the app: the store was entered for a company that buys wholesale. */
  is_salesforce_galpori?: boolean;
  /** Set by the app: that company entered the store itself, without a salesperson. */
  is_salesforce_customer_user?: boolean;
  /** Its departments are asked for with its `product_markets`. */
  is_counter_sales_flow?: boolean;
  /** The electronics store. */
  is_market_place_main?: boolean;
  is_distribution_center?: boolean;
  /** The departments depend on the seller's product wallets. */
  has_product_wallet?: boolean;
  /** Stores whose products this one shows. */
  product_markets?: MarketId[];
  /** Store whose departments this one shows. */
  virtual_store_from?: MarketId | null;
  c2c_has_seller_commission?: boolean;
}

/** A store in a list, which adds how far away it is. */
export type ListedMarket = Market & {
  /** Ready to be shown: "3.4 Km", "400 m". */
  distance?: string;
  /** In kilometres, with one decimal; missing when the customer's place is just a city. */
  showDistance?: string;
};

export type OpeningStatus = 'open' | 'closed' | 'not_available';

interface MarketPosition {
  lat?: number;
  lng?: number;
  /** Of a favourite store, in place of the two above: latitude, longitude. */
  coordinates?: [number, number];
}

export interface MarketCategory {
  category_id: string;
  name: string;
  image: string;
  /** Set when the category stands for one store. */
  market: { id: MarketId } | null;
}

export interface MarketCategories {
  loading: boolean;
  market: MarketCategory[];
  /** Missing until the categories are read. */
  cityCode?: string;
}

/** The store that the commerce server keeps for a customer's document. */
export interface FavoriteMarket {
  market: Market & { crm_image_mobile?: string; encart_image_mobile?: string; booklet?: string | null };
  document: string;
  city_code: string;
}

/** A store near a point, for choosing the favourite one. */
export interface HomeMarket {
  id: MarketId;
  image: string;
  company_name: string;
  full_address: string;
  /** In kilometres. */
  marketDistance: number;
  city_code: string;
}

/** Hours between which a store delivers, or a customer likes to be served; empty texts when there are none. */
export interface MarketSchedule {
  delivery_starts_at: string;
  delivery_ends_at: string;
  delivery_window?: number;
}

export interface CartSplit {
  orders: {
    amount: number;
    delivery_tax: number;
    products_count: number;
    products: { image: string; name: string; price: number; quantity: number }[];
  }[];
  total_price: number;
  total_delivery_tax: number;
  total_service_tax: number;
}
