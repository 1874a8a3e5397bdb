import { Component, computed, input } from '@angular/core';

/** A code to be typed or told at a till, one character a box. */
@Component({
  selector: 'app-code-boxes',
  template: `
    @for (character of characters(); track $index) {
      <span>{{ character }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: 6px;
      min-height: 56px;
    }
    span {
      display: grid;
      flex: 0 1 42px;
      place-items: center;
      border-radius: var(--v-r-control);
      background: var(--v-blue-soft);
      color: var(--v-blue-text);
      font: var(--v-bold) var(--v-t-hero) / var(--v-l-hero) var(--v-font);
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class CodeBoxesComponent {
  readonly code = input.required<string | number | null | undefined>();

  protected readonly characters = computed(() => [...String(this.code() ?? '')]);
}
