import { Component, input, model } from '@angular/core';
import type { InstallmentOption } from './payment.model';

@Component({
  selector: 'app-installment-tiles',
  template: `
    @for (option of installmentsList(); track option.number) {
      @let isOn = option.number === selectedInstallment();
      <button
        type="button"
        class="v-pick v-num"
        [class.is-on]="isOn"
        [attr.aria-pressed]="isOn"
        (click)="selectedInstallment.set(option.number)"
      >
        {{ option.display }}
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--v-2);
    }
    .v-pick {
      min-height: var(--v-control);
    }
    .is-on {
      font-weight: var(--v-strong);
    }
  `,
})
export class InstallmentTilesComponent {
  readonly installmentsList = input.required<InstallmentOption[]>();
  readonly selectedInstallment = model<number>();
}
