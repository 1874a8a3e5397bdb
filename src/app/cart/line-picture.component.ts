import { Component, input } from '@angular/core';
import { PictureDirective } from '../shell/widgets/picture.directive';

/** The tile at the start of a `.v-item`. */
@Component({
  selector: 'app-line-picture',
  imports: [PictureDirective],
  template: `
    <img loading="lazy" decoding="async" alt="" [appPicture]="image()" />
    @if (seal()) {
      <img class="seal" loading="lazy" alt="" [src]="seal()" />
    }
  `,
  styles: `
    :host(.pic) img.seal {
      position: absolute;
      inset: var(--v-1) auto auto var(--v-1);
      width: 28px;
      height: 28px;
      mix-blend-mode: normal;
    }
  `,
  host: { class: 'pic' },
})
export class LinePictureComponent {
  readonly image = input<string | null>();
  /** Of a campaign. */
  readonly seal = input<string>();
}
