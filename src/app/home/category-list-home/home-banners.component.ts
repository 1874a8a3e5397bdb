import { Component, type OnInit, signal } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { EmblaCarouselDirective } from 'embla-carousel-angular';
import { BrowserService } from '../../device/browser.service';
import { logFailure } from '../../shell/core/log-failure';
import { type HomeBanner, HomePageBannerService } from '../../markets/home-page-banner.service';

/** What is advertised on the home tab, to be swiped round and round. */
@Component({
  selector: 'app-home-banners',
  imports: [EmblaCarouselDirective, IonSkeletonText],
  template: `
    @if (banners(); as banners) {
      <div class="window" emblaCarousel [options]="{ loop: true, align: 'start' }">
        <div class="belt">
          @for (banner of banners; track $index) {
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
      <ion-skeleton-text animated />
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
export class HomeBannersComponent implements OnInit {
  protected readonly banners = signal<HomeBanner[] | undefined>(undefined);

  constructor(
    private readonly homePageBannerService: HomePageBannerService,
    private readonly browser: BrowserService,
  ) {}

  ngOnInit(): void {
    void this.readBanners();
  }

  protected navigateTo(address: string): Promise<void> {
    return this.browser.openOutside(address);
  }

  private async readBanners(): Promise<void> {
    try {
      this.banners.set(await this.homePageBannerService.getBanners());
    } catch (reason) {
      logFailure('Home banners')(reason);
    }
  }
}
