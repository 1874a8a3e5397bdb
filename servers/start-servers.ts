import { serve, type ServerType } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { AddressInfo } from 'node:net';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

export interface Options {
  /** 0 takes any free port. */
  port: number;
  /** Folder of the built app, served from the same address. */
  app?: string;
}

export interface Servers {
  origin: string;
  close(): Promise<void>;
}

/** Starts the stand-ins of all outside servers, in one process and with a world of their own. */
export async function startServers(options: Options): Promise<Servers> {
  const routes = new Hono();
  if (options.app) serveApp(routes, options.app);
  const server = await listen(routes, options.port);
  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close: () => new Promise((resolve) => server.close(() => resolve())),
  };
}

function serveApp(routes: Hono, folder: string): void {
  routes.use('*', serveStatic({ root: folder }));
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  routes.get('*', (c) => (c.req.path.includes('.') ? c.notFound() : c.html(page)));
}

function listen(routes: Hono, port: number): Promise<ServerType> {
  return new Promise((resolve) => {
    const server = serve({ fetch: routes.fetch, port, hostname: '127.0.0.1' }, () => resolve(server));
  });
}
