import { cents } from './items.ts';

interface Coupon {
  /** The least that the products must cost. */
  from: number;
  percent?: number;
  reais?: number;
  firstPurchaseOnly?: boolean;
}

const coupons = new Map<string | undefined, Coupon>([
  ['BEMVINDO10', { from: 50, percent: 10 }],
  ['VALE20', { from: 100, reais: 20 }],
  ['SOUNOVO', { from: 0, percent: 15, firstPurchaseOnly: true }],
]);

/** What a code takes off a cart's total; 0 when it is unknown or doesn't hold. */
export function couponDiscount(code: string | undefined, total: number, boughtBefore: boolean): number {
  const coupon = coupons.get(code);
  if (!coupon || total < coupon.from || (coupon.firstPurchaseOnly && boughtBefore)) return 0;
  return coupon.reais ?? cents((total * (coupon.percent ?? 0)) / 100);
}
