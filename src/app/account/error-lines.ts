import type { HttpFailure } from '../shell/core/http-failure';

/** What the server holds against a request, a line for each field; none when it doesn't explain itself. */
export function errorLines({ body, text }: HttpFailure): string[] {
  // A text that is no JSON, such as an error page, is for nobody.
  if (typeof body === 'string') return body === text ? [] : [body];
  return body && typeof body === 'object' ? Object.values(body).map(textOf) : [];
}

/** A company's fields come as a record in the record. */
function textOf(messages: unknown): string {
  return messages && typeof messages === 'object'
    ? Object.values(messages).map(textOf).join(',')
    : String(messages);
}
