/*
 * Lists a store's products below the department or section that was selected in CategoryService
 * before the page opened. That starting selection fixes the title and the chips for the life of
 * the page, while a tap on a chip changes only the service's selection and the chip marked here.
 * The page puts its selection back each time it is entered and clears it when destroyed. Search
 * text, order and count are signals kept on the page.
 */
import { Component, computed, type OnDestroy, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { FixedCartWidgetComponent } from '../../cart/fixed-cart-widget.component';
import { KeyboardService } from '../../device/keyboard.service';
import { FirebaseService } from '../../shell/core/firebase.service';
import { logFailure } from '../../shell/core/log-failure';
import { HeaderComponent } from '../../shell/header/header.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { CategoryService } from '../category.service';
import { ListSortComponent, type SortKey } from '../list-sort/list-sort.component';
import { ProductListComponent } from '../product-list/product-list.component';
import { StoreAwaitedComponent } from '../store-awaited.component';
import { StoreOfPage } from '../store-of-page';
import { type Chip, chipsOf } from './chips-of';

/** The products of one department. Opened by its address, which names none, it lists the whole store. */
@Component({
  selector: 'vendaro-product-category-list',
  imports: [
    FixedCartWidgetComponent,
    HeaderComponent,
    IonContent,
    IonFooter,
    IonToolbar,
    ListSortComponent,
    ProductListComponent,
    SearchBarComponent,
    StoreAwaitedComponent,
  ],
  providers: [StoreOfPage],
  templateUrl: './product-category-list.page.html',
  styles: `
    .above {
      padding-inline: var(--v-page);
    }
    img {
      display: block;
      width: 100%;
      height: 128px;
      margin-bottom: var(--v-2);
      border-radius: var(--v-r-card);
      object-fit: cover;
    }
    .v-strip {
      gap: 5px;
    }
  `,
})
export class ProductCategoryListPage implements ViewWillEnter, OnDestroy {
  /**
   * Read once, before any chip writes to the service. Read again later it would give the chip's
   * own selection, and the chips beside it would vanish.
   */
  protected readonly root = this.categoryService.selection();
  /**
   * The department's name goes first, then the section's, then the store's, which is empty until
   * the store is read.
   */
  protected readonly title = computed(
    () =>
      (this.root.selectedDepartment ?? this.root.selectedSection)?.name ??
      this.store.market()?.company_name ??
      '',
  );
  protected readonly chips = chipsOf(this.root);
  protected readonly selectedChip = signal(this.chips.at(0));
  /**
   * What is being typed. It becomes searchTerm only in `search`, so that single letters do not
   * count as searches.
   */
  protected readonly text = signal('');
  protected readonly searchTerm = signal('');
  protected readonly sort = signal<SortKey | null>(null);
  /** Undefined until the list has read its first page. */
  protected readonly count = signal<number | undefined>(undefined);

  constructor(
    protected readonly store: StoreOfPage,
    protected readonly keyboard: KeyboardService,
    private readonly categoryService: CategoryService,
    private readonly firebaseService: FirebaseService,
    route: ActivatedRoute,
  ) {
    // The address gives the store, while the department comes from CategoryService alone.
    store.start(route.snapshot.paramMap.get('marketId'));
  }

  ionViewWillEnter(): void {
    this.store.enter();
    // Another page may have changed the selection in the meantime, so the page's own is set again.
    // Without a chip the empty object stands for no narrowing.
    this.categoryService.select(this.selectedChip()?.selection ?? {});
  }

  ngOnDestroy(): void {
    // The selection outlives the page in the service; left there, it would become the root of the
    // next page opened by its address.
    this.categoryService.clearSelection();
  }

  /**
   * Marks the chip as well as selecting it, because ionViewWillEnter restores the selection from
   * the marked chip.
   */
  protected choose(chip: Chip): void {
    this.selectedChip.set(chip);
    this.categoryService.select(chip.selection);
  }

  /** When the bar loses the focus, which the search key takes from it. */
  protected search(): void {
    const search_term = this.text();
    // Losing the focus without a change of text is no new search, and is not recorded as one.
    if (search_term === this.searchTerm()) return;
    this.searchTerm.set(search_term);
    // Comes after the term is set and is not awaited, so a failure of the analytics is logged and
    // the search goes on.
    this.firebaseService.registerFirebaseEvent('search', { search_term }).catch(logFailure('Analytics'));
  }
}
