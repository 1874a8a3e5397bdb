import type { HttpBindings } from '@hono/node-server';
import { type Context, Hono, type MiddlewareHandler } from 'hono';
import { setTimeout as wait } from 'node:timers/promises';
import { DemoWorld } from './world/demo-world.ts';
import type { World } from './world/world.ts';

interface ReceivedRequest {
  method: string;
  /** Without the query, "/commerce/auth/login". */
  path: string;
  query: Record<string, string>;
  /** Path and query exactly as they came. */
  url: string;
  headers: Record<string, string>;
  /** The JSON value, the fields of a form, or text. */
  body: unknown;
}

interface PlannedAnswer {
  /** Any method when left out. */
  method?: string;
  /** As in `ReceivedRequest`; "*" stands for anything, also within a path. */
  path: string;
  /** 0 cuts the connection; without a status the real answer comes, after the delay. */
  status?: number;
  /** A text is sent as it is, anything else as JSON. */
  body?: unknown;
  /** How many requests it meets: one when left out. */
  times?: number;
  /** How long the answer waits, in milliseconds. */
  delay?: number;
  /** The server acts, but its answer is lost: the connection is cut, or a gateway says `status`. */
  lose?: boolean;
  /**
   * The connection closes before the answer, so browser or phone silently sends the request again. The server acts on
   * both, and the app hears what the second one is told.
   */
  repeat?: boolean;
}

/** Gets the value of an answer, and gives what is said in its place: another value, or a whole `Response`. */
type Retelling = (said: never) => unknown;

/** What a test or a person at the demo controls sees and changes of one running instance. */
export class Demo {
  readonly world = new DemoWorld();
  /** Everything that the app has asked so far, oldest first. */
  readonly received: ReceivedRequest[] = [];
  private readonly planned: (PlannedAnswer & { times: number })[] = [];
  private readonly retellings: { method: string; path: string; tell: Retelling }[] = [];
  private readonly lags: { path: string; milliseconds: number }[] = [];
  /** The world as it was before each recent change, oldest first. */
  private readonly formerWorlds: { until: number; world: DemoWorld }[] = [];
  private readonly faults: string[] = [];

  /** The requests to one path, "*" standing for anything. */
  receivedAt(method: string, path: string): ReceivedRequest[] {
    return this.received.filter((request) => request.method === method && matches(path, request.path));
  }

  /** Makes the next requests to a path fail, wait or get lost. */
  answerNext(answer: PlannedAnswer): void {
    this.planned.push({ times: 1, ...answer });
  }

  /** From now on a server says what it knows in another way: without a field, say, or with a 404 where it has nothing. */
  retell<Said>(method: string, path: string, tell: (said: Said) => unknown): void {
    this.retellings.push({ method, path, tell });
  }

  /** From now on the reads of a path are behind: for so long they know nothing of a change. */
  lag(path: string, milliseconds: number): void {
    this.lags.push({ path, milliseconds });
  }

  /** Writes down what only a mistake in the app or in the stand-in explains. */
  noteFault(request: { method: string; path: string }, fault: string): void {
    this.faults.push(`${request.method} ${request.path}: ${fault}`);
  }

  /** The faults so far, which then count no more. A test fails on any that it has not taken itself. */
  takeFaults(): string[] {
    return this.faults.splice(0);
  }

  reset(): void {
    Object.assign(this.world, new DemoWorld());
    this.received.length = 0;
    this.planned.length = 0;
    this.retellings.length = 0;
    this.lags.length = 0;
    this.formerWorlds.length = 0;
    this.faults.length = 0;
  }

  takePlannedAnswer(request: ReceivedRequest): PlannedAnswer | undefined {
    const found = this.planned.find(
      ({ method, path, times }) =>
        times > 0 && (!method || method === request.method) && matches(path, request.path),
    );
    if (found) found.times--;
    return found;
  }

  /** What the request's server knows at this moment: in a change, all; in a read, perhaps less. */
  worldOf({ method, path }: ReceivedRequest): DemoWorld {
    if (this.lags.length === 0) return this.world;
    const now = Date.now();
    const lag = this.lags.find((one) => method === 'GET' && matches(one.path, path));
    if (lag) {
      return this.formerWorlds.find(({ until }) => until > now - lag.milliseconds)?.world ?? this.world;
    }
    if (method !== 'GET') this.formerWorlds.push({ until: now, world: copyOf(this.world) });
    return this.world;
  }

  async retold({ method, path }: ReceivedRequest, response: Response): Promise<Response> {
    const found = this.retellings.filter((one) => one.method === method && matches(one.path, path));
    let answer = response;
    for (const { tell } of found) {
      const told = tell(parsed(await answer.text()) as never);
      answer = told instanceof Response ? told : Response.json(told, { status: answer.status });
    }
    return answer;
  }
}

function copyOf(world: DemoWorld): DemoWorld {
  const copy = Object.create(DemoWorld.prototype) as DemoWorld;
  return Object.assign(copy, structuredClone({ ...world }));
}

function matches(pattern: string, path: string): boolean {
  const parts = pattern.split('*').map((part) => RegExp.escape(part));
  return new RegExp(`^${parts.join('.*')}$`).test(path);
}

export interface Env {
  Bindings: HttpBindings & { demo: Demo; world: World };
}

/**
 * The controls tell all that was typed, passwords too, and change the world: no other site in the same browser may use
 * them, not even under a name of its own that leads to this machine. Programs name no origin.
 */
const ownOriginOnly: MiddlewareHandler<Env> = async (c, next) => {
  const { hostname, origin } = new URL(c.req.url);
  const isOwnName = hostname === '127.0.0.1' || hostname === 'localhost';
  if (isOwnName && (c.req.header('Origin') ?? origin) === origin) return next();
  return c.json({ detail: 'The demo controls answer only their own origin.' }, 403);
};

export const controls = new Hono<Env>()
  .use('/_demo/*', ownOriginOnly)
  .post('/_demo/reset', (c) => {
    c.env.demo.reset();
    return c.json({});
  })
  .post('/_demo/answer', async (c) => {
    c.env.demo.answerNext(await c.req.json<PlannedAnswer>());
    return c.json({});
  })
  .post('/_demo/approve-partner', async (c) => {
    const { user } = c.env.world.person((await c.req.json<{ user: string }>()).user);
    Object.assign(user, { c2c_seller: true, c2c_status: 'Aprovado' });
    return c.json({});
  })
  .post('/_demo/orders/:id/advance', async (c) => {
    const { status } = JSON.parse((await c.req.text()) || '{}') as { status?: number };
    return c.json(c.env.demo.world.advance(Number(c.req.param('id')), status));
  })
  .post('/_demo/crowd', (c) => {
    c.env.demo.world.crowd();
    return c.json({});
  })
  .get('/_demo/requests', (c) => c.json(c.env.demo.received));

/** Writes down each request, and lets a planned answer come before the real one. */
export const watched: MiddlewareHandler<Env> = async (c, next) => {
  const url = new URL(c.req.url);
  const request: ReceivedRequest = {
    method: c.req.method,
    path: url.pathname,
    query: Object.fromEntries(url.searchParams),
    url: c.env.incoming.url ?? '',
    headers: c.req.header(),
    body: await readBody(c.req.raw.clone()),
  };
  c.env.demo.received.push(request);

  c.env.world = c.env.demo.worldOf(request);
  const answer = async () => {
    await next();
    const retold = await c.env.demo.retold(request, c.res);
    if (retold === c.res) return;
    // The first line drops the former answer, whose headers would stay else.
    c.res = undefined;
    c.res = retold;
  };

  const planned = c.env.demo.takePlannedAnswer(request);
  if (!planned) return answer();
  if (planned.delay) await wait(planned.delay, undefined, { ref: false });
  if (planned.repeat) await sendAhead(c);
  if (planned.lose) await next();
  else if (planned.status === undefined) return answer();

  const status = planned.status ?? 0;
  // After a mere hang-up a browser would silently ask again, so the connection ends with a text that is no HTTP.
  if (status === 0) c.env.incoming.socket.end('lost');
  const text = typeof planned.body === 'string' ? planned.body : JSON.stringify(planned.body ?? {});
  // The first line drops the real answer of a server that has acted, whose headers would stay else.
  c.res = undefined;
  c.res = new Response(status === 204 ? null : text, {
    status: status || 500,
    headers: { 'Content-Type': 'application/json' },
  });
};

/** The data names pictures and pages without a host. The app gets their whole addresses. */
export const wholeAddresses: MiddlewareHandler<Env> = async (c, next) => {
  await next();
  if (!c.res.headers.get('Content-Type')?.startsWith('application/json')) return;
  const { origin } = new URL(c.req.url);
  const text = await c.res.text();
  c.res = new Response(text.replace(/"(?=\/(?:img|site|files)\/)/g, `"${origin}`), c.res);
};

async function sendAhead({ req }: Context): Promise<void> {
  const { authorization = '', 'content-type': type = '' } = req.header();
  const headers = { Authorization: authorization, 'Content-Type': type };
  await fetch(req.url, { method: req.method, headers, body: (await req.raw.clone().text()) || undefined });
}

async function readBody(request: Request): Promise<unknown> {
  const type = request.headers.get('Content-Type') ?? '';
  if (/^multipart|urlencoded/.test(type)) return Object.fromEntries(await request.formData());
  return parsed(await request.text());
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
