import { Injectable } from '@angular/core';
import { Capacitor, CapacitorHttp, type HttpOptions } from '@capacitor/core';
import { sendNative, type WrittenAnswer } from './send-native';
import { sleep } from './sleep';

type Serializer = 'json' | 'multipart';
type FormFields = Record<string, string | Blob>;
export type Headers = Record<string, string>;
export type Parameters = Record<string, string | number | boolean>;

export interface TransportRequest {
  method: 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE';
  url: string;
  params?: Parameters;
  body?: unknown;
  serializer: Serializer;
  headers: Headers;
  /** In seconds. */
  timeout: number;
}

/** An answer of the server. `data` is the body as text. */
export interface TransportResponse extends WrittenAnswer {
  url: string;
}

/** What `send` rejects with: an answer of 400 or more, or no answer at all, with the status `noConnection`. */
export interface TransportFailure {
  status: number;
  error?: string;
  url: string;
  headers?: Headers;
}

/** No connection was made, or it broke or timed out before the answer. */
export const noConnection = 1;

const everyHost = '*';

/**
 * The phone's own HTTP client, outside the web view and free of its cross-origin rules. In a browser the
 * page's requests take its place.
 */
@Injectable({ providedIn: 'root' })
export class HttpTransportService {
  protected readonly client: Pick<typeof CapacitorHttp, 'request'> = CapacitorHttp;
  private readonly hostHeaders = new Map<string, Headers>();
  private requestsUnderway = 0;
  private lastAnswerAt = 0;

  /** Adds a header to every later request to a host; "*" stands for every host. */
  setHeader(host: string, name: string, value: string): void {
    this.hostHeaders.set(host, { ...this.hostHeaders.get(host), [name]: value });
  }

  async send(request: TransportRequest): Promise<TransportResponse> {
    const url = withParameters(request.url, request.params);
    const headers = this.headersOf(request, url);
    let answer: WrittenAnswer;
    this.requestsUnderway++;
    try {
      answer = Capacitor.isNativePlatform()
        ? await sendNative(this.client, Capacitor.getPlatform(), await nativeOptions(request, url, headers))
        : await sendFromPage(request, url, headers);
    } catch (reason) {
      throw { status: noConnection, error: String(reason), url } satisfies TransportFailure;
    } finally {
      this.requestsUnderway--;
      this.lastAnswerAt = Date.now();
    }
    const { status, data } = answer;
    if (status >= 400) throw { status, error: data, url, headers: answer.headers } satisfies TransportFailure;
    return { ...answer, url };
  }

  /** Waits until no request has been under way for `pause` milliseconds, for ten seconds at most. */
  async quiet(pause = 300): Promise<void> {
    const limit = Date.now() + 10_000;
    const isBusy = () => this.requestsUnderway > 0 || Date.now() - this.lastAnswerAt < pause;
    do {
      await sleep(100);
    } while (isBusy() && Date.now() < limit);
  }

  private headersOf(request: TransportRequest, url: string): Headers {
    const headers = {
      ...this.hostHeaders.get(everyHost),
      ...this.hostHeaders.get(new URL(url).host),
      ...request.headers,
    };
    return request.body === undefined ? headers : withContentType(headers);
  }
}

function withParameters(url: string, params?: Parameters): string {
  const query = Object.entries(params ?? {})
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
    .join('&');
  if (!query) return url;
  return url + (url.includes('?') ? '&' : '?') + query;
}

async function nativeOptions(request: TransportRequest, url: string, headers: Headers): Promise<HttpOptions> {
  const timeout = request.timeout * 1000;
  const options = { method: request.method, url, connectTimeout: timeout, readTimeout: timeout };
  const fields = fieldsOf(request);
  if (!fields) return { ...options, headers, data: bodyText(request.body) };
  return {
    ...options,
    // Both phones send a form only when the content type names it together with its boundary.
    headers: { ...headers, 'Content-Type': `multipart/form-data; boundary=${crypto.randomUUID()}` },
    data: await formEntries(fields),
    dataType: 'formData',
  };
}

async function sendFromPage(
  request: TransportRequest,
  url: string,
  headers: Headers,
): Promise<WrittenAnswer> {
  const fields = fieldsOf(request);
  const answer = await fetch(url, {
    method: request.method,
    // A browser names the content type of a form itself, with the boundary that it has chosen.
    headers: fields ? withoutContentType(headers) : headers,
    body: fields ? formOf(fields) : bodyText(request.body),
    signal: AbortSignal.timeout(request.timeout * 1000),
    // With its cache, a browser keeps a read back while an equal one gets no answer.
    cache: 'no-store',
  });
  return {
    status: answer.status,
    data: await answer.text(),
    headers: Object.fromEntries(answer.headers),
  };
}

/** What a form is to send; undefined for a request of another kind. */
function fieldsOf({ serializer, body }: TransportRequest): FormFields | undefined {
  return serializer === 'multipart' ? (body as FormFields | undefined) : undefined;
}

function bodyText(body: unknown): string | undefined {
  return body === undefined ? undefined : JSON.stringify(body);
}

/** The phones drop a body whose type isn't named, or is named in other letters. */
function withContentType(headers: Headers): Headers {
  const type = Object.entries(headers).find(([name]) => name.toLowerCase() === 'content-type')?.[1];
  return { ...withoutContentType(headers), 'Content-Type': type ?? 'application/json' };
}

function withoutContentType(headers: Headers): Headers {
  return Object.fromEntries(
    Object.entries(headers).filter(([name]) => name.toLowerCase() !== 'content-type'),
  );
}

function formOf(fields: FormFields): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  return form;
}

async function formEntries(fields: FormFields): Promise<object[]> {
  return Promise.all(
    Object.entries(fields).map(async ([key, value]) =>
      typeof value === 'string'
        ? { key, value, type: 'string' }
        : { key, value: await base64(value), type: 'base64File', contentType: value.type, fileName: key },
    ),
  );
}

async function base64(file: Blob): Promise<string> {
  const bytes = new Uint8Array(await file.arrayBuffer());
  return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''));
}
