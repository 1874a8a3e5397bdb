import { foundRecordOf, recordOf, recordsOf, resultsOf, storedRecordOf } from './records-of';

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

it.each([{ nothing: null }, { nothing: '' }, { nothing: {} }, { nothing: [] }])(
  '$nothing says that there is nothing',
  ({ nothing }) => {
    expect(foundRecordOf<Cart>(nothing, ...needs)).toBeNull();
    expect(recordsOf<Cart>(nothing, ...needs)).toEqual([]);
    expect(resultsOf<Cart>(nothing, ...needs)).toEqual([]);
    expect(resultsOf<Cart>({ results: nothing, count: 0 }, ...needs)).toEqual([]);
  },
);

it.each([{ odd: { detail: 'Ops' } }, { odd: '<html>' }, { odd: 5 }])(
  '$odd is a failed read, and never says that there is nothing',
  ({ odd }) => {
    expect(() => foundRecordOf<Cart>(odd, ...needs)).toThrow();
    expect(() => recordsOf(odd)).toThrow();
    expect(() => resultsOf(odd)).toThrow();
  },
);
