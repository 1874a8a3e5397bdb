import type { Cart } from '../cart/cart.model';
import { discountOf, namesIcms } from '../cart/cart-totals';
import type { CartSplit } from '../markets/market.model';
import { numberIn } from '../shell/core/number-in';
import { roundMoney, sumOf, takeOff } from '../shell/widgets/money';
import type { FreeShipping } from './order.model';

/** The products without the taxes that a review names apart. */
export function productsTotal(
  { total_price, total_st, total_icms }: Pick<Cart, 'total_price' | 'total_st' | 'total_icms'>,
  market: Parameters<typeof namesIcms>[0],
): number {
  return takeOff(total_price, total_st, namesIcms(market) ? total_icms : 0);
}

/** The kinds of benefit that a free-shipping campaign may grant. */
const benefit = { fixedFee: 1, percentageOff: 2, amountOff: 3, noFee: 6 };

/** What a free-shipping campaign leaves of an address's fee. */
export function deliveryFee(fee: number, campaign?: FreeShipping): number {
  const { benefit_type, delivery } = campaign?.data?.result ?? {};
  const value = numberIn(delivery?.value) || 0;
  return Math.max(0, roundMoney(reducedFee(fee, Number(benefit_type?.id), value)));
}

function reducedFee(fee: number, kind: number, value: number): number {
  if (kind === benefit.fixedFee) return value;
  if (kind === benefit.percentageOff) return fee - (fee * value) / 100;
  if (kind === benefit.amountOff) return takeOff(fee, value);
  return kind === benefit.noFee ? 0 : fee;
}

export interface Totals {
  /** The fees that the total contains. */
  serviceTax: number;
  deliveryTx: number;
  /** Before discounts. */
  total: number;
  total_discounts: number;
  /** What is paid. */
  display_total: number;
}

interface Charges {
  serviceTax?: number;
  /** After the campaign; none where nothing is delivered. */
  deliveryTx?: number;
  /** From two orders on, its sums take the place of the cart's and of both fees. */
  split?: CartSplit;
}

export function calcTotal(
  cart: Pick<Cart, 'total_price'> & Partial<Pick<Cart, 'discounts'>>,
  { serviceTax, deliveryTx, split }: Charges = {},
): Totals {
  const { products, service, delivery } = isSplit(split)
    ? { products: split.total_price, service: split.total_service_tax, delivery: split.total_delivery_tax }
    : { products: cart.total_price, service: serviceTax, delivery: deliveryTx };
  const total = sumOf(products, service, delivery);
  const total_discounts = discountOf(cart);
  return {
    serviceTax: sumOf(service),
    deliveryTx: sumOf(delivery),
    total,
    total_discounts,
    display_total: takeOff(total, total_discounts),
  };
}

export function isSplit(split?: CartSplit): split is CartSplit {
  return Array.isArray(split?.orders) && split.orders.length > 1;
}
