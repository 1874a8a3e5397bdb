import { makeInstallmentsList } from './make-installments-list';
import { calcTotal, deliveryFee, productsTotal } from './totals';

it.each([
  { benefit: 1, value: 4.9, fee: 8, left: 4.9 },
  { benefit: 1, value: '4,90', fee: 8, left: 4.9 },
  { benefit: 2, value: 10, fee: 8, left: 7.2 },
  { benefit: 2, value: 15, fee: 12.9, left: 10.97 }, // 10.965, in whole cents
  { benefit: 3, value: 5, fee: 7.9, left: 2.9 },
  { benefit: 3, value: 10, fee: 8, left: 0 },
  { benefit: 6, value: 0, fee: 8, left: 0 },
  { benefit: 4, value: 3, fee: 8, left: 8 },
])('benefit $benefit of $value leaves $left of a fee of $fee', ({ benefit, value, fee, left }) => {
  expect(deliveryFee(fee, { data: { result: { benefit_type: { id: benefit }, delivery: { value } } } })).toBe(
    left,
  );
});

it.each([
  { orders: 0, total: 110.3, display_total: 110 },
  { orders: 1, total: 110.3, display_total: 110 },
  { orders: 2, total: 103.1, display_total: 102.8 },
])('a split of $orders orders is paid with $display_total', ({ orders, ...paid }) => {
  const discounts = [0.1, 0.2].map((discount) => ({ discount, campaign_type: '' }));
  const order = { amount: 0, delivery_tax: 0, products_count: 0, products: [] };
  const split = {
    orders: Array.from({ length: orders }, () => order),
    total_price: 100.1,
    total_service_tax: 1,
    total_delivery_tax: 2,
  };
  expect(
    calcTotal({ total_price: 100.1, discounts }, { serviceTax: 2.3, deliveryTx: 7.9, split }),
  ).toMatchObject(paid);
});

it('names ICMS apart only in an external sale', () => {
  const cart = { total_price: 100.1, total_st: 33.33, total_icms: 0.07 };
  expect([{}, { is_external_sale: true }].map((market) => productsTotal(cart, market))).toEqual([
    66.77, 66.7,
  ]);
});

it('offers instalments up to the most, and none without one', () => {
  expect(makeInstallmentsList(3, 100).at(-1)).toEqual({ number: 3, display: 'Em 3x de R$ 33,33' });
  expect(makeInstallmentsList(undefined, 100)).toEqual([]);
});
