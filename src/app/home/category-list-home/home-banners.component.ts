import { Component, resource } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { EmblaCarouselDirective } from 'embla-carousel-angular';
import { BrowserService } from '../../device/browser.service';
import { HomePageBannerService } from '../../markets/home-page-banner.service';
import { waitedFor } from '../../shell/core/waited-for';

/** What is advertised on the home tab, to be swiped round and round. */
@Component({
  selector: 'app-home-banners',
  imports: [EmblaCarouselDirective, IonSkeletonText],
  template: `
    @if (banners.hasValue()) {
      <div class="window" emblaCarousel [options]="{ loop: true, align: 'start' }">
        <div class="belt">
          @for (banner of banners.value(); track $index) {
            @if (banner.external_link; as link) {
              <button type="button" class="slide" (click)="navigateTo(link)">
                <img [src]="banner.image_mobile" [alt]="'Banner ' + ($index + 1)" />
              </button>
            } @else {
              <img class="slide" [src]="banner.image_mobile" [alt]="'Banner ' + ($index + 1)" />
            }
          }
        </div>
      </div>
    } @else {
      <!-- Nobody waits for advertising: when it fails, its place just stops shimmering. -->
      <ion-skeleton-text [animated]="banners.isLoading()" />
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }

    .window {
      overflow: hidden;
      height: 100%;
      margin-inline-end: calc(-1 * var(--v-page));
    }

    .belt {
      display: flex;
      height: 100%;
      touch-action: pan-y pinch-zoom;
    }

    .slide {
      flex: 0 0 calc(100% / 1.1 - 5px);
      margin-inline-end: 5px;
      padding: 0;
      border: 0;
      border-radius: var(--v-r-card);
      background: none;
      overflow: hidden;
    }

    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }

    ion-skeleton-text {
      height: 100%;
      --border-radius: var(--v-r-card);
    }
  `,
})
export class HomeBannersComponent {
  protected readonly banners = resource({ loader: () => waitedFor(this.homePageBannerService.getBanners()) });

  constructor(
    private readonly homePageBannerService: HomePageBannerService,
    private readonly browser: BrowserService,
  ) {}

  protected navigateTo(address: string): Promise<void> {
    return this.browser.openOutside(address);
  }
}
