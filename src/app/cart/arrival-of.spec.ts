import { arrivalsOf, hasAll } from './arrival-of';
import type { Cart } from './cart.model';

/** Lines by their id, each with its quantity. */
const carts = (lines: Record<number, number>, product = { id: 7, amount_in_stock: 20 }) => {
  const items = Object.entries(lines).map(([id, quantity]) => ({ id: Number(id), quantity, product }));
  return [{ items }] as Cart[];
};

it.each([
  { what: 'nothing of it', before: { 1: 2 }, after: { 1: 2 }, arrived: 0, isThere: false },
  { what: 'half of it', before: { 1: 2 }, after: { 1: 3 }, arrived: 1, isThere: false },
  { what: 'all of it', before: { 1: 2 }, after: { 1: 4 }, arrived: 2, isThere: true },
  { what: 'all of it in two models', before: { 1: 3 }, after: { 1: 4, 2: 1 }, arrived: 2, isThere: true },
  { what: 'more', before: { 1: 2 }, after: { 1: 6 }, arrived: 4, isThere: true },
  { what: 'all that was in stock', before: { 1: 19 }, after: { 1: 20 }, arrived: 1, isThere: true },
  {
    what: 'a stock that was used up before',
    before: { 1: 20 },
    after: { 1: 20 },
    arrived: 0,
    isThere: false,
  },
  { what: 'a new cart', before: { 1: 5 }, after: { 2: 2 }, arrived: 2, isThere: true },
])('two units were added, and the carts show $what', ({ before, after, arrived, isThere }) => {
  const added = [
    { id: '7', quantity: 1 },
    { id: 7, quantity: 1 },
  ];
  const arrivals = arrivalsOf(added, carts(before), carts(after as never));
  expect([arrivals[0].arrived, hasAll(arrivals)]).toEqual([arrived, isThere]);
});

it.each([
  { others: 2, isThere: true },
  { others: 1, isThere: false },
])('a pack is there with $others more of a product whose companion had run out', ({ others, isThere }) => {
  const packed = { id: 8, amount_in_stock: 20 };
  const added = [
    { id: 7, quantity: 1 },
    { id: 8, quantity: 1 },
  ];
  const before = [...carts({ 1: 20 }), ...carts({ 2: 1 }, packed)];
  const after = [...carts({ 1: 20 }), ...carts({ 2: others }, packed)];
  expect(hasAll(arrivalsOf(added, before, after))).toBe(isThere);
});
