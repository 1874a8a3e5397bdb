import { Component, computed, input } from '@angular/core';
import type { Shelf } from './shelves-of';

const tints = 6;

/** The button of a department: its picture on a tint, its name below. */
@Component({
  selector: 'button[app-department]',
  template: `
    <i [style.background]="ground()"><img [src]="shelf().logo || noLogo" alt="" loading="lazy" /></i>
    {{ shelf().name }}
  `,
  styles: `
    :host(.is-large) {
      width: 104px;

      i {
        width: 96px;
        height: 96px;
      }
      img {
        width: 64px;
        height: 64px;
      }
    }
  `,
  host: { type: 'button', class: 'v-kind', '[class.is-round]': '!large()', '[class.is-large]': 'large()' },
})
export class DepartmentComponent {
  readonly shelf = input.required<Shelf>();
  readonly place = input.required<number>();
  /** As the electronics store shows its departments. */
  readonly large = input(false);

  protected readonly noLogo = '/assets/imgs/icons/categoriesNull.png';
  protected readonly ground = computed(() =>
    this.large() ? 'var(--ion-color-primary)' : `var(--v-tint-${(this.place() % tints) + 1})`,
  );
}
