/*
 * Turns the cart total and the open packages into the formatted amounts of the checkout. Sums stay
 * numbers until the end, so the grand total isn't built from formatted strings.
 */
import type { Cart } from '../cart/cart.model';
import { sumOf } from '../shell/widgets/money';
import type { CartPackage, CheckoutResume } from './electronics.model';
import { packageFee } from './package-rules';

/** The totals of the packages still to pay; undefined while a package to deliver lacks its fee. */
export function checkoutResume(
  packages: readonly CartPackage[],
  cart: Pick<Cart, 'total_price'>,
  paid: readonly CartPackage[] = [],
): CheckoutResume | undefined {
  const fees = packages.map(packageFee);
  // A fee of 0 passes, as only undefined stops the sum. Without packages `every` holds, and the
  // three package sums are zero.
  if (!fees.every((fee) => fee !== undefined)) return undefined;

  const products = sumOf(cart.total_price, ...paid.map((entry) => -entry.total_price));
  const taxes = sumOf(...fees);
  const services = sumOf(...packages.map((entry) => entry.total_additionals));
  const discounts = sumOf(...packages.map((entry) => entry.total_discounts ?? 0));
  return {
    total_order: products.toFixed(2),
    taxes: taxes.toFixed(2),
    services: services.toFixed(2),
    discounts: discounts.toFixed(2),
    total_price: sumOf(products, taxes, services, -discounts).toFixed(2),
  };
}
