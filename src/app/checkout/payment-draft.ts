import { computed, Injectable, linkedSignal, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { CreditLimit, PaymentDeadline } from '../account/user.model';
import type { MarketId } from '../markets/market.model';
import { lastValueOf } from '../shell/core/read-value';
import { waitedFor } from '../shell/core/waited-for';
import { sumOf, takeOff } from '../shell/widgets/money';
import { cardKindOf } from './card-kind';
import { makeInstallmentsList } from './make-installments-list';
import type { CardKind, MostInstallments, PaymentEntry, PaymentKind, SavedCard } from './payment.model';
import { PaymentService } from './payment.service';
import {
  addPaymentList,
  billetEntry,
  entryOf,
  pixEntry,
  settlePayments,
  walletAmountOf,
  walletEntry,
} from './payments-list';
import { QrService } from './qr.service';
import type { Frequency } from './recurring-purchase.service';

/** What a page knows of the thing to pay. */
export interface Bill {
  marketId: MarketId;
  /** The cart's `total_price`, to which the payments add up. */
  totalPrice: number;
  /** All that comes off the products, a coupon included. */
  discounts: number;
  /** What is shown. Instalments divide what the wallet leaves of it. */
  total: number;
  /** Undefined until they are known. */
  mostInstallments?: MostInstallments;
  /** Where a bank slip is on offer. */
  billetUserBalance?: CreditLimit;
}

/** In the order of the tiles. `key` is a kind's word in `MostInstallments`. */
const kinds: Record<PaymentKind, { providers: string[]; key: string }> = {
  'credit-card': { providers: ['cielo', 'quelvi'], key: 'cielo' },
  pix: { providers: ['pix'], key: 'pix' },
  voucher: { providers: ['vr'], key: 'vr' },
  boleto_borcelo: { providers: [], key: 'boleto_borcelo' },
  ticket: { providers: ['ticket'], key: 'vr' },
};

type ChosenMethods = Partial<Record<PaymentKind, SavedCard>>;

/**
 * How the customer is going to pay. Each page that hosts the payment step provides its own.
 * The payments list follows from the choices, so that what is sent is what is shown.
 */
@Injectable()
export class PaymentDraft {
  private readonly source = signal<() => Bill | undefined>(() => undefined);
  private readonly bill = computed(() => this.source()());
  private readonly marketId = computed(() => this.bill()?.marketId);

  /** Counts the changes of the saved methods. A read that was sent before the last of them gives way to a newer. */
  private readonly savedChanges = signal(0);
  private readonly savedRead = resource({
    params: () => (this.marketId() === undefined ? undefined : { change: this.savedChanges() }),
    loader: async () => (await waitedFor(this.paymentService.get())).results,
  });
  private readonly optionsRead = resource({
    params: this.marketId,
    loader: async ({ params }) => (await waitedFor(this.paymentService.getOptions(params))).results,
  });
  private readonly walletRead = resource({
    params: this.marketId,
    loader: () => waitedFor(this.cashbackService.getBalance()),
  });
  private readonly options = lastValueOf(this.optionsRead, this.marketId);
  private readonly saved = lastValueOf(this.savedRead);
  private readonly balance = lastValueOf(this.walletRead);
  /** Nobody waits for them who pays by Pix. */
  readonly awaitsSaved = computed(() => !this.saved() && this.savedRead.isLoading());
  readonly lacksSaved = computed(
    () => !this.saved() && !!this.savedRead.error() && !this.savedRead.isLoading(),
  );
  /** The step can be shown when this is ready. Neither the saved methods nor the wallet are waited for. */
  readonly state = computed(() => {
    if (this.options()) return 'ready';
    return this.optionsRead.error() && !this.optionsRead.isLoading() ? 'failed' : 'loading';
  });

  readonly total = computed(() => this.bill()?.total ?? 0);
  readonly paymentList = computed(() => this.saved() ?? []);
  readonly billetUserBalance = computed(() => this.bill()?.billetUserBalance);
  private readonly providers = computed(() => this.options()?.map(({ provider }) => provider) ?? []);
  readonly offeredKinds = computed(() =>
    (Object.keys(kinds) as PaymentKind[]).filter((kind) => {
      if (kind === 'boleto_borcelo') return (this.billetUserBalance()?.tolerance_limit ?? 0) > 0;
      return kinds[kind].providers.some((provider) => this.providers().includes(provider));
    }),
  );

  private readonly picked = signal<ChosenMethods>({});
  /**
   * By kind: the card, the VR card and the Ticket account that their tiles show. A method that the customer has chosen
   * counts as long as he has it; else the default card and VR card do that the store accepts. Where none is the default,
   * the first one counts once he has selected its kind. What has been shown so stays, whatever is the default or the
   * first one by now.
   */
  readonly chosenMethods = linkedSignal<ChosenMethods, ChosenMethods>({
    source: () => this.picked(),
    computation: (picked, previous) => this.methodsFor(picked, previous?.value),
  });
  private readonly kind = signal<PaymentKind | undefined>(undefined);
  /** A code belongs to the card that it was typed for. */
  private readonly card = signal<{ cvv: string; cardId?: number; installments: number }>({
    cvv: '',
    installments: 1,
  });
  /** `wasChosenLast`: it was switched on after the kind was chosen. The list to send keeps the order of the choices. */
  private readonly wallet = signal<{ isUsed: boolean; wasChosenLast: boolean; amount?: number }>({
    isUsed: false,
    wasChosenLast: false,
  });
  private readonly deadline = signal<PaymentDeadline | undefined>(undefined);
  private readonly chosenFrequency = signal<Frequency | null>(null);

  readonly typePaymentSelected = computed<PaymentKind>(() => {
    const methods = this.chosenMethods();
    return this.kind() ?? (methods.voucher && !methods['credit-card'] ? 'voucher' : 'credit-card');
  });
  /** In memory only. */
  readonly cardValueCVV = computed(() => {
    const { cvv, cardId } = this.card();
    return cardId === this.chosenMethods()['credit-card']?.id ? cvv : '';
  });
  readonly billetDeadline = this.deadline.asReadonly();
  /** Only a card shows its frequency, so only a card's order comes again. */
  readonly frequency = computed(() =>
    this.typePaymentSelected() === 'credit-card' ? this.chosenFrequency() : null,
  );

  private readonly most = computed(
    () => this.bill()?.mostInstallments?.[kinds[this.typePaymentSelected()].key],
  );
  readonly installmentsList = computed(() => makeInstallmentsList(this.most(), this.besideWallet()));
  readonly installmentSelected = computed(() => {
    const { installments } = this.card();
    return this.bill()?.mostInstallments
      ? Math.max(1, Math.min(installments, this.most() ?? 1))
      : installments;
  });

  /** The wallet's balance; 0 when it can't be read. */
  readonly amountCashback = computed(() => Math.max(0, sumOf(this.balance()?.valorDisponivel)));
  /** The wallet pays products only, and no more than they cost after discounts. */
  readonly mostCashback = computed(() =>
    Math.max(0, Math.min(this.amountCashback(), takeOff(this.bill()?.totalPrice, this.bill()?.discounts))),
  );
  /** A bank slip pays the whole order. */
  readonly takesCashback = computed(() => this.typePaymentSelected() !== 'boleto_borcelo');
  readonly useBalanceCashback = computed(() => this.wallet().isUsed && this.takesCashback());
  /** What the amount field shows. */
  readonly cashbackAmount = computed(() => Math.min(this.wallet().amount ?? Infinity, this.mostCashback()));
  /** The customer can hide the balance from who looks over his shoulder. */
  readonly viewBalanceCashback = signal(true);

  private readonly mainEntry = computed(() => {
    const kind = this.typePaymentSelected();
    const deadline = this.deadline();
    if (kind === 'pix') return pixEntry(this.most());
    if (kind === 'boleto_borcelo') return deadline && billetEntry(deadline.id, this.most());
    const method = this.chosenMethods()[kind];
    return method && entryOf(method);
  });
  private readonly list = computed(() => {
    const { wasChosenLast } = this.wallet();
    const main = this.mainEntry();
    const wallet = this.useBalanceCashback() ? walletEntry(this.cashbackAmount()) : undefined;
    const choices = wasChosenLast ? [main, wallet] : [wallet, main];
    return choices.filter((entry) => !!entry).reduce(addPaymentList, []);
  });
  /** What the wallet pays of this order. */
  readonly cashbackUsed = computed(() => walletAmountOf(this.list()));
  /** What the wallet leaves to the other way to pay. */
  readonly besideWallet = computed(() => takeOff(this.total(), this.cashbackUsed()));
  readonly hasPixToPay = computed(() => this.typePaymentSelected() === 'pix' && this.besideWallet() > 0);
  /** The selected kind has its method or its term; a card may still lack its code. */
  readonly hasMethod = computed(() => !!this.mainEntry());
  readonly isComplete = computed(
    () => this.hasMethod() && (this.typePaymentSelected() !== 'credit-card' || !!this.cardValueCVV()),
  );

  constructor(
    private readonly paymentService: PaymentService,
    private readonly cashbackService: QrService,
  ) {
    paymentService.changed$.pipe(takeUntilDestroyed()).subscribe(() => this.readSavedAgain());
  }

  /** For the page. The saved methods, the store's providers and the wallet are read as soon as there is a bill. */
  follow(bill: () => Bill | undefined): void {
    this.source.set(bill);
  }

  retry(): void {
    for (const read of [this.savedRead, this.optionsRead]) if (read.error()) read.reload();
  }

  /** The store may have stopped taking what it has refused. */
  noteRefusal(): void {
    this.optionsRead.reload();
  }

  /** Where it is used: cards may have been deleted elsewhere, and the wallet may have paid something else. */
  shownReads() {
    const hasSavedMethod = !!this.chosenMethods()[this.typePaymentSelected()];
    return [
      ...(hasSavedMethod ? [this.savedRead] : []),
      ...(this.useBalanceCashback() ? [this.walletRead] : []),
    ];
  }

  selectTypePayment(kind: PaymentKind): void {
    if (kind !== this.typePaymentSelected()) {
      this.card.update((card) => ({ ...card, installments: 1 }));
      this.wallet.update((wallet) => ({ ...wallet, wasChosenLast: false }));
    }
    this.kind.set(kind);
  }

  /** Selects the kind too. */
  chooseMethod(kind: 'credit-card' | 'voucher' | 'ticket', method: SavedCard): void {
    this.selectTypePayment(kind);
    if (!this.paymentList().some(({ id }) => id === method.id)) this.readSavedAgain();
    this.picked.update((picked) => ({ ...picked, [kind]: method }));
  }

  /** The sheet of a VR card asks for no security code. */
  chooseInstallments(installments: number, cvv = this.cardValueCVV()): void {
    this.card.set({ cvv, cardId: this.chosenMethods()['credit-card']?.id, installments });
  }

  forgetCVV(): void {
    this.card.update((card) => ({ ...card, cvv: '' }));
  }

  useCashback(isUsed: boolean): void {
    this.wallet.update((wallet) => ({ ...wallet, isUsed, wasChosenLast: true }));
  }

  chooseCashbackAmount(amount: number | null): void {
    this.wallet.update((wallet) => ({ ...wallet, amount: Math.max(0, sumOf(amount)) }));
  }

  chooseDeadline(deadline: PaymentDeadline | undefined): void {
    this.deadline.set(deadline);
  }

  /** Null: the order comes just once. */
  chooseFrequency(frequency: Frequency | null): void {
    this.chosenFrequency.set(frequency);
  }

  /** The list to send. */
  payments(): PaymentEntry[] {
    const card = { cvv: this.cardValueCVV(), installments: this.installmentSelected() };
    return settlePayments(this.list(), this.bill()?.totalPrice ?? 0, card);
  }

  /** What a person reads of the payment. */
  says(): unknown {
    const parts = this.payments().map(({ provider, card_number, amount, installments }) => [
      provider,
      card_number?.slice(-4),
      amount,
      // A Pix is paid at once, whatever number it is sent with.
      provider === 'pix' ? 1 : installments,
    ]);
    return [parts, this.billetDeadline()?.descricao, this.isComplete()];
  }

  private methodsFor(
    { 'credit-card': card, voucher, ticket }: ChosenMethods,
    shown?: ChosenMethods,
  ): ChosenMethods {
    const saved = this.paymentList();
    // One that was just added may be missing until the list is read again.
    const isListOld = this.savedRead.isLoading() || !this.savedRead.hasValue();
    const listed = (method?: SavedCard) => saved.find(({ id }) => id === method?.id);
    const known = (method?: SavedCard) => listed(method) ?? (isListOld ? method : undefined);
    const usual = (kind: PaymentKind, cardKind: CardKind) => {
      const accepted = saved.filter(
        (one) => this.providers().includes(one.provider) && cardKindOf(one) === cardKind,
      );
      return accepted.findLast((one) => one.default) ?? (this.kind() === kind ? accepted.at(0) : undefined);
    };
    return {
      'credit-card': known(card) ?? listed(shown?.['credit-card']) ?? usual('credit-card', 'credit-card'),
      voucher: known(voucher) ?? listed(shown?.voucher) ?? usual('voucher', 'vr-card'),
      ticket: known(ticket),
    };
  }

  private readSavedAgain(): void {
    this.savedChanges.update((count) => count + 1);
  }
}
