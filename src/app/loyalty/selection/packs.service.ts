import { computed, Injectable, linkedSignal, signal } from '@angular/core';
import type { Pack } from '../../products/product.model';

const allPacks = 'Todos';

/** The packs of one selection's page, which lists this class among its `providers`. */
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

  /** All of them, until a chip is chosen. */
  show(packs: Pack[]): void {
    this.currentSelectionPacks.set(packs);
  }

  filterCategory(chip: number): void {
    this.chosen.set(chip);
  }
}

/** All packs first, then each category once, capitals before small letters. */
function sortPackCategories(packs: Pack[]): string[] {
  const names = new Set(packs.flatMap(({ category }) => (category?.name ? [category.name] : [])));
  return [allPacks, ...[...names].sort()];
}
