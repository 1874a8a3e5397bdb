/*
 * Keeps four kinds of wallet entry with a Portuguese explanation for each, ready for the template,
 * and can open itself as a modal. The texts are fixed, so nothing is loaded and no state changes.
 */
import { Component } from '@angular/core';
import type { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { SheetComponent } from '../../../shell/widgets/sheet.component';

/** How money comes into the wallet, and how it is spent. */
@Component({
  selector: 'vendaro-cashback-modal-information',
  imports: [SheetComponent],
  templateUrl: './information.modal.html',
  styleUrl: '../kinds.scss',
  styles: `
    h3 {
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
    ol {
      display: grid;
      gap: var(--v-2);
      margin: 0 0 var(--v-3);
      padding-inline-start: 1.5em;
    }
    .v-strip > div {
      width: 11rem;
      max-width: 90%;
      padding: var(--v-3);
      border-radius: var(--v-r-control);
      background: var(--v-ground);
    }
  `,
})
export class InformationModal {
  /**
   * The names are spelled like the statement's `tipoTransaction` values, so a renaming there needs
   * the same here.
   */
  protected readonly kinds = [
    { name: 'Crédito', meaning: 'Crédito que você ganhou comprando produtos com dinheiro de volta.' },
    { name: 'Crédito Direto', meaning: 'Crédito aplicado direto na sua carteira digital pelo nosso SAC.' },
    { name: 'Utilizado', meaning: 'Crédito que você utilizou em uma loja ou App.' },
    { name: 'Expirado', meaning: 'Crédito que não foi utilizado e expirou.' },
  ];

  /**
   * Static, so that a caller needs just the class and a modal controller. The promise carries no
   * answer, as the customer chooses nothing here.
   */
  static open(modals: ModalController): Promise<void> {
    return openModal(modals, { component: InformationModal });
  }
}
