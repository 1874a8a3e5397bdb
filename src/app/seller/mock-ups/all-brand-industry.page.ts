/*
 * Draws a page of brand tiles from fixed data, with a header whose filter event opens a modal.
 * Nothing is loaded, and each tile shows the same logo and name. The chips with letters have no
 * click handler.
 */
import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { FilterBrandModal } from './filter-suggestions.modal';
import { MockUpHeaderComponent } from './mock-up-header.component';

/** Mock-up: the brands by their first letter. No screen leads here. */
@Component({
  selector: 'vendaro-all-brand-industry',
  imports: [IonContent, MockUpHeaderComponent, RouterLink],
  template: `
    <vendaro-mock-up-header (filter)="openFilter()" />
    <ion-content>
      <div class="v-page v-stack">
        <div class="v-strip">
          @for (letters of letterTabs; track $index) {
            <button type="button" class="v-chip">{{ letters }}</button>
          }
        </div>
        @for (section of sections; track section.letter) {
          <h2>{{ section.letter }}</h2>
          <div class="tiles">
            @for (link of section.tiles; track $index) {
              <a class="tile" [routerLink]="link">
                <img src="assets/imgs/icons/logo-vendaro-header.svg" alt="" />
                Nome
              </a>
            }
          </div>
        }
      </div>
    </ion-content>
  `,
  styleUrl: './mock-ups.scss',
})
export class AllBrandIndustryPage {
  /**
   * Makes twelve chips, of which ten carry the same "A". The template therefore tracks them by
   * index, as the text would not be a unique key.
   */
  protected readonly letterTabs = ['0 - 9', 'A - Z', ...Array<string>(10).fill('A')];
  /** Where each tile leads; most lead nowhere yet. */
  protected readonly sections = [
    { letter: 'A', tiles: ['/queisso', null] },
    { letter: 'B', tiles: [null, null, null] },
    { letter: 'C', tiles: [null, null] },
  ];

  constructor(private readonly modalController: ModalController) {}

  /**
   * Called by the filter event of the header.
   */
  protected openFilter(): Promise<void> {
    return FilterBrandModal.open(this.modalController);
  }
}
