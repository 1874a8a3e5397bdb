import { type HttpBindings, serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { type Context, Hono } from 'hono';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { accounts } from './accounts.ts';
import { addresses } from './addresses.ts';
import { booklet } from './booklet.ts';
import { brands } from './brands.ts';
import { campaigns } from './campaigns.ts';
import { cards } from './cards.ts';
import { cartQuotes } from './cart-quotes.ts';
import { carts } from './carts.ts';
import { catalogue } from './catalogue.ts';
import { checkout } from './checkout.ts';
import { credit } from './credit.ts';
import { controls, Demo, type Env, watched, wholeAddresses } from './demo.ts';
import { fees } from './fees.ts';
import { loyalty } from './loyalty.ts';
import { markets } from './markets.ts';
import { maps } from './maps.ts';
import { orderPapers } from './order-papers.ts';
import { afterMidnight, orders } from './orders.ts';
import { pages } from './pages.ts';
import { partner, partnerSwitch } from './partner.ts';
import { pictures } from './pictures.ts';
import { prefixes } from './prefixes.ts';
import { prizeDraw } from './prize-draw.ts';
import { salesCampaigns } from './sales-campaigns.ts';
import { search } from './search.ts';
import { seller } from './seller.ts';
import { subscriptions } from './subscriptions.ts';
import { vouchers } from './vouchers.ts';
import { wallet } from './wallet.ts';
import { NotFound } from './world/found.ts';
import { Refusal } from './world/refusal.ts';

interface Options {
  /** 0 takes any free port. */
  port: number;
  /** Folder of the built app, served from the same address. */
  app?: string;
}

export interface Servers extends Demo {
  origin: string;
  close(): Promise<void>;
}

/** Each area has a file of its own. Its data are in world/, and area.ts holds what all areas share. */
const areas = [
  accounts,
  addresses,
  booklet,
  brands,
  campaigns,
  cards,
  cartQuotes,
  carts,
  catalogue,
  checkout,
  credit,
  fees,
  loyalty,
  maps,
  markets,
  orderPapers,
  orders,
  pages,
  partner,
  partnerSwitch,
  pictures,
  prizeDraw,
  search,
  seller,
  salesCampaigns,
  subscriptions,
  vouchers,
  wallet,
];

const notFound = { detail: 'Não encontrado.' };

const outsideServers = new Hono<Env>().route('/', controls).use(watched, wholeAddresses, afterMidnight);
for (const area of areas) outsideServers.route('/', area);
outsideServers.notFound(noRoute).onError((error, c) => {
  if (error instanceof Refusal) return c.json(error.body, error.status);
  if (error instanceof NotFound) return c.json(notFound, 404);
  // A request that breaks off, because the app has left its page, is no fault.
  if (!c.env.incoming.errored) c.env.demo.noteFault(c.req, `threw ${String(error)}`);
  console.error(error);
  return c.json({ detail: error.message }, 500);
});

/** Starts the stand-ins of all outside servers, in one process and with a world of their own. */
export async function startServers({ port, app }: Options): Promise<Servers> {
  const demo = new Demo();
  const pages = app ? pagesOf(app) : undefined;
  const server = await listen(port, (request, node) => {
    const { pathname } = new URL(request.url);
    const asksServer = !pages || prefixes.some((prefix) => pathname.startsWith(prefix));
    return (asksServer ? outsideServers : pages).fetch(request, { ...node, demo, world: demo.world });
  });
  return Object.assign(demo, {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () =>
      new Promise<void>((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      }),
  });
}

function pagesOf(folder: string): Hono<Env> {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  return (
    new Hono<Env>()
      .use(serveStatic({ root: folder }))
      // Browsers ask for it by themselves.
      .get('/favicon.ico', (c) => c.body(null, 404))
      .get('*', (c) => (asksForPage(c) ? c.html(page) : c.notFound()))
      .notFound(noRoute)
  );
}

/** The app's page answers only when somebody opens an address. A picture or request with a wrong address must fail. */
function asksForPage({ req }: Context<Env>): boolean {
  return !req.path.includes('.') && (req.header('Sec-Fetch-Dest') ?? 'document') === 'document';
}

function noRoute(c: Context<Env>): Response {
  c.env.demo.noteFault(c.req, 'no such route or file');
  return c.json(notFound, 404);
}

type Answer = (request: Request, node: HttpBindings) => Response | Promise<Response>;

function listen(port: number, fetch: Answer): Promise<Server> {
  return new Promise((resolve) => {
    const options = { fetch: fetch as Parameters<typeof serve>[0]['fetch'], port, hostname: '127.0.0.1' };
    const server = serve(options, () => resolve(server as Server));
  });
}
