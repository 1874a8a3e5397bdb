import { Component, computed, input, output } from '@angular/core';
import { TotalDockComponent } from '../../checkout/total-dock.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { WholesaleCheckout } from './wholesale-checkout';

/** The bar under each step of a wholesale checkout: the total, and the button to the next step or to the order. */
@Component({
  selector: 'app-step-dock',
  imports: [ButtonComponent, TotalDockComponent],
  template: `
    <app-total-dock
      label="Valor Total:"
      [total]="checkout.totals().display_total"
      [class.confirms]="confirms()"
    >
      <vendaro-button
        [action]="action()"
        [disabled]="disabled()"
        [loading]="confirms() && checkout.taxes.isLoading()"
        (click)="next.emit()"
      />
    </app-total-dock>
  `,
  styleUrl: './step-dock.component.scss',
})
export class StepDockComponent {
  readonly action = input.required<string>();
  readonly disabled = input.required<boolean>();
  readonly next = output();

  protected readonly confirms = computed(() => this.checkout.step() === 3);

  constructor(protected readonly checkout: WholesaleCheckout) {}
}
