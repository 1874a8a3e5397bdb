import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { Env } from './demo.ts';
import type { Person } from './world/people.ts';

/** The endpoints of one area. `base` is what all their addresses begin with. */
export function area(base: string): Hono<Env> {
  return new Hono<Env>().basePath(base);
}

/** Lets only the owner of a token through; the endpoint finds him in `c.var.person`. */
export const signedIn = createMiddleware<Env & { Variables: { person: Person } }>(async (c, next) => {
  const person = c.env.world.personWithToken(c.req.header('Authorization'));
  if (!person) throw new Refusal(401, 'As credenciais de autenticação não foram fornecidas.');
  c.set('person', person);
  await next();
});

/** Thrown anywhere while a request is answered: the app gets this status and body. */
export class Refusal extends Error {
  readonly status: ContentfulStatusCode;
  readonly body: object;

  /** A text is sent as `detail`. */
  constructor(status: ContentfulStatusCode, body: string | object) {
    super(`${status}`);
    this.status = status;
    this.body = typeof body === 'string' ? { detail: body } : body;
  }
}

/** The record that was asked for, or the answer 404. */
export function found<T>(record: T | null | undefined): T {
  if (record === null || record === undefined) throw new Refusal(404, 'Não encontrado.');
  return record;
}
