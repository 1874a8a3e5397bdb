import type { Address } from '../../location/location.model';
import { splitAddresses } from './split-addresses';

it.each([
  { defaults: [false, true, false], first: 1, others: [0, 2] },
  { defaults: [false, false, false], first: 2, others: [0, 1] },
  { defaults: [true, true], first: 0, others: [1] },
  { defaults: [false], first: 0, others: [] },
  { defaults: [], first: undefined, others: [] },
])('offers $first first out of $defaults', ({ defaults, first, others }) => {
  const addresses = defaults.map((isDefault, id) => ({ id, default: isDefault }) as Address);
  const split = splitAddresses(addresses);
  expect(split.first?.id).toBe(first);
  expect(split.others.map(({ id }) => id)).toEqual(others);
});
