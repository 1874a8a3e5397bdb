import { Injectable, signal } from '@angular/core';
import {
  type Headers,
  HttpTransportService,
  noConnection,
  type Parameters,
  type TransportFailure,
  type TransportRequest,
  type TransportResponse,
} from '../../device/http-transport.service';
import { PageStoreService } from '../../device/page-store.service';
import { StorageService } from '../../device/storage.service';
import { settings } from '../../../settings/settings';
import { sleep } from '../../device/sleep';
import { AlertsService } from './alerts.service';
import { isGroupAddress } from './group-address';
import { HttpFailure, parseJSONResponse } from './http-failure';
import { isAnswerLost } from './is-answer-lost';
import { isUnasked } from './unasked';
import { type Farewell, PersonalDataService } from './personal-data.service';
import { longestWrite, waitedFor } from './waited-for';

const jsonContent = 'application/json; charset=utf-8';
const mostRetries = 3;
/** In milliseconds, from the second retry on. */
const pause = 500;
const longestTimeout = 480;
const connectionText = 'Houve problemas com sua conexão, tente novamente mais tarde.';

/** Addresses whose refusal means that the customer's sign-in is over. */
const signedInAddresses = [
  'products/departments/',
  'auth/me/favorites/',
  'cart/market/',
  '/cart/add-items',
  '/list/crm/',
];

interface HttpRequest extends Pick<TransportRequest, 'method' | 'url' | 'params' | 'body'> {
  serializer?: TransportRequest['serializer'];
  /** The caller's own headers, sent in place of the usual ones. */
  headers?: Headers;
}

/**
 * The way to the servers. Requests to the group's own servers carry the customer's token; a caller that gives
 * headers of its own sends exactly those. Every failure is an `HttpFailure`.
 */
@Injectable({ providedIn: 'root' })
export class HttpService {
  /** In seconds. Doubles whenever a read gets no answer, for all later reads too. */
  private readTimeout = 60;

  private readonly refused = signal(false);
  /** True while the last failure was the shop's server refusing the customer's token: only a new sign-in helps then. */
  readonly tokenRefused = this.refused.asReadonly();

  constructor(
    private readonly transport: HttpTransportService,
    private readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly personalData: PersonalDataService,
    private readonly alertsService: AlertsService,
  ) {
    transport.setHeader('*', 'Accept', 'application/json');
  }

  async getHeaders(url: string): Promise<Headers> {
    const token = isGroupAddress(url) && (await this.tokenInUse());
    return { 'Content-Type': jsonContent, ...(token ? { Authorization: token } : {}) };
  }

  /** Reads. */
  get<T>(url: string, params?: Parameters, headers?: Headers): Promise<T> {
    return this.untilAnswered({ method: 'GET', url, params, headers });
  }

  /** Reads, too: for a question that travels as a POST. What changes anything on the server goes by `post`. */
  ask<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.untilAnswered({ method: 'POST', url, body, headers });
  }

  /** Sent once, like every write: without an answer, nobody knows whether the server has carried it out. */
  post<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.answerTo({ method: 'POST', url, body, headers });
  }

  /** Sends a form with fields and files, for which the servers have their own addresses. */
  postForm<T>(url: string, fields: Record<string, string | Blob>): Promise<T> {
    return this.answerTo({ method: 'POST', url, body: fields, serializer: 'multipart' });
  }

  patch<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.answerTo({ method: 'PATCH', url, body, headers });
  }

  /** Answers the response as it came, its body unparsed. */
  delete(url: string, params?: Parameters, headers?: Headers): Promise<TransportResponse> {
    return this.send({ method: 'DELETE', url, params, headers });
  }

  /** Ends the sign-in on this phone. */
  logout(farewell?: Farewell): Promise<never> {
    return this.personalData.forget(farewell);
  }

  /** The server no longer knows the customer: signs him out, says so, and leads him to the sign-in pages. */
  redirectUnauthorized(): void {
    void this.logout({ next: '/auth', word: 'Seu acesso expirou, entre novamente para continuar.' });
  }

  /** The server may have refused a post because its campaign prices no longer hold: they are read again. */
  protected postRefused(): void {
    this.pageStore.remove('segmented_campaign');
  }

  /** A question does no harm when it is asked again. So it is, where no answer came, or only a gateway's. */
  private async untilAnswered<T>(question: HttpRequest): Promise<T> {
    const isSilent = isUnasked();
    for (let retries = 0; ; retries++) {
      try {
        return await this.answerTo<T>(question);
      } catch (reason) {
        if (!isAnswerLost(reason)) throw reason;
        const isLostRead = question.method === 'GET' && (reason as HttpFailure).unanswered;
        if (retries === mostRetries) {
          if (isLostRead && !isSilent) void this.alertsService.showToast(connectionText);
          throw reason;
        }
        if (isLostRead) this.readTimeout = Math.min(this.readTimeout * 2, longestTimeout);
        if (retries > 0) await sleep(pause);
      }
    }
  }

  private async answerTo<T>(request: HttpRequest): Promise<T> {
    return parseJSONResponse<T>((await this.send(request)).data);
  }

  private async send(request: HttpRequest): Promise<TransportResponse> {
    const { method, url } = request;
    this.log(method, url);
    const headers = request.headers ?? (await this.getHeaders(url));
    try {
      return await this.sendInTime({ serializer: 'json', ...request, headers });
    } catch (reason) {
      const { status, error } = reason as TransportFailure;
      // Only the shop's own server knows whether the customer is signed in. Another one may refuse him all the same.
      const isRefused = (status === 401 || status === 403) && url.startsWith(`${settings.apiUrl}/`);
      const isTokenRefused = isRefused && (await this.isTokenInUse(headers['Authorization']));
      this.heedFailure(request, status, isTokenRefused);
      throw new HttpFailure(status, status === noConnection ? '' : error);
    }
  }

  private heedFailure(request: HttpRequest, status: number, isTokenRefused: boolean): void {
    const { method, url } = request;
    this.refused.set(isTokenRefused && status === 401);
    if (method !== 'GET') console.warn(method, withoutPersonalData(url), status);
    if (method === 'POST' && (status === 400 || status === 500)) this.postRefused();
    if (isTokenRefused && endsSignIn(request, status)) this.redirectUnauthorized();
  }

  /** Reads become more patient on a bad line. Writes don't: their screen stays locked until they are answered. */
  private sendInTime(request: Omit<TransportRequest, 'timeout'>): Promise<TransportResponse> {
    if (request.method === 'GET') return this.transport.send({ ...request, timeout: this.readTimeout });
    return waitedFor(this.transport.send({ ...request, timeout: longestWrite / 1000 }), longestWrite);
  }

  /**
   * False for the keys of other servers, and for the token of an earlier sign-in: they say nothing of this
   * customer.
   */
  private async isTokenInUse(authorization?: string): Promise<boolean> {
    const token = await this.tokenInUse();
    return !!token && token === authorization;
  }

  private async tokenInUse(): Promise<string | undefined> {
    const user = await this.storage.get<{ token?: string }>('user');
    return user?.token ? `token ${user.token}` : undefined;
  }

  private log(method: string, url: string): void {
    if (settings.production && method !== 'GET') return;
    console.info(method, withoutPersonalData(url));
  }

  // No screen calls what follows: what a server may want that none of today's asks for.

  /** Adds a header to all later requests to one host. */
  setHeader(host: string, name: string, value: string): void {
    this.transport.setHeader(host, name, value);
  }

  put<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.answerTo({ method: 'PUT', url, body, headers });
  }
}

/** The campaign servers know the app by its key, not the customer by his token. */
@Injectable({ providedIn: 'root' })
export class CampaignHttpService extends HttpService {
  override getHeaders(): Promise<Headers> {
    return Promise.resolve({
      'Content-Type': jsonContent,
      Authorization: `Api-Key ${settings.crmCampaignToken}`,
    });
  }

  protected override postRefused(): void {
    // These servers know nothing of the prices in a cart.
  }
}

/** Whether the refusal of the customer's token is reason enough to sign him out. */
function endsSignIn({ method, url }: HttpRequest, status: number): boolean {
  if (method === 'DELETE') return false;
  if (method === 'GET') return signedInAddresses.some((part) => url.includes(part));
  return status === 401;
}

/** For the log: queries are left out, and long numbers hidden, since some addresses hold a document. */
function withoutPersonalData(url: string): string {
  return url.replace(/\?.*/, '').replace(/\d{8,}|\d+\.\d{3}\.\d{3}[\d/-]+/g, '…');
}
