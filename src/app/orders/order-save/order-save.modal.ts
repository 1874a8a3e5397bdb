/*
 * Collects one line of text in a sheet and hands it to whoever called `open`. The input writes the
 * `name` signal, the button reads it, and `save` closes the modal with it.
 */
import { Component, signal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** No screen opens it yet: asks for the name under which an order is saved. */
@Component({
  selector: 'orvo-order-save-modal',
  imports: [ButtonComponent, IonInput, SheetComponent],
  template: `
    <app-sheet heading="Informe um nome:">
      <div class="v-stack">
        <ion-input
          class="v-field"
          aria-label="Nome"
          placeholder="Feira do mês, churrasco..."
          (ionInput)="name.set($event.detail.value?.trim() ?? '')"
        />
        <vendaro-button action="Salvar" [disabled]="!name()" (click)="save()" />
      </div>
    </app-sheet>
  `,
})
export class OrderSaveModal {
  /**
   * Trimmed at each input, so spaces alone leave it empty and the button disabled, while "
   * Churrasco " becomes "Churrasco".
   */
  protected readonly name = signal('');

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController): Promise<{ name: string } | undefined> {
    return openModal(modals, { component: OrderSaveModal, cssClass: 'product-detail-modal' });
  }

  protected async save(): Promise<void> {
    // The record must keep the shape that `open` promises to its caller.
    await this.modalController.dismiss({ name: this.name() });
  }
}
