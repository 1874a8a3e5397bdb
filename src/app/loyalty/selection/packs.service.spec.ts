/*
 * Feeds packs to a PacksService through show() and reads the chips' names back from its
 * packCategories signal, without an Angular test bed.
 */
import type { Pack } from '../../products/product.model';
import { PacksService } from './packs.service';

it('names each category of packs once, and none for a pack without one', () => {
  const packs = ['Limpeza', 'bebidas', 'Limpeza', null, 'Bebidas'].map(
    (name, id) => ({ category: name && { id, name } }) as Pack,
  );
  const packsService = new PacksService();
  packsService.show(packs);
  expect(packsService.packCategories()).toEqual(['Todos', 'Bebidas', 'Limpeza', 'bebidas']);
});
