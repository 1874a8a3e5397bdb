import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { HttpService } from '../shell/core/http.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { recordsOf } from '../shell/core/records-of';
import type { FoundCity } from '../shell/form/form.model';

export interface SearchRequest {
  searchString: string;
  /** The market location changed since the last search of the same screen. */
  changeLocation: boolean;
  /** The customer asked for it, instead of a screen that only resets the text. */
  performSearch?: boolean;
}

const noRequest: SearchRequest = { searchString: '', changeLocation: false, performSearch: false };

/** Carries a typed text from a search bar to the list that runs it. */
@Injectable({ providedIn: 'root' })
export class SearchService {
  private readonly marketString = new BehaviorSubject(noRequest);
  readonly productString = new BehaviorSubject(noRequest);

  /** Store searches. The last one also reaches a list that is made later. */
  readonly onSearchMarket = this.marketString.asObservable();
  /** Product searches over all stores of a city. */
  readonly onSearchProduct = this.productString.asObservable();
  productSearchString = '';

  constructor(
    private readonly http: HttpService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => {
      this.performMarketSearch('');
      this.performProductSearch('');
    });
  }

  performMarketSearch(searchString: string, changeLocation = false, performSearch = false): void {
    this.marketString.next({ searchString, changeLocation, performSearch });
  }

  performProductSearch(searchString: string, changeLocation = false, performSearch = false): void {
    this.productSearchString = searchString;
    this.productString.next({ searchString, changeLocation, performSearch });
  }

  /** One page of the served cities whose name holds the text; empty past the last page. */
  async searchCities(city = '', page = 1): Promise<{ results: FoundCity[] }> {
    const url = `${settings.webUrl}/locations/city/`;
    const { results } = await this.http.get<{ results: unknown }>(url, { city, page });
    return { results: recordsOf<FoundCity>(results, 'name', 'uf') };
  }
}
