import { documentOf } from '../../account/document-of';
import type { Buyer } from '../../markets/buyer';
import type { Market, MarketId } from '../../markets/market.model';
import { sellingTerms } from '../../markets/selling-terms';
import type { ShelfSearch } from '../../products/product-algolia.service';
import { productWalletsOf } from '../../products/product-wallets-of';

/** All that decides which products a list shows, and at which prices. */
export interface ShelfQuestion {
  search: ShelfSearch;
  marketId: MarketId;
  marketCode: number | string | undefined;
  /** The user's own, under which he has loyalty offers. */
  document?: string;
  /** Whatever else of the buyer changes his prices. */
  payer: unknown[];
}

/** What a list wants other than the whole store. */
export interface ShelfWishes extends Omit<ShelfSearch, 'marketIds'> {
  isSalesForce?: boolean;
  codFilial?: number | string | null;
}

export function shelfQuestion(
  market: Market,
  { user, customer, paysIcms, isSeller }: Buyer,
  { isSalesForce, codFilial, searchTerm, order, supplierId, brandId, ...selection }: ShelfWishes = {},
): ShelfQuestion {
  return {
    search: {
      marketIds: isSalesForce ? market.id : shelvesOf(market),
      ...selection,
      searchTerm: searchTerm ?? '',
      order: order ?? null,
      priceTable: isSalesForce ? customer?.state : undefined,
      walletIds: isSalesForce || market.has_product_wallet ? productWalletsOf(user) : [],
      supplierId: supplierId ?? null,
      brandId: brandId ?? null,
    },
    marketId: market.id,
    marketCode: codFilial || market.external_code,
    document: documentOf(user),
    payer: [customer?.document, paysIcms, isSeller, sellingTerms(market)],
  };
}

/** Some stores show the products of others. */
function shelvesOf({ id, product_markets, is_market_place_main }: Market): MarketId[] {
  return product_markets?.length && !is_market_place_main ? product_markets : [id];
}
