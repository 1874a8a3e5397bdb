/*
 * Lets the user tick finance flags on a sheet and hands the ticked ones back to whoever opened it.
 * `open` passes the current selection in as an input, `ticked` starts from it and takes up each
 * change, and `apply` dismisses the sheet with the result. Until then the caller's selection stays
 * as it was.
 */
import { Component, input, linkedSignal } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import type { FinanceFlag } from '../finance-flags';

/** Asks by which finance flags the customers are to be filtered. */
@Component({
  selector: 'app-modal-filter-financial',
  imports: [ButtonComponent, IonCheckbox, SheetComponent],
  template: `
    <app-sheet heading="Filtros">
      <div class="v-stack">
        @for (category of categorias; track category.type) {
          <ion-checkbox
            justify="space-between"
            [checked]="ticked().includes(category.type)"
            (ionChange)="toggle(category.type)"
          >
            {{ category.name }}
          </ion-checkbox>
        }
        <button type="button" class="v-link" (click)="ticked.set([])">Limpar filtros</button>
        <vendaro-button action="Filtrar" (click)="apply()" />
      </div>
    </app-sheet>
  `,
})
export class FilterFinancialModal {
  readonly filtrosSelecionados = input.required<FinanceFlag[]>();

  protected readonly categorias: { type: FinanceFlag; name: string }[] = [
    { type: 'has_recente_sale', name: 'Venda Recente (30 dias)' },
    { type: 'has_limit', name: 'Limite Disponivel' },
    { type: 'has_bloked', name: 'Cliente Bloqueado' },
    { type: 'past_due_amount', name: 'Pagamento vencido' },
  ];
  /**
   * A writable copy of the input: ticks change this signal alone, and a new array from outside
   * would replace it.
   */
  protected readonly ticked = linkedSignal(() => this.filtrosSelecionados());

  constructor(private readonly modalController: ModalController) {}

  /** The ticked flags, or undefined when the sheet is closed. */
  static open(
    modals: ModalController,
    filtrosSelecionados: FinanceFlag[],
  ): Promise<FinanceFlag[] | undefined> {
    // The key in `componentProps` must match the name of the input. That input is required, so
    // reading it unset throws.
    return openModal(modals, {
      component: FilterFinancialModal,
      componentProps: { filtrosSelecionados },
      cssClass: 'filter-recent-payment-modal',
    });
  }

  protected toggle(flag: FinanceFlag): void {
    // Builds a new array, since a signal compares by identity and wouldn't report one changed in
    // place. From `has_limit` alone, toggling `has_bloked` gives both; toggling `has_limit` then
    // leaves `has_bloked`.
    this.ticked.update((flags) =>
      flags.includes(flag) ? flags.filter((other) => other !== flag) : [...flags, flag],
    );
  }

  protected async apply(): Promise<void> {
    // After clearing, this is an empty array, which is an answer too and differs from the
    // undefined of a closed sheet.
    await this.modalController.dismiss(this.ticked());
  }
}
