import type { Params } from '@angular/router';
import type { NavController } from '@ionic/angular/nav-controller';
import type { PlacedSale } from '../cart/checkout-request.model';
import { nextModal, nextPage } from '../device/page-entries';
import type { MarketId } from '../markets/market.model';
import { logFailure } from '../shell/core/log-failure';
import { within } from '../shell/core/within';
import { justPlaced, loadPixCode } from './success/after-order';

const checkout = '/tabs/market/checkout';
/** In milliseconds. */
const longestCovering = 5000;

export function successRoute(
  marketId: MarketId,
  id: number | string,
  name: string | undefined,
  isPix: boolean,
) {
  return [`${checkout}/checkout-success`, marketId, id, segmentOf(name), String(isPix)];
}

export function sellerSuccessRoute(marketId: MarketId, sale: PlacedSale, name: string | undefined) {
  const number = sale.order_number_sequential ?? '';
  return [`${checkout}/checkout-success-seller`, marketId, sale.order_id, segmentOf(name), 'false', number];
}

/** Fetches what follows an order. At the confirming tap it would get in the way of the amounts that are read then. */
export function loadSuccessPages(): void {
  const screens = [import('./success/success.page'), import('./success/success-seller.page'), loadPixCode()];
  Promise.all(screens).catch(logFailure('Success pages'));
}

/** For a purchase's `leadOn`. */
export function successOpener<T>(
  navController: NavController,
  routeOf: (answer: T) => unknown[],
  queryParams?: Params,
) {
  // For a checkout without an earlier step.
  loadSuccessPages();
  return async (answer: T): Promise<Element> => {
    const route = routeOf(answer);
    const hasPixCode = route.at(-1) === 'true';
    // The code soon covers the thanks: until then nobody shall tap on them.
    const shown = Promise.all([nextPage(), hasPixCode ? within(longestCovering, nextModal()) : undefined]);
    // As the tab's root: no way back leads into the checkout of a cart that is an order.
    const info = justPlaced;
    await navController.navigateRoot(route, { queryParams, animationDirection: 'forward', info });
    const [thanks] = await shown;
    return thanks;
  };
}

/** An address can't hold an empty segment before its last one. */
function segmentOf(name?: string): string {
  return name?.trim() ? name : ' ';
}
