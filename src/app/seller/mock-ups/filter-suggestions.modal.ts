import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Mock-up: filters and order of the discount lists. */
@Component({
  selector: 'vendaro-filter-suggestions',
  imports: [IonButton, SheetComponent],
  template: `
    <app-sheet heading="Filtrar por industria"
      ><div class="v-stack">
        <div class="chips">
          @for (chip of chips; track $index) {
            <button type="button" class="v-chip">Marca</button>
          }
        </div>
        <h2>Classificar por</h2>
        <div class="v-rows">
          <button type="button" class="v-line">Ordem alfabética</button>
          <button type="button" class="v-line">Mais vendidas</button>
          <button type="button" class="v-line">Novas indústrias</button>
        </div>
        <div class="v-row">
          <ion-button class="v-grow" fill="outline">Limpar</ion-button>
          <ion-button class="v-grow">Aplicar</ion-button>
        </div>
      </div></app-sheet
    >
  `,
  styleUrl: './mock-ups.scss',
})
export class FilterSuggestionsModal {
  protected readonly chips = Array(8);

  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: FilterSuggestionsModal, cssClass: 'modal-checkout' });
  }
}

/** Mock-up: filters and order of the brands. */
@Component({
  selector: 'vendaro-filter-brand',
  imports: [FilterSuggestionsModal],
  template: '<vendaro-filter-suggestions />',
})
export class FilterBrandModal {
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: FilterBrandModal, cssClass: 'modal-checkout' });
  }
}
