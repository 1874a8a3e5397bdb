import { Component, input, linkedSignal, output } from '@angular/core';
import { ButtonComponent } from '../shell/widgets/button.component';
import { SheetComponent } from '../shell/widgets/sheet.component';

/** The sheet that asks a seller how his buyer pays. It has to be answered; the first option is marked at first. */
@Component({
  selector: 'app-payment-choice',
  imports: [ButtonComponent, SheetComponent],
  template: `
    <app-sheet heading="Escolha a forma de pagamento" closable="false">
      <div class="v-stack">
        <div class="options">
          @for (option of options(); track option.value) {
            @let chosen = option.value === selectedOption();
            <button
              type="button"
              class="v-pick"
              [class.is-on]="chosen"
              [attr.aria-pressed]="chosen"
              (click)="selectedOption.set(option.value)"
            >
              <img [src]="option.picture" alt="" width="24" height="24" />
              <b>{{ option.label }}</b>
            </button>
          }
        </div>
        <p class="v-muted"><ng-content /></p>
        <vendaro-button action="Avançar" (click)="confirmed.emit(selectedOption())" />
      </div>
    </app-sheet>
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(8.5rem, 1fr));
      gap: var(--v-3);
    }
    .v-pick {
      flex-direction: column;
      padding-block: var(--v-4);
      text-align: center;
    }
  `,
})
export class PaymentChoiceComponent<T> {
  readonly options = input.required<readonly { value: T; label: string; picture: string }[]>();
  readonly confirmed = output<T>();

  protected readonly selectedOption = linkedSignal(() => this.options()[0].value);
}
