/*
 * Shows the chosen order on a button that opens and closes the list of orders, and beside it the
 * number of results. The order lives in a two-way model, so a choice made here reaches the parent,
 * which does the sorting and supplies the count. Two switches change this: one names the order and
 * drops the count, the other leaves only the orders by price and forbids giving the order up.
 */
import { booleanAttribute, Component, computed, input, model, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { checkmark, optionsOutline } from 'ionicons/icons';

// The template names its icons as text, so they have to be registered before the first render.
addIcons({ checkmark, optionsOutline });

/**
 * The literal types kept by `as const` make SortKey follow this list: an entry added here widens
 * the type too.
 */
const entries = [
  { key: 'nameAsc', name: 'Ordenar de A a Z' },
  { key: 'nameDesc', name: 'Ordenar de Z a A' },
  { key: 'priceAsc', name: 'Menor preço' },
  { key: 'priceDesc', name: 'Maior preço' },
] as const;
export type SortKey = (typeof entries)[number]['key'];

/** The line above a list: its order, and how many products it has. */
@Component({
  selector: 'app-list-sort',
  imports: [IonIcon],
  template: `
    <div class="v-sec">
      <button
        type="button"
        class="v-chip"
        [class.is-on]="sort()"
        [attr.aria-expanded]="open()"
        (click)="open.set(!open())"
      >
        <ion-icon name="options-outline" aria-hidden="true" /> {{ label() }}
      </button>
      @if (!named()) {
        <span class="v-muted v-num" role="status">Resultados: {{ count() }}</span>
      }
    </div>
    @if (open()) {
      <div class="v-rows">
        @for (entry of entries(); track entry.key) {
          @let chosen = entry.key === sort();
          <button type="button" class="v-line" [attr.aria-pressed]="chosen" (click)="choose(entry.key)">
            {{ entry.name }}
            @if (chosen) {
              <ion-icon name="checkmark" aria-hidden="true" />
            }
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      margin: 0 var(--v-page) var(--v-2);
    }
    .v-sec {
      flex-wrap: wrap;
      column-gap: var(--v-2);
    }
    /* In large letters the order's name is wider than the screen. */
    .v-chip {
      padding-block: var(--v-1);
      text-align: start;
      white-space: normal;
    }
    .v-chip ion-icon {
      flex: none;
    }
    .v-rows {
      margin-block: var(--v-1) var(--v-3);
      background: var(--v-ground);
    }
    [aria-pressed='true'] {
      font-weight: var(--v-bold);
    }
    .v-line > ion-icon {
      color: inherit;
    }
  `,
})
export class ListSortComponent {
  /**
   * Null means that no order is chosen, and the button then loses its `is-on` look.
   */
  readonly sort = model<SortKey | null>(null);
  /**
   * Null or undefined leaves the place after "Resultados:" empty.
   */
  readonly count = input<number | null>();
  /** The chip names the order, and nothing is counted. */
  readonly named = input(false, { transform: booleanAttribute });
  /** One of the two orders by price always holds. */
  readonly byPrice = input(false, { transform: booleanAttribute });

  /**
   * Picks by the start of the key, so a new order by price has to begin with "price" to be offered
   * here.
   */
  protected readonly entries = computed(() =>
    entries.filter(({ key }) => !this.byPrice() || key.startsWith('price')),
  );
  /**
   * Searches the full list and not the narrowed one. Without an order the name is empty and only
   * "Ordenar: " is left.
   */
  protected readonly label = computed(() =>
    this.named() ? `Ordenar: ${entries.find(({ key }) => key === this.sort())?.name ?? ''}` : 'Filtrar',
  );
  protected readonly open = signal(false);

  /** The chosen order, chosen again, is given up. */
  protected choose(key: SortKey): void {
    // With "nameAsc" chosen, a tap on it gives null and a tap on "priceAsc" gives "priceAsc". With
    // byPrice, a second tap on "priceAsc" keeps it.
    this.sort.set(key === this.sort() && !this.byPrice() ? null : key);
    this.open.set(false);
  }
}
