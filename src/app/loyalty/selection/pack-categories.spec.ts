/*
 * Checks packCategories against a list with a repeated name, a pack without a category, and names
 * that differ only in case.
 */
import type { Pack } from '../../products/product.model';
import { packCategories } from './pack-categories';

it('names each category of packs once, and none for a pack without one', () => {
  const packs = ['Limpeza', 'bebidas', 'Limpeza', null, 'Bebidas'].map(
    (name, id) => ({ category: name && { id, name } }) as Pack,
  );
  expect(packCategories(packs)).toEqual(['Todos', 'Bebidas', 'Limpeza', 'bebidas']);
});
