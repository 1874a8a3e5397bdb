import type { ExternalSaleProfile, User } from '../account/user.model';
import type { Market } from './market.model';
import type { Visit } from './visit.model';

/** Who is signed in. */
export interface Person {
  user: User | null;
  /** What he is in the group's sales system. */
  profile: ExternalSaleProfile | null;
}

/**
 * Who buys what where, at which prices. A tap reads this value once and hands it down: later steps must not read it
 * again, since the customer may be in another store by then.
 */
export interface Buyer extends Person, Omit<Visit, 'market' | 'toSell' | 'awaited' | 'ended'> {
  /** Null outside of stores, and while the store of the page on the screen is still being read. */
  market: Market | null;
  isSeller: boolean;
  /** Prices carry ICMS. */
  paysIcms: boolean;
  /** Whose carts the store's pages read and fill. Without a document, the servers take the user's own. */
  cartDocument?: string;
  /** A salesperson must say for whom he buys before he gets at any cart here. */
  lacksCustomer: boolean;
  /** Changes whenever other carts are meant. */
  key: string;
}

export const noVisit = {
  market: null,
  customer: null,
  singleSale: false,
  credit: null,
  campaignProducts: null,
  sale: 0,
};

export function buyerOf(person: Person, visit?: Visit | null): Buyer {
  const { market, customer, singleSale, credit, campaignProducts, sale } = visit ?? noVisit;
  const isSeller = !!person.profile?.is_seller;
  const sellsToCompanies = !!market?.is_salesforce_flow || !!market?.is_salesforce_galpori;
  const buysForCustomer = isSeller && !singleSale && sellsToCompanies;
  const cartDocument = buysForCustomer ? customer?.document : ownDocument(person, singleSale);
  const lacksCustomer = buysForCustomer && !cartDocument;
  return {
    ...person,
    market,
    customer,
    singleSale,
    credit,
    campaignProducts,
    sale,
    isSeller,
    paysIcms: !!(customer ?? person.user)?.will_pay_icms,
    cartDocument,
    lacksCustomer,
    key: [person.user?.id, market?.id, lacksCustomer ? '?' : cartDocument].join('/'),
  };
}

/** The document of the user's own cart: with a single sale the salesperson's, else the one of a customer company. */
function ownDocument({ user, profile }: Person, singleSale: boolean): string | undefined {
  if (singleSale) return profile?.seller?.document;
  const own = user?.external_sale_profile;
  return own?.is_customer ? own.document : undefined;
}
