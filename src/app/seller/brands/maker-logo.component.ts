/*
 * Draws a round picture with a name below it as one button. It has no output of its own: a click
 * on the inner button bubbles to the host element, where the parent listens for it. Leaving chosen
 * undefined removes aria-pressed altogether, so the dimming rule, which needs the value 'false',
 * does not apply to logos that are not part of a choice.
 */
import { Component, input } from '@angular/core';
import { PictureDirective } from '../../shell/widgets/picture.directive';

/** The button of a brand or an industry. */
@Component({
  selector: 'app-maker-logo',
  imports: [PictureDirective],
  template: `
    <button type="button" class="v-kind is-round" [class.is-on]="chosen()" [attr.aria-pressed]="chosen()">
      <i>
        <img [appPicture]="image()" alt="" loading="lazy" />
      </i>
      {{ name() }}
    </button>
  `,
  styles: `
    /* In a strip half of the next logo is in view, which says that the row goes on. */
    :host-context(.v-strip) {
      width: max(4.1rem, (100% - 32px) / 4.5);

      .v-kind.is-round {
        width: 100%;
      }
    }
    .v-kind.is-round {
      width: 4.75rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    i {
      overflow: hidden;
      background: var(--v-ground);
    }
    .v-kind.is-round img {
      width: 60px;
      height: 60px;
      mix-blend-mode: multiply;
    }
    [aria-pressed='false'] img {
      opacity: 0.5;
    }
  `,
})
export class MakerLogoComponent {
  readonly name = input.required<string>();
  /**
   * May be null or left out; the value goes to appPicture as it is.
   */
  readonly image = input<string | null>();
  /** Set only where one of several logos is chosen: then the others are dimmed. */
  readonly chosen = input<boolean>();
}
