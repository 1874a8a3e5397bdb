import type { ContentfulStatusCode } from 'hono/utils/http-status';

/** Thrown anywhere while a request is answered: the app gets this status and body. */
export class Refusal extends Error {
  readonly status: ContentfulStatusCode;
  readonly body: object;

  /** A text becomes the body's `detail`. */
  constructor(status: ContentfulStatusCode, body: string | object) {
    super(`${status}`);
    this.status = status;
    this.body = typeof body === 'string' ? { detail: body } : body;
  }
}
