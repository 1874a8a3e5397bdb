/*
 * Each row gives the product's rules, the line's quantity, the wanted quantity and the step that
 * must come out. The whole step is compared, so a row without a quantity means that the line keeps
 * what it holds.
 */
import type { Product } from '../../products/product.model';
import { capTexts } from '../../products/quantity-rules';
import { lineStep } from './line-step';

/**
 * With 15 in stock only two packages fit. Going from 12 to 18 therefore changes nothing and just
 * notifies, while 60 typed at 6 still raises the line to 12.
 */
const sixes = { sale_in_multiple: true, multiple: 6 };
const dozen = { is_wholesale: true, wholesale_quantity: 12 };
const { stock, limit } = capTexts;

it.each([
  ['the last unit in stock', { amount_in_stock: 10 }, 9, 10, { quantity: 10 }],
  ['more than the stock', { amount_in_stock: 10 }, 2, 15, { quantity: 10, notice: stock }],
  ['more than an order may hold', { order_purchase_limit: 4 }, 4, 5, { quantity: 4, notice: limit }],
  ['a package beyond the stock', { ...sixes, amount_in_stock: 15 }, 12, 18, { notice: stock }],
  ['typed packages beyond it', { ...sixes, amount_in_stock: 15 }, 6, 60, { quantity: 12, notice: stock }],
  ['more of what is sold out', { amount_in_stock: 0 }, 3, 4, { notice: stock }],
  ['less of it', { amount_in_stock: 0 }, 3, 2, { notice: stock }],
  ['none of it', { amount_in_stock: 0 }, 1, 0, { quantity: 0 }],
  ['less, and still above the stock', { amount_in_stock: 5 }, 10, 9, { quantity: 5, notice: stock }],
  ['less than the minimum', { is_mva: true, mva: 6 }, 6, 5, { quantity: 0 }],
  ['less than the better price', { is_mva: true, mva: 6, use_wholesale_rule: true }, 6, 5, { quantity: 5 }],
  ['the wholesale minimum', dozen, 20, 12, { quantity: 12 }],
  ['less than that', dozen, 12, 11, { refusal: expect.stringMatching(/é de 12 unidade\(s\)$/) }],
])('%s', (_name, rules, from, wanted, step) => {
  // The stock of 100 keeps rows about other rules from hitting the stock cap.
  expect(lineStep({ amount_in_stock: 100, ...rules } as Product, from, wanted)).toEqual(step);
});
