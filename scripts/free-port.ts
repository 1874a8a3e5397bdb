import { createServer } from 'node:net';

/** The wished port on 127.0.0.1, or the next one that is free. */
export async function freePort(wished: number): Promise<number> {
  for (let port = wished; ; port++) if (await isFree(port)) return port;
}

function isFree(port: number): Promise<boolean> {
  return new Promise((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(false))
      .listen(port, '127.0.0.1', () => probe.close(() => resolve(true)));
  });
}
