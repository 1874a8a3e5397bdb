import { Injectable, signal } from '@angular/core';
import type { Cart } from '../../cart/cart.model';
import { cardKindOf } from '../../checkout/card-kind';
import type { MostInstallments, SavedCard } from '../../checkout/payment.model';
import { PaymentService } from '../../checkout/payment.service';
import { logFailure } from '../../shell/core/log-failure';
import { waitedFor } from '../../shell/core/waited-for';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { PaymentChoice } from '../electronics.model';

const pix: PaymentChoice = {
  type: 'pix',
  brand: 'Pagamento via pix',
  name: '',
  default: false,
  installment: 1,
  number: '',
};

/** The customer's cards, and the most instalments that the store allows for his cart. */
type CardTerms = [{ results: SavedCard[] }, MostInstallments];

/** Reads how packages can be paid: with one of the customer's cards, or with Pix. */
@Injectable({ providedIn: 'root' })
export class PaymentChoices {
  private readonly cardsRead = signal<'loading' | 'ready' | 'failed'>('loading');
  readonly cards = this.cardsRead.asReadonly();
  private newestRead?: Promise<unknown>;

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly paymentService: PaymentService,
  ) {
    paymentService.changed$.subscribe(() => void this.getPayments());
  }

  /** Pix can be chosen at once, and stays when the cards can't be read. */
  async open(): Promise<void> {
    this.checkoutDoverService.payments.set([pix]);
    await this.getPayments();
  }

  async getPayments(): Promise<void> {
    const cart = this.checkoutDoverService.cart();
    if (!cart) return;
    this.cardsRead.set('loading');
    const reading = this.read(cart);
    this.newestRead = reading;
    const terms = await reading.catch(logFailure('Cards'));
    if (reading !== this.newestRead) return;
    if (terms) this.show(terms);
    else this.cardsRead.set('failed');
  }

  read(cart: Cart): Promise<CardTerms> {
    const marketId = this.checkoutDoverService.marketId();
    const reads = [this.paymentService.get(), this.paymentService.getInstallments(marketId, cart)] as const;
    return this.checkoutDoverService.answerOf(waitedFor(Promise.all(reads)));
  }

  show([{ results }, { cielo: installment }]: CardTerms): void {
    this.cardsRead.set('ready');
    this.checkoutDoverService.paymentList.set(results);
    const cards = results.filter(cardKindOf).map((card): PaymentChoice => ({
      ...card,
      type: 'card',
      paymentId: card.id,
      installment,
    }));
    this.checkoutDoverService.payments.set([...cards, pix]);
  }
}
