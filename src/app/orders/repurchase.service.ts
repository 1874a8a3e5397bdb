import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import { CartChangesService } from '../cart/cart-changes.service';
import { CartService } from '../cart/cart.service';
import { buyerOf } from '../markets/buyer';
import type { Market } from '../markets/market.model';
import { MarketService } from '../markets/market.service';
import { OpenMarketService } from '../markets/open-market.service';
import { asWholesale, sellsWholesale } from '../markets/wholesale';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import type { Order } from './order.model';
import { OrderService } from './order.service';

interface Rebuilt {
  market: Market;
  customer?: SellerCustomer;
}

/** Leads from an order back into its store, with or without its products in the cart. */
@Injectable({ providedIn: 'root' })
export class RepurchaseService {
  constructor(
    private readonly orderService: OrderService,
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly openMarket: OpenMarketService,
    private readonly router: Router,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  async visitStore(order: Order): Promise<void> {
    const askedOn = this.router.url;
    const read = () => this.marketService.getMarketDetail(order.market.id);
    const market = await this.loading.during(read).catch(logFailure('Store'));
    if (!market) return this.toast.customToast('errorToast', 'Tente novamente mais tarde.', 'top', 3000);
    if (this.router.url === askedOn) await this.enter({ market });
  }

  /** Into the user's own cart, or that of the customer with this CPF or CNPJ. Tells the outcome itself. */
  async repurchase(order: Order, document?: string): Promise<void> {
    const askedOn = this.router.url;
    const rebuilt = await this.loading
      .during(() => this.rebuild(order, document), 'Criando carrinho...')
      .catch(logFailure('Buying again'));
    if (!rebuilt) {
      const text = 'Não foi possível criar o carrinho, tente novamente mais tarde.';
      return this.toast.customToast('errorToast', text, 'top', 3000);
    }
    void this.toast.customToast('successToast', 'Carrinho criado com sucesso.', 'top', 3000);
    if (this.router.url === askedOn) await this.enter(rebuilt);
  }

  /** All that may fail is read first: a cart that the server has rebuilt is never told as a failure. */
  private async rebuild(order: Order, document?: string): Promise<Rebuilt> {
    const [store, customer, user] = await Promise.all([
      this.marketService.getMarketDetail(order.market.id),
      document ? this.userService.getInfoCustomer(document) : undefined,
      this.userService.getCurrentUser(),
    ]);
    const isWholesale = sellsWholesale(store, user?.external_sale_profile);
    const profile = customer ? await this.readSaleProfile(isWholesale) : null;
    const market = customer && isWholesale ? asWholesale(store, profile) : store;

    const buyer = buyerOf(market, { user, profile, customer: customer ?? null, singleSale: false });
    const cartId = order.external_cart_id;
    // Only the cart that the store will show is of use: a partner sells from his own, and names the buyer later.
    const send = () =>
      this.cartService.changing(
        document && buyer.cartDocument
          ? this.orderService.rePurchaseSeller(buyer.cartDocument, cartId)
          : this.orderService.repurchase(cartId),
      );
    if (!(await this.cartChanges.quietlyFor(buyer, `order ${order.id}`, send)))
      throw new Error('No cart was made');
    return { market, customer };
  }

  /** The profile of the store's kind of sale; the stored one where that can't be read. */
  private async readSaleProfile(isWholesale: boolean) {
    const read = this.userService.getExternalProfile(isWholesale ? 0 : 1);
    const profile = await waitedFor(read, 10_000).catch(logFailure('Sale profile'));
    const stored = await this.userService.getUserExternalProfileStorage();
    if (!profile) return stored;
    // The store's front lets a salesperson change to another of them.
    const customer = Array.isArray(stored?.customer) ? stored.customer : null;
    this.userService.setUserExternalProfileStorage({ ...profile, customer });
    return profile;
  }

  private async enter({ market, customer }: Rebuilt): Promise<void> {
    // Without its campaign prices a wholesale store would be dearer than by any other way in.
    const settle = market.is_wholesale ? 'everything' : 'customer';
    await this.openMarket.open(market, customer ? { settle: 'nothing', customer } : { settle });
  }
}
