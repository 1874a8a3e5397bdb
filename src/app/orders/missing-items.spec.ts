import type { Cart } from '../cart/cart.model';
import { missingItems } from './missing-items';
import type { OrderItem } from './order.model';

const items = (quantities: Record<string, number>) =>
  Object.entries(quantities).map(([name, quantity]) => ({ name, quantity }) as OrderItem);
const cart = (quantities: Record<string, number>) =>
  ({ items: items(quantities).map(({ name, quantity }) => ({ product: { name }, quantity })) }) as Cart;

it.each([
  { what: 'all', carts: [cart({ Arroz: 2 }), cart({ Feijão: 4, Sal: 1 })], told: [] },
  { what: 'less of one', carts: [cart({ Arroz: 2, Feijão: 1 })], told: ['Feijão 1/3'] },
  { what: 'one of them', carts: [cart({ Arroz: 5 })], told: ['Feijão 0/3'] },
  { what: 'nothing', carts: [], told: ['Arroz 0/2', 'Feijão 0/3'] },
  { what: 'products of other names', carts: [cart({ 'ARROZ 5KG': 2 })], told: [] },
])('of two packets of rice and three of beans, a cart with $what lacks $told', ({ carts, told }) => {
  const missing = missingItems(items({ Arroz: 2, Feijão: 3 }), carts);
  expect(missing.map(({ name, held, wanted }) => `${name} ${held}/${wanted}`)).toEqual(told);
});

it("counts a product's lines together, and leaves out what the store had put in its place", () => {
  const substitute = { name: 'Arroz parboilizado', quantity: 1, product_replaced: 7 } as OrderItem;
  const ordered = [...items({ Arroz: 1 }), ...items({ Arroz: 2 }), substitute];
  expect(missingItems(ordered, [cart({ Arroz: 2 })])).toMatchObject([{ name: 'Arroz', wanted: 3, held: 2 }]);
});
