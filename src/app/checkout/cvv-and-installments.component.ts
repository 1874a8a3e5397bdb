import { Component, input, model, type OnInit, output } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { digitsOf } from '../shell/form/field-format';
import { FieldComponent } from '../shell/form/field/field.component';
import { ButtonComponent } from '../shell/widgets/button.component';
import { InstallmentTilesComponent } from './installment-tiles.component';
import type { InstallmentOption } from './payment.model';

export interface CvvAndInstallments {
  installmentSelected: number;
  cardValueCVV: string;
}

/** What every purchase by credit card asks: the body of a sheet headed "Informe o CVV do cartão". */
@Component({
  selector: 'app-cvv-and-installments',
  imports: [ButtonComponent, FieldComponent, InstallmentTilesComponent],
  template: `
    <div class="code">
      <app-field
        stacked
        label="CVV"
        placeholder="Digite o CVV"
        inputmode="numeric"
        missing="Campo obrigatório"
        [control]="codeCvv"
        [maxlength]="4"
        [format]="digitsOnly"
      />
      <p class="v-row v-small v-muted">
        <img src="assets/imgs/icons/card-cvv.png" alt="" />
        <span>Código de <br />segurança no <br />verso do cartão</span>
      </p>
    </div>
    @if (installmentsList().length > 0) {
      <h3 class="v-label">Selecione o número de parcelas</h3>
    }
    <app-installment-tiles
      [installmentsList]="installmentsList()"
      [selectedInstallment]="installmentSelected()"
      (selectedInstallmentChange)="selectInstallment($event)"
    />
    <ng-content />
    <vendaro-button
      action="Avançar"
      [disabled]="codeCvv.invalid || !installmentSelected()"
      (click)="confirm()"
    />
  `,
  styles: `
    .code {
      display: flex;
      flex-wrap: wrap;
      align-items: flex-start;
      gap: var(--v-3);
      margin-bottom: var(--v-4);
    }
    app-field {
      flex: 1 1 8rem;
    }
    p {
      margin: var(--v-1) 0 0;
    }
    img {
      width: 56px;
      height: 42px;
      object-fit: contain;
    }
    /* The button stays in sight even with twelve instalments. */
    vendaro-button {
      position: sticky;
      bottom: calc(-1 * var(--v-4));
      margin-bottom: calc(-1 * var(--v-4));
      padding-block: var(--v-3) var(--v-4);
      background: var(--v-surface);
    }
  `,
})
export class CvvAndInstallmentsComponent implements OnInit {
  /** As typed before. */
  readonly cardValueCVV = input('');
  readonly installmentsList = input.required<InstallmentOption[]>();
  readonly installmentSelected = model<number>();
  /** At each choice of instalments, with the code as far as it is typed. */
  readonly picked = output<CvvAndInstallments & { valid: boolean }>();
  readonly confirmed = output<CvvAndInstallments>();

  protected readonly codeCvv = new FormControl('', {
    nonNullable: true,
    validators: [Validators.required, Validators.minLength(3), Validators.maxLength(4)],
  });
  protected readonly digitsOnly = digitsOf;

  ngOnInit(): void {
    this.codeCvv.setValue(this.cardValueCVV());
  }

  protected selectInstallment(installmentSelected: number | undefined): void {
    this.installmentSelected.set(installmentSelected);
    const { value: cardValueCVV, valid } = this.codeCvv;
    if (installmentSelected) this.picked.emit({ installmentSelected, cardValueCVV, valid });
  }

  protected confirm(): void {
    const installmentSelected = this.installmentSelected();
    if (installmentSelected) this.confirmed.emit({ installmentSelected, cardValueCVV: this.codeCvv.value });
  }
}
