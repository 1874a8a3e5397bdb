import { settings } from '../../settings/settings';
import type { StorageService } from '../device/storage.service';
import type { VisitService } from '../markets/visit.service';
import type { MarketId } from '../markets/market.model';
import type { Product, ProductId } from '../products/product.model';
import type { HttpService } from '../shell/core/http.service';
import { isRefusal } from '../shell/core/is-refusal';
import { numberIn } from '../shell/core/number-in';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, recordOf, saysNothing } from '../shell/core/records-of';
import { CartCopy } from './cart-copy';
import { cartOf, cartsOf, isAmount } from './cart-of';
import type { Cart, DistributionCenterOffer, QuoteRequest } from './cart.model';
import type {
  CheckoutRequest,
  DeliveryType,
  PaymentChangeRequest,
  PaymentLinkRequest,
  PlacedSale,
} from './checkout-request.model';

type Id = number | string;

/** Each field of a `CheckoutRequest` has its place here: `checkout` doesn't compile while it leaves one out. */
type SentOrder = Record<
  | Exclude<keyof CheckoutRequest, 'cart' | 'deliveryType' | 'addressId'>
  | 'delivery_type'
  | 'shipping_address',
  unknown
>;

const api = settings.apiUrl;

/**
 * The part of `CartService` that places orders and asks what belongs to them: fees, packages, quotes. Nothing here
 * writes the phone's copy of the carts.
 */
export abstract class CartRequests extends CartCopy {
  /** Carts whose order the server has refused since it checked them last. */
  protected readonly refusedCarts = new Set<number>();

  constructor(
    protected readonly http: HttpService,
    storage: StorageService,
    protected readonly visits: VisitService,
  ) {
    super(storage);
  }

  /** The store of `setCurrentMarket`. */
  protected abstract get ownMarketId(): MarketId;
  protected abstract changing<T>(request: Promise<T>): Promise<T>;
  /** A cart has changed: whatever was read of it before is out of date. */
  protected abstract fallBehind(): void;
  protected abstract whileLoading<T>(request: Promise<T>): Promise<T>;

  /** The order of this cart, or of one of its packages, was refused. */
  noteRefusal(cartId: Id): void {
    this.refusedCarts.add(Number(cartId));
  }

  // Orders. Each call may place one more. It fails when the answer names no order, although there may be one.

  /** Answers the order's id. */
  async checkout(request: CheckoutRequest): Promise<number> {
    const { no_delivery_preference, delivery_starts_at, delivery_ends_at, delivery_data } = request;
    const hasWindow = !!delivery_starts_at && !!delivery_ends_at;
    const body: SentOrder = {
      cpf_on_invoice: request.cpf_on_invoice,
      seller_token: request.seller_token,
      delivery_type: request.deliveryType,
      delivery_option: request.delivery_option,
      shipping_address: request.addressId,
      payments: request.payments,
      occurence_action: request.occurence_action,
      is_nf_requested: delivery_data ? true : request.is_nf_requested,
      campaign_discount: request.campaign_discount,
      platform: request.platform,
      no_delivery_preference: hasWindow ? no_delivery_preference : undefined,
      delivery_starts_at: hasWindow ? delivery_starts_at : undefined,
      delivery_ends_at: hasWindow ? delivery_ends_at : undefined,
      delivery_data: delivery_data ?? undefined,
    };
    return orderIdOf(await this.whileLoading(this.order(request.cart, 'checkout/', body)));
  }

  /** Answers the order's id. */
  async checkoutC2C(cartId: Id, request: PaymentLinkRequest): Promise<number> {
    const { payments, cart, deliveryType, initial_phone, initial_email } = request;
    const body = {
      payments,
      cart,
      delivery_type: deliveryType,
      initial_phone,
      initial_email,
      send_checkout_link_whatsapp: true,
    };
    return orderIdOf(await this.whileLoading(this.order(cartId, 'checkout_link/', body)));
  }

  async salesForceCheckout(cartId: Id, body: object): Promise<PlacedSale> {
    return recordOf<PlacedSale>(await this.order(cartId, 'sale_checkout', body), 'order_id');
  }

  async salesForceSellerCheckout(cartId: Id, body: object): Promise<PlacedSale> {
    return recordOf<PlacedSale>(await this.order(cartId, 'checkout/sales-force', body), 'order_id');
  }

  async salesForceSellerCheckoutCartLink(cartId: Id, body: object): Promise<PlacedSale> {
    return recordOf<PlacedSale>(await this.order(cartId, 'checkout_link/sales-force', body), 'order_id');
  }

  async changePaymentMethod(marketId: MarketId, orderId: Id, request: PaymentChangeRequest): Promise<void> {
    const { deliveryType, addressId, payments, occurence_action, cart } = request;
    const body = {
      delivery_type: deliveryType,
      shipping_address: addressId,
      payments,
      occurence_action,
      cart,
    };
    const url = `${this.getUrlChangePayment(marketId, orderId)}change-payment-methods/`;
    await this.whileLoading(this.http.post(url, body));
  }

  getUrlChangePayment(marketId: MarketId, orderId: Id): string {
    return `${api}/market/${pathSegment(marketId)}/order/${pathSegment(orderId)}/`;
  }

  // Fees

  /** The service fee, 0 where the server names none. It adds the price of the services, `total_additionals`, to it. */
  async getCartServiceTaxes(
    marketId: MarketId,
    total_price: number,
    total_additionals: number,
  ): Promise<{ value: number }> {
    const url = `${api}/api/markets/${pathSegment(marketId)}/servicetax/`;
    const answer = await this.http.get(url, { total_price, total_additionals });
    return { value: amountIn(answer, 'value') ?? 0 };
  }

  /** 0 where the delivery is free, null outside the store's area. */
  async getDeliveryTax(
    marketId: MarketId,
    { total_weight, items }: Pick<Cart, 'total_weight' | 'items'>,
    coordinates: readonly [number, number],
  ): Promise<{ value: number | null }> {
    const url = `${settings.polygonUrl}/markets/${pathSegment(marketId)}/deliverytax`;
    const answering = this.http.ask(url, {
      total_weight,
      coordinates: coordinates.join(','),
      items: items.map(({ quantity, product: { category_id, main } }) => ({ quantity, category_id, main })),
    });
    return { value: amountIn(await orNothing(answering), 'value') };
  }

  // Distribution centres and packages

  async getCdInfo(marketId: MarketId, cd_id: Id): Promise<{ information_pickup?: string | null }> {
    return recordOf<{ information_pickup?: string | null }>(
      await this.http.get(`${api}/api/products/market/${pathSegment(marketId)}/deadlines/`, { cd_id }),
      { texts: ['information_pickup'] },
    );
  }

  /** What a distribution centre offers of a product that the current store has run out of. */
  async getDistributionCenterStock({ barcode }: Pick<Product, 'barcode'>): Promise<DistributionCenterOffer> {
    const { market } = this.visits.buyer();
    const url = `${api}/market/${pathSegment(market?.id)}/product/${pathSegment(barcode)}/stock-from-cd/`;
    const offer = recordOf<DistributionCenterOffer>(await this.http.get(url), 'id', {
      records: { market: { texts: ['company_name', 'delivery_estimated_time'] } },
    });
    return { ...offer, amount_in_stock: numberIn(offer.amount_in_stock) || 0 };
  }

  /** Swaps a line's product for another store's offer of it. */
  async replaceBy(
    cartId: Id,
    swap: { origin_item_id: number; replace_by: ProductId; delivery_type: DeliveryType },
  ): Promise<Cart> {
    const request = this.http.patch(`${api}/api/cart/${pathSegment(cartId)}/replace_by`, swap);
    return cartOf(await this.changing(request));
  }

  /** The packages of an electronics cart, each of which is ordered by itself. None once the last one was. */
  async split(cartId: Id): Promise<Cart[]> {
    return cartsOf(await orNothing(this.http.ask(`${api}/api/cart/${pathSegment(cartId)}/split`)));
  }

  // Quotes and summaries

  /** The address of the quote's file. Never fails. */
  async exportCart(cartId: Id, quote: QuoteRequest): Promise<string | { error: unknown }> {
    const fallback = 'Falha ao exportar carrinho';
    try {
      const address = await this.http.post(`${api}/api/filegenerate/cart/${pathSegment(cartId)}/`, quote);
      return typeof address === 'string' && address ? address : { error: fallback };
    } catch (error) {
      return { error: error === '' ? fallback : error };
    }
  }

  /** What a partner earns with this cart. */
  async getCartCommissionResume(marketId: MarketId, cartId: Id): Promise<{ total: number }> {
    const url = `${this.summariesUrl(marketId)}/${pathSegment(cartId)}/commission/resume/`;
    return { total: amountIn(await this.http.get(url), 'total') ?? 0 };
  }

  private summariesUrl(marketId: MarketId): string {
    return `${api}/v2/market/${pathSegment(marketId || this.ownMarketId)}/cart`;
  }

  private async order(cartId: Id, way: string, body: object): Promise<unknown> {
    const ordering = this.http.post(`${api}/cart/${pathSegment(cartId)}/${way}`, body);
    const isRefused = await ordering.then(() => false, isRefusal);
    // A refused order leaves the carts as they are.
    if (isRefused) this.noteRefusal(cartId);
    else this.fallBehind();
    return ordering;
  }

  // No screen calls what follows: a cart's fees, and the summaries of one cart or of a store's.

  async getCartTaxes(cartId: Id, coordinates?: string): Promise<unknown> {
    return this.http.get(`${api}/cart/${pathSegment(cartId)}/taxes/`, coordinates ? { coordinates } : {});
  }

  async getResume(marketId: MarketId): Promise<unknown> {
    return this.http.get(this.getResumeUrl(marketId));
  }

  async getCartResume(marketId: MarketId, { id }: Pick<Cart, 'id'>): Promise<unknown> {
    return this.http.get(`${this.summariesUrl(marketId)}/${pathSegment(id)}/resume/`);
  }

  getResumeUrl(marketId: MarketId): string {
    return `${this.summariesUrl(marketId)}/resume/`;
  }
}

function orderIdOf(answer: unknown): number {
  if (!/^[1-9]\d*$/.test(String(answer))) throw new Error('The server answered with no order');
  return Number(answer);
}

/** Null where the server names none. */
function amountIn(answer: unknown, name: string): number | null {
  const { [name]: value = null } = foundRecordOf<Record<string, unknown>>(answer) ?? {};
  return saysNothing(value) ? null : amountOf(value);
}

function amountOf(value: unknown): number {
  if (!isAmount(value)) throw new Error('The server answered with no amount');
  return numberIn(value);
}
