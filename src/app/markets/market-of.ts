import { recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import type { FavoriteMarket, HomeMarket, ListedMarket, Market, MarketCategory } from './market.model';

const shown: Fields<ListedMarket & FavoriteMarket['market'] & { delivery_radius?: string }> = {
  texts: [
    'company_name',
    'slug',
    'image',
    'imagem',
    'crm_image_mobile',
    'encart_image_mobile',
    'booklet',
    'phone',
    'full_address',
    'district',
    'city',
    'state',
    'distance',
    'delivery_radius',
    'business_time',
    'delivery_estimated_time',
    'information_delivery',
    'information_pickup',
    'delivery_starts_at',
    'delivery_ends_at',
  ],
  numbers: ['minimum_purchase_amount', 'delivery_window', 'installments'],
  flags: [
    'disabled',
    'high_flow',
    'online_sell',
    'partner',
    'has_delivery',
    'has_pickup',
    'delivery_tax_free',
    'is_bookable_delivery',
    'has_exchange',
    'is_split_orders',
    'is_nf_request',
    'is_cashback',
    'is_wholesale',
    'is_external_sale',
    'external_sale',
    'is_salesforce_flow',
    'is_salesforce_galpori',
    'is_salesforce_customer_user',
    'is_counter_sales_flow',
    'is_market_place_main',
    'is_distribution_center',
    'has_product_wallet',
    'c2c_has_seller_commission',
  ],
  textsOrNumbers: ['category_id', 'external_code', 'filial_id', 'virtual_store_from'],
  records: {
    location: { numbers: ['lat', 'lng'] },
    coordinates: { numbers: ['lat', 'lng'] },
    delivery_day: { texts: ['description'], dates: ['date'] },
    pickup_day: { texts: ['description'], dates: ['date'] },
  },
};

/** A store, whichever server tells of it. */
export function marketOf(answer: unknown): Market {
  return recordOf<Market>(answer, 'id', 'company_name', shown);
}

export function marketsOf<M extends Market>(list: unknown): M[] {
  return recordsOf<M>(list, 'id', 'company_name', shown as Fields<M>);
}

export function homeMarketsOf(list: unknown): HomeMarket[] {
  return recordsOf<HomeMarket>(list, 'company_name', {
    texts: ['company_name', 'image', 'full_address'],
    numbers: ['marketDistance'],
  });
}

export function marketCategoriesOf(list: unknown): MarketCategory[] {
  return recordsOf<MarketCategory>(list, 'name', { texts: ['name', 'image'] });
}
