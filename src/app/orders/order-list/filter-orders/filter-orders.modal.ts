import { Component, input, linkedSignal } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { ModalController } from '../../../shell/core/modal-controller';
import { openModal } from '../../../shell/core/open-modal';
import { ButtonEmptyComponent } from '../../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../../shell/widgets/button.component';
import { SheetComponent } from '../../../shell/widgets/sheet.component';
import type { Period } from '../list-query';

/** Asks how far back the list of orders shall go. */
@Component({
  selector: 'app-filter-orders',
  imports: [ButtonComponent, ButtonEmptyComponent, IonSelect, IonSelectOption, SheetComponent],
  template: `
    <app-sheet heading="Filtre seus pedidos">
      <div class="v-stack">
        <ion-select
          class="v-field"
          labelPlacement="stacked"
          placeholder="Tudo"
          cancelText="Cancelar"
          okText="Confimar"
          [value]="choice()"
          (ionChange)="choice.set($event.detail.value)"
        >
          <span slot="label">Selecione um período</span>
          <ion-select-option value="1">Mês atual</ion-select-option>
          <ion-select-option value="2">Mês passado</ion-select-option>
          <ion-select-option value="3">Últimos 3 meses</ion-select-option>
        </ion-select>
        <vendaro-button-empty action="Limpar filtros" (click)="answer('0')" />
        <vendaro-button action="Filtrar" (click)="answer(choice())" />
      </div>
    </app-sheet>
  `,
})
export class FilterOrdersModal {
  readonly selectedFilter = input.required<Period>();

  protected readonly choice = linkedSignal(() => this.selectedFilter());

  constructor(private readonly modalController: ModalController) {}

  static open(
    modals: ModalController,
    selectedFilter: Period,
  ): Promise<{ selectedFilter: Period } | undefined> {
    return openModal(modals, {
      component: FilterOrdersModal,
      componentProps: { selectedFilter },
      cssClass: 'no-service-filter',
    });
  }

  protected async answer(selectedFilter: Period): Promise<void> {
    await this.modalController.dismiss({ selectedFilter });
  }
}
