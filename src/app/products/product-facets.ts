// No screen asks for it yet: the filters of `CatalogueSearchService`.

import type { MarketId } from '../markets/market.model';

/** Which products of the index are wanted. */
export interface ProductSelection {
  marketId: MarketId | MarketId[];
  /** An id, or "ofertas" or "cashback" for products from all categories. */
  category?: string | number;
  categories?: { id: string | number }[];
  /** Narrows a category to its "ofertas" or to what brings "cashback". */
  filter?: string;
}

const markers: Record<string, string | undefined> = {
  ofertas: '_low_price:low_price',
  cashback: '_product_cashback.cashback:true',
};
const forSale = 'for_sale:true';

/** A product must match every entry, and of an inner list at least one. */
export function productFacets(selection: ProductSelection, onlyForSale: boolean): (string | string[])[] {
  const { marketId, category = '', categories = [], filter = '' } = selection;
  const markets = [marketId].flat().map((id) => `market_id:${id}`);
  const market = markets.length > 1 ? markets : markets[0];
  const facets =
    categories.length > 0
      ? [market, markers[category], categories.map(({ id }) => categoryFacet(id)), forSale]
      : [onlyForSale ? forSale : undefined, market, kindFacet(category, filter), markers[filter]];
  return facets.filter((facet) => facet !== undefined);
}

/** Beside a filter, the category is always an id. */
function kindFacet(category: string | number, filter: string): string | undefined {
  if (category === '') return undefined;
  const marker = markers[category];
  return marker && !filter ? marker : categoryFacet(category);
}

function categoryFacet(id: string | number): string {
  return `category_id:${id}`;
}
