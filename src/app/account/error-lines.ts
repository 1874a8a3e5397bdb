import type { HttpFailure } from '../shell/core/http-failure';

/** What the server holds against a request, a line for each field; none when it doesn't explain itself. */
export function errorLines({ body, text }: HttpFailure): string[] {
  // A text that is no JSON, such as an error page, isn't written for customers.
  if (typeof body === 'string') return body === text ? [] : [body];
  return body && typeof body === 'object' ? linesOf(body) : [];
}

/** What the server says about one field: a text, a list of them or, for a company's fields, a record. */
export function messageText(messages: unknown): string {
  return messages && typeof messages === 'object' ? linesOf(messages).join(',') : String(messages);
}

function linesOf(messages: object): string[] {
  return Object.values(messages).filter(Boolean).map(messageText).filter(Boolean);
}
