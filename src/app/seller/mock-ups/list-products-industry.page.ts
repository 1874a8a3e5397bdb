import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { BrandBlockComponent } from './brand-block.component';
import { FilterBrandModal } from './filter-suggestions.modal';
import { MockUpHeaderComponent } from './mock-up-header.component';
import { ViewMoreIndustryModal } from './view-more-industry.modal';

/** Mock-up: one brand. */
@Component({
  selector: 'vendaro-list-products-indutry',
  imports: [BrandBlockComponent, IonContent, MockUpHeaderComponent],
  template: `
    <vendaro-mock-up-header (filter)="openFilter()" />
    <ion-content>
      <div class="v-page v-stack">
        <vendaro-brand-block name="Brand">
          <button type="button" class="v-link" (click)="readMore()"><b>ler mais</b></button>
        </vendaro-brand-block>
        <h2>Marcas de indústria</h2>
        <div class="v-strip">
          @for (logo of logos; track $index) {
            <span class="logo"></span>
          }
        </div>
      </div>
    </ion-content>
  `,
  styleUrl: './mock-ups.scss',
})
export class ListProductsIndustryPage {
  protected readonly logos = Array(8);

  constructor(private readonly modalController: ModalController) {}

  protected openFilter(): Promise<void> {
    return FilterBrandModal.open(this.modalController);
  }

  protected readMore(): Promise<void> {
    return ViewMoreIndustryModal.open(this.modalController);
  }
}
