/*
 * Shows the stores it is given and narrows them by name as the customer types. The search bar
 * writes into a signal, from which the shown rows are computed anew, and nothing is read from a
 * server. A tap dismisses the modal with the whole store, which open hands to its caller.
 */
import { Component, computed, input, signal } from '@angular/core';
import type { CrmMarket } from '../../../products/loyalty-offer.model';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { NoHitsComponent } from '../../../shell/widgets/no-hits.component';
import { PictureDirective } from '../../../shell/widgets/picture.directive';
import { SearchBarComponent } from '../../../shell/widgets/search-bar.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import { searchFor } from '../../../shell/widgets/without-accents';

/** The stores of one city. */
@Component({
  selector: 'vendaro-modal-list-market',
  imports: [NoHitsComponent, PictureDirective, SearchBarComponent, SheetComponent],
  template: `
    <app-sheet heading="Escolha sua loja">
      <vendaro-search-bar placeholder="Buscar por nome da loja" [(text)]="searchText" />
      @for (market of shown(); track $index) {
        <button type="button" class="v-line" (click)="modalController.dismiss(market)">
          <img class="v-ic" alt="" [appPicture]="market.logo" /><b>{{ market.name }}</b>
        </button>
      } @empty {
        <app-no-hits />
      }
    </app-sheet>
  `,
  styles: `
    app-sheet {
      height: 540px;
    }
    vendaro-search-bar {
      margin: 0 0 var(--v-2);
    }
    .v-line {
      --v-lead-in: 56px;
    }
  `,
})
export class ListMarketModal {
  readonly markets = input.required<CrmMarket[]>();

  protected readonly searchText = signal('');
  /**
   * Runs again when the text or the list of stores changes. The test is built once for each text
   * and then applied to every name, and the stores keep the order in which they came.
   */
  protected readonly shown = computed(() => {
    const isMeant = searchFor(this.searchText());
    return this.markets().filter(({ name }) => isMeant(name));
  });

  constructor(protected readonly modalController: ModalController) {}

  /**
   * Undefined when the modal closes without a choice. The key in componentProps must match the
   * name of the input `markets`.
   */
  static open(modals: ModalController, markets: CrmMarket[]): Promise<CrmMarket | undefined> {
    return openModal(modals, { component: ListMarketModal, componentProps: { markets } });
  }
}
