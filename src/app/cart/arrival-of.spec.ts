import { arrivalOf } from './arrival-of';
import type { Cart } from './cart.model';

/** Lines by their id, each with its quantity and price. */
const carts = (lines: Record<number, [quantity: number, price?: number]>) => {
  const product = { id: 7, amount_in_stock: 20 };
  const items = Object.entries(lines).map(([id, [quantity, price = 9]]) => ({
    id: Number(id),
    quantity,
    price,
    product,
  }));
  return [{ items }] as Cart[];
};

it.each([
  { what: 'a changed price', before: { 1: [2, 9] }, after: { 1: [2, 8] }, isThere: false, doubled: [] },
  { what: 'the add', before: { 1: [2] }, after: { 1: [4] }, isThere: true, doubled: [] },
  { what: 'the add twice', before: { 1: [2] }, after: { 1: [6] }, isThere: true, doubled: [[1, 4]] },
  { what: 'the add and more', before: { 1: [2] }, after: { 1: [7] }, isThere: true, doubled: [] },
  {
    what: 'twice in little room',
    before: { 1: [17] },
    after: { 1: [20] },
    isThere: true,
    doubled: [[1, 19]],
  },
  {
    what: 'two models twice',
    before: { 1: [3] },
    after: { 1: [5], 2: [2] },
    isThere: true,
    doubled: [
      [1, 4],
      [2, 1],
    ],
  },
] as const)('two units were added, and the carts show $what', ({ before, after, isThere, doubled }) => {
  const added = [
    { id: '7', quantity: 1 },
    { id: 7, quantity: 1 },
  ];
  const arrival = arrivalOf(added, carts(before as never), carts(after as never));
  expect(arrival.isThere).toBe(isThere);
  expect(arrival.doubled.map(({ line, quantity }) => [line.id, quantity])).toEqual(doubled);
});
