import { Component, ElementRef, resource } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { BrowserService } from '../../device/browser.service';
import { returnsTo } from '../../device/page-entries';
import { HomePageBannerService } from '../../markets/home-page-banner.service';
import { waitedFor } from '../../shell/core/waited-for';
import { BannerCarouselComponent } from '../../shell/widgets/banner-carousel.component';

/** What is advertised on the home tab, to be swiped round and round. */
@Component({
  selector: 'app-home-banners',
  imports: [BannerCarouselComponent, IonSkeletonText],
  template: `
    @if (banners.hasValue()) {
      <app-banner-carousel>
        @for (banner of banners.value(); track $index) {
          @if (banner.external_link; as link) {
            <button type="button" (click)="navigateTo(link)">
              <img [src]="banner.image_mobile" [alt]="'Banner ' + ($index + 1)" />
            </button>
          } @else {
            <img [src]="banner.image_mobile" [alt]="'Banner ' + ($index + 1)" />
          }
        }
      </app-banner-carousel>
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

    app-banner-carousel {
      height: 100%;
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
    host: ElementRef<HTMLElement>,
  ) {
    returnsTo(host.nativeElement)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.banners.error()) this.banners.reload();
      });
  }

  protected navigateTo(address: string): Promise<void> {
    return this.browser.openOutside(address);
  }
}
