/*
 * Draws a page of discount lists whose headings, names and percentages all stand in the template.
 * Nothing is loaded, so changing a list means editing the markup. The header's filter event is the
 * one interaction handled by the class.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { FilterSuggestionsModal } from './filter-suggestions.modal';
import { MockUpHeaderComponent } from './mock-up-header.component';

/** Mock-up: all discount lists. No screen leads here. */
@Component({
  selector: 'vendaro-all-suggestion-lists',
  imports: [IonContent, MockUpHeaderComponent, RouterLink],
  template: `
    <vendaro-mock-up-header (filter)="openFilter()" />
    <ion-content class="v-on-ground">
      <div class="v-page v-stack">
        <h1>Listas de desconto</h1>
        <p class="v-muted">
          Abasteça sua loja com os produtos mais vendidos e aproveite nossas sugestões para vender ainda mais.
        </p>
        <h2>Marca da semana</h2>
        <a class="v-card" routerLink="/teste">
          <img src="assets/imgs/icons/logo-vendaro-header.svg" alt="" />
          <span class="v-grow">Lista do café da manhã</span>
          <span class="v-badge is-green">10% off</span>
        </a>
        <h2>Volta às aulas</h2>
        <div class="v-card">
          <img src="assets/imgs/icons/logo-vendaro-header.svg" alt="" />
          <span class="v-grow">Lista da merenda</span>
          <span class="v-badge is-green">10% off</span>
        </div>
      </div>
    </ion-content>
  `,
  styleUrl: './mock-ups.scss',
})
export class AllSuggestionListsPage {
  /**
   * The controller is needed only to be passed on to the modal's own open().
   */
  constructor(private readonly modalController: ModalController) {}

  /**
   * Opens FilterSuggestionsModal, whereas the mock-up of the brands opens FilterBrandModal from
   * the same module. The promise is returned to the template, which doesn't wait for it, and no
   * chosen filter comes back to this page.
   */
  protected openFilter(): Promise<void> {
    return FilterSuggestionsModal.open(this.modalController);
  }
}
