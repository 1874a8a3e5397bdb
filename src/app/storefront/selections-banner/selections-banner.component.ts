/*
 * Loads the campaigns of one store and shows those that have a mobile picture as a carousel of
 * buttons. A new `market` makes the resource load again; its value flows through `selections` to
 * the template and to the countdown shared by all the banners. While loading without a list, an
 * empty block of the carousel's height keeps the place, so the content below doesn't move when the
 * pictures arrive. A tap leads either out to the campaign's external link or forward to the
 * selection's page, whose query depends on the kind of store.
 */
import { Component, computed, input, resource, signal } from '@angular/core';
import { type Params, Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { BrowserService } from '../../device/browser.service';
import { AddressService } from '../../location/address.service';
import type { MarketId } from '../../markets/market.model';
import type { SelectionBanner } from '../../products/selection.model';
import { SelectionService } from '../../products/selection.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { BannerCarouselComponent } from '../../shell/widgets/banner-carousel.component';
import { secondsUntil, SelectionCountdownComponent } from './selection-countdown.component';
import { endOf } from './time-left';

/** In milliseconds: so long a store's front waits to know whether it begins with a banner. */
const longestHold = 3000;

/** A store's campaigns. Without any, or when they can't be read, it takes no room. */
@Component({
  selector: 'selections-banner',
  imports: [BannerCarouselComponent, SelectionCountdownComponent],
  template: `
    @if (selections().length) {
      <app-banner-carousel>
        @for (selection of selections(); track $index) {
          <button type="button" (click)="open(selection)">
            <img
              [src]="selection.banner_mobile"
              [alt]="selection.commercial_name || 'Banner ' + ($index + 1)"
            />
            @if (selection.countdown === 1 && noneEnded()) {
              <app-selection-countdown [selection]="selection" />
            }
          </button>
        }
      </app-banner-carousel>
    } @else if (banners.isLoading()) {
      <div class="room"></div>
    }
  `,
  styles: `
    .room,
    app-banner-carousel {
      height: 128px;
      margin-block: var(--v-1) var(--v-2);
    }
    app-selection-countdown {
      position: absolute;
      inset: auto 0 0;
      /* Larger letters would cover the picture's own words. */
      --v-t-small: min(0.75rem, 15px);
      --v-l-small: min(1rem, 20px);
    }
  `,
})
export class SelectionsBannerComponent {
  readonly market = input.required<MarketId>();
  /**
   * Goes into the address of a selection's page unless `marketIsExternal` is true; then state and
   * city go there instead.
   */
  readonly codFilial = input<number | string>();
  readonly marketIsExternal = input<boolean>();

  /** While true, the front shows placeholders: a banner that came or went later would push the shelves. */
  readonly awaited = signal(true);

  /**
   * The id is turned into text, so a change from 7 to '7' counts as the same store and loads
   * nothing again.
   */
  protected readonly banners = resource({
    params: () => String(this.market()),
    loader: ({ params }) => {
      // The failure is caught before the promise reaches the resource, because reading `value()`
      // of a resource in error throws, and `selections` reads it while the template is drawn.
      const banners = waitedFor(this.selectionsService.getBanners(params)).catch(logFailure('Selections'));
      // Runs beside the load and doesn't delay or cancel it: banners that come after the hold are
      // still returned and shown. Nothing in this class sets `awaited` back to true, so a later
      // change of store brings no second hold.
      void within(longestHold, banners).then(() => this.awaited.set(false));
      return banners;
    },
  });
  /**
   * Without a value, as during the first load, this is an empty list. A campaign whose
   * `banner_mobile` is null or empty is dropped here, and its end then doesn't count for
   * `untilFirstEnd` either.
   */
  protected readonly selections = computed(
    () => this.banners.value()?.filter(({ banner_mobile }) => banner_mobile) ?? [],
  );
  /**
   * The earliest end among the shown campaigns, with or without a countdown of their own. Ends
   * that are no date are filtered out, since one NaN would make the whole minimum NaN: of 5000,
   * NaN and 9000 the result is 5000. The last argument stands in when no end is left, where
   * `Math.min` would give Infinity.
   */
  private readonly untilFirstEnd = secondsUntil(() =>
    Math.min(...this.selections().map(endOf).filter(Number.isFinite), Number.MAX_SAFE_INTEGER),
  );
  /** Once one campaign has ended, no banner shows its countdown any more. */
  protected readonly noneEnded = computed(() => this.untilFirstEnd() > 0);
  /**
   * One instance for the whole carousel, so taps on different banners pass through the same guard.
   */
  private readonly opening = oneAtATime();

  constructor(
    private readonly selectionsService: SelectionService,
    private readonly addressService: AddressService,
    private readonly browser: BrowserService,
    private readonly loading: LoadingService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {}

  /**
   * An external link wins over the selection's own page and doesn't pass through `opening`.
   */
  protected open({ id, external_link }: SelectionBanner): Promise<void> {
    if (external_link) return this.browser.openOutside(external_link);
    return this.opening.run(async () => {
      // Taken before the first wait, because reading the delivery address can take a while. The
      // check after it drops the navigation if the customer has left the page by then.
      const isHere = pageOfTap(this.router);
      const queryParams = this.marketIsExternal() ? await this.place() : { codFilial: this.codFilial() };
      if (!isHere()) return;
      await this.navController.navigateForward(['/tabs/market', this.market(), 'selection', id], {
        queryParams,
      });
    });
  }

  /** What an external-sale store offers depends on where it delivers. */
  private async place(): Promise<Params> {
    // Handed over as a function, so that `during` makes the call itself. When no address comes
    // back, both fields are undefined and the selection still opens, without state and city in its
    // address.
    const ask = () => this.addressService.getCurrentExternalMarketAddressData(this.market());
    const address = await this.loading.during(ask).catch(logFailure('Delivery address'));
    return { state: address?.state, city: address?.city };
  }
}
