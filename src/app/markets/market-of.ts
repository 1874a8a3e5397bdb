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
  textsOrNumbers: ['category_id', 'external_code', 'filial_id', 'virtual_store_from'],
  records: {
    location: { numbers: ['lat', 'lng'] },
    coordinates: { numbers: ['lat', 'lng'] },
    delivery_day: { texts: ['description', 'date'] },
    pickup_day: { texts: ['description', 'date'] },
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
