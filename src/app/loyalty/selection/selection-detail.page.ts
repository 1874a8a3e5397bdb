import { Component, computed, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { FixedCartWidgetComponent } from '../../cart/fixed-cart-widget.component';
import { AddressService } from '../../location/address.service';
import type { Market } from '../../markets/market.model';
import { VisitService } from '../../markets/visit.service';
import { ListPricesService } from '../../products/list-prices.service';
import type { Selection } from '../../products/selection.model';
import { SelectionService } from '../../products/selection.service';
import { ProductsAwaitedComponent } from '../../products/products-awaited.component';
import { logFailure } from '../../shell/core/log-failure';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { ProductCardsComponent } from '../../storefront/product-list/product-cards.component';
import { SelectionCountdownComponent } from '../../storefront/selections-banner/selection-countdown.component';
import { StoreAwaitedComponent } from '../../storefront/store-awaited.component';
import { StoreOfPage } from '../../storefront/store-of-page';
import { PackListItemComponent } from './pack-list-item.component';
import { PacksService } from './packs.service';

/** One campaign of a store: its products at the buyer's prices, or its packs. */
@Component({
  selector: 'selection-detail',
  imports: [
    ProductsAwaitedComponent,
    FixedCartWidgetComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonSkeletonText,
    LoadFailedComponent,
    PackListItemComponent,
    ProductCardsComponent,
    SelectionCountdownComponent,
    ServerMarkupComponent,
    StoreAwaitedComponent,
  ],
  providers: [PacksService, StoreOfPage],
  templateUrl: './selection-detail.page.html',
  styles: `
    .v-page {
      padding-bottom: var(--v-4);
    }
    .cover {
      border-radius: var(--v-r-card);
      overflow: hidden;
    }
    .cover img,
    ion-skeleton-text.cover {
      display: block;
      width: 100%;
      aspect-ratio: 656 / 256;
      height: auto;
      object-fit: cover;
    }
    h1 {
      font: var(--v-bold) var(--v-t-head) / var(--v-l-head) var(--v-font);
    }
    .v-strip {
      gap: 5px;
    }
    ion-content {
      --padding-bottom: var(--v-8);
    }
  `,
})
export class SelectionDetailPage implements ViewWillEnter {
  /** Read once, as the page is opened: who comes back from a product's page has an address without the query. */
  private readonly address = { ...this.route.snapshot.queryParams, ...this.route.snapshot.params } as Record<
    'market-id' | 'id',
    string
  > & { codFilial?: string; state?: string; city?: string };

  protected readonly marketId = this.address['market-id'];
  protected readonly selection = resource({
    params: () => {
      const market = this.store.market();
      return market ? { market, buyer: this.buyerKey() } : undefined;
    },
    loader: async ({ params: { market } }) => {
      const selection = await waitedFor(this.read(market));
      this.packsService.show(selection.packs);
      return selection;
    },
  });

  /** The store's front is for signed-in people: a visitor would be asked to sign in for going back. */
  protected readonly wayOut = computed(() =>
    this.visits.buyer().user ? `/tabs/market/market-detail/${this.marketId}` : '/tabs/menu',
  );

  /** Another buyer has other prices: a salesperson may buy for one customer after the other. */
  private readonly buyerKey = computed(() => this.visits.buyerAt(this.marketId).key);

  constructor(
    protected readonly store: StoreOfPage,
    protected readonly packsService: PacksService,
    private readonly route: ActivatedRoute,
    private readonly selectionService: SelectionService,
    private readonly addressService: AddressService,
    private readonly listPrices: ListPricesService,
    private readonly visits: VisitService,
  ) {
    store.start(this.marketId);
  }

  ionViewWillEnter(): void {
    this.store.enter();
  }

  private async read({ is_external_sale, is_cashback, external_code }: Market): Promise<Selection> {
    const { id, codFilial = external_code } = this.address;
    const buyer = this.visits.buyerAt(this.marketId);
    const place = is_external_sale ? await this.place() : undefined;
    const reading = this.selectionService.get(this.marketId, id, is_external_sale, place?.state, place?.city);
    // A cashback store shows only the products that give money back.
    const listed = reading.then(({ items }) =>
      is_cashback ? items.filter((item) => item.productsCampaignCashback?.cashback) : items,
    );
    // Takes the promise, so that selection and prices are read side by side.
    const items = await this.listPrices.withListPrices(listed, buyer, codFilial);
    return { ...(await reading), items };
  }

  /** Where the customer's order goes. This page's address says so, unless it is that of a push message. */
  private async place(): Promise<{ state?: string; city?: string } | null | undefined> {
    if (this.address.city) return this.address;
    return this.addressService
      .getCurrentExternalMarketAddressData(this.marketId)
      .catch(logFailure('Delivery address'));
  }
}
