import { recordOf, recordsOf, storedRecordOf } from './records-of';

interface Cart {
  id: number | string;
  name: string;
  items: unknown[];
}

const needs = ['id', 'name', (cart: Cart) => Array.isArray(cart.items)] as const;
const cart = { id: 7, name: 'Centro', items: [] };

it.each<{ odd: unknown }>([
  { odd: null },
  { odd: '<html>' },
  { odd: [] },
  { odd: {} },
  { odd: { ...cart, id: '' } },
  { odd: { ...cart, name: 5 } },
  { odd: { ...cart, items: null } },
])('$odd is a failed read, a missing key and a lost line', ({ odd }) => {
  expect(() => recordOf<Cart>(odd, ...needs)).toThrow();
  expect(storedRecordOf<Cart>(odd, ...needs)).toBeNull();
  expect(recordsOf<Cart>([cart, odd, { ...cart, id: '8' }], ...needs).map(({ id }) => id)).toEqual([7, '8']);
});

it('settles what it is told to before it asks for what is needed', () => {
  const list = [
    { ...cart, name: 5 },
    { ...cart, name: null },
  ];
  expect(recordsOf<Cart>(list, ...needs, { texts: ['name'] })).toEqual([{ ...cart, name: '5' }]);
});

it('never takes what is no list for an empty one', () => {
  expect(() => recordsOf({ detail: 'Ops' })).toThrow();
});
