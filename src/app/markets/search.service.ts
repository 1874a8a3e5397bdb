import { Injectable, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { orNothing } from '../shell/core/or-nothing';
import { resultsOf } from '../shell/core/records-of';
import type { FoundCity } from '../shell/form/form.model';

export interface SearchRequest {
  searchString: string;
  /** The market location changed since the last search of the same screen. */
  changeLocation: boolean;
  /** The customer asked for this search; else a screen only resets the text. */
  performSearch?: boolean;
}

const noRequest: SearchRequest = { searchString: '', changeLocation: false, performSearch: false };

/** Carries a typed text from a search bar to the list that runs it. */
@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly marketString = new BehaviorSubject(noRequest);
  private readonly productString = new BehaviorSubject(noRequest);
  private readonly productText = signal('');

  /** Store searches. The last one also reaches a list that is made later. */
  readonly onSearchMarket = this.marketString.asObservable();
  /** Product searches over all stores of a city. */
  readonly onSearchProduct = this.productString.asObservable();

  constructor(private readonly http: HttpService) {}

  /** The products that were looked for last. */
  get productSearchString(): string {
    return this.productText();
  }

  performMarketSearch(searchString: string, changeLocation = false, performSearch = false): void {
    this.marketString.next({ searchString, changeLocation, performSearch });
  }

  performProductSearch(searchString: string, changeLocation = false, performSearch = false): void {
    this.productText.set(searchString);
    this.productString.next({ searchString, changeLocation, performSearch });
  }

  /** One page of the served cities whose name holds the text; empty past the last page. */
  async searchCities(city = '', page = 1): Promise<{ results: FoundCity[] }> {
    const url = `${settings.webUrl}/locations/city/`;
    return {
      results: resultsOf<FoundCity>(await orNothing(this.http.get(url, { city, page })), 'name', 'uf'),
    };
  }
}
