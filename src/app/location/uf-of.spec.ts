/*
 * Checks that case, accents and extra spaces don't matter, and that unknown names, even
 * 'constructor', give undefined.
 */
import { ufOf } from './uf-of';

it.each([
  ['São Paulo', 'SP'],
  ['são paulo', 'SP'],
  [' SAO  PAULO ', 'SP'],
  ['sp', 'SP'],
  ['State of Pará', 'PA'],
  ['Mato Grosso do Sul', 'MS'],
  ['XX', undefined],
  ['constructor', undefined],
  [null, undefined],
])('%s is %s', (state, uf) => {
  expect(ufOf(state)).toBe(uf);
});
