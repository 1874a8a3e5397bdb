import { Component, ViewEncapsulation } from '@angular/core';
import { EmblaCarouselDirective } from 'embla-carousel-angular';

/** Banners to be swiped round and round, the next one peeking in. Each is a picture, or a button around one. */
@Component({
  selector: 'app-banner-carousel',
  imports: [EmblaCarouselDirective],
  template: `
    <div emblaCarousel [options]="{ loop: true, align: 'start' }">
      <div class="belt"><ng-content /></div>
    </div>
  `,
  // The banners are written by the host.
  encapsulation: ViewEncapsulation.None,
  styles: `
    app-banner-carousel {
      display: block;
      margin-inline-end: calc(-1 * var(--v-page));

      > div {
        overflow: hidden;
        height: 100%;
      }

      .belt {
        display: flex;
        height: 100%;
        touch-action: pan-y pinch-zoom;
      }

      .belt > * {
        position: relative;
        flex: 0 0 calc(100% / 1.1 - 5px);
        margin-inline-end: 5px;
        padding: 0;
        border: 0;
        border-radius: var(--v-r-card);
        background: none;
        overflow: hidden;
        outline-offset: -3px;
      }

      /* Nothing peeks in beside a banner that is alone. */
      &:has(.belt > :only-child) {
        margin-inline-end: 0;
      }

      .belt > :only-child {
        flex-basis: 100%;
        margin-inline-end: 0;
      }

      .belt > img,
      button > img {
        display: block;
        width: 100%;
        height: 100%;
        object-fit: cover;
      }
    }
  `,
})
export class BannerCarouselComponent {}
