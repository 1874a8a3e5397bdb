import { Directive, input, linkedSignal } from '@angular/core';

const placeholder = '/assets/imgs/icons/notImage.png';

/** A server's picture, or the placeholder where there is none or it doesn't load. */
@Directive({
  selector: 'img[appPicture]',
  host: { '[src]': 'shown()', '(error)': 'giveUp()' },
})
export class PictureDirective {
  readonly appPicture = input.required<string | null | undefined>();

  protected readonly shown = linkedSignal(() => this.appPicture() || placeholder);

  protected giveUp(): void {
    this.shown.set(placeholder);
  }
}
