/*
 * Shows a form with a name, an amount and a file chooser, and has a static method by which a
 * caller puts it on the screen as a modal. The two text fields write into one form group, while a
 * picked file leaves just its name, in a signal. The hidden file input stays in the template,
 * which hands it to the handlers, so the class keeps no reference to it.
 */
import { Component, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { FieldComponent } from '../../shell/form/field/field.component';
import { HeaderComponent } from '../../shell/header/header.component';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { formatCurrency } from './format-currency';

/** No screen opens it yet: a mock-up of the form for a proof of payment, which no server takes. */
@Component({
  selector: 'app-modal-add-receipts',
  imports: [BackArrowComponent, ButtonComponent, FieldComponent, HeaderComponent, IonContent],
  template: `
    <vendaro-header title="Adicionar novo comprovante">
      <app-back-arrow slot="start" (click)="close()" />
    </vendaro-header>
    <ion-content>
      <div class="v-page v-stack">
        <app-field
          labelAbove
          label="Nome do Comprovante:"
          placeholder="Nome do comprovante"
          [control]="form.controls.name"
        />
        <app-field
          labelAbove
          type="tel"
          label="Valor do Comprovante:"
          placeholder="Exemplo: R$ 1.500,00"
          [control]="form.controls.value"
          [format]="formatCurrency"
        />
        <input #chooser type="file" hidden (change)="onFileChange(chooser.files)" />
        <button type="button" class="v-plain file" (click)="chooser.click()">
          <img src="assets/imgs/icons/icon-receipts-upload.svg" width="32" height="32" alt="" />
          <span><span class="v-link">Escolher Arquivo</span>{{ fileName() && ' | ' + fileName() }}</span>
        </button>
        <vendaro-button action="Adicionar" (click)="addReceipts(chooser)" />
      </div>
    </ion-content>
  `,
  styles: `
    .file {
      display: grid;
      justify-items: center;
      gap: var(--v-2);
      padding: var(--v-6);
      border: 2px dashed var(--v-line-strong);
      border-radius: var(--v-r-control);
      overflow-wrap: anywhere;
    }
  `,
})
export class AddReceiptsModal {
  protected readonly form = new FormGroup({
    name: new FormControl('', Validators.required),
    value: new FormControl('', Validators.required),
  });
  /**
   * Stands behind the link text, after a bar, once a file has been picked.
   */
  protected readonly fileName = signal('');
  /**
   * A template reaches the members of its class but not the imports, so the function goes to the
   * field through this one.
   */
  protected readonly formatCurrency = formatCurrency;

  constructor(private readonly modalController: ModalController) {}

  static async open(modals: ModalController): Promise<void> {
    await openModal(modals, { component: AddReceiptsModal });
  }

  protected onFileChange(files: FileList | null): void {
    // An empty list leaves the name from before on the screen. The input takes one file, so the
    // first entry is the whole choice.
    if (files?.length) this.fileName.set(files[0].name);
  }

  protected addReceipts(chooser: HTMLInputElement): void {
    // Without arguments `reset` leaves null in both controls, not the text they were created with,
    // so a reader of the form must expect null.
    this.form.reset();
    // Browsers report a change only when the selection differs, so the same file can be picked
    // again only after the input is cleared.
    chooser.value = '';
  }

  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
