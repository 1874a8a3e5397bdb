import type { Counted } from '../../products/quantity-rules';
import { showsTrash } from './shows-trash';

const sixes = { sale_in_multiple: true, multiple: 6 };

it.each([
  { rules: {}, trash: [1], minus: [2] },
  { rules: sixes, trash: [6, 12], minus: [] },
  // A line that the server has cut below the minimum can still be removed.
  { rules: { is_mva: true, mva: 3 }, trash: [2, 3], minus: [4] },
  { rules: { is_mva: true, mva: 6, use_wholesale_rule: true }, trash: [1], minus: [2, 6] },
  { rules: { ...sixes, is_mva: true, mva: 12 }, trash: [12], minus: [18] },
  { rules: { is_wholesale: true, wholesale_quantity: 6 }, trash: [6], minus: [7] },
])('$rules shows the trash at $trash, minus at $minus', ({ rules, trash, minus }) => {
  expect([...trash, ...minus].filter((quantity) => showsTrash(rules as Counted, quantity))).toEqual(trash);
});
