import { Component, input } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import type { ViewWillEnter } from '@ionic/angular/common';
import { IonContent } from '@ionic/angular/ion-content';
import { HeaderComponent } from '../../shell/header/header.component';
import { StoreAwaitedComponent } from '../../storefront/store-awaited.component';
import { StoreOfPage } from '../../storefront/store-of-page';
import { ListDiscountComponent } from './list-discount.component';

/** All discount lists and combos for the customer who is served. */
@Component({
  selector: 'app-discount-list',
  imports: [HeaderComponent, IonContent, ListDiscountComponent, StoreAwaitedComponent],
  providers: [StoreOfPage],
  template: `
    <vendaro-header
      backButton
      title="Descontos exclusivos"
      [HRef]="'/tabs/market/market-detail-forca-de-vendas/' + id"
    />
    <ion-content>
      @if (store.market()) {
        <div class="v-page v-stack">
          <h1>Descontos exclusivos</h1>
          <p class="v-muted">
            Que tal aproveitar nossos combos e listas promocionais para economizar na compra de produtos?
            Confira nossas ofertas.
          </p>
          <app-list-discount whole [document]="document()" [selectedFilter]="selectedFilter()" />
        </div>
      } @else {
        <app-store-awaited />
      }
    </ion-content>
  `,
  styles: 'h1 { font: var(--v-bold) var(--v-t-head) / var(--v-l-head) var(--v-font) }',
})
export class DiscountListPage implements ViewWillEnter {
  /** From the address. */
  readonly document = input<string>();
  /** From the address: the name of the tab to show. */
  readonly selectedFilter = input<string>();

  protected readonly id = this.route.snapshot.paramMap.get('id');

  constructor(
    protected readonly store: StoreOfPage,
    private readonly route: ActivatedRoute,
  ) {
    store.start(this.id);
  }

  ionViewWillEnter(): void {
    this.store.enter();
  }
}
