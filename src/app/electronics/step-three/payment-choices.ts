import { Injectable, signal } from '@angular/core';
import type { Cart } from '../../cart/cart.model';
import { cardKindOf } from '../../checkout/card-kind';
import { KnownAnswer } from '../../checkout/known-answer';
import { PaymentService } from '../../checkout/payment.service';
import { logFailure } from '../../shell/core/log-failure';
import { PersonalDataService } from '../../shell/core/personal-data.service';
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
  private readonly known = new KnownAnswer(({ marketId, cart }: { marketId: string; cart: Cart }) =>
    Promise.all([this.paymentService.get(), this.paymentService.getInstallments(marketId, cart)]),
  );
  private newestRead?: Promise<unknown>;

  constructor(
    private readonly visit: CheckoutVisit,
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly paymentService: PaymentService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => this.known.forget());
    paymentService.changed$.subscribe(() => {
      this.known.forget();
      void this.getPayments();
    });
  }

  /** Pix can be chosen at once, and stays when the cards can't be read. */
  async open(): Promise<void> {
    this.checkoutDoverService.setPayments([pix]);
    await this.getPayments();
  }

  /** False where they can't be read. */
  async getPayments(): Promise<boolean> {
    const cart = this.visit.cart();
    if (!cart) return false;
    this.cardsRead.set('loading');
    const reading = this.known.read({ marketId: this.visit.marketId() ?? '', cart });
    this.newestRead = reading;
    const answers = await this.visit.answerOf(reading).catch(logFailure('Cards'));
    if (reading !== this.newestRead) return !!answers;
    this.cardsRead.set(answers ? 'ready' : 'failed');
    if (!answers) return false;

    const [{ results }, { cielo: installment }] = answers;
    this.checkoutDoverService.setPaymentList(results);
    const cards = results.filter(cardKindOf).map((card): PaymentChoice => ({
      ...card,
      type: 'card',
      paymentId: card.id,
      installment,
    }));
    this.checkoutDoverService.setPayments([...cards, pix]);
    return true;
  }
}
