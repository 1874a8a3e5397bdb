import { Component, input } from '@angular/core';

/** One of the app's own pictures that move. It rests for whoever asked for less motion. */
@Component({
  selector: 'app-moving-picture',
  template: `
    <picture>
      <source media="(prefers-reduced-motion: reduce)" [srcset]="'assets/imgs/' + name() + '.svg'" />
      <img alt="" width="160" height="120" [src]="'assets/imgs/' + name() + '.gif'" />
    </picture>
  `,
  styles: ':host, picture { display: contents }',
})
export class MovingPictureComponent {
  /** "icons/loading": a film and a still of that name lie side by side. */
  readonly name = input.required<string>();
}
