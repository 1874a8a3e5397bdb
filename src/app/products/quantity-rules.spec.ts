import { capQuantity, type Counted, startQuantity, typedQuantity } from './quantity-rules';

const plain = { amount_in_stock: 100, multiple: 1, external_multiple: 1 };
const inSixes = { sale_in_multiple: true, multiple: '6' };
const productOf = (fields: object) => ({ ...plain, ...fields }) as Counted;

it.each([
  { fields: {}, starts: [1, 1, 1, 1] },
  { fields: { is_wholesale: true, wholesale_quantity: 6 }, starts: [6, 6, 6, 6] },
  {
    fields: { is_wholesale: true, wholesale_quantity: 4, use_portion_in_wholesale: true },
    starts: [4, 1, 1, 1],
  },
  { fields: { is_mva: true, mva: 3 }, starts: [3, 3, 3, 3] },
  { fields: { is_mva: true, mva: 6, use_wholesale_rule: true }, starts: [1, 1, 1, 1] },
  { fields: { ...inSixes, external_multiple: 12 }, starts: [1, 6, 6, 6] },
  { fields: { sale_in_multiple: true, multiple: 0, external_multiple: 12 }, starts: [1, 1, 12, 1] },
  { fields: { ...inSixes, is_mva: true, mva: 12 }, starts: [12, 12, 12, 12] },
])('$fields starts on tile, card and pages at $starts', ({ fields, starts }) => {
  const places = ['tile', 'card', 'standardPage', 'campaignPage'] as const;
  expect(places.map((place) => startQuantity(productOf(fields), place))).toEqual(starts);
});

it.each([
  { fields: { amount_in_stock: 5 }, wanted: 5, capped: { quantity: 5 } },
  { fields: { amount_in_stock: 2.5 }, wanted: 3, capped: { quantity: 2, by: 'stock' } },
  { fields: { amount_in_stock: 0 }, wanted: 1, capped: { quantity: 0, by: 'stock' } },
  { fields: { amount_in_stock: null, order_purchase_limit: 0 }, wanted: 999, capped: { quantity: 999 } },
  { fields: { order_purchase_limit: 10 }, wanted: 500, capped: { quantity: 10, by: 'limit' } },
  { fields: { ...inSixes, amount_in_stock: 17 }, wanted: 18, capped: { quantity: 12, by: 'stock' } },
  { fields: { ...inSixes, order_purchase_limit: 5 }, wanted: 6, capped: { quantity: 0, by: 'stock' } },
  { fields: { is_mva: true, mva: 6, amount_in_stock: 5 }, wanted: 6, capped: { quantity: 0, by: 'stock' } },
  {
    fields: { is_wholesale: true, wholesale_quantity: 6, amount_in_stock: 5 },
    wanted: 6,
    capped: { quantity: 0, by: 'stock' },
  },
])('$wanted of $fields give $capped', ({ fields, wanted, capped }) => {
  expect(capQuantity(productOf(fields), wanted)).toEqual(capped);
});

it.each([
  { fields: {}, text: '2,7', means: [2, 2, 2] },
  { fields: {}, text: '', means: [0, 1, 0] },
  { fields: {}, text: 'abc', means: ['nothing', 1, 'nothing'] },
  { fields: {}, text: '-3', means: ['nothing', 1, 'nothing'] },
  { fields: inSixes, text: '12', means: [12, 12, 12] },
  { fields: inSixes, text: '15', means: [12, 'again', 'again'] },
  { fields: inSixes, text: '', means: ['nothing', 6, 'nothing'] },
  { fields: inSixes, text: '0', means: ['nothing', 6, 0] },
])('"$text" of $fields means on card, page and cart $means', ({ fields, text, means }) => {
  const places = ['card', 'page', 'cart'] as const;
  expect(places.map((place) => typedQuantity(productOf(fields), text, place))).toEqual(means);
});
