import { booleanAttribute, Component, computed, input, linkedSignal, resource } from '@angular/core';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { StoreOfPage } from '../../storefront/store-of-page';
import { type DiscountQuery, SalesOfForceService } from '../sales-of-force.service';
import { servedCustomer } from '../served-customer';
import { TabStripComponent } from '../tab-strip.component';
import { ComboCardsComponent } from './combo/combo-cards.component';
import { ListCardsComponent } from './list/list-cards.component';

const tabs = ['Listas de descontos', 'Combo progressivo'] as const;

/** The discount lists and the combos that a store offers the served customer, each on its tab. */
@Component({
  selector: 'app-list-discount',
  imports: [ComboCardsComponent, IonSkeletonText, ListCardsComponent, LoadFailedComponent, TabStripComponent],
  templateUrl: './list-discount.component.html',
  styles: `
    :host {
      display: flex;
      flex-direction: column;
    }
    app-tab-strip {
      margin-bottom: var(--v-3);
    }
    ion-skeleton-text {
      height: 8.25rem;
      --border-radius: var(--v-r-card);
    }
    .v-empty {
      padding-block: var(--v-3);
    }
    .v-empty img {
      width: 96px;
      height: 72px;
      margin: 0;
    }
    .v-link {
      align-self: end;
    }
  `,
})
export class ListDiscountComponent {
  /** On a page of its own all offers stand one under the other; on the store's front they stand in a strip. */
  readonly whole = input(false, { transform: booleanAttribute });
  /** The name of the first tab to show; any other text means the combos. */
  readonly selectedFilter = input<string | undefined>(tabs[0]);
  /** From the address of a page, in place of the served customer's document. */
  readonly document = input<string>();

  protected readonly tabs = tabs;
  protected readonly filtersSelect = linkedSignal(() =>
    this.selectedFilter() === tabs[0] ? tabs[0] : tabs[1],
  );
  protected readonly showsLists = computed(() => this.filtersSelect() === tabs[0]);
  protected readonly customer = servedCustomer();
  protected readonly query = computed<DiscountQuery | undefined>(() => {
    const customer = this.customer();
    const market = this.store.market();
    if (!customer || !market) return undefined;
    const { state, distributions_center, document } = customer;
    return {
      marketId: market.id,
      priceTable: state,
      marketIds: distributions_center,
      document: this.document() ?? document,
    };
  });
  protected readonly suggestList = resource({
    params: this.query,
    loader: ({ params }) => waitedFor(this.salesOfForceService.getListaSugerida(params)),
  });
  protected readonly progressiveComboList = resource({
    params: this.query,
    loader: ({ params }) => waitedFor(this.salesOfForceService.getProgressiveCombo(params)),
  });

  constructor(
    private readonly store: StoreOfPage,
    private readonly salesOfForceService: SalesOfForceService,
    private readonly navController: NavController,
  ) {}

  readAgain(): void {
    this.suggestList.reload();
    this.progressiveComboList.reload();
  }

  protected async redirect({ marketId, document }: DiscountQuery): Promise<void> {
    await this.navController.navigateForward(['/tabs/market/discount-list', marketId], {
      queryParams: { document, selectedFilter: this.filtersSelect() },
    });
  }
}
