import { DestroyRef, Injectable, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { CartService } from '../../cart/cart.service';
import type { PlacedSale } from '../../cart/checkout-request.model';
import { PageStoreService } from '../../device/page-store.service';
import { awaitsPix } from '../../orders/order-rules';
import { AlgoliaService } from '../../products/algolia.service';
import { PriceVariationService } from '../../products/price-variation.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { FirebaseService } from '../../shell/core/firebase.service';
import type { HttpFailure } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ToastService, untilClosed } from '../../shell/core/toast.service';
import { OrderDraft } from '../order-draft';
import { checkoutRequest, partnerSaleRequest, salesForceSaleRequest } from '../order-requests';
import { pixPlacedText, unconfirmedText } from '../purchase-texts';
import { type Purchase, PurchaseService } from '../purchase.service';
import {
  type Frequency,
  type RecurringPurchase,
  RecurringPurchaseService,
} from '../recurring-purchase.service';
import { sellerSuccessRoute, successOpener, successRoute } from '../success-route';
import { purchaseEvent } from './purchase-event';

/** How one kind of order is sent, and what comes after it. */
interface Sending<T> extends Pick<
  Purchase<T>,
  'answerOf' | 'cleanUp' | 'message' | 'placedText' | 'unconfirmedText'
> {
  /** Made by the user for somebody else. */
  isSale?: boolean;
  /** Puts the request together, and answers what sends it. */
  prepare: () => () => Promise<T>;
  /** The page that thanks for the order or the sale. */
  routeOf: (answer: T) => unknown[];
  /** Takes the place of the error banner, which would say `text`. */
  tellFailure?: (failure: HttpFailure, text: string) => void;
}

/** Sends the page's draft as an order or a sale, and leads on or says why not. */
@Injectable()
export class OrderPlacer {
  /** On the banner. What nobody knows is no failure. */
  readonly message = signal<{ text: string; isFailure: boolean } | undefined>(undefined);
  readonly placing = oneAtATime();

  constructor(
    private readonly order: OrderDraft,
    private readonly purchaseService: PurchaseService,
    private readonly cartService: CartService,
    private readonly priceVariationService: PriceVariationService,
    private readonly recurringPurchaseService: RecurringPurchaseService,
    private readonly algoliaService: AlgoliaService,
    private readonly firebaseService: FirebaseService,
    private readonly pageStore: PageStoreService,
    private readonly alertsService: AlertsService,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    private readonly life: DestroyRef,
  ) {}

  async doCheckout(): Promise<void> {
    const { order } = this;
    // A fee that couldn't be read, or wasn't named, is asked for again by the tap.
    const mayBeDeliverable = order.isDelivery() ? !!order.currentSelectedAddress() : order.isDeliverable();
    if (!mayBeDeliverable || !order.payment.isComplete()) return;
    const { id } = order.cart();
    const { id: marketId } = order.market();
    const { first_name } = order.profile();
    const frequency = order.payment.frequency();
    // Asked for at the tap, so that a new one can leave with the thanks: who has seen those may close the app.
    const subscriptions = frequency ? this.recurringPurchaseService.getSubscriptions() : undefined;
    subscriptions?.catch(logFailure('Subscriptions'));
    const event = purchaseEvent(order);
    const isPix = order.payment.hasPixToPay();
    const card = order.payment.payments().find(({ type }) => type === 'card');
    await this.place({
      message: 'Processando pagamento...',
      placedText: isPix ? pixPlacedText : undefined,
      // Nobody asks for the subscription of an order whose answer never comes.
      unconfirmedText: frequency
        ? `${unconfirmedText} Se ele estiver lá, confira também a compra recorrente no Perfil.`
        : undefined,
      prepare: () => {
        const request = checkoutRequest(order);
        return async () => ({ orderId: await this.cartService.checkout(request), isPix, isByCard: !!card });
      },
      // An order that is found may be that of an earlier tap, paid in another way.
      answerOf: (placed) => ({
        orderId: placed.id,
        isPix: awaitsPix(placed),
        isByCard: placed.payments.some(({ provider }) => provider === card?.provider),
      }),
      cleanUp: [
        ({ orderId, isByCard }) =>
          frequency && (isByCard ? this.repeat(orderId, frequency, subscriptions) : this.tellNotRepeated()),
        () => this.priceVariationService.removeCustomPriceProducsCart(id),
        () => this.algoliaService.sendEvent('conversion', 'eventNameCheckoutFinished', [id]),
        () => this.firebaseService.registerFirebaseEvent('purchase', event),
        () => this.pageStore.remove('segmented_campaign'),
      ],
      routeOf: (placed) => successRoute(marketId, placed.orderId, first_name, placed.isPix),
    });
  }

  doCheckoutC2c(): Promise<void> {
    const { id } = this.order.cart();
    const byLink = this.order.paymentPickup() !== 'pickup';
    return this.sell({
      message: 'Processando Checkout...',
      placedText: false,
      prepare: () => {
        const request = partnerSaleRequest(this.order);
        return async () =>
          byLink
            ? { order_id: await this.cartService.checkoutC2C(id, request) }
            : this.cartService.salesForceCheckout(id, request);
      },
      answerOf: ({ id, order_number }) =>
        byLink ? { order_id: id } : { order_id: id, order_number_sequential: order_number },
      cleanUp: [
        () => this.priceVariationService.removeCustomPriceProducsCart(id),
        () => this.algoliaService.sendEvent('conversion', 'eventNameCheckoutC2CFinished', [id]),
        () => this.alertsService.showToast('Pedido realizado com sucesso!', 'successToast'),
      ],
      tellFailure: (failure, text) => {
        const toasts = textsIn(failure.field('initial_phone'));
        if (byLink && failure.detail) toasts.push(failure.detail);
        for (const toast of toasts) void this.alertsService.showToast(toast);
        if (!byLink || toasts.length === 0) this.message.set({ text, isFailure: true });
      },
    });
  }

  doCheckoutSalesforce(): Promise<void> {
    const { id } = this.order.cart();
    return this.sell({
      message: 'Finalizando venda...',
      prepare: () => {
        const request = salesForceSaleRequest(this.order);
        return async () => {
          const { order_id } = await this.cartService.salesForceCheckout(id, request);
          return { order_id };
        };
      },
      answerOf: ({ id }) => ({ order_id: id }),
      cleanUp: [() => this.priceVariationService.removeCustomPriceProducsCart(id)],
    });
  }

  private sell(sale: Omit<Sending<PlacedSale>, 'routeOf'>): Promise<void> {
    const { id: marketId } = this.order.market();
    const { first_name } = this.order.profile();
    return this.place({
      ...sale,
      isSale: true,
      routeOf: (placed) => sellerSuccessRoute(marketId, placed, first_name),
    });
  }

  private async place<T>(sending: Sending<T>): Promise<void> {
    const { order } = this;
    if (order.reads.state() !== 'ready' || !order.isSettled() || !order.deliveryType()) return;
    const buyer = order.reads.buyer();
    const cartId = order.cart().id;
    const isUnlisted = sending.isSale && !order.profile().c2c_seller;
    await this.placing.run(async () => {
      // The banner of an earlier try.
      this.message.set(undefined);
      const placing = await this.purchaseService.place({
        cartId,
        message: sending.message,
        review: {
          confirm: () => {
            const says = order.says();
            return says && { says, send: sending.prepare() };
          },
          readAgain: () => order.readAgain(),
        },
        find: this.purchaseService.finder(cartId, () => this.purchaseService.isListed(buyer, cartId), {
          isSale: sending.isSale,
          isUnlisted,
        }),
        answerOf: sending.answerOf,
        cleanUp: sending.cleanUp,
        leadOn: successOpener(this.navController, sending.routeOf),
        placedText: sending.placedText,
        unconfirmedText: sending.unconfirmedText,
        isUnlisted,
        screen: this.life,
      });
      if (placing.outcome === 'failed' && placing.failure.status) order.noteRefusal();
      if (placing.outcome === 'failed' && sending.tellFailure) {
        sending.tellFailure(placing.failure, placing.text);
      } else if ('text' in placing) {
        this.message.set({ text: placing.text, isFailure: placing.outcome === 'failed' });
      }
    });
  }

  /** The order stands even without its subscription, but the customer has asked for one: he is told of a failure. */
  private async repeat(
    orderId: number,
    { id }: Frequency,
    earlier?: Promise<RecurringPurchase[]>,
  ): Promise<void> {
    try {
      await this.recurringPurchaseService.createSubscriptions(orderId, id, earlier);
    } catch (reason) {
      const text =
        'Seu pedido foi feito, mas a compra recorrente pode não ter sido criada. Confira no Perfil.';
      void this.toast.customToast('errorToast', text, 'top', untilClosed);
      throw reason;
    }
  }

  /** The order that was found may wait for its Pix: only a card pays again by itself. */
  private tellNotRepeated(): Promise<void> {
    const text =
      'Seu pedido foi feito, mas a compra recorrente não foi criada: ela só vale para pedidos pagos com cartão.';
    return this.toast.customToast('errorToast', text, 'top', untilClosed);
  }
}

/** What a server says of a field: one text, or a list of them. */
function textsIn(value: unknown): string[] {
  return [value].flat().filter((text): text is string => typeof text === 'string' && text !== '');
}
