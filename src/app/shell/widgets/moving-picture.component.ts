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
  styles: `
    :host,
    picture {
      display: contents;
    }
    /* The films have a white ground, their page may have a grey one. */
    img {
      mix-blend-mode: multiply;
    }
  `,
})
export class MovingPictureComponent {
  /** Such as "icons/loading", which has a film (.gif) and a still picture (.svg). */
  readonly name = input.required<string>();
}
