import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import type { Cart } from '../cart/cart.model';
import type { MarketId } from '../markets/market.model';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { NewerWrites } from '../shell/core/newer-writes';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { foundRecordOf, resultsOf } from '../shell/core/records-of';
import { untilAdded } from '../shell/core/until-added';
import { untilGone } from '../shell/core/until-gone';
import { holds, untilHeld } from '../shell/core/until-held';
import type { Fields } from '../shell/core/settled';
import type { MostInstallments, NewCreditCard, NewVoucher, PaymentOption, SavedCard } from './payment.model';

const methodsUrl = `${settings.apiUrl}/auth/me/payment-method/`;

const shown: Fields<SavedCard> = {
  texts: ['brand', 'nickname', 'card_number', 'bin_number'],
  flags: ['is_vr', 'default'],
};

/** The customer's saved ways to pay, and what a store accepts. Nothing of it is kept on the phone. */
@Injectable({ providedIn: 'root' })
export class PaymentService {
  private readonly changes = new Subject<void>();
  /** After whatever may have changed the saved methods, however late: who shows them reads them again. */
  readonly changed$ = this.changes.asObservable();
  private readonly written = new NewerWrites<SavedCard[]>();

  constructor(private readonly http: HttpService) {}

  async get(): Promise<{ results: SavedCard[] }> {
    const ask = async () =>
      resultsOf<SavedCard>(await orNothing(this.http.get(methodsUrl)), 'id', 'provider', shown);
    return { results: await this.written.read(ask) };
  }

  async add(method: NewCreditCard | NewVoucher): Promise<void> {
    const find = async () => (await this.get()).results.filter(isMadeOf(method));
    await this.change(untilAdded(() => this.http.post(methodsUrl, method), find));
    this.written.note('cards', (cards) => !cards.some(isMadeOf(method)));
  }

  async update(id: SavedCard['id'], changes: Partial<SavedCard>): Promise<void> {
    const update = () => this.http.patch(`${methodsUrl}${pathSegment(id)}/`, changes);
    const read = async () => (await this.get()).results.find((card) => card.id === id);
    await this.change(untilHeld(update, changes, read));
    this.written.note('cards', (cards) => cards.some((card) => card.id === id && !holds(card, changes)));
  }

  async remove(id: SavedCard['id']): Promise<void> {
    const remove = () => this.http.delete(`${methodsUrl}${pathSegment(id)}/`);
    await this.change(untilGone(remove, id, async () => (await this.get()).results));
    this.written.note('cards', (cards) => cards.some((card) => card.id === id));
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
    const url = `${settings.apiUrl}/market/${pathSegment(marketId)}/installments/`;
    const answer = foundRecordOf<object>(await orNothing(this.http.ask(url, body)));
    const offered = Object.entries(answer ?? {}).filter(([, most]) => most !== null);
    return Object.fromEntries(offered.map(([provider, most]) => [provider, Math.trunc(Number(most)) || 0]));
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
