import { Component, effect, type ElementRef, input, signal, untracked, viewChild } from '@angular/core';
import { PictureDirective } from './picture.directive';

/** Pictures side by side, one at a time, with a dot for each. */
@Component({
  selector: 'app-image-slider',
  imports: [PictureDirective],
  template: `
    <div #strip class="strip" tabindex="0" role="group" aria-label="Imagens" (scroll)="follow()">
      @for (image of images(); track $index) {
        <img [appPicture]="image" [alt]="alt()" />
      }
    </div>
    <div class="dots" aria-hidden="true">
      @for (image of images(); track $index) {
        <i [class.is-on]="$index === shown()"></i>
      }
    </div>
  `,
  styleUrl: './image-slider.component.scss',
})
export class ImageSliderComponent {
  readonly images = input.required<string[]>();
  readonly alt = input('Image');

  protected readonly shown = signal(0);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    effect(() => {
      this.images();
      // Setting `scrollLeft` makes the browser lay out the page, so a strip at its start is left alone.
      if (untracked(this.shown) > 0) this.strip().nativeElement.scrollLeft = 0;
    });
  }

  protected follow(): void {
    const { scrollLeft, clientWidth } = this.strip().nativeElement;
    this.shown.set(Math.round(scrollLeft / clientWidth));
  }
}
