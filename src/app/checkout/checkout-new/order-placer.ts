import { Injectable, signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { CartService } from '../../cart/cart.service';
import type { PlacedSale } from '../../cart/checkout-request.model';
import { PageStoreService } from '../../device/page-store.service';
import { AlgoliaService } from '../../products/algolia.service';
import { PriceVariationService } from '../../products/price-variation.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { FirebaseService } from '../../shell/core/firebase.service';
import type { HttpFailure } from '../../shell/core/http-failure';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { ToastService } from '../../shell/core/toast.service';
import { OrderDraft } from '../order-draft';
import { checkoutRequest, partnerSaleRequest, salesForceSaleRequest } from '../order-requests';
import { paymentFailedText } from '../payment.model';
import { type Purchase, PurchaseService, unconfirmedText } from '../purchase.service';
import { type Frequency, RecurringPurchaseService } from '../recurring-purchase.service';
import { sellerSuccessRoute, successOpener, successRoute } from '../success-route';
import { purchaseEvent } from './purchase-event';

interface Way<T> extends Pick<Purchase<T>, 'send' | 'cleanUp' | 'message'> {
  routeOf: (answer: T) => unknown[];
  explain?: (failure: HttpFailure) => void;
}

/** Sends the page's draft as an order or a sale, and leads on or says why not. */
@Injectable()
export class OrderPlacer {
  /** The error banner's text. */
  readonly message = signal<string | undefined>(undefined);
  private readonly placing = oneAtATime();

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
  ) {}

  async doCheckout(): Promise<void> {
    const { order } = this;
    if (!order.isDeliverable() || !order.payment.isComplete()) return;
    const [{ id }, frequency] = [order.cart(), order.payment.frequency()];
    await this.place({
      message: 'Processando pagamento...',
      send: () => this.cartService.checkout(checkoutRequest(order)),
      cleanUp: [
        (orderId) => frequency && this.repeat(orderId, frequency),
        () => this.priceVariationService.removeCustomPriceProducsCart(),
        () => this.algoliaService.sendEvent('conversion', 'eventNameCheckoutFinished', [id]),
        () => this.firebaseService.registerFirebaseEvent('purchase', purchaseEvent(order)),
        () => this.pageStore.remove('segmented_campaign'),
      ],
      routeOf: (orderId) =>
        successRoute(order.market().id, orderId, order.profile().first_name, order.payment.hasPixToPay()),
    });
  }

  doCheckoutC2c(): Promise<void> {
    const { id } = this.order.cart();
    const byLink = this.order.paymentPickup() !== 'pickup';
    return this.place<PlacedSale>({
      message: 'Processando Checkout...',
      send: async () => {
        const request = partnerSaleRequest(this.order);
        return byLink
          ? { order_id: await this.cartService.checkoutC2C(id, request) }
          : this.cartService.salesForceCheckout(id, request);
      },
      cleanUp: [
        () => byLink && this.priceVariationService.removeCustomPriceProducsCart(),
        () => this.algoliaService.sendEvent('conversion', 'eventNameCheckoutC2CFinished', [id]),
        () => this.alertsService.showToast('Pedido realizado com sucesso!', 'successToast'),
      ],
      routeOf: (sale) => this.saleRoute(sale),
      explain: (failure) => {
        const texts = [failure.field('initial_phone'), byLink && failure.detail].flat();
        const told = texts.filter((text) => typeof text === 'string').filter(Boolean);
        for (const text of told) void this.alertsService.showToast(text);
        if (!byLink || told.length === 0) this.showFailure(failure);
      },
    });
  }

  doCheckoutSalesforce(): Promise<void> {
    const { id } = this.order.cart();
    return this.place({
      message: 'Finalizando venda...',
      send: () => this.cartService.salesForceCheckout(id, salesForceSaleRequest(this.order)),
      cleanUp: [() => this.priceVariationService.removeCustomPriceProducsCart(id)],
      routeOf: ({ order_id }) => this.saleRoute({ order_id }),
    });
  }

  private async place<T>({ routeOf, explain, send, ...purchase }: Way<T>): Promise<void> {
    const { order } = this;
    if (order.reads.state() !== 'ready' || !order.isSettled() || !order.deliveryType()) return;
    const [marketId, cartId] = [order.market().id, order.cart().id];
    const isOpen = () => this.purchaseService.isListed(marketId, cartId);
    await this.placing.run(async () => {
      const placing = await this.purchaseService.place({
        ...purchase,
        cartId,
        isOpen,
        amounts: order.amounts,
        send: () => order.holdingTotal(send),
        leadOn: successOpener(this.navController, routeOf),
      });
      if (placing.outcome === 'failed') {
        if (explain) explain(placing.failure);
        else this.showFailure(placing.failure);
      } else if (placing.outcome === 'unknown' || placing.outcome === 'ignored') {
        // A second tap never gets here: what is ignored is a cart whose earlier post outlasted the wait.
        this.message.set(unconfirmedText);
      }
    });
  }

  /** The order stands without it, but the customer has asked for it. */
  private async repeat(orderId: number, { id }: Frequency): Promise<void> {
    try {
      await this.recurringPurchaseService.createSubscriptions(orderId, id);
    } catch (reason) {
      const text =
        'Seu pedido foi feito, mas a compra recorrente pode não ter sido criada. Confira no Perfil.';
      void this.toast.customToast('errorToast', text, 'top', 8000);
      throw reason;
    }
  }

  private showFailure({ detail }: HttpFailure): void {
    this.message.set(detail ?? paymentFailedText);
  }

  private saleRoute(sale: PlacedSale): unknown[] {
    return sellerSuccessRoute(this.order.market().id, sale, this.order.profile().first_name);
  }
}
