import { Component, computed, input, resource } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { documentDigits } from '../../account/document-of';
import { UserService } from '../../account/user.service';
import { VisitService } from '../../markets/visit.service';
import type { Market } from '../../markets/market.model';
import { storePage } from '../../markets/store-page';
import type { CampaignItemPage } from '../../products/loyalty-offer.model';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { sameValues } from '../../shell/core/same-values';
import { waitedFor } from '../../shell/core/waited-for';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';
import { CategoryService } from '../category.service';
import { DepartmentComponent } from './department.component';
import { loyaltyName, shelvesOf } from './shelves-of';

/** The strip of a store's departments, and the way into them. */
@Component({
  selector: 'app-category-select',
  imports: [DepartmentComponent, LoadFailedComponent, SteadyTapsDirective],
  templateUrl: './category-select.component.html',
  styles: `
    .v-sec {
      flex-wrap: wrap;
      column-gap: var(--v-2);
    }
    .v-strip {
      /* Two lines of a name, so that the products below keep their place. */
      min-height: calc(74px + 2 * var(--v-l-small));
      gap: 0.375rem;
      padding-inline-start: 10px;
      scroll-padding-inline: 10px;

      &.has-large {
        min-height: calc(110px + 2 * var(--v-l-small));
      }
    }
    .awaited {
      background: var(--v-ground);
    }
  `,
})
export class CategorySelectComponent {
  readonly market = input.required<Market>();
  readonly marketCategory = input<string | null>();
  /** The customer's loyalty offers in the store: when there are any, they get a department. */
  readonly clientVendaro = input<CampaignItemPage>();

  private readonly marketIdForCategory = computed(
    () => this.market().virtual_store_from || this.market().id,
    {
      equal: sameValues,
    },
  );
  protected readonly eletroCategoryLayout = computed(() => !!this.market().is_market_place_main);

  protected readonly tree = resource({
    params: computed(
      () => {
        const { is_counter_sales_flow, product_markets, has_product_wallet } = this.market();
        return {
          marketId: this.marketIdForCategory(),
          productMarkets: is_counter_sales_flow ? (product_markets ?? []) : undefined,
          // A store with product wallets shows a seller only what he may sell, so another user means another tree.
          seller: has_product_wallet && this.visits.buyer().user?.id,
        };
      },
      { equal: sameValues },
    ),
    loader: ({ params: { marketId, productMarkets } }) =>
      waitedFor(this.categoryService.get(marketId, !!productMarkets, productMarkets)).catch(
        (reason: unknown) => {
          logFailure('get departments error')(reason);
          throw reason;
        },
      ),
  });
  private readonly buyAgain = resource({
    params: computed(
      () => {
        const { user, customer } = this.visits.buyerAt(this.market().id);
        const document = user?.company?.cnpj || customer?.document || user?.cpf;
        return document ? { document, marketId: this.marketIdForCategory() } : undefined;
      },
      { equal: sameValues },
    ),
    loader: ({ params: { document, marketId } }) =>
      this.categoryService
        .getDepartamentBuyAgain(documentDigits(document), marketId)
        .catch(logFailure('Bought before')),
  });
  private readonly typeUserIsPJ = resource({
    params: () => this.visits.buyer().user?.id,
    loader: () => this.userService.checkUserIsPJ(),
  });

  protected readonly categories = computed(() =>
    this.tree.hasValue()
      ? shelvesOf({
          tree: this.tree.value(),
          loyalty: this.clientVendaro(),
          buyAgain: this.buyAgain.value()?.home_layout[0],
          marketCategory: this.marketCategory(),
          typeUserIsPJ: this.typeUserIsPJ.value(),
        })
      : [],
  );
  /** Some come later than the others, and push them aside. */
  protected readonly names = computed(() => this.categories().map(({ name }) => name));

  constructor(
    private readonly categoryService: CategoryService,
    private readonly visits: VisitService,
    private readonly userService: UserService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async openCategories(name: string): Promise<void> {
    const shelf = this.categories().find((one) => one.name === name);
    if (!shelf) return;
    this.categoryService.select(
      'sections' in shelf ? { selectedDepartment: shelf } : { selectedSection: shelf },
    );
    await this.navController.navigateForward(storePage('product-category-list', this.market().id), {
      queryParams: { marketId: this.market().id, is_vendaro: name === loyaltyName },
    });
  }

  protected async openCategoryListModal(): Promise<void> {
    const { CategoryListModal } = await import('../category-list/category-list.modal');
    const choice = await CategoryListModal.open(
      this.modalController,
      this.categories(),
      this.eletroCategoryLayout(),
    );
    if (choice) await this.openCategories(choice.selectedCategory);
  }
}
