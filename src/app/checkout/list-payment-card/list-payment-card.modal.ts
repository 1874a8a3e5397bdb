import { Component, computed, input, linkedSignal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { CardBrandComponent } from '../card-brand.component';
import { cardKindOf } from '../card-kind';
import type { CardKind, SavedCard } from '../payment.model';
import { PaymentService } from '../payment.service';
import { TicketSignInService } from '../ticket-sign-in.service';

/** The customer's saved methods of one kind, to pick one or to add one. */
@Component({
  selector: 'vendaro-list-payment-card-modal',
  imports: [CardBrandComponent, CardNumberPipe, SheetComponent],
  templateUrl: './list-payment-card.modal.html',
  styleUrl: './list-payment-card.modal.scss',
})
export class ListPaymentCardModal implements OnInit {
  readonly typeCard = input.required<CardKind>();
  /** What the opener knows, until the server has answered. */
  readonly paymentList = input.required<SavedCard[]>();

  private readonly newestList = linkedSignal(() => this.paymentList());
  protected readonly cards = computed(() =>
    this.newestList().filter((card) => cardKindOf(card) === this.typeCard()),
  );
  private newestRead?: Promise<unknown>;

  constructor(
    private readonly paymentService: PaymentService,
    private readonly ticketSignIn: TicketSignInService,
    private readonly modalController: ModalController,
  ) {
    paymentService.changed$.pipe(takeUntilDestroyed()).subscribe(() => void this.getPayment());
  }

  static open(
    modals: ModalController,
    typeCard: CardKind,
    paymentList: SavedCard[],
  ): Promise<SavedCard | undefined> {
    return openModal(modals, {
      component: ListPaymentCardModal,
      componentProps: { typeCard, paymentList },
      cssClass: 'modal-checkout-card',
    });
  }

  ngOnInit(): void {
    void this.getPayment();
  }

  protected async selectCard(card: SavedCard): Promise<void> {
    await this.modalController.dismiss(card);
  }

  protected async addCard(): Promise<void> {
    const kind = this.typeCard();
    if (kind === 'ticket') await this.ticketSignIn.paymentTicket();
    else {
      const { AddCardModal } = await import('../add-card/add-card.modal');
      await AddCardModal.open(this.modalController, kind);
    }
  }

  private async getPayment(): Promise<void> {
    const read = this.paymentService.get().catch(logFailure('Saved methods'));
    this.newestRead = read;
    const answer = await read;
    if (read === this.newestRead && answer?.results.length) this.newestList.set(answer.results);
  }
}
