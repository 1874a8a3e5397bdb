import { Component, input, model } from '@angular/core';

/** Tabs that switch between the views of one block. */
@Component({
  selector: 'app-tab-strip',
  template: `
    @for (tab of tabs(); track tab) {
      @let isChosen = tab === chosen();
      <button
        type="button"
        role="tab"
        [class.is-on]="isChosen"
        [attr.aria-selected]="isChosen"
        (click)="chosen.set(tab)"
      >
        {{ tab }}
      </button>
    }
  `,
  host: { class: 'v-tabs', role: 'tablist' },
})
export class TabStripComponent<Tab extends string> {
  readonly tabs = input.required<readonly Tab[]>();
  readonly chosen = model.required<Tab>();
}
