/*
 * Sends requests to the commerce server under a demo token made from the user's number; add goes
 * through ask.
 */
import type { APIRequestContext } from '@playwright/test';

/** The commerce server as one user asks it. */
export function asUser(request: APIRequestContext, user: number) {
  const ask = async <T = Record<string, unknown>>(method: string, path: string, data?: object) => {
    const headers = { Authorization: `token demo-token-${user}` };
    const answer = await request.fetch(`/commerce${path}`, { method, headers, data });
    // A 204 has no body, and json() would throw on it, so the body becomes {}.
    return { status: answer.status(), body: (answer.status() === 204 ? {} : await answer.json()) as T };
  };
  const add = (market_id: number, products: object[], more = {}) =>
    ask('POST', '/api/cart/add-items', { market_id, products, ...more });
  return { ask, add };
}
