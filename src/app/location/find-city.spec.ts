import { findCity } from './find-city';
import type { City } from './location.model';

const cityOf = (id: number, name: string, state: string) => ({ id, name, state }) as City;
const cities = [
  cityOf(1, 'São Luís', 'MA'),
  cityOf(2, 'Bom Jesus', 'PI'),
  cityOf(3, 'Bom Jesus', 'RN'),
  cityOf(4, 'Imperatriz', 'MA'),
];

it.each([
  { location: { city: 'São Luís do Maranhão', state: 'Maranhão' }, id: 1 },
  { location: { city: 'Imperatriz', state: 'State of Maranhão' }, id: 4 },
  { location: { city: 'Imperatriz', state: 'maranhão' }, id: 4 },
  { location: { name: 'Bom Jesus', state: 'rn' }, id: 3 },
  { location: { city: 'Bom Jesus', state: null }, id: undefined },
  { location: { city: null, state: 'MA' }, id: undefined },
  { location: { city: 'Caxias', state: 'MA' }, id: undefined },
])('finds city $id for $location', ({ location, id }) => {
  expect(findCity(cities, location)?.id).toBe(id);
});
