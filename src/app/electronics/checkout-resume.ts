import type { Cart } from '../cart/cart.model';
import type { CartPackage, CheckoutResume, DeliveryOffer } from './electronics.model';

/** The totals of the electronics checkout; undefined while a package to deliver lacks its fee. */
export function checkoutResume(
  packages: readonly CartPackage[],
  cart: Pick<Cart, 'total_price'>,
): CheckoutResume | undefined {
  const fees = packages.filter((entry) => entry.delivery_type === 'delivery').map(deliveryFee);
  if (!fees.every((fee) => fee !== undefined)) return undefined;

  const taxes = sum(fees);
  const services = sum(packages.map((entry) => entry.total_additionals));
  const discounts = sum(packages.map((entry) => entry.total_discounts ?? 0));
  return {
    total_order: cart.total_price.toFixed(2),
    taxes: taxes.toFixed(2),
    services: services.toFixed(2),
    discounts: discounts.toFixed(2),
    total_price: (cart.total_price + taxes + services - discounts).toFixed(2),
  };
}

function deliveryFee({ market_delivery }: CartPackage): number | undefined {
  const delivery = market_delivery?.delivery as Partial<DeliveryOffer> | undefined;
  return delivery?.delivery_data?.content.delivery_tax;
}

function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0);
}
