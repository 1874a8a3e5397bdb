import { Component, computed, input, linkedSignal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForwardOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { digitsOf } from '../../shell/form/field-format';
import { FieldComponent } from '../../shell/form/field/field.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { CartPackage, PackagePayment, PaymentChoice } from '../electronics.model';
import { choiceOf, packagePayment, valueWithTax } from '../package-rules';
import { CheckoutDoverService } from '../checkout-dover.service';
import { PaymentMethodComponent } from '../payment-method.component';
import { PackagePayments } from './package-payments';

addIcons({ chevronForwardOutline });

/** How one package is paid. Each change goes into the package at once: what shows here is what is sent. */
@Component({
  selector: 'app-select-payment',
  imports: [FieldComponent, IonIcon, NumberToBRLPipe, PaymentMethodComponent],
  templateUrl: './select-payment.component.html',
  styles: '.v-pick { flex-wrap: wrap; row-gap: 0 } app-payment-method { flex-basis: 9rem }',
  host: { class: 'v-stack' },
})
export class SelectPaymentComponent {
  readonly package = input.required<CartPackage>();
  readonly disabled = input(false);

  /** Kept while the payment isn't complete. Once it is, the package tells: the store may have lowered its instalments. */
  private readonly chosen = linkedSignal<PackagePayment | undefined, Partial<PackagePayment>>({
    source: () => this.package().payments,
    computation: (payment, before) => payment ?? before?.value ?? {},
  });
  /** As it was read last: the card may have been deleted. */
  protected readonly method = computed(() => choiceOf(this.chosen(), this.checkoutDoverService.payments()));
  protected readonly installment = computed(() =>
    Math.min(this.chosen().installments ?? 0, this.method()?.installment ?? 0),
  );
  protected readonly cvv = new FormControl('', { nonNullable: true });
  protected readonly digitsOnly = digitsOf;
  protected readonly valueWithTax = computed(() => valueWithTax(this.package()));

  constructor(
    private readonly packagePayments: PackagePayments,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly modalController: ModalController,
  ) {
    this.cvv.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.updatePayments());
  }

  protected async selectPayment(): Promise<void> {
    const { ChoosePaymentModal } = await import('./choose-payment.modal');
    const method = await ChoosePaymentModal.open(this.modalController);
    if (!method) return;
    const { type, paymentId } = method;
    const former = this.chosen();
    const installments = type === 'card' && former.type === 'card' ? former.installments : undefined;
    this.chosen.set({ type, paymentId, installments });
    // Another card has another code.
    if (paymentId !== former.paymentId) this.cvv.reset();
    this.updatePayments();
  }

  protected async chooseInstallment({ installment }: PaymentChoice): Promise<void> {
    const { ChooseInstallmentModal } = await import('./choose-installment.modal');
    const line = await ChooseInstallmentModal.open(this.modalController, {
      installment,
      value: this.valueWithTax(),
      chosen: this.installment(),
    });
    if (!line) return;
    this.chosen.update((chosen) => ({ ...chosen, installments: line.installment }));
    this.updatePayments();
  }

  private updatePayments(): void {
    const card = { installments: this.installment(), cvv: digitsOf(this.cvv.value) };
    this.packagePayments.updatePayments(this.package(), packagePayment(this.package(), this.method(), card));
  }
}
