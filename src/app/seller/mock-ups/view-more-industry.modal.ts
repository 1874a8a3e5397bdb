import { Component } from '@angular/core';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';

/** Mock-up: what a brand says about itself. */
@Component({
  selector: 'vendaro-view-more-industry',
  template: `
    <div class="v-sheet-body v-row">
      <span class="logo"></span>
      <p class="v-grow"><b>Marca da semana</b><br />Produtos para toda a família desde sempre.</p>
    </div>
  `,
  styleUrl: './mock-ups.scss',
})
export class ViewMoreIndustryModal {
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, {
      component: ViewMoreIndustryModal,
      cssClass: ['v-sheet', 'modal-checkout'],
    });
  }
}
