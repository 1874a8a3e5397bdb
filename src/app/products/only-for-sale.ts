import type { ExternalSaleProfile } from '../account/user.model';
import type { Market } from '../markets/market.model';

/** The branch that is stocked for salespeople. */
const salesBranch = 777;

/** Whether a buyer is shown only what is for sale: salespeople see the whole catalogue. */
export function onlyForSale(market: Market | null, profile: ExternalSaleProfile | null): boolean {
  if (profile?.seller) return false;
  const ordinary = !market?.is_salesforce_flow && !profile?.is_seller;
  return ordinary || Number(market?.external_code) !== salesBranch || !!market?.external_sale;
}
