import type { Page } from '@playwright/test';

/** Keeps the requests to an address from the server until they are released. */
export async function holdRequests(page: Page, url: string | RegExp, methods = /./) {
  const { promise: released, resolve } = Promise.withResolvers<undefined>();
  await page.route(url, async (route) => {
    if (!methods.test(route.request().method())) return route.fallback();
    await released;
    await route.continue();
  });
  return {
    release(): void {
      resolve(undefined);
    },
  };
}

/** Lets the server act on the requests to an address, but keeps its answers from the app until they are released. */
export async function holdAnswers(page: Page, url: string) {
  const { promise: released, resolve } = Promise.withResolvers<undefined>();
  await page.route(url, async (route) => {
    const response = await route.fetch();
    await released;
    await route.fulfill({ response });
  });
  return {
    async release(): Promise<void> {
      const answered = page.waitForResponse(url);
      resolve(undefined);
      await (await answered).finished();
    },
  };
}
