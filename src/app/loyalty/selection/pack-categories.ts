import type { Pack } from '../../products/product.model';

export const allPacks = 'Todos';

/** The names of the chips: all packs first, then each category once, capitals before small letters. */
export function packCategories(packs: Pack[]): string[] {
  const names = new Set(packs.flatMap(({ category }) => (category?.name ? [category.name] : [])));
  return [allPacks, ...[...names].sort()];
}

export function filterCategory(packs: Pack[], name: string): Pack[] {
  return name === allPacks ? packs : packs.filter(({ category }) => category?.name === name);
}
