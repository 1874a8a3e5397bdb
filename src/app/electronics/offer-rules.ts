import type { CartItem } from '../cart/cart.model';
import type { DeliveryType } from '../cart/checkout-request.model';
import type { Address } from '../location/location.model';
import { pointOf } from '../location/point-of';
import { amountOf } from '../products/product-of';
import type { ProductId } from '../products/product.model';
import type {
  ChosenOffer,
  DeliveryOffer,
  ItemDelivery,
  MarketDelivery,
  PickupOption,
} from './electronics.model';

export function deliveryOf(offers?: MarketDelivery): DeliveryOffer | undefined {
  const delivery = offers?.delivery as Partial<DeliveryOffer> | undefined;
  return delivery?.delivery_data && (delivery as DeliveryOffer);
}

/** A free delivery may name no fee. NaN for an odd one. */
export function deliveryFeeOf({ delivery_data }: DeliveryOffer): number {
  return amountOf(delivery_data.content.delivery_tax || 0) ?? NaN;
}

/** Undefined where `delivery_type` isn't offered. Without a store, a pick-up is at the first one offered. */
export function offerFor(
  offers: MarketDelivery | undefined,
  delivery_type: DeliveryType,
  store = offers?.pickup.options.at(0),
): ChosenOffer | undefined {
  const offer = delivery_type === 'pickup' ? store : deliveryOf(offers)?.delivery_data.content;
  const item = offer?.items.at(0);
  return item && { id: item.id, delivery_type };
}

/** The store whose offer is one of these products. */
export function storeOffering(
  offers: MarketDelivery | undefined,
  ids: ProductId[],
): PickupOption | undefined {
  return offers?.pickup.options.findLast(({ items }) => ids.map(String).includes(String(items[0].id)));
}

export function storeWithId(offers: MarketDelivery | undefined, id: unknown): PickupOption | undefined {
  return offers?.pickup.options.find(({ market }) => String(market.id) === String(id));
}

/** What the server says of an address that isn't on the map yet doesn't count: it can't have measured the distance. */
export function isOutOfRange(address?: Address): boolean {
  return !!address && !!pointOf(address) && address.within_range?.allowed === false;
}

/** What a line becomes when an address outside the range is chosen: a pick-up wherever there is one. */
export function offerOutOfRange(form?: ItemDelivery): ChosenOffer | undefined {
  if (!form?.delivery_type) return undefined;
  return offerFor(form, 'pickup') ?? offerFor(form, form.delivery_type);
}

/** Whether a line can be ordered: its way is offered, and for a pick-up the store is known. */
export function isSettled(form?: ItemDelivery): boolean {
  if (form?.delivery_type === 'pickup') return !!storeOffering(form, [form.product.id]);
  return !!form?.delivery_type && !!offerFor(form, form.delivery_type);
}

export function holdsOffer(line: CartItem | undefined, { id, delivery_type }: ChosenOffer): boolean {
  return String(line?.product.id) === String(id) && line?.delivery_type === delivery_type;
}
