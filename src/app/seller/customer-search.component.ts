/*
 * Gives a customer picker its search bar, its heading and the messages for a failed, running or
 * empty read. The parent passes in the customers together with the request behind them, and this
 * component narrows them by the typed text. The parent then reads the narrowed list back and
 * projects its own rows, which appear above the messages. The host has no box of its own, so
 * header and content take part directly in the layout of the surrounding modal.
 */
import { Component, computed, input, output, type ResourceRef, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { SellerCustomer } from '../account/user.model';
import { BackArrowComponent } from '../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../shell/widgets/load-failed.component';
import { NoHitsComponent } from '../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../shell/widgets/search-bar.component';
import { matchingCustomers } from './matching-customers';

/** The frame of both customer pickers. Each draws `customerList` inside it in its own way. */
@Component({
  selector: 'app-customer-search',
  imports: [
    BackArrowComponent,
    IonContent,
    IonHeader,
    IonSpinner,
    IonToolbar,
    LoadFailedComponent,
    NoHitsComponent,
    SearchBarComponent,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <app-back-arrow slot="start" (click)="back.emit()" />
        <vendaro-search-bar placeholder="Encontre seu cliente" [(text)]="filterTerm" />
      </ion-toolbar>
    </ion-header>
    <ion-content class="v-on-ground">
      <div class="v-page">
        <h1>Busque por um cliente da<br />sua <b>base de cadastro.</b></h1>
        <ng-content />
        @if (read().error()) {
          <app-load-failed (retry)="read().reload()" />
        } @else if (read().isLoading()) {
          <p class="v-row v-muted" role="status"><ion-spinner aria-hidden="true" />Carregando clientes...</p>
        } @else if (customerList().length === 0) {
          <app-no-hits />
        }
      </div>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
    h1 {
      margin-bottom: var(--v-4);
      font: var(--v-regular) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
  `,
})
export class CustomerSearchComponent {
  /**
   * Must be an array even before the read has finished, as the filter runs on it from the first
   * drawing.
   */
  readonly customers = input.required<SellerCustomer[]>();
  /** The request that `customers` come from. */
  readonly read = input.required<ResourceRef<unknown>>();
  /**
   * Only reports the tap on the arrow. Closing is left to the parent, which knows what answer its
   * modal has to give.
   */
  readonly back = output();

  protected readonly filterTerm = signal('');
  /**
   * Public, unlike the search text, because the parent draws its rows from it. It is recomputed
   * when the customers or the text change, and it being empty after a finished read brings up the
   * message for no hits.
   */
  readonly customerList = computed(() => matchingCustomers(this.customers(), this.filterTerm()));
}
