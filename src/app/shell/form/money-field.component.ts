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
    <ion-input
      class="v-field v-num"
      inputmode="numeric"
      autocomplete="off"
      [label]="label()"
      [value]="text()"
      (click)="selectAll($event)"
      (ionInput)="read($event)"
    />
  `,
  styles: 'ion-input { text-align: end }',
})
export class MoneyFieldComponent {
  readonly label = input.required<string>();
  readonly value = model(0);
  /** What is typed above it becomes it. */
  readonly max = input(Infinity);

  protected readonly text = computed(() => textOf(this.value()));

  /** So that typing starts a new amount, wherever the finger came down. */
  protected selectAll({ target }: Event): void {
    if (target instanceof HTMLInputElement) target.select();
  }

  protected read({ target, detail }: CustomEvent<{ value?: string | null }>): void {
    const digits = (detail.value ?? '').replace(/\D/g, '').slice(0, mostDigits);
    this.value.set(Math.min(Number(digits) / 100, this.max()));
    // A key that changes no amount redraws nothing, and would stay in the field.
    (target as HTMLIonInputElement).value = this.text();
  }
}
