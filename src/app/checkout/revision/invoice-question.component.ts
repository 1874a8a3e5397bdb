import { Component, ElementRef, input, signal } from '@angular/core';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { ToastService } from '../../shell/core/toast.service';
import type { OrderDraft } from '../order-draft';

/** For a store that asks whether an invoice is wanted. */
@Component({
  selector: 'app-invoice-question',
  imports: [IonRadio, IonRadioGroup],
  template: `
    <section class="v-card">
      <h2 [class.is-missing]="showNotaFiscal()">Solicitar nota fiscal eletrônica</h2>
      <ion-radio-group
        aria-label="Solicitar nota fiscal eletrônica"
        [value]="order().wantsInvoice()"
        (ionChange)="answerInvoice($event.detail.value)"
      >
        <ion-radio labelPlacement="end" [value]="true">Sim</ion-radio>
        <ion-radio labelPlacement="end" [value]="false">Não</ion-radio>
      </ion-radio-group>
      <p class="v-small v-muted">
        Caso sua nota não chegue no seu e-mail ela ainda estará disponível na área <b>"Perfil"</b> no menu
        <b>"Notas fiscais"</b>
      </p>
    </section>
  `,
  styleUrl: '../step.scss',
  styles: `
    h2.is-missing {
      color: var(--v-red-text);
    }
    ion-radio {
      display: inline-grid;
      margin-inline-end: var(--v-8);
    }
  `,
})
export class InvoiceQuestionComponent {
  readonly order = input.required<OrderDraft>();

  /** Somebody has tried to confirm without an answer. */
  protected readonly showNotaFiscal = signal(false);

  constructor(
    private readonly host: ElementRef<HTMLElement>,
    private readonly toast: ToastService,
  ) {}

  /** Before a confirmation: true when the answer is still missing, which the question then says. */
  insists(): boolean {
    if (this.order().wantsInvoice() !== undefined) return false;
    this.showNotaFiscal.set(true);
    this.host.nativeElement.scrollIntoView({ block: 'center' });
    void this.toast.customToast('errorToast', 'Por favor, selecione a opção da nota fiscal.', 'top', 3000);
    return true;
  }

  protected answerInvoice(value: unknown): void {
    this.showNotaFiscal.set(false);
    this.order().answerInvoice(value === true);
  }
}
