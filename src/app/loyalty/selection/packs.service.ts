import { computed, Injectable, linkedSignal, signal } from '@angular/core';
import type { Pack } from '../../products/product.model';

const allPacks = 'Todos';

/** The packs of a selection, by category. The selection's page lists this class as a provider. */
@Injectable()
export class PacksService {
  private readonly currentSelectionPacks = signal<Pack[]>([]);
  private readonly chosen = linkedSignal({ source: this.currentSelectionPacks, computation: () => 0 });

  /** The names of the chips. */
  readonly packCategories = computed(() => sortPackCategories(this.currentSelectionPacks()));
  readonly activeChip = this.chosen.asReadonly();
  readonly packFiltered = computed(() => {
    const name = this.packCategories()[this.chosen()];
    return this.currentSelectionPacks().filter(
      ({ category }) => name === allPacks || category?.name === name,
    );
  });

  /** Begins with all packs. The customer narrows them by a chip. */
  show(packs: Pack[]): void {
    this.currentSelectionPacks.set(packs);
  }

  filterCategory(chip: number): void {
    this.chosen.set(chip);
  }
}

/** The chip for all packs, then one for each category. Capitals come before small letters. */
function sortPackCategories(packs: Pack[]): string[] {
  const names = new Set<string>();
  for (const { category } of packs) if (category?.name) names.add(category.name);
  return [allPacks, ...[...names].sort()];
}
