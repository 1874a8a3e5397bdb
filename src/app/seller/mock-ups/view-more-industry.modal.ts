import { Component } from '@angular/core';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Mock-up: what a brand says about itself. */
@Component({
  selector: 'vendaro-view-more-industry',
  imports: [SheetComponent],
  template: `
    <app-sheet heading="Marca da semana"
      ><div class="v-row">
        <span class="logo"></span>
        <p class="v-grow">Produtos para toda a família desde sempre.</p>
      </div></app-sheet
    >
  `,
  styleUrl: './mock-ups.scss',
})
export class ViewMoreIndustryModal {
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, {
      component: ViewMoreIndustryModal,
      cssClass: 'modal-checkout',
    });
  }
}
