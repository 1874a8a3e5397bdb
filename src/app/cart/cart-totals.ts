import type { Market } from '../markets/market.model';
import { sameValues } from '../shell/core/same-values';
import { roundMoney, sumOf, takeOff } from '../shell/widgets/money';
import type { Cart, CartTotals } from './cart.model';

/** The carts once the server has told the new totals of one of them. An emptied cart leaves. */
export function cartsAfter(carts: Cart[], { cart_id, total_items, total_price }: CartTotals): Cart[] {
  if (total_items === 0 && total_price === 0) return carts.filter(({ id }) => !sameValues(id, cart_id));
  return carts.map((cart) =>
    sameValues(cart.id, cart_id) ? { ...cart, total_items_count: total_items, total_price } : cart,
  );
}

/** What the cart bar needs of a cart. */
export type CartSums = Pick<Cart, 'total_price' | 'total_items_count'> &
  Partial<Pick<Cart, 'total_items' | 'total_additionals' | 'total_st' | 'discounts'>>;

export function itemCount(carts: CartSums[]): number {
  const counts = carts.map(({ total_items_count, total_items = 0 }) => total_items_count || total_items);
  return counts.reduce((sum, count) => sum + count, 0);
}

/** What campaigns and a coupon take off a cart. */
export function discountOf({ discounts }: Partial<Pick<Cart, 'discounts'>>): number {
  return Array.isArray(discounts) ? sumOf(...discounts.map((entry) => entry?.discount)) : 0;
}

/** Whether a checkout's review names ICMS apart. In all other stores it is a part of what a product costs. */
export function namesIcms(
  market?: Pick<Market, 'is_external_sale' | 'is_salesforce_flow' | 'is_salesforce_galpori'> | null,
): boolean {
  return !!(market?.is_external_sale || market?.is_salesforce_flow || market?.is_salesforce_galpori);
}

/** What the cart bar shows: with services and discounts but, like the prices on the shelves, without ST. */
export function barTotal(carts: CartSums[]): number {
  const totals = carts.map((cart) =>
    takeOff(sumOf(cart.total_price, cart.total_additionals), cart.total_st, discountOf(cart)),
  );
  return sumOf(...totals);
}

/** What the cart page shows: products less discounts, plus services and taxes, are the total. */
export function panelTotals(cart: Cart, isExternalSale: boolean) {
  const { total_price, total_st, total_icms, total_additionals } = cart;
  const icms = isExternalSale ? total_icms : 0;
  const discounts = discountOf(cart);
  return {
    products: takeOff(total_price, total_st, icms),
    discounts,
    icms,
    total: takeOff(sumOf(total_price, total_additionals), discounts),
  };
}

/** Discounts don't count against a store's minimum purchase. */
export function isBelowMinimum({ total_price }: Cart, { minimum_purchase_amount = 0 }: Market): boolean {
  return roundMoney(total_price) < roundMoney(minimum_purchase_amount);
}
