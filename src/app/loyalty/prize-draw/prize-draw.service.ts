/*
 * Fetches and updates the customer's lucky numbers, scratch cards and gift cards. The list methods
 * pass each request through `orNothing` and shape the answer into typed records, so callers do not
 * handle raw data. The actions differ in how they fail: most log the failure and resolve to
 * undefined, while `registerConsumer` rejects with the server's own message.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../../settings/settings';
import { failureOf } from '../../shell/core/http-failure';
import { HttpService } from '../../shell/core/http.service';
import { logFailure } from '../../shell/core/log-failure';
import { orNothing } from '../../shell/core/or-nothing';
import { recordOf, recordsOf } from '../../shell/core/records-of';
import type { Fields } from '../../shell/core/settled';
import { drawAddresses } from '../draw-addresses';
import type { GiftCard, LuckyNumberPage, ScratchCard } from '../draw.model';
import { luckyNumberPageOf } from '../lucky-number-page-of';

const url = `${settings.apiCashbackUrl}/qrs`;
const endPoints = {
  postRegister: drawAddresses.postRegister,
  postCoupons: drawAddresses.postCoupons,
  postScrape: `${url}/scrape/by/user/sync`,
  getConsumer: `${url}/get/consumer/by/document/sync`,
  postPerformScrape: `${url}/perform/scrape/sync`,
  postMarktScrape: `${url}/mark/scrape/sync`,
  postGiftcard: `${url}/giftcard/by/user/sync`,
};

/**
 * Shared by the list of cards and the answer to a scratch, so that a card has the same field types
 * from either.
 */
const card: Fields<ScratchCard> = {
  flags: ['entrega'],
  records: { premio: { numbers: ['valor'] }, raspada: { texts: ['dataRaspada'] } },
};

/** What the signed-in customer holds in the prize draw. */
@Injectable({ providedIn: 'root' })
export class PrizeDrawService {
  constructor(private readonly http: HttpService) {}

  async couponsByUser(body: { pag: string }): Promise<LuckyNumberPage> {
    return luckyNumberPageOf(await orNothing(this.http.ask(endPoints.postCoupons, body)));
  }

  async scrapeByUser(): Promise<ScratchCard[]> {
    return recordsOf<ScratchCard>(await orNothing(this.http.ask(endPoints.postScrape)), 'id', card);
  }

  /**
   * Keeps only the entries that have a `premio`, since a gift card is recognised by its prize here
   * and not by an id.
   */
  async postGiftcard(): Promise<GiftCard[]> {
    return recordsOf<GiftCard>(
      await orNothing(this.http.ask(endPoints.postGiftcard)),
      ({ premio }) => !!premio,
      {
        dates: ['dataCriada'],
        records: { premio: { numbers: ['valor'] } },
      },
    );
  }

  /** Scratches a card. Undefined after a failure, when nobody knows yet whether the card wins. */
  PerformScrape(body: Pick<ScratchCard, 'id'>): Promise<ScratchCard | undefined> {
    // The `catch` stands after the `then`, so an answer with neither `id` nor `premio` ends as
    // undefined, just like a failed request. A caller must not take undefined for a card without a
    // prize.
    return this.http
      .post(endPoints.postPerformScrape, body)
      .then((answer) => recordOf<ScratchCard>(answer, (played) => 'id' in played || 'premio' in played, card))
      .catch(logFailure('Scratching'));
  }

  // No screen calls what follows: the claim of a prize, and the customer's entry in the draw.

  /** Claims a card's prize. Undefined after a failure. */
  MarktScrape(body: Pick<ScratchCard, 'id'> & { valor: number }): Promise<unknown> {
    return this.http.post(endPoints.postMarktScrape, body).catch(logFailure('Claim'));
  }

  /**
   * A refusal with `mensagem` "CPF inválido" becomes an error with that text. When the field is
   * not a string the message is empty, so a caller that displays it needs words of its own; the
   * first error stays in `cause`.
   */
  registerConsumer(): Promise<unknown> {
    return this.http.post(endPoints.postRegister).catch((cause: unknown) => {
      const told = failureOf(cause).field('mensagem');
      throw new Error(typeof told === 'string' ? told : '', { cause });
    });
  }

  getConsumerByDocument(): Promise<unknown> {
    return this.http.get(endPoints.getConsumer).catch(logFailure('Consumer'));
  }
}
