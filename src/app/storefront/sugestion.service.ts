/*
 * Posts a customer's product suggestion to the API and drops the answer, so callers learn only
 * that the request is over or that it was rejected.
 */
import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import type { MarketId } from '../markets/market.model';
import { HttpService } from '../shell/core/http.service';

/**
 * Sent as the request's body unchanged, so renaming a field here changes what the server receives.
 */
interface Sugestion {
  product_name: string;
  brand: string;
  measure: string;
  description: string;
  market: MarketId;
}

/** Tells a store which product a customer misses. */
@Injectable({ providedIn: 'root' })
export class SugestionService {
  constructor(private readonly http: HttpService) {}

  async SendSugestion(sugestion: Sugestion): Promise<void> {
    await this.http.post(`${settings.apiUrl}/feedbacks/product_suggestion`, sugestion);
  }
}
