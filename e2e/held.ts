import type { Page } from '@playwright/test';

/**
 * Keeps the answers of an address from the app until they are released. The server has acted by then, unless the
 * requests are kept from it too.
 */
export async function held(page: Page, url: string, { methods = /./, fromServer = false } = {}) {
  const { promise: released, resolve } = Promise.withResolvers<undefined>();
  await page.route(url, async (route) => {
    if (!methods.test(route.request().method())) return route.fallback();
    if (fromServer) await released;
    const response = await route.fetch();
    await released;
    await route.fulfill({ response });
  });
  return {
    async release() {
      const answered = page.waitForResponse(url);
      resolve(undefined);
      await (await answered).finished();
    },
  };
}
