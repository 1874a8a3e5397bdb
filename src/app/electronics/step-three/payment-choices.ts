import { Injectable, signal } from '@angular/core';
import { cardKindOf } from '../../checkout/card-kind';
import { readAgain } from '../../checkout/known-answer';
import { PaymentService } from '../../checkout/payment.service';
import { logFailure } from '../../shell/core/log-failure';
import { waitedFor } from '../../shell/core/waited-for';
import { CheckoutDoverService } from '../checkout-dover.service';
import { CheckoutVisit } from '../checkout-page/checkout-visit';
import type { PaymentChoice } from '../electronics.model';

const pix: PaymentChoice = {
  type: 'pix',
  brand: 'Pagamento via pix',
  name: '',
  default: false,
  installment: 1,
  number: '',
};

/** Reads how packages can be paid: with one of the customer's cards, or with Pix. */
@Injectable({ providedIn: 'root' })
export class PaymentChoices {
  private readonly cardsRead = signal<'loading' | 'ready' | 'failed'>('loading');
  readonly cards = this.cardsRead.asReadonly();
  private newestRead?: Promise<unknown>;

  constructor(
    private readonly visit: CheckoutVisit,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly paymentService: PaymentService,
  ) {
    paymentService.changed$.subscribe(() => void this.getPayments());
  }

  /** The most instalments in which a card can be charged. */
  get mostInstallments(): number | undefined {
    return this.visit.payments().find(({ type }) => type === 'card')?.installment;
  }

  /** Pix can be chosen at once, and stays when the cards can't be read. */
  open(): Promise<void> {
    this.checkoutDoverService.setPayments([pix]);
    return this.getPayments();
  }

  async readInstallmentsAgain(): Promise<void> {
    const cart = this.visit.cart();
    if (!cart) return;
    const reading = this.paymentService
      .getInstallments(this.visit.marketId() ?? '', cart)
      .then(({ cielo }) => cielo);
    const installment = await this.visit.answerOf(readAgain(reading, this.mostInstallments));
    this.checkoutDoverService.setPayments(
      this.visit.payments().map((choice) => (choice.type === 'card' ? { ...choice, installment } : choice)),
    );
  }

  async getPayments(): Promise<void> {
    const cart = this.visit.cart();
    if (!cart) return;
    this.cardsRead.set('loading');
    const reading = waitedFor(
      Promise.all([
        this.paymentService.get(),
        this.paymentService.getInstallments(this.visit.marketId() ?? '', cart),
      ]),
    );
    this.newestRead = reading;
    const answers = await this.visit.answerOf(reading).catch(logFailure('Cards'));
    if (reading !== this.newestRead) return;
    this.cardsRead.set(answers ? 'ready' : 'failed');
    if (!answers) return;

    const [{ results }, { cielo: installment }] = answers;
    this.checkoutDoverService.setPaymentList(results);
    const cards = results.filter(cardKindOf).map((card): PaymentChoice => ({
      ...card,
      type: 'card',
      paymentId: card.id,
      installment,
    }));
    this.checkoutDoverService.setPayments([...cards, pix]);
  }
}
