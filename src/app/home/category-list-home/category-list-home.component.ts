import { Component, computed, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { NavController } from '@ionic/angular/nav-controller';
import type { MarketCategory } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { OpenMarketService } from '../../markets/open-market.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { HomeBannersComponent } from './home-banners.component';

const largeCards = 3;

/** The kinds of store in the favourite store's city, and below them what is advertised. */
@Component({
  selector: 'app-category-list-home',
  imports: [HomeBannersComponent, IonSkeletonText],
  templateUrl: './category-list-home.component.html',
  styleUrl: './category-list-home.component.scss',
})
export class CategoryListHomeComponent {
  /** The favourite store can't be read, so no kinds are on their way: their placeholders stop shimmering. */
  readonly atRest = input(false);
  private readonly categories = toSignal(this.marketService.marketCategories$, { requireSync: true });
  /** True also before anybody asks for the categories: they follow as soon as the favourite store is known. */
  protected readonly loading = computed(() => this.categories()?.loading ?? true);
  private readonly list = computed(() => this.categories()?.market ?? []);
  protected readonly main = computed(() => this.list().slice(0, largeCards));
  protected readonly further = computed(() => this.list().slice(largeCards));

  constructor(
    private readonly marketService: MarketService,
    private readonly openMarketService: OpenMarketService,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loadingService: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /** A kind of store leads to its stores, or at once into the only one. */
  protected async goToCategoryOrStore({ category_id, market }: MarketCategory): Promise<void> {
    if (!market) {
      await this.navController.navigateForward(`/tabs/market/category/${category_id}`);
      return;
    }
    const isHere = pageOfTap(this.router);
    const ask = () => this.marketService.getMarketDetail(market.id);
    const store = await this.loadingService
      .during(ask, 'Carregando informações...')
      .catch(logFailure('Store of a category'));
    if (!store) return this.toast.customToast('errorToast', somethingWentWrong);
    if (!isHere()) return;
    const parameters = { selectedCategory: category_id, modalC2C: false, backHome: true };
    await this.openMarketService.open(store, { parameters });
  }
}
