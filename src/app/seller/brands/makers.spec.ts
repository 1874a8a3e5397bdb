/*
 * Checks the grouping of makers by initial and the reading of a brand from text.
 */
import { brandOf, categorizeBrands } from './makers';

it("groups by initial in the server's order", () => {
  const makers = ['nobre', '100 Grãos', 'Nutrivita'].map((name, id) => ({ id, name, image: '' }));
  expect(categorizeBrands(makers)).toEqual([
    { key: 'N', value: [makers[0], makers[2]] },
    { key: '1', value: [makers[1]] },
  ]);
});

// The cases cover absent text, broken JSON, and valid JSON that is no record or lacks an id.
it.each([null, '{"id":', 'null', '[]', '{"name":"Lavelim"}'])('finds no brand in %s', (text) => {
  expect(brandOf(text)).toBeUndefined();
});
