import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import type { Cart } from '../cart/cart.model';
import type { MarketId } from '../markets/market.model';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { pathSegment } from '../shell/core/path-segment';
import { recordOf, resultsOf } from '../shell/core/records-of';
import { untilKnown } from '../shell/core/until-known';
import type { Fields } from '../shell/core/settled';
import type { MostInstallments, NewCreditCard, NewVoucher, PaymentOption, SavedCard } from './payment.model';

const methodsUrl = `${settings.apiUrl}/auth/me/payment-method/`;

const shown: Fields<SavedCard> = { texts: ['brand', 'nickname', 'card_number', 'bin_number'] };

/** The customer's saved ways to pay, and what a store accepts. Nothing of it is kept on the phone. */
@Injectable({ providedIn: 'root' })
export class PaymentService {
  private readonly changes = new Subject<void>();
  /** After whatever may have changed the saved methods, however late: who shows them reads them again. */
  readonly changed$ = this.changes.asObservable();

  constructor(private readonly http: HttpService) {}

  async get(): Promise<{ results: SavedCard[] }> {
    return { results: resultsOf<SavedCard>(await this.http.get(methodsUrl), 'id', 'provider', shown) };
  }

  async add(method: NewCreditCard | NewVoucher): Promise<void> {
    const save = async () => {
      await this.http.post(methodsUrl, method);
      return true;
    };
    const look = async () => (await this.get()).results.some(isMadeOf(method)) || undefined;
    await this.change(untilKnown(save, look));
  }

  async update(id: SavedCard['id'], body: NewCreditCard | { default: true }): Promise<void> {
    await this.change(this.http.patch(`${methodsUrl}${pathSegment(id)}/`, body));
  }

  async remove(id: SavedCard['id']): Promise<void> {
    await this.change(this.http.delete(`${methodsUrl}${pathSegment(id)}/`));
  }

  async getOptions(marketId: MarketId): Promise<{ results: PaymentOption[] }> {
    const answer = await this.http.get(`${settings.apiUrl}/auth/me/payment-option/`, { marketId });
    return { results: resultsOf<PaymentOption>(answer, 'provider') };
  }

  async getInstallments(
    marketId: MarketId,
    { total_price, items }: Pick<Cart, 'total_price' | 'items'>,
  ): Promise<MostInstallments> {
    const body = { total_price, items: items.map(({ product: { sku }, quantity }) => ({ sku, quantity })) };
    const answer = await this.http.post(
      `${settings.apiUrl}/market/${pathSegment(marketId)}/installments/`,
      body,
    );
    return Object.fromEntries(
      Object.entries(recordOf(answer)).map(([provider, most]) => [provider, Math.trunc(Number(most)) || 0]),
    );
  }

  private async change(write: Promise<unknown>): Promise<void> {
    // Without an answer the server may have made the change all the same.
    const mayBeDone = await write.then(() => true, isAnswerLost);
    if (mayBeDone) this.changes.next();
    await write;
  }
}

/** Of a card the server keeps no more than its last digits. */
function isMadeOf(method: NewCreditCard | NewVoucher): (saved: SavedCard) => boolean {
  return 'token' in method
    ? ({ token }) => token === method.token
    : ({ card_number, is_vr }) => !is_vr && !!card_number?.endsWith(method.card_number.slice(-4));
}
