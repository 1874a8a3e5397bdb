import { type DestroyRef, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { CartService } from '../cart/cart.service';
import { StorageService } from '../device/storage.service';
import type { Buyer } from '../markets/buyer';
import { VisitService } from '../markets/visit.service';
import type { Order } from '../orders/order.model';
import { OrderService } from '../orders/order.service';
import type { HttpFailure } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { pageOfTap } from '../shell/core/page-of-tap';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { ToastService, type ToastStyle } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { numberToBRL } from '../shell/widgets/number-to-brl.pipe';
import type { AmountChange } from './amounts';
import { type ConfirmedCart, ConfirmedCarts } from './confirmed-carts';
import { paymentFailedText } from './payment.model';

/** What the customer has confirmed, and how he hears what became of it. */
export interface Purchase<T> extends ConfirmedCart<T> {
  /** Steps that start once the order is placed, each on its own. None can undo the order. */
  cleanUp?: ((answer: T) => unknown)[];
  /** Opens the page that follows the order, while the overlay still covers the checkout. */
  leadOn?: (answer: T) => Promise<unknown>;
  /** Told to a customer who has gone to another page meanwhile; false where a step of `cleanUp` tells him. */
  placedText?: string | false;
  /** Told of a refusal, in place of the server's own words. */
  failedText?: string;
  /** Told when the request came to nothing, in place of "O pedido não foi feito". */
  undoneText?: string;
  /** Of the page that shows a failure. Once that page is gone a toast tells the failure, even if it was opened anew. */
  screen?: DestroyRef;
  /** On the overlay. */
  message?: string;
  /** The caller's own screen shows the wait: no overlay then. */
  showsWait?: boolean;
}

/** How an order that is found again takes the place of a lost answer. */
export interface OrderRecord<T> {
  /** What the request that placed it has answered. */
  answerOf: (order: Order) => T;
  /** Made by the user for somebody else. */
  isSale?: boolean;
}

type Placing<T> =
  | { outcome: 'placed'; answer: T }
  /** There is no order, and the customer may try again. */
  | { outcome: 'failed'; failure: HttpFailure; text: string }
  /** There may be an order: tell `unconfirmedText`. */
  | { outcome: 'unknown' }
  /** Tell `unconfirmedText` too: an earlier confirmation of the cart is being worked on, or has made its order. */
  | { outcome: 'ignored' }
  /** Nothing more to do: the customer has heard of it in a toast, or sees that his cart is closed. */
  | { outcome: 'told' };

export const unconfirmedText = 'Não foi possível confirmar o pedido. Confira em Meus pedidos.';
const placedText = 'Pedido realizado com sucesso! Acompanhe em Meus pedidos.';
export const pixPlacedText = 'Pedido realizado! Pague o Pix em Meus pedidos.';
const undoneText = 'O pedido não foi feito. Tente novamente.';
const uncheckedText = 'Não foi possível conferir o valor do pedido. Tente novamente.';

/** The only way to the requests that buy. Whatever becomes of one, the customer is told, wherever he is by then. */
@Injectable({ providedIn: 'root' })
export class PurchaseService {
  private readonly confirmedCarts = new ConfirmedCarts(this.storage, this.personalData);
  /** The carts whose purchases have outlasted their overlay. */
  private readonly lateCarts = this.personalData.keptSignal<readonly string[]>([]);

  constructor(
    private readonly cartService: CartService,
    private readonly orderService: OrderService,
    private readonly loading: LoadingService,
    private readonly storage: StorageService,
    private readonly personalData: PersonalDataService,
    private readonly visits: VisitService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  /**
   * Ends once it is known what became of the purchase, and never rejects. Like every request, it doesn't end for
   * somebody who signed out. Shows the overlay itself; after that, the checkout tells of the wait while `isLate`.
   */
  async place<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const working = this.orderAndTell(purchase);
    if (purchase.showsWait) return working;
    const id = String(purchase.cartId);
    await this.loading
      .during(() => working, purchase.message)
      .catch(() => this.lateCarts.update((ids) => [...ids, id]));
    const placing = await working;
    this.lateCarts.update((ids) => ids.filter((other) => other !== id));
    return placing;
  }

  isLate(cartId: number | string): boolean {
    return this.lateCarts().includes(String(cartId));
  }

  /** `isOpen` for a whole cart. Asked by its id, an ordered cart would answer like an open one. */
  async isListed(buyer: Buyer, cartId: number | string): Promise<boolean> {
    const carts = await this.cartService.get(buyer.market?.id ?? '', { force: true, buyer });
    return carts.some(({ id }) => String(id) === String(cartId));
  }

  /** `find` for a cart or a package. */
  async findOrder<T>(
    cartId: number | string,
    { answerOf, isSale = false }: OrderRecord<T>,
  ): Promise<T | undefined> {
    const { results } = await this.orderService.getProgress(isSale, '&page=1');
    const order = results.find(({ external_cart_id }) => String(external_cart_id) === String(cartId));
    return order && answerOf(order);
  }

  private async orderAndTell<T>(purchase: Purchase<T>): Promise<Placing<T>> {
    const buyer = this.visits.buyer();
    const isOnPage = pageOfTap(this.router);
    const ordering = await this.confirmedCarts.order(purchase);

    if (ordering.outcome === 'placed') {
      this.cleanUp(purchase, buyer, ordering.answer);
      if (isOnPage()) await this.leadOn(purchase, ordering.answer);
      else if (purchase.placedText !== false) this.tell(purchase.placedText ?? placedText, 'successToast');
      return ordering;
    }
    if (ordering.outcome === 'changed') {
      this.tellChange(ordering.change);
      return { outcome: 'told' };
    }
    if (ordering.outcome === 'unchecked') {
      this.tell(uncheckedText);
      return { outcome: 'told' };
    }

    const canShowFailure = () => isOnPage() && !purchase.screen?.destroyed;
    if (ordering.outcome === 'failed' && canShowFailure()) {
      // The server may have refused amounts that changed unseen: then the customer is told of these instead.
      const change = await purchase.amounts?.readAgain().catch(() => null);
      if (change) {
        this.tellChange(change);
        return { outcome: 'told' };
      }
    }
    const text = ordering.outcome === 'failed' ? failureText(ordering.failure, purchase) : unconfirmedText;
    if (!canShowFailure()) {
      this.tell(text, 'errorToast');
      return { outcome: 'told' };
    }
    return ordering.outcome === 'failed' ? { ...ordering, text } : ordering;
  }

  private cleanUp<T>(purchase: Purchase<T>, buyer: Buyer, answer: T): void {
    this.orderService.tellChange();
    const steps = [
      () => this.cartService.removeCartFromStorage(purchase.cartId),
      () => this.visits.endSale(buyer),
      ...(purchase.cleanUp ?? []),
    ];
    for (const step of steps) {
      Promise.resolve(answer).then(step).catch(logFailure('After an order'));
    }
  }

  private async leadOn<T>(purchase: Purchase<T>, answer: T): Promise<void> {
    const leading = Promise.resolve(answer).then(purchase.leadOn);
    await waitedFor(leading).catch(logFailure('Page after an order'));
  }

  private tellChange(change: AmountChange): void {
    // A cart that is closed by now says so on its page.
    if (!change.isOver) this.tell(changeText(change));
  }

  private tell(text: string, style: ToastStyle = 'primaryToast'): void {
    void this.toast.customToast(style, text, 'top', 8000);
  }
}

function failureText<T>({ detail, status }: HttpFailure, purchase: Purchase<T>): string {
  if (status === 0) return purchase.undoneText ?? undoneText;
  return purchase.failedText ?? detail ?? paymentFailedText;
}

function changeText({ newTotal }: AmountChange): string {
  return newTotal === undefined
    ? 'O pedido mudou. Confira antes de confirmar.'
    : `O total do pedido mudou para R$ ${numberToBRL(newTotal)}. Confira e confirme novamente.`;
}
