import { Component, viewChild, ViewEncapsulation } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { EmblaCarouselDirective } from 'embla-carousel-angular';
import { addIcons } from 'ionicons';
import { chevronBackOutline, chevronForwardOutline } from 'ionicons/icons';

addIcons({ chevronBackOutline, chevronForwardOutline });

/**
 * Banners to be swiped round and round, the next one peeking in. Each is a picture, or a button around one. Whoever can't
 * swipe has buttons: a mouse shows them, the focus as well, and a screen reader finds them.
 */
@Component({
  selector: 'app-banner-carousel',
  imports: [EmblaCarouselDirective, IonIcon],
  template: `
    <div emblaCarousel [options]="{ loop: true, align: 'start' }">
      <div class="belt"><ng-content /></div>
    </div>
    <button type="button" class="v-icon-btn turn" aria-label="Banner anterior" (click)="strip().goToPrev()">
      <ion-icon name="chevron-back-outline" aria-hidden="true" />
    </button>
    <button type="button" class="v-icon-btn turn" aria-label="Próximo banner" (click)="strip().goToNext()">
      <ion-icon name="chevron-forward-outline" aria-hidden="true" />
    </button>
  `,
  // The banners are written by the host.
  encapsulation: ViewEncapsulation.None,
  styles: `
    app-banner-carousel {
      position: relative;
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

      .turn {
        position: absolute;
        inset: calc(50% - var(--v-touch) / 2) auto auto 4px;
        background: var(--v-surface);
        color: var(--v-ink);

        &:last-child {
          inset-inline: auto calc(var(--v-page) + 4px);
        }

        /* A finger swipes, and taps what lies under them. */
        &:not(:focus-visible) {
          opacity: 0;
          pointer-events: none;
        }
      }

      /* Some phones claim that their fingers can hover. */
      @media (hover: hover) and (pointer: fine) {
        &:hover .turn {
          opacity: 1;
          pointer-events: auto;
        }
      }

      /* Nothing peeks in beside a banner that is alone. */
      &:has(.belt > :only-child) {
        margin-inline-end: 0;
      }

      &:has(.belt > :only-child) .turn {
        display: none;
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
export class BannerCarouselComponent {
  protected readonly strip = viewChild.required(EmblaCarouselDirective);
}
