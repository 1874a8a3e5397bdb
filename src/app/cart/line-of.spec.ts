import type { Cart } from './cart.model';
import { lineOf } from './line-of';

const blue = { id: 4011371, reference_description: 'Azul' };
const line = (id: number, product: number, more: object = {}) => ({
  id,
  sku: String(product % 1000),
  product: { id: product },
  reference: null,
  delivery_type: null,
  ...more,
});
const carts = [
  {
    id: 1,
    items: [line(1, 301038), line(2, 101113, { reference: { id: 7, reference_description: 'Azul' } })],
  },
  {
    id: 2,
    items: [
      line(3, 302038),
      line(4, 401137, { delivery_type: 'pickup' }),
      line(5, 401137, { delivery_type: 'pickup', reference: blue }),
      line(6, 402137, { delivery_type: 'delivery' }),
    ],
  },
] as Cart[];

it.each([
  { why: 'an id that is text', id: '302038', found: 3 },
  { why: "the same goods of another centre, whose line isn't this one's", id: 303038, found: undefined },
  { why: 'the line of whichever model', id: 101113, found: 2 },
  { why: 'the product without a model', id: 101113, wanted: { model: { id: 101113 } }, found: undefined },
  { why: "another store's offer", id: 403137, found: 4 },
  { why: 'its own offer first', id: 402137, found: 6 },
  { why: 'the line that it has changed before', id: 402137, wanted: { lineId: 4 }, found: 4 },
  {
    why: "a model by its name in another store's offer",
    id: 402137,
    wanted: { model: { id: 4021371, reference_description: 'Azul' } },
    found: 5,
  },
  { why: 'other goods', id: 401136, found: undefined },
])("finds a product's line: $why", ({ id, wanted, found }) => {
  expect(lineOf(carts, { id, sku: String(Number(id) % 1000) }, wanted)?.line.id).toBe(found);
});
