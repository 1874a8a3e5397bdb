import { cents } from './items.ts';

/**
 * Store 101 makes the delivery cheaper as an order grows. The ids of the benefits: 6 is free, 2 takes `value` per cent
 * off, 3 takes `value` reais off, and 1 is a fixed fee of `value` reais.
 */
const benefits = [
  { from: 300, id: 6, value: 0 },
  { from: 200, id: 2, value: 50 },
  { from: 150, id: 3, value: 5 },
  { from: 100, id: 1, value: 4.9 },
];

export function deliveryBenefit(store: number, total: number) {
  const { id, value } = benefits.find(({ from }) => store === 101 && total >= from) ?? { id: 0, value: 0 };
  return { data: { result: { benefit_type: { id }, delivery: { value } } } };
}

export function feeWithBenefit(
  fee: number,
  { data: { result } }: ReturnType<typeof deliveryBenefit>,
): number {
  const { value } = result.delivery;
  switch (result.benefit_type.id) {
    case 1:
      return cents(value);
    case 2:
      return cents(fee - (fee * value) / 100);
    case 3:
      return cents(Math.max(0, fee - value));
    case 6:
      return 0;
    default:
      return cents(fee);
  }
}
