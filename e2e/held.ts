import type { Page } from '@playwright/test';

/** Keeps the answers of an address from the app, though its server has acted, until they are released. */
export async function held(page: Page, url: string, methods = /./) {
  const { promise: released, resolve } = Promise.withResolvers<undefined>();
  await page.route(url, async (route) => {
    if (!methods.test(route.request().method())) return route.fallback();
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
