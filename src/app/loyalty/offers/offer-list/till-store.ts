import type { Market } from '../../../markets/market.model';
import type { CrmMarket } from '../../../products/loyalty-offer.model';

/** What the offers' pages tell of their store. */
export interface TillStore {
  name?: string;
  picture?: string | null;
  full_address?: string | null;
  /** Markup. */
  business_time?: string | null;
}

/** The home tab and messages know a store by its company, the list of cities may know it by a name alone. */
export function tillStore(market: Market | CrmMarket): TillStore {
  const { company_name, image, name, logo, full_address, business_time } = market as Partial<CrmMarket>;
  const face = company_name ? { name: company_name, picture: image } : { name, picture: logo };
  return { ...face, full_address, business_time };
}
