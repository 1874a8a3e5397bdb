/*
 * Marks one of two checkout steps as current and keeps the checkout title equal to that step's
 * label. The step is derived from the visit's header progress, and an effect passes its label on
 * whenever the step changes.
 */
import { Component, computed, effect } from '@angular/core';
import { StepBarComponent, type WayStep } from '../../checkout/step-bar.component';
import { CheckoutDoverService } from '../checkout-dover.service';
import { paymentProgress } from '../header.service';
import { CheckoutVisit } from './checkout-visit';

/** The two steps. The current one gives the page its title. */
@Component({
  selector: 'app-steps',
  imports: [StepBarComponent],
  template: `<app-step-bar [steps]="steps" [current]="current()" />`,
})
export class StepsComponent {
  /**
   * The order counts: `current` is an index into this array.
   */
  protected readonly steps: WayStep[] = [
    { label: 'Entrega', icon: 'cube-outline' },
    { label: 'Pagamento', icon: 'card-outline' },
  ];
  /**
   * Only exactly `paymentProgress` selects the second step; any other value falls back to the
   * first.
   */
  protected readonly current = computed(() => (this.visit.headerProgress() === paymentProgress ? 1 : 0));

  constructor(
    private readonly visit: CheckoutVisit,
    checkoutDoverService: CheckoutDoverService,
  ) {
    effect(() => checkoutDoverService.setCheckoutTitle(this.steps[this.current()].label));
  }
}
