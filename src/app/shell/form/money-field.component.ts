import { Component, computed, input, model } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { numberToBRL } from '../widgets/number-to-brl.pipe';

/** Further digits find no room: a number would no longer hold them exactly. */
const mostDigits = 13;

const textOf = (amount: number) => `R$ ${numberToBRL(amount)}`;

/** An amount in reais that fills from the right, as at a till: 1, 2, 3 gives 1,23. Never empty or negative. */
@Component({
  selector: 'app-money-field',
  imports: [IonInput],
  template: `
    <b aria-hidden="true">{{ label() }}</b>
    <ion-input
      #field
      class="v-field v-num"
      inputmode="numeric"
      autocomplete="off"
      [attr.aria-label]="label()"
      [value]="text()"
      (click)="selectAll(field)"
      (ionInput)="read(field, $event.detail.value)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-1) var(--v-4);
    }
    ion-input {
      flex: 1 1 10rem;
      text-align: end;
    }
  `,
})
export class MoneyFieldComponent {
  readonly label = input.required<string>();
  readonly value = model(0);
  /** In reais. A larger amount is lowered to this one as it is typed. */
  readonly max = input(Infinity);

  protected readonly text = computed(() => textOf(this.value()));

  /** So that typing starts a new amount, wherever the finger came down. */
  protected async selectAll(field: IonInput): Promise<void> {
    (await field.getInputElement()).select();
  }

  protected read(field: IonInput, typed?: string | null): void {
    const digits = (typed ?? '').replace(/\D/g, '').slice(0, mostDigits);
    this.value.set(Math.min(Number(digits) / 100, this.max()));
    // A key that changes no amount redraws nothing, and would stay in the field.
    field.value = this.text();
  }
}
