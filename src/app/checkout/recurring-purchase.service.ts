import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { NewerWrites } from '../shell/core/newer-writes';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import type { MarketId } from '../markets/market.model';
import { innerRecordsOf, recordOf, recordsOf } from '../shell/core/records-of';
import type { Fields } from '../shell/core/settled';
import { untilAdded } from '../shell/core/until-added';
import { untilGone } from '../shell/core/until-gone';

export interface Frequency {
  id: number;
  description: string;
}

export interface RecurringPurchase {
  id: number;
  market: { company_name: string; image: string };
  date_to_next_order: string;
  total_items: number;
  total_recurrence_price: number;
  origin_service_tax: number;
  origin_delivery_tax: number;
  itens: { id: number; image: string; quantity: number; brand: string; name: string; price: number }[];
}

const url = `${settings.apiUrl}/subscriptions`;

const shown: Fields<RecurringPurchase> = {
  numbers: ['total_items', 'total_recurrence_price', 'origin_service_tax', 'origin_delivery_tax'],
  dates: ['date_to_next_order'],
  records: { market: { texts: ['company_name', 'image'] } },
};

/** Orders that come again by themselves. */
@Injectable({ providedIn: 'root' })
export class RecurringPurchaseService {
  private readonly written = new NewerWrites<RecurringPurchase[]>();

  constructor(private readonly http: HttpService) {}

  /** `earlier`: the subscriptions as they were asked for before the order. */
  async createSubscriptions(
    orderId: number,
    frequency: Frequency['id'],
    earlier?: Promise<RecurringPurchase[]>,
  ): Promise<void> {
    const create = () => this.http.post(`${url}/create-subscription/`, { order_id: orderId, frequency });
    await untilAdded(create, () => this.getSubscriptions(), earlier);
  }

  async getOptionsFrequencySubscriptions(marketId: MarketId): Promise<Frequency[]> {
    const answer = await this.http.get(`${url}/frequencies/`, { market_id: marketId });
    return recordsOf<Frequency>(answer, 'id', 'description');
  }

  getSubscriptions(): Promise<RecurringPurchase[]> {
    return this.written.read(async () =>
      recordsOf<RecurringPurchase>(
        await orNothing(this.http.get(`${url}/list-subscriptions/`)),
        'id',
        shown,
      ).map(withItems),
    );
  }

  async cancelSubscription(id: number): Promise<void> {
    const cancel = () => this.http.post(`${url}/cancel-subscription/${pathSegment(id)}/`);
    await untilGone(cancel, id, () => this.getSubscriptions());
    this.written.note('list', (purchases) => purchases.some((purchase) => purchase.id === id));
  }

  async removeItemSubscription(id: number, itemId: number): Promise<void> {
    const remove = () => this.http.post(`${url}/remove-item/${pathSegment(id)}/${pathSegment(itemId)}/`);
    const itemsIn = (purchases: RecurringPurchase[]) =>
      purchases.find((listed) => listed.id === id)?.itens ?? [];
    await untilGone(remove, itemId, async () => itemsIn(await this.getSubscriptions()));
    this.written.note('list', (purchases) => itemsIn(purchases).some((item) => item.id === itemId));
  }

  async getMarketSubscription(marketId: MarketId): Promise<{ recurrence_enable?: boolean }> {
    const answer = await this.http.get(
      `${settings.apiUrl}/market/${pathSegment(marketId)}/tokenization_info/`,
    );
    return recordOf<{ recurrence_enable?: boolean }>(answer, { flags: ['recurrence_enable'] });
  }

  // No screen calls what follows: one purchase alone. The list has all that its page shows.

  async getDetailSubscriptions(id: number): Promise<RecurringPurchase> {
    const answer = await this.http.get(`${url}/subscription-detail/${pathSegment(id)}/`);
    return withItems(recordOf<RecurringPurchase>(answer, 'id', shown));
  }
}

function withItems(purchase: RecurringPurchase): RecurringPurchase {
  const itens = innerRecordsOf<RecurringPurchase['itens'][number]>(purchase.itens, 'id', {
    texts: ['image', 'brand', 'name'],
    numbers: ['quantity', 'price'],
  });
  return { ...purchase, itens };
}
