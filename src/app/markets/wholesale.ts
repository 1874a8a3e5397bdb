import type { ExternalSaleProfile } from '../account/user.model';
import type { Market, MarketId } from './market.model';

/** The store in which customer companies buy for themselves, too. */
const wholesaleSlug = 'galpori-borcelo';

/** Companies buy wholesale in that store, and in the distribution centres of the salespeople who serve them. */
export function sellsWholesale(store: Market, profile?: ExternalSaleProfile | null): boolean {
  if (store.slug === wholesaleSlug) return true;
  // A salesperson's list may also name the ordinary stores in which he sells.
  const listed = profile?.seller?.market_list ?? [];
  return !!store.is_distribution_center && listed.some(({ slug }) => slug === store.slug);
}

/** Marks a store that is entered for a company: its carts are the company's, and end in the wholesale checkout. */
export function asWholesale(store: Market, profile?: ExternalSaleProfile | null): Market {
  return {
    ...store,
    is_salesforce_galpori: true,
    is_salesforce_customer_user: !!profile?.is_customer,
    product_markets: [store.id],
  };
}

/** What `asWholesale` has laid over a store. */
export function wholesaleMarks(store: Market): Partial<Market> {
  const { is_salesforce_galpori, is_salesforce_customer_user, product_markets } = store;
  return is_salesforce_galpori ? { is_salesforce_galpori, is_salesforce_customer_user, product_markets } : {};
}

/** The first page of a store: the usual one, or the one for wholesale. */
export type Front = 'market-detail' | 'market-detail-forca-de-vendas';

/** The route to a store's front. The customer's current store has another one when he entered it for a company. */
export function frontRoute(
  marketId: MarketId,
  current: Market | null | undefined,
): [string, Front, MarketId] {
  const isWholesale = current?.is_salesforce_galpori && String(current.id) === String(marketId);
  return ['/tabs/market', isWholesale ? 'market-detail-forca-de-vendas' : 'market-detail', marketId];
}
