import { type Context, type Handler, Hono, type MiddlewareHandler } from 'hono';
import { createMiddleware } from 'hono/factory';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Env } from './demo.ts';
import type { Person } from './world/people.ts';
import { Refusal } from './world/refusal.ts';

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

/** For servers that know the app by a key of its own. They must never see a customer's token. */
export function needsKey(header: string, key: string, refusal: 401 | 403 = 401): MiddlewareHandler<Env> {
  return async (c, next) => {
    refuseToken(c);
    if (c.req.header(header) !== key)
      throw new Refusal(refusal, { message: 'Invalid application ID or API key' });
    await next();
  };
}

/** For services of other companies, which must never see a customer's token. */
export const foreign: MiddlewareHandler<Env> = async (c, next) => {
  refuseToken(c);
  await next();
};

/** A script of browser/, which the app's page loads from another company's host. */
export function browserScript(name: string): Handler<Env> {
  const file = join(import.meta.dirname, 'browser', `${name}.js`);
  return (c) => c.body(readFileSync(file, 'utf8'), 200, { 'Content-Type': 'text/javascript; charset=utf-8' });
}

function refuseToken(c: Context<Env>): void {
  if (!c.req.header('Authorization')?.startsWith('token ')) return;
  c.env.demo.noteFault(c.req, "got a customer's token");
  throw new Refusal(400, { message: 'user token leaked' });
}
