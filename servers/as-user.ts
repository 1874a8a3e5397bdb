/*
 * Lets Playwright tests call the commerce server as one of the demo's people: the name gives an
 * id, and the id gives the token, such as `demo-token-1` for marina.
 */
import type { APIRequestContext } from '@playwright/test';

const ids = { marina: 1, caio: 2, otavio: 4, renata: 5, davi: 6, julia: 7, tereza: 8, bruno: 9 };
export type Person = keyof typeof ids;

/** The commerce server as somebody of the demo asks it. */
export function asUser(request: APIRequestContext, name: Person) {
  const ask = async <T = Record<string, unknown>>(method: string, path: string, data?: object) => {
    const headers = { Authorization: `token demo-token-${ids[name]}` };
    const answer = await request.fetch(`/commerce${path}`, { method, headers, data });
    // A 204 has no body to parse, so it becomes an empty object.
    return { status: answer.status(), body: (answer.status() === 204 ? {} : await answer.json()) as T };
  };
  const add = (market_id: number, products: object[], more = {}) =>
    ask('POST', '/api/cart/add-items', { market_id, products, ...more });
  return { ask, add };
}
