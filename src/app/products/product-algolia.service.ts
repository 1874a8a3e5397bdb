import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { Market, MarketId } from '../markets/market.model';
import { searchHeaders } from '../markets/search-headers';
import { HttpService } from '../shell/core/http.service';
import { recordOf } from '../shell/core/records-of';
import type { BrowsingSelection } from './category.model';
import { onlyForSale } from './only-for-sale';
import { productIndexUrl } from './product-index-url';
import { productsOf } from './product-of';
import type { Product } from './product.model';

export interface ShelfSearch extends Partial<BrowsingSelection> {
  marketIds: MarketId | readonly MarketId[];
  searchTerm?: string;
  /** From 0. */
  page?: number;
  hitsPerPage?: number;
  /** "nameAsc", "nameDesc", "priceAsc" or "priceDesc"; else the best match comes first. */
  order?: string | null;
  /** The state of a salesperson's customer. */
  priceTable?: string | null;
  walletIds?: readonly string[];
  supplierId?: FacetValue | null;
  brandId?: FacetValue | null;
  clickAnalytics?: boolean;
}

export interface ProductPage<Hit = Product> {
  hits: Hit[];
  /** Number of products on all pages. */
  nbHits: number;
  queryID?: string;
}

type FacetValue = string | number;
type Shopper = Pick<Buyer, 'market' | 'profile'>;

/** The id of the department or section that gathers a store's offers. */
const offers = 'ofertas';

/** Finds the products on a store's shelves, a page at a time. */
@Injectable({ providedIn: 'root' })
export class ProductAlgoliaService {
  private queryIdAlgolia?: string;

  constructor(private readonly http: HttpService) {}

  /** Unusable hits are left out, so a short page needn't be the last: `nbHits` tells. */
  async search(search: ShelfSearch, { market, profile }: Shopper): Promise<ProductPage> {
    const { searchTerm, page = 0, hitsPerPage = 30, clickAnalytics = true } = search;
    // For a customer who has bought nothing yet the filter would be empty, and find the whole store.
    if (boughtBefore(search)?.length === 0) return { hits: [], nbHits: 0 };

    const forSale = onlyForSale(market, profile);
    const params = new URLSearchParams({
      ...(page > 0 && { page: String(page) }),
      hitsPerPage: String(hitsPerPage),
      clickAnalytics: String(clickAnalytics),
      facetFilters: JSON.stringify([...facetFilters(search, market), ...(forSale ? ['for_sale:true'] : [])]),
      numericFilters: '[]',
      ...(searchTerm && { query: searchTerm }),
    });
    const url = `${productIndexUrl(search.order)}/query`;
    const answer = recordOf<ProductPage>(
      await this.http.ask(url, { params: params.toString() }, searchHeaders),
    );
    return { ...answer, hits: productsOf(answer.hits) };
  }

  /** No screen reads it. */
  setQueryIdAlgolia(queryId: string | undefined): void {
    this.queryIdAlgolia = queryId;
  }

  // No screen calls what follows: the id of the last search, for the search service's statistics.

  getQueryIdAlgolia(): string | undefined {
    return this.queryIdAlgolia;
  }
}

/** A product must match every entry, and of an inner list at least one. */
function facetFilters(search: ShelfSearch, market: Market | null): (string | string[])[] {
  const skus = boughtBefore(search);
  const department = skus ? undefined : search.selectedDepartment?.id;
  const section = search.selectedSection?.id;
  const shelf = (id?: FacetValue) => (id === undefined || id === offers ? [] : [id]);
  const facets: [name: string, wanted: FacetValue | readonly FacetValue[] | null | undefined][] = [
    [market?.is_market_place_main ? 'market_place_id' : 'market_id', search.marketIds],
    ['category_id', shelf(search.selectedCategory?.id)],
    ['departament_id', shelf(department)],
    ['section_id', shelf(section)],
    ['productwallet', search.walletIds],
    ['is_low_price', department === offers || section === offers ? 'true' : null],
    ['price_table', search.priceTable],
    ['supplier_id', search.supplierId],
    ['brand_id', search.brandId],
    ['sku', skus],
  ];
  return facets.flatMap<string | string[]>(([name, wanted]) => {
    if (wanted === undefined || wanted === null || wanted === '') return [];
    if (typeof wanted !== 'object') return [`${name}:${wanted}`];
    return wanted.length ? [wanted.map((value) => `${name}:${value}`)] : [];
  });
}

/** The `sku`s of the buy-again department; undefined for any other. */
function boughtBefore({ selectedDepartment: department }: ShelfSearch): string[] | undefined {
  return department && 'code' in department && department.code === 'BUY-AGAIN'
    ? department.products
    : undefined;
}
