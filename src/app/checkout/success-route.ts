import type { PlacedSale } from '../cart/checkout-request.model';
import type { MarketId } from '../markets/market.model';

const checkout = '/tabs/market/checkout';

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

/** An address can't hold an empty segment before its last one. */
function segmentOf(name?: string): string {
  return name?.trim() ? name : ' ';
}
