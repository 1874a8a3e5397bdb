import { noConnection } from '../../device/http-transport.service';

/** They speak of the sign-in or of the moment, not of what was asked for. */
const passingStatuses = [401, 403, 408, 429];

/** Why a request failed: the one thing that the HTTP client rejects with. */
export class HttpFailure extends Error {
  /**
   * The answer's JSON value, or its text where that isn't JSON. Undefined without an answer. From status 500
   * on, the value lacks `detail`: there the server describes its own breakdown, which says nothing to the customer.
   */
  readonly body: unknown;
  /** The sentence in which the server explains itself to the customer. */
  readonly detail?: string;
  /** No answer came. That is no refusal: the server may have done what it was asked. See also `isAnswerLost`. */
  readonly unanswered: boolean;

  /** `text` is the answer as the server wrote it. */
  constructor(
    readonly status: number,
    readonly text = '',
  ) {
    // The message may reach a log, and an answer may tell about the person.
    super(`Request failed with status ${status}`);
    this.unanswered = status === noConnection;
    const body = text ? parseJSONResponse<unknown>(text) : undefined;
    this.body = status >= 500 ? withoutDetail(body) : body;
    const detail = this.field('detail');
    this.detail = typeof detail === 'string' && detail ? detail : undefined;
  }

  /** The server has understood the question and says no. Asked again, it says the same. */
  get isFinal(): boolean {
    return this.status >= 400 && this.status < 500 && !passingStatuses.includes(this.status);
  }

  /** What the server says about one field of the request. */
  field(name: string): unknown {
    return this.body && typeof this.body === 'object' ? Reflect.get(this.body, name) : undefined;
  }
}

/**
 * For a `catch`. What failed for another reason than its request, such as an odd answer, gets status 0 and no
 * body.
 */
export function failureOf(reason: unknown): HttpFailure {
  return reason instanceof HttpFailure ? reason : new HttpFailure(0);
}

/** The value of a JSON text. A text that isn't JSON is answered as it is. */
export function parseJSONResponse<T>(text: string): T {
  try {
    return JSON.parse(text) as T;
  } catch {
    return text as T;
  }
}

function withoutDetail(body: unknown): unknown {
  if (!body || typeof body !== 'object' || !('detail' in body)) return body;
  return Object.fromEntries(Object.entries(body).filter(([name]) => name !== 'detail'));
}
