import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { UserService } from '../account/user.service';
import { CartChangesService } from '../cart/cart-changes.service';
import type { Cart } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import { LineQuantityService } from '../cart/line-quantity.service';
import { MarketService } from '../markets/market.service';
import { OpenMarketService } from '../markets/open-market.service';
import { longestRead } from '../markets/visit-reader.service';
import type { Visit } from '../markets/visit.model';
import { VisitService } from '../markets/visit.service';
import { failureText } from '../shell/core/failure-text';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import { untilKnown } from '../shell/core/until-known';
import { waitedFor } from '../shell/core/waited-for';
import { holdsAll, type MissingItem, missingItems, unitsHeld } from './missing-items';
import type { Order } from './order.model';
import { identityOf } from './order-rules';
import { OrderService } from './order.service';

/** Leads from an order back into its store, with or without its products in the cart. */
@Injectable({ providedIn: 'root' })
export class RepurchaseService {
  constructor(
    private readonly orderService: OrderService,
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly lines: LineQuantityService,
    private readonly visits: VisitService,
    private readonly openMarket: OpenMarketService,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly modalController: ModalController,
  ) {}

  async visitStore(order: Order): Promise<void> {
    const isHere = pageOfTap(this.router);
    const customer = order.c2c_customer && identityOf(order.c2c_customer).document;
    // The store asks for one where the order names none.
    const reading = () => this.readVisit(order, { document: customer });
    const visit = await this.loading.during(reading).catch(logFailure('Store'));
    if (!visit) return this.toast.customToast('errorToast', 'Tente novamente mais tarde.', 'top', 3000);
    if (isHere()) await this.openMarket.show(visit);
  }

  /** Into the user's own cart, or that of the customer with this CPF or CNPJ. Tells the outcome itself. */
  async repurchase(order: Order, document?: string): Promise<void> {
    const isHere = pageOfTap(this.router);
    const waiting = 'Criando carrinho...';
    const refused = 'Não foi possível criar o carrinho, tente novamente mais tarde.';
    const fail = (text: string) => this.toast.customToast('errorToast', text, 'top', 3000);
    // All that may fail is read first: a cart that the server has rebuilt is never told as a failure.
    const reading = () => this.readVisit(order, { document, singleSale: !document });
    const visit = await this.loading.during(reading, waiting).catch(logFailure('Buying again'));
    if (!visit || this.visits.buyerIn(visit).lacksCustomer) return fail(refused);
    let missing: MissingItem[];
    try {
      missing = await this.loading.untilAnswered(() => this.rebuild(order, visit, document), waiting);
    } catch (reason) {
      return fail(failureText(reason, refused));
    }
    void this.toast.customToast('successToast', 'Carrinho criado com sucesso.', 'top', 3000);
    if (isHere()) await this.openMarket.show(visit);
    if (missing.length > 0) void this.showMissing(missing);
  }

  /** The order's store, for the company with this document. A partner needs none: he sells from his own cart. */
  private async readVisit(
    { market }: Order,
    { document, singleSale }: { document?: string | null; singleSale?: boolean },
  ): Promise<Visit> {
    const { user, profile } = this.visits.buyer();
    const isInSalesForce = !!(profile ?? user?.external_sale_profile);
    const readCustomer = (document: string) =>
      waitedFor(this.userService.getInfoCustomer(document), longestRead).catch(logFailure('Customer'));
    const [store, customer] = await Promise.all([
      this.marketService.getMarketDetail(market.id),
      document && isInSalesForce ? readCustomer(document) : undefined,
    ]);
    return this.visits.prepare(store, { customer, singleSale });
  }

  /** Answers what the new cart lacks. */
  private async rebuild(order: Order, visit: Visit, document?: string): Promise<MissingItem[]> {
    const buyer = this.visits.buyerIn(visit);
    const cartId = order.external_cart_id;
    const make = async () => {
      // Into the cart that the store will show. A partner sells from his own, and names the buyer later.
      const making =
        document && buyer.cartDocument
          ? this.orderService.rePurchaseSeller(buyer.cartDocument, cartId)
          : this.orderService.repurchase(cartId);
      await this.cartService.changing(making);
      return true;
    };
    // Another phone may add other products meanwhile.
    const unitsIn = (carts: Cart[]) => unitsHeld(order.items, carts);
    let unitsBefore: number | undefined;
    const send = async (before: Cart[]) => {
      unitsBefore ??= unitsIn(before);
      const isMadeIn = (carts: Cart[]) => unitsIn(carts) > Number(unitsBefore) || undefined;
      // Lines that held as many already don't grow.
      const look = async () => {
        const carts = await this.cartService.cartLoad(buyer);
        return isMadeIn(carts) || holdsAll(order.items, carts) || undefined;
      };
      if (isMadeIn(before)) return;
      await untilKnown(make, look);
      // Lines that held as many already don't grow.
      if (!holdsAll(order.items, before)) this.cartService.expectChange(buyer, before);
    };
    await this.cartChanges.quietly({ buyer, about: { name: `order ${order.id}` } }, send);
    const carts = await this.cartService.knownCarts(buyer).catch(logFailure('Carts'));
    if (!carts) return [];
    this.lines.reprice(buyer, carts);
    return missingItems(order.items, carts);
  }

  private async showMissing(missing: MissingItem[]): Promise<void> {
    const { MissingItemsModal } = await import('./missing-items.modal');
    await MissingItemsModal.open(this.modalController, missing);
  }
}
