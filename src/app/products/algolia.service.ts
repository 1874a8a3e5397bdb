import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { UserService } from '../account/user.service';
import { searchHeaders } from '../markets/search-headers';
import { failureOf } from '../shell/core/http-failure';
import { HttpService } from '../shell/core/http.service';
import { recordsOf, resultsOf } from '../shell/core/records-of';

export interface Suggestion {
  query: string;
  /** The suggestion as markup, with the typed part emphasised. */
  _highlightResult: { query: { value: string } };
}

/** What customers do with products that a search found; it improves later searches. */
interface SearchInsightEvent {
  eventType: 'click' | 'conversion';
  eventName: string;
  index: string;
  userToken: string;
  timestamp: number;
  objectIDs: (string | number)[];
  queryID?: string;
  /** No screen gives them. */
  positions?: number[];
}

const eventNames = {
  eventNameProductViewed: 'Produto visualizado', // no screen sends it
  eventNameProductCliked: 'Produto clicado',
  eventNameProductIntoCart: 'Produto no carrinho',
  eventNameCheckoutFinished: 'Checkout finalizado',
  eventNameCheckoutC2CFinished: 'Checkout C2C finalizado',
} as const;

const anonymous = '0000';

/** The hosted search service: suggestions, and the events from which it learns. */
@Injectable({ providedIn: 'root' })
export class AlgoliaService {
  constructor(
    private readonly http: HttpService,
    private readonly userService: UserService,
  ) {}

  /** Screens give only the text. */
  async autocompleteSearch(
    query = '',
    highlightStart = '<strong>',
    highlightEnd = '</strong>',
    hits = 3,
  ): Promise<Suggestion[]> {
    const request = {
      indexName: settings.algoliaIndexNameSuggestions,
      query,
      params: `highlightPreTag=${highlightStart}&highlightPostTag=${highlightEnd}&hitsPerPage=${hits}`,
    };
    const url = `${settings.algoliaUrl}/1/indexes/*/queries`;
    const answer = await this.http.ask(url, { requests: [request] }, searchHeaders);
    const [found] = resultsOf<{ hits: unknown }>(answer);
    return recordsOf<Suggestion>(
      found?.hits,
      'query',
      (hit) => typeof hit._highlightResult?.query?.value === 'string',
    );
  }

  /** Fails when the search service does: no purchase may depend on this call. */
  async sendEvent(
    eventType: SearchInsightEvent['eventType'],
    name: keyof typeof eventNames,
    objectIDs: (string | number)[],
    queryID?: string,
    positions?: number[],
  ): Promise<void> {
    const event: SearchInsightEvent = {
      eventType,
      eventName: eventNames[name],
      index: settings.algoliaIndexName,
      userToken: await this.getUser(),
      timestamp: Date.now(),
      objectIDs,
      queryID,
      positions,
    };
    try {
      await this.post(event);
    } catch (reason) {
      // A phone's fast clock dates events into the future, which the service refuses. The day's first minute is past.
      if (failureOf(reason).status === 422) {
        this.post({ ...event, timestamp: firstMinuteOfToday() }).catch(() => undefined);
      }
      throw reason;
    }
  }

  private async post(event: SearchInsightEvent): Promise<void> {
    await this.http.post(`${settings.algoliaUrlEvent}/events`, { events: [event] }, searchHeaders);
  }

  /** Tells customers apart by their id, without a name. */
  private async getUser(): Promise<string> {
    const user = await this.userService.getCurrentUser();
    return user ? String(user.id) : anonymous;
  }
}

/** In milliseconds. */
function firstMinuteOfToday(): number {
  return new Date().setHours(0, 1, 0, 0);
}
