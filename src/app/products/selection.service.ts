/*
 * Fetches a store's campaign banners, and the selection behind one of them, and brings the replies
 * into the shape that the models declare. Banners go through a `ReadAhead`, so that their request
 * can begin before a screen reads them; a selection is requested anew on each `get`. Both share
 * one field list for what they have in common, and the products and packs inside a selection are
 * checked separately.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { MarketId } from '../markets/market.model';
import { HttpService } from '../shell/core/http.service';
import { numberIn } from '../shell/core/number-in';
import { pathSegment } from '../shell/core/path-segment';
import { ReadAhead } from '../shell/core/read-ahead';
import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import { amountOf, hasPrice, productsOf } from './product-of';
import type { Pack } from './product.model';
import type { Selection, SelectionBanner } from './selection.model';

const banner: Fields<SelectionBanner> = {
  texts: ['commercial_name', 'banner_mobile', 'external_link', 'countdown_background', 'end_hour'],
  numbers: ['countdown'],
  dates: ['end_date'],
};

const pack: Fields<Pack> = {
  texts: ['name', 'sku', 'barcode'],
  records: { category: { texts: ['name'] }, resized_image: { texts: ['image_200x200'] } },
};

/** Reads the campaign selections of a store. */
@Injectable({ providedIn: 'root' })
export class SelectionService {
  /**
   * The callback reads `this.http` only when it runs, so it may stand above the constructor that
   * sets that property.
   */
  private readonly banners = new ReadAhead(async (marketId: MarketId): Promise<SelectionBanner[]> =>
    recordsOf<SelectionBanner>(await this.http.get(selectionsUrl(marketId)), 'id', banner),
  );

  constructor(private readonly http: HttpService) {}

  /** Asks for the banners of a store that is about to open. */
  readAhead(marketId: MarketId): void {
    this.banners.begin(marketId);
  }

  getBanners(marketId: MarketId): Promise<SelectionBanner[]> {
    return this.banners.read(marketId);
  }

  /** What an external-sale store offers depends on the place of delivery; other stores are not told it. */
  async get(
    marketId: MarketId,
    selectionId: Selection['id'],
    isExternalSale = false,
    state = '',
    city = '',
  ): Promise<Selection> {
    // Encoded, since names have spaces and accents: "Ribeirão Preto" becomes
    // `Ribeir%C3%A3o%20Preto`.
    const place = `?state=${encodeURIComponent(state)}&city=${encodeURIComponent(city)}`;
    const url = `${selectionsUrl(marketId)}${pathSegment(selectionId)}/${isExternalSale ? place : ''}`;
    const selection = recordOf<Selection>(await this.http.get(url), 'id', banner, {
      texts: ['description', 'banner_cover_mobile'],
    });
    // `items` and `packs` come after the spread, so that the checked lists replace the raw ones of
    // the reply.
    return {
      ...selection,
      items: productsOf(innerRecordsOf(selection.items)),
      packs: innerRecordsOf<Pack>(selection.packs, 'id', 'name', hasPrice, pack).map(completed),
    };
  }
}

function selectionsUrl(marketId: MarketId): string {
  return `${settings.apiUrl}/api/products/market/${pathSegment(marketId)}/campaigns/selections/`;
}

/**
 * Turns a pack's raw contents into products and its prices into numbers. An entry for which
 * `productsOf` returns nothing drops out through `flatMap`; the others keep their own `order` and
 * `quantity` beside the product.
 */
function completed(pack: Pack): Pack {
  const items = innerRecordsOf<Pack['items'][number]>(pack.items, { numbers: ['order', 'quantity'] }).flatMap(
    (item) => {
      // The pack's price counts: its contents need none of their own.
      const content = { ...item.product, price: amountOf(item.product?.price) ?? 0 };
      // Contents are converted one at a time, so that each product can be joined to the entry it
      // came from.
      return productsOf([content]).map((product) => ({ ...item, product }));
    },
  );
  return { ...pack, price: numberIn(pack.price), low_price: amountOf(pack.low_price) ?? 0, items };
}
