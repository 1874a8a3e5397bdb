import type { ExternalSaleProfile, SellerCustomer, User } from '../account/user.model';
import type { Market } from './market.model';

/** What the phone has stored about who is buying. */
export interface StoredBuyer {
  user: User | null;
  profile: ExternalSaleProfile | null;
  /** The company that a salesperson buys for. */
  customer: SellerCustomer | null;
  /** A salesperson sells without a registered customer. */
  singleSale: boolean;
}

/** Who buys where. */
export interface Buyer extends StoredBuyer {
  market: Market | null;
  isSeller: boolean;
  /** Prices carry ICMS. */
  paysIcms: boolean;
  /** Goes with every read of the store's carts and every add; without one the servers take the user's own. */
  cartDocument?: string;
  /** A salesperson must say for whom he buys before he gets at any cart here. */
  lacksCustomer: boolean;
  /** The same as long as the same carts are meant. */
  key: string;
}

export function buyerOf(market: Market | null, stored: StoredBuyer): Buyer {
  const { user, profile, customer, singleSale } = stored;
  const isSeller = !!profile?.is_seller;
  const forCustomer =
    isSeller && !singleSale && [market?.is_salesforce_flow, market?.is_salesforce_galpori].some(Boolean);
  const cartDocument = forCustomer ? customer?.document : ownDocument(stored);
  const lacksCustomer = forCustomer && !cartDocument;
  return {
    ...stored,
    market,
    isSeller,
    paysIcms: !!(customer ?? user)?.will_pay_icms,
    cartDocument,
    lacksCustomer,
    key: [user?.id, market?.id, lacksCustomer ? '?' : cartDocument].join('/'),
  };
}

function ownDocument({ user, profile, singleSale }: StoredBuyer): string | undefined {
  if (singleSale) return profile?.seller?.document;
  const own = user?.external_sale_profile;
  return own?.is_customer ? own.document : undefined;
}
