import { Injectable } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import {
  type Headers,
  HttpTransportService,
  noConnection,
  type Parameters,
  type Serializer,
  type TransportFailure,
  type TransportRequest,
  type TransportResponse,
} from '../../device/http-transport.service';
import { PageStoreService } from '../../device/page-store.service';
import { StatusBarService } from '../../device/status-bar.service';
import { StorageService } from '../../device/storage.service';
import { settings } from '../../../settings/settings';
import { AlertsService } from './alerts.service';
import { closeModals } from './open-modal';
import { PersonalDataService } from './personal-data.service';
import { TabBarService } from './tab-bar.service';
import { ToastService } from './toast.service';

const jsonContent = 'application/json; charset=utf-8';
const mostRetries = 3;
const longestTimeout = 480;

/** What a refused POST of status 400 or 500 rejects with; `err` is the body as the server wrote it. */
export interface PostFailure {
  status: number;
  err?: string;
}

/** Addresses whose refusal means that the customer's sign-in is over. */
const signedInAddresses = [
  'products/departments/',
  'auth/me/favorites/',
  'cart/market/',
  '/cart/add-items',
  '/list/crm/',
];

/**
 * The way to the group's servers. Requests carry the signed-in user's token, except those that bring their own
 * header set: these get exactly what they bring, and go to outside hosts too.
 */
@Injectable({ providedIn: 'root' })
export class HttpService {
  /** In seconds. Grows with each repeated read, for the requests after it as well. */
  protected timeout = 60;

  constructor(
    protected readonly transport: HttpTransportService,
    protected readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly personalData: PersonalDataService,
    private readonly alertsService: AlertsService,
    private readonly toast: ToastService,
    private readonly navController: NavController,
    private readonly statusBar: StatusBarService,
    private readonly tabBar: TabBarService,
  ) {
    transport.setHeader('*', 'Accept', 'application/json');
  }

  async getHeaders(): Promise<Headers> {
    const user = await this.storage.get<{ token?: string }>('user');
    return {
      'Content-Type': jsonContent,
      ...(user?.token ? { Authorization: `token ${user.token}` } : {}),
    };
  }

  /** Adds a header to all later requests to one host. */
  setHeader(host: string, name: string, value: string): void {
    this.transport.setHeader(host, name, value);
  }

  /** Reads; a lost connection is tried again, with more patience each time. Rejects with a `TransportFailure`. */
  async get<T>(url: string, params?: Parameters, headers?: Headers): Promise<T> {
    for (let retries = 0; ; retries++) {
      this.log('GET', url);
      const sent = headers ?? (await this.getHeaders());
      try {
        return parseJSONResponse<T>((await this.send({ method: 'GET', url, params, headers: sent })).data);
      } catch (reason) {
        const failure = reason as TransportFailure;
        if (failure.status === noConnection && retries < mostRetries) {
          this.timeout = Math.min(this.timeout * 2, longestTimeout);
          continue;
        }
        if (failure.status === noConnection) {
          void this.alertsService.showToast('Houve problemas com sua conexão, tente novamente mais tarde.');
        }
        const refused = failure.status === 401 || failure.status === 403;
        if (refused && signedInAddresses.some((part) => url.includes(part))) await this.refuse(sent);
        throw failure;
      }
    }
  }

  /**
   * Sends once. Rejects with a `PostFailure` for status 400 and 500, else with the parsed error body.
   * `loginToasts` tells a customer who signs in why that failed.
   */
  async post<T>(url: string, body: unknown = {}, headers?: Headers, loginToasts = false): Promise<T> {
    try {
      return await this.write<T>('POST', url, body, headers);
    } catch (reason) {
      const failure = reason as TransportFailure;
      if (loginToasts) this.explainLogin(failure.status);
      throw this.postFailure(failure);
    }
  }

  /** Sends a form with fields and files, for which the servers have their own addresses. */
  async postForm<T>(url: string, fields: Record<string, string | Blob>): Promise<T> {
    try {
      return await this.write<T>('POST', url, fields, undefined, 'multipart');
    } catch (reason) {
      throw this.postFailure(reason as TransportFailure);
    }
  }

  put<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.write<T>('PUT', url, body, headers).catch(throwBody);
  }

  patch<T>(url: string, body: unknown = {}, headers?: Headers): Promise<T> {
    return this.write<T>('PATCH', url, body, headers).catch(throwBody);
  }

  /** Answers the response as it came, its body unparsed; rejects with a `TransportFailure`. */
  async delete(url: string, params?: Parameters, headers?: Headers): Promise<TransportResponse> {
    this.log('DELETE', url);
    return this.send({ method: 'DELETE', url, params, headers: headers ?? (await this.getHeaders()) });
  }

  /** Ends the sign-in on this phone, without a word to the customer. */
  logout(): Promise<void> {
    return this.personalData.forget();
  }

  /** The server no longer knows the customer: signs out and opens the sign-in pages. */
  redirectUnauthorized(): void {
    void this.logout();
    closeModals();
    this.tabBar.show();
    this.statusBar.setBackground(settings.color);
    void this.navController.navigateForward('/auth');
  }

  protected postFailure(failure: TransportFailure): unknown {
    if (failure.status !== 400 && failure.status !== 500) return bodyOf(failure);
    this.pageStore.remove('segmented_campaign');
    return { status: failure.status, err: failure.error } satisfies PostFailure;
  }

  private async write<T>(
    method: 'POST' | 'PUT' | 'PATCH',
    url: string,
    body: unknown,
    ownHeaders?: Headers,
    serializer: Serializer = 'json',
  ): Promise<T> {
    this.log(method, url);
    const headers = ownHeaders ?? (await this.getHeaders());
    try {
      return parseJSONResponse<T>((await this.send({ method, url, body, headers, serializer })).data);
    } catch (reason) {
      const { status } = reason as TransportFailure;
      console.warn(method, withoutPersonalData(url), status);
      if (status === 401) await this.refuse(headers);
      throw reason;
    }
  }

  private send(request: Omit<TransportRequest, 'serializer' | 'timeout'> & { serializer?: Serializer }) {
    return this.transport.send({ serializer: 'json', ...request, timeout: this.timeout });
  }

  /**
   * Only the token in use ends the sign-in when it is refused: other hosts and keys have refusals of their own,
   * and a late answer to somebody's former token says nothing about the customer of now.
   */
  private async refuse(sent: Headers): Promise<void> {
    const token = sent['Authorization'];
    if (!token?.startsWith('token ')) return;
    const user = await this.storage.get<{ token?: string }>('user');
    if (token === `token ${user?.token}`) this.redirectUnauthorized();
  }

  private explainLogin(status: number): void {
    const wrong = status === 400 || status === 401;
    void this.toast.customToast(
      'errorToast',
      wrong
        ? 'Ops! Impossível fazer login com as credenciais fornecidas.'
        : 'Ops! Algo deu errado, tente novamente!',
    );
  }

  private log(method: string, url: string): void {
    if (settings.production && method !== 'GET') return;
    console.info(method, withoutPersonalData(url));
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

  protected override postFailure(failure: TransportFailure): unknown {
    return bodyOf(failure);
  }
}

/** The value of a JSON text, or the text itself where it is none. */
export function parseJSONResponse<T>(text: string): T {
  try {
    return JSON.parse(text) as T;
  } catch {
    return text as T;
  }
}

/** For the log: queries are left out, and long numbers hidden, since some addresses hold a document. */
function withoutPersonalData(url: string): string {
  return url.replace(/\?.*/, '').replace(/\d{8,}/g, '…');
}

function bodyOf(failure: TransportFailure): unknown {
  return failure.error === undefined ? undefined : parseJSONResponse(failure.error);
}

function throwBody(reason: unknown): never {
  throw bodyOf(reason as TransportFailure);
}
