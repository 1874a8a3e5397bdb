import type { Market } from '../../../markets/market.model';
import type { CrmMarket } from '../../../products/loyalty-offer.model';

/** What the pages of a store's offers show of the store. */
export interface TillStore {
  name?: string;
  picture?: string | null;
  full_address?: string | null;
  /** Markup. */
  business_time?: string | null;
}

/** A store from the home tab or a message has its company's name and picture, one of the list of cities may not. */
export function tillStore(market: Market | CrmMarket): TillStore {
  const { company_name, image, name, logo, full_address, business_time } = market as Partial<CrmMarket>;
  const face = company_name ? { name: company_name, picture: image } : { name, picture: logo };
  return { ...face, full_address, business_time };
}
