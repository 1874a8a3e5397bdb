import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { PhoneNumberVerificationService } from '../../account/phone-number-verification.service';
import { HapticsService } from '../../device/haptics.service';
import { VisitService } from '../../markets/visit.service';
import type { Buyer } from '../../markets/buyer';
import { MarketTermsService } from '../../markets/market-terms.service';
import type { Market, MarketId } from '../../markets/market.model';
import { eventItem } from '../../products/product-event';
import { FirebaseService } from '../../shell/core/firebase.service';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { sameValues } from '../../shell/core/same-values';
import { somethingWentWrong, ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { CartChangesService } from '../cart-changes.service';
import { isBelowMinimum } from '../cart-totals';
import type { Cart, CartItem } from '../cart.model';
import { CartLinesService } from '../cart-item/cart-lines.service';
import { CartService } from '../cart.service';
import type { MissingProductAnswer } from '../checkout-request.model';
import { OrderedCartService } from '../ordered-cart.service';

/** In milliseconds: the longest wait for the store's word on substitutions. */
const patience = 5000;

/** Told where the cart isn't any more what its page has shown. */
export const modifiedText = 'Alguns itens sofreram modificação por favor verifique o carrinho';

/** The way from one cart page to the checkout that fits its store. */
@Injectable()
export class HandOverService {
  private readonly going = oneAtATime();
  private hasExchange = Promise.resolve(false);

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly lines: CartLinesService,
    private readonly orderedCart: OrderedCartService,
    private readonly visits: VisitService,
    private readonly marketTerms: MarketTermsService,
    private readonly phoneNumberVerificationService: PhoneNumberVerificationService,
    private readonly firebaseService: FirebaseService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly haptics: HapticsService,
  ) {}

  /** Asks ahead whether the store replaces missing products. No answer in time counts as no. */
  prepare(marketId: MarketId): void {
    this.hasExchange = waitedFor(this.marketTerms.getExchangeMarket(marketId), patience).then(
      ({ has_exchange }) => has_exchange,
      () => false,
    );
  }

  goToCheckout({ id, items }: Cart): Promise<void> {
    return this.going.run(async () => {
      this.haptics.notification('success');
      const isHere = pageOfTap(this.router);
      const buyer = this.visits.buyer();
      const { market } = buyer;
      const shown = unitsByGoods(items, (line) => this.lines.quantityOf(line));
      if (!buyer.user?.phone_verified)
        return void (await this.phoneNumberVerificationService.requestCodeValidation());

      const cart = await this.finalCart(buyer, id);
      if (!cart || !market || !isHere()) return;
      // He has tapped on what he saw, but another phone may have changed the cart.
      if (!sameValues(unitsByGoods(cart.items), shown))
        return this.toast.customToast('primaryToast', modifiedText, 'top', 5000);
      if (isBelowMinimum(cart, market)) return;
      const exchangeProduct = await this.askAboutMissingProducts(market);
      if (exchangeProduct !== undefined) await this.goToCheckoutStageTwo(cart, market, exchangeProduct);
    });
  }

  /** The cart once the server has every change. None when a change failed: the queue has told the customer. */
  private async finalCart(buyer: Buyer, cartId: number): Promise<Cart | undefined> {
    const read = async () => {
      // The question about missing products, which comes next, needs the store's word too.
      const [allWell] = await Promise.all([this.cartChanges.settled(), this.hasExchange]);
      return allWell ? this.cartService.knownCarts(buyer) : undefined;
    };
    try {
      const carts = await this.loading.unlessSoon(read(), 'Carregando ...');
      const cart = carts?.find(({ id }) => id === cartId);
      if (carts && !cart) await this.orderedCart.tellIfOrdered(cartId);
      return cart;
    } catch {
      await this.toast.customToast('errorToast', somethingWentWrong);
      return undefined;
    }
  }

  /** Undefined when the customer stays with his cart. */
  private async askAboutMissingProducts(market: Market): Promise<MissingProductAnswer | undefined> {
    const asksNothing =
      market.is_salesforce_customer_user || market.is_salesforce_galpori || market.is_market_place_main;
    if (asksNothing) return '';
    if (await this.hasExchange) {
      const { OfProductModal } = await import('../of-product/of-product.modal');
      return OfProductModal.open(this.modalController);
    }
    const { StockWarningModal } = await import('../notices/stock-warning.modal');
    return (await StockWarningModal.open(this.modalController)) ? '' : undefined;
  }

  private async goToCheckoutStageTwo(
    cart: Cart,
    market: Market,
    answer: MissingProductAnswer,
  ): Promise<void> {
    const items = cart.items.map(({ product, quantity }) => ({
      ...eventItem(product, quantity),
      item_variant: product.variant_name,
    }));
    this.firebaseService
      .registerFirebaseEvent('begin_checkout', { currency: 'BRL', value: cart.total_price, items })
      .catch(logFailure('Analytics'));
    await this.navController.navigateForward([
      '/tabs/market',
      checkoutOf(market),
      market.id,
      'cart',
      cart.id,
      // An empty last segment is lost on the way back, which would then open another page.
      ...(answer ? [answer] : []),
    ]);
  }
}

/** By what a line keeps when its goods are to come from another store. */
function unitsByGoods(lines: CartItem[], unitsOf = ({ quantity }: CartItem) => quantity) {
  const all: Record<string, number> = {};
  for (const line of lines) {
    const goods = line.sku || line.product.id;
    all[goods] = (all[goods] ?? 0) + unitsOf(line);
  }
  // Zero while a line is being deleted.
  return Object.entries(all)
    .filter(([, units]) => units > 0)
    .sort();
}

function checkoutOf(market: Market): string {
  if (market.is_market_place_main) return 'checkout-dover-eletro';
  if (!market.is_salesforce_galpori) return 'checkout';
  return market.is_salesforce_customer_user ? 'checkout-sales-force-customer' : 'checkout-sales-force';
}
