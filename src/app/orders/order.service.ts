import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import type { MarketId } from '../markets/market.model';
import { HttpService } from '../shell/core/http.service';
import { aMoment } from '../shell/core/look-twice';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { recordsOf, resultsIn, storedRecordOf } from '../shell/core/records-of';
import { untilAdded } from '../shell/core/until-added';
import { orderOf, ordersOf, pixChargeOf } from './order-of';
import type { Order, OrderId, OrderPage, OrderRow, OrderStatus, PixCharge } from './order.model';
import { isCalledOff } from './order-rules';

export type ListQuery = `?${string}`;
type CalendarPeriod = 'all' | 'currentMonth' | 'lastMonth' | 'last3Months';

interface OrderQuoteRequest {
  user_id: number;
  file_type: 'pdf';
  user_document: string;
  user_name: string;
  seller_name: string;
}

const api = settings.apiUrl;
const ordersUrl = `${api}/v3/accounts/orders`;
/** How many orders are read to find the one of a cart, where their list doesn't name their carts. */
const mostRecent = 5;
const monthsBack = { currentMonth: 0, lastMonth: 1, last3Months: 2 };

/** Asks the commerce server about the user's orders. It keeps nothing. */
@Injectable({ providedIn: 'root' })
export class OrderService {
  private readonly changes = new Subject<void>();
  /** What was read of orders before is outdated. */
  readonly changed$ = this.changes.asObservable();

  constructor(private readonly http: HttpService) {}

  /**
   * For whoever has placed or changed an order in another way than through this service. Reads may be a moment behind the
   * change, so it is told twice.
   */
  tellChange(): void {
    this.changes.next();
    setTimeout(() => this.changes.next(), aMoment);
  }

  // Lists

  /** The first page of the orders that a query asks for, or one order. */
  get(query: ListQuery): Promise<OrderPage>;
  get(orderId: OrderId): Promise<Order>;
  get(suffix: OrderId): Promise<OrderPage | Order> {
    const text = String(suffix);
    return text.startsWith('?') ? this.getPage(this.getUrl(text)) : this.getOrderDetail(suffix);
  }

  getUrl(suffix: OrderId = ''): string {
    return `${ordersUrl}/${suffix}`;
  }

  getMorePedidos(url: string): Promise<OrderPage> {
    return this.getPage(url);
  }

  getMoreSales(url: string): Promise<OrderPage> {
    return this.getPage(url);
  }

  getProgress(onlyC2c: boolean, suffix = ''): Promise<OrderPage> {
    return this.get(`?only_c2c=${onlyC2c}${suffix}`);
  }

  /** The orders of a store that the customer gave a name. */
  async getSaved(marketId: MarketId): Promise<{ results: Order[] }> {
    const answer = await orNothing(
      this.http.get(`${api}/market/${pathSegment(marketId)}/order/`, {
        favorites: 'true',
      }),
    );
    const saved = ordersOf(resultsIn(answer));
    return { results: saved.map((order) => ({ ...order, market: { ...order.market, id: marketId } })) };
  }

  // One order

  async getOrderDetail(orderId: OrderId): Promise<Order> {
    return orderOf(await this.http.get(this.getUrl(pathSegment(orderId))));
  }

  /**
   * The order that a cart or a package has become; undefined where no list knows of one. `isSale`: made by the user for
   * somebody else, of which a server may list some among his own purchases.
   */
  async findOfCart(cartId: number | string, isSale = false): Promise<Order | undefined> {
    const pages = [
      this.getProgress(false, '&page=1'),
      ...(isSale ? [this.getProgress(true, '&page=1')] : []),
    ];
    const rows = (await Promise.all(pages)).flatMap(({ results }) => results).sort(newestFirst);
    const isOfCart = (order: Pick<Order, 'external_cart_id'>) =>
      String(order.external_cart_id) === String(cartId);
    const named = rows.filter(isOfCart);
    // A row may not name its cart. The order itself does.
    const silent = rows.filter(({ external_cart_id }) => !external_cart_id);
    const asked = named.length > 0 ? named : silent.slice(0, mostRecent);
    const reads = await Promise.allSettled(asked.map(({ id }) => this.getOrderDetail(id)));
    const read = reads.flatMap((one) => (one.status === 'fulfilled' ? [one.value] : []));
    const ofCart = named.length > 0 ? read : read.filter(isOfCart);
    if (ofCart.length === 0 && read.length < asked.length) throw new Error('An order could not be read');
    // A store may have split the cart into several orders, and have cancelled one of them.
    return ofCart.find((one) => !isCalledOff(one)) ?? ofCart.at(0);
  }

  /** The statuses that an order passes when all goes well. */
  async getStatusList(orderId: OrderId): Promise<OrderStatus[]> {
    const answer = await orNothing(this.http.get(`${api}/v2/order/${pathSegment(orderId)}/status-list/`));
    return recordsOf<Record<string, string>>(answer)
      .flatMap((record) => Object.entries(record))
      .map(([id, name]) => ({ id: parseInt(id, 10), name }));
  }

  async review(
    orderId: OrderId,
    marketId: MarketId,
    body: { rating: number; comment: string },
  ): Promise<void> {
    const send = () => this.http.post(`${orderUrl(marketId, orderId)}review/`, body);
    const findReviewed = async () => [await this.getOrderDetail(orderId)].filter(({ reviewed }) => reviewed);
    await untilAdded(send, findReviewed);
    this.tellChange();
  }

  /** The address of the order's quote. Fails also where the server answers that it made none. */
  async fileGenerate(orderId: OrderId, body: OrderQuoteRequest): Promise<string> {
    const answer = await this.http.post(`${api}/api/filegenerate/order/${pathSegment(orderId)}/`, body);
    if (typeof answer !== 'string' || !answer) throw new Error('The server made no quote');
    return answer;
  }

  // Pix

  /** Null while there is no code, which may come some seconds after the order. */
  async getPixPaymentContent(marketId: MarketId, orderId: OrderId): Promise<PixCharge | null> {
    return pixChargeOf(await orNothing(this.http.get(`${orderUrl(marketId, orderId)}pix-qrcode/`)));
  }

  async recriatePixPaymentQrcode(marketId: MarketId, orderId: OrderId): Promise<PixCharge | null> {
    return pixChargeOf(await this.http.post(`${orderUrl(marketId, orderId)}recreate-qrcode/`));
  }

  async cancelPendingPayments(marketId: MarketId, orderId: OrderId): Promise<void> {
    await this.http.post(`${orderUrl(marketId, orderId)}cancel-payments/`);
  }

  // Buying again changes a cart: screens ask `RepurchaseService`, which waits for its turn.

  async repurchase(externalCartId: Order['external_cart_id']): Promise<void> {
    await this.http.post(recreateUrl(externalCartId));
  }

  /** Into the cart of the customer with that CPF or CNPJ. */
  async rePurchaseSeller(document: string, externalCartId: Order['external_cart_id']): Promise<void> {
    await this.http.post(recreateUrl(externalCartId), { document });
  }

  private async getPage(url: string): Promise<OrderPage> {
    const answer = await orNothing(this.http.get(url));
    const next = storedRecordOf<OrderPage>(answer)?.next;
    return { results: ordersOf(resultsIn(answer)), next: typeof next === 'string' ? next : null };
  }

  // No screen calls what follows: a partner's sales, the orders of a period, and another name for a saved order.

  getAllSalesC2C(suffix = ''): Promise<OrderPage> {
    return this.getPage(ordersUrl + suffix);
  }

  buildUrl(onlyC2c: boolean, period?: CalendarPeriod, url = ''): string {
    return url || this.buildDateFilterUrl(onlyC2c, period);
  }

  buildDateFilterUrl(onlyC2c: boolean, period: CalendarPeriod = 'all'): string {
    if (period === 'all') return this.getUrl(`?only_c2c=${onlyC2c}`);
    const today = new Date();
    const first = new Date(today.getFullYear(), today.getMonth() - monthsBack[period], 1);
    return `${api}/auth/me/orders/?year_in=${first.getFullYear()}&month_in=${first.getMonth() + 1}&day_in=1`;
  }

  async update(orderId: OrderId, marketId: MarketId, body: { title: string }): Promise<void> {
    await this.http.patch(orderUrl(marketId, orderId), body);
    this.tellChange();
  }
}

function newestFirst(one: OrderRow, other: OrderRow): number {
  return Date.parse(other.ordered_at) - Date.parse(one.ordered_at) || other.id - one.id;
}

function orderUrl(marketId: MarketId, orderId: OrderId): string {
  return `${api}/market/${pathSegment(marketId)}/order/${pathSegment(orderId)}/`;
}

function recreateUrl(cartId: Order['external_cart_id']): string {
  return `${api}/api/cart/${pathSegment(cartId)}/recreate`;
}
