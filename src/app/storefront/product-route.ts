import type { Params } from '@angular/router';
import type { Market } from '../markets/market.model';
import { storePage } from '../markets/store-page';
import type { Product } from '../products/product.model';

/** What the standard page is told of the list that opened it, so that it finds its way back. */
export interface ListOrigin {
  selectionId?: number | string | null;
  categoryList?: boolean;
  /** The brand whose list a salesperson has open. */
  brandModal?: unknown;
}

interface CardOrigin extends ListOrigin {
  carts: { id: number }[];
  /** The card's place in its list, from 0. No page reads it. */
  positionItemList?: number;
}

interface ProductRoute {
  commands: unknown[];
  queryParams: Params;
}

/** The page that fits a product. From a tile of the search across stores it is the campaign or the standard page. */
export function productRoute(
  product: Pick<Product, 'campaignsData' | 'is_segmented_campaign'>,
  market: Pick<Market, 'id' | 'is_market_place_main'>,
  from: CardOrigin | 'tile',
): ProductRoute {
  const page = (name: string, parameters: Params = {}): ProductRoute => {
    const given = Object.entries<unknown>(parameters).filter(
      ([, value]) => value !== null && value !== undefined,
    );
    return { commands: storePage(name, market.id), queryParams: Object.fromEntries(given) };
  };
  // `isSynthetic` is true for a closed combo, false for any other campaign, and missing without one.
  const { isSynthetic, campaignType } = product.campaignsData ?? {};
  const hasCampaign = isSynthetic === false;
  if (from === 'tile') {
    return hasCampaign
      ? page('product-take-pay-detail')
      : page('product-expand-detail', { result_all_search: true });
  }

  const { carts, selectionId, categoryList = false, positionItemList, brandModal } = from;
  // Only their ids: the pages read the lines from the cart service, and no address holds what somebody buys.
  const cart = { cart: JSON.stringify(carts.map(({ id }) => ({ id }))), cart_id: carts.at(0)?.id ?? '' };
  if (hasCampaign) {
    return page(
      campaignType === 'PROGRESSIVE_DISCOUNT' ? 'progressive-discount' : 'product-take-pay-detail',
      cart,
    );
  }
  const isClosedCombo = !!isSynthetic;
  if (!isClosedCombo && market.is_market_place_main)
    return page('product-dover-eletro', { dover: true, ...cart });
  if (!isClosedCombo && product.is_segmented_campaign) return page('segmented-product', cart);
  return page('product-expand-detail', {
    selectionId,
    categoryList,
    positionItemList,
    brandModal: brandModal ? JSON.stringify(brandModal) : undefined,
    ...cart,
  });
}
