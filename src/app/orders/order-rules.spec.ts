import { identityOf, isPaid, isPixExpired, pixEnding, quantityText } from './order-rules';

it.each([
  { is_bulk: true, grams: 999, text: '999 g' },
  { is_bulk: true, grams: 1000, text: '1 kg' },
  { is_bulk: true, grams: 1150, text: '1,2 kg' }, // as a binary fraction 1.15 lies below the half
  { is_bulk: true, grams: 1250, text: '1,3 kg' },
  { is_bulk: true, grams: 1_200_000, text: '1.200 kg' },
  { is_bulk: true, grams: null, text: '3' },
  { is_bulk: false, grams: 500, text: '3' },
])('three units of $grams g, by weight: $is_bulk, read "$text"', ({ is_bulk, grams, text }) => {
  expect(quantityText({ is_bulk, bulk_quantity: grams, quantity: 3 })).toBe(text);
});

it.each([
  { ordered: '2026-03-10T00:00:30', expired: false },
  { ordered: '2026-03-09T23:59:00', expired: true },
  { ordered: '2026-03-11T08:00:00', expired: true },
  { ordered: '2026-02-10T00:00:30', expired: true },
  { ordered: 'ontem', expired: true },
  { ordered: undefined, expired: false },
])('a minute after midnight of 10 March, a Pix of $ordered is expired: $expired', ({ ordered, expired }) => {
  expect(isPixExpired(ordered, new Date(2026, 2, 10, 0, 1))).toBe(expired);
});

it.each([
  { pf: { first_name: 'Sônia', cpf: '10020031211' }, identity: { name: 'Sônia', document: '10020031211' } },
  { pf: {}, identity: { name: 'Boa Vista', document: '90100203000142' } },
  { pf: { first_name: null }, identity: { name: 'Boa Vista', document: '90100203000142' } },
  { pf: null, identity: { name: 'Boa Vista', document: '90100203000142' } },
])('a sale with the person $pf was made for $identity.name', ({ pf, identity }) => {
  expect(identityOf({ pf, pj: { name: 'Boa Vista', cnpj: '90100203000142' } })).toEqual(identity);
});

it.each([
  { passed: [], ending: undefined },
  { passed: [22], ending: undefined },
  { passed: [13, 2], ending: undefined },
  { passed: [22, 13], ending: 'paid' },
  { passed: [22, 13, 2, 3, 6], ending: 'paid' },
  { passed: [22, 9], ending: undefined }, // another payment, which has yet to be confirmed
  { passed: [22, 8], ending: 'called off' },
  { passed: [22, 13, 21], ending: 'called off' },
])('after the statuses $passed, the Pix of an order has the ending $ending', ({ passed, ending }) => {
  const history = passed.map((status) => ({ status, status_display: '' }));
  expect(pixEnding({ history })).toBe(ending);
});

it.each([
  { passed: [22], paid: false },
  { passed: [9], paid: false },
  { passed: [22, 8], paid: false },
  { passed: [1, 7], paid: false },
  { passed: [22, 13, 7], paid: true },
  { passed: [13, 21], paid: true },
])('after the statuses $passed an order was paid: $paid', ({ passed, paid }) => {
  const history = passed.map((status) => ({ status, status_display: '' }));
  expect(isPaid({ history, status: passed.at(-1) })).toBe(paid);
});
