import { Component, input } from '@angular/core';
import { inkOn } from '../../shell/widgets/ink-on';

/** The seal of a product or a campaign, where it has one. */
@Component({
  selector: 'app-seal',
  template: `
    @if (of()?.seal_value; as text) {
      <span
        class="v-flag"
        [style.background-color]="of()?.seal_color"
        [style.color]="inkOn(of()?.seal_color)"
        >{{ text }}</span
      >
    }
  `,
  styles: ':host { display: contents }',
})
export class SealComponent {
  readonly of = input.required<{ seal_value?: string; seal_color?: string } | null | undefined>();

  protected readonly inkOn = inkOn;
}
