import { arrivalsOf, hasAll } from './arrival-of';
import type { Cart } from './cart.model';

/** Lines by their id, each with its quantity. */
const carts = (lines: Record<number, number>, product = { id: 7, amount_in_stock: 20 }) => {
  const items = Object.entries(lines).map(([id, quantity]) => ({ id: Number(id), quantity, product }));
  return [{ items }] as Cart[];
};

it.each([
  { what: 'nothing of it', before: { 1: 2 }, after: { 1: 2 }, missing: 2, isThere: false },
  { what: 'half of it', before: { 1: 2 }, after: { 1: 3 }, missing: 1, isThere: false },
  { what: 'all of it', before: { 1: 2 }, after: { 1: 4 }, missing: 0, isThere: true },
  { what: 'all of it in two models', before: { 1: 3 }, after: { 1: 4, 2: 1 }, missing: 0, isThere: true },
  { what: 'more', before: { 1: 2 }, after: { 1: 6 }, missing: -2, isThere: true },
  { what: 'all that is in stock', before: { 1: 19 }, after: { 1: 20 }, missing: 1, isThere: true },
  { what: 'less than is in stock', before: { 1: 19 }, after: { 1: 19 }, missing: 2, isThere: false },
  { what: 'a new cart', before: { 1: 5 }, after: { 2: 2 }, missing: 0, isThere: true },
])('two units were added, and the carts show $what', ({ before, after, missing, isThere }) => {
  const added = [
    { id: '7', quantity: 1 },
    { id: 7, quantity: 1 },
  ];
  const arrivals = arrivalsOf(added, carts(before), carts(after as never));
  expect([arrivals[0].missing, hasAll(arrivals)]).toEqual([missing, isThere]);
});
