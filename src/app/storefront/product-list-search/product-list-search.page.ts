/*
 * Lets the customer search one store's products by text. The address is read once, when the page
 * is created: it names the store, which `StoreOfPage` starts with, and gives the first text. After
 * that `search` replaces the text, and the signals carry text, order and count to the template.
 */
import { Component, signal } from '@angular/core';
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
import { ListSortComponent, type SortKey } from '../list-sort/list-sort.component';
import { ProductListComponent } from '../product-list/product-list.component';
import { StoreAwaitedComponent } from '../store-awaited.component';
import { StoreOfPage } from '../store-of-page';

/** The products of one store that match a text. */
@Component({
  selector: 'app-product-list-seach',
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
  templateUrl: './product-list-search.page.html',
})
export class ProductListSearchPage implements ViewWillEnter {
  /** Read once: a product's page leads back here without these parameters. */
  private readonly query = this.route.snapshot.queryParamMap;
  protected readonly codFilial = this.query.get('codFilial');
  /**
   * True when the parameter is there and not empty, whatever its text says.
   */
  protected readonly isSalesForce = !!this.query.get('isSalesForce');

  /**
   * Without the parameter the search begins with an empty text, not null.
   */
  protected readonly searchTerm = signal(this.query.get('name_product') ?? '');
  protected readonly sort = signal<SortKey | null>(null);
  protected readonly count = signal(0);

  constructor(
    protected readonly store: StoreOfPage,
    private readonly route: ActivatedRoute,
    private readonly firebaseService: FirebaseService,
    private readonly keyboard: KeyboardService,
  ) {
    // The fields are filled before the constructor's body runs, so the query can be read here. The
    // store id is passed on as the address gives it: text, or null when it is missing.
    store.start(this.query.get('marketId'));
  }

  ionViewWillEnter(): void {
    // Ionic keeps a page alive under the one that covers it, so the constructor doesn't run again
    // on the way back. This hook does.
    this.store.enter();
  }

  protected search(search_term: string): void {
    this.keyboard.hide();
    // Searching the same text again leaves the signal unchanged, so nothing that depends on it
    // runs, though the event below is still sent. A failure to send it is only logged and doesn't
    // disturb the search.
    this.searchTerm.set(search_term);
    this.firebaseService.registerFirebaseEvent('search', { search_term }).catch(logFailure('Analytics'));
  }
}
