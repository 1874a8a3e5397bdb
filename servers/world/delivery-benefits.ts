import { cents } from './items.ts';

/** Store 101 makes delivery cheaper as an order grows. Kinds: 6 free, 2 per cent off, 3 reais off, 1 fixed fee. */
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
  const byKind: Partial<Record<number, number>> = {
    1: value,
    2: fee - (fee * value) / 100,
    3: Math.max(0, fee - value),
    6: 0,
  };
  return cents(byKind[result.benefit_type.id] ?? fee);
}
