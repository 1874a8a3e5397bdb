import type { CreditLimit, SellerCustomer } from '../account/user.model';
import type { Address } from '../location/location.model';
import type { CampaignProducts } from './campaign-prices.service';
import type { Market } from './market.model';

/** What only the customer can tell about a visit. */
export interface Answers {
  /** Whom a salesperson buys for. */
  customer?: SellerCustomer | null;
  /** A salesperson sells without a registered customer. */
  singleSale?: boolean;
  /** Where an external-sale store delivers. */
  address?: Address;
  /** The store was chosen from a list of those in which partners sell, or of those of the electronics channel. */
  toSell?: 'partner' | 'electronics';
}

/** One stay in a store: all that its pages, carts and prices depend on beside who is signed in. */
export interface Visit {
  market: Market;
  toSell?: Answers['toSell'];
  /** The company that buys: the one that a salesperson has chosen, or the user's own. Null for everybody else. */
  customer: SellerCustomer | null;
  /** A salesperson sells without a registered customer. */
  singleSale: boolean;
  /**
   * What the customer may still spend here by bank slip. Null while that is read, or without a customer; undefined when
   * the server doesn't tell.
   */
  credit: CreditLimit | null | undefined;
  campaignProducts: CampaignProducts | null;
  /** Tells one sale from the next: each answer about the customer begins a new one, with a higher number. */
  sale: number;
  /**
   * Only what led to the store is known of it. Its name and picture show, and nobody buys there before its own record has
   * told how it sells.
   */
  awaited?: boolean;
  /** The customer has looked for another store since, although pages of this one may still be open. */
  ended?: boolean;
}
