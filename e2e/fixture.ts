import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page, test as base } from '@playwright/test';
import { type Servers, startServers } from '../servers/start-servers.ts';
import { appFolder } from '../scripts/build-app.ts';

interface Fixtures {
  /** The stand-in servers with a fresh world, for this test alone. */
  servers: Servers;
  /** Fails the test on what no customer should meet. */
  nothingWrong: undefined;
}

export const test = base.extend<Fixtures>({
  servers: async ({}, use) => {
    const servers = await startServers({ port: 0, app: appFolder });
    await use(servers);
    await servers.close();
  },

  baseURL: async ({ servers }, use) => use(servers.origin),

  nothingWrong: [
    async ({ page }, use, testInfo) => {
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
      page.on('console', (message) => {
        // The browser itself writes a line for each answer of 400 or more: refusals are part of the roads.
        if (message.type() === 'error' && !message.text().startsWith('Failed to load resource')) {
          errors.push(message.text());
        }
      });
      await use(undefined);
      if (testInfo.status !== 'passed') return;
      expect(errors, 'errors in the page').toEqual([]);
      await expect(page.locator('ion-loading'), 'a loading layer stayed open').toHaveCount(0);
      await expectAccessible(page);
    },
    { auto: true },
  ],
});

export { expect } from '@playwright/test';

/** Looks for accessibility faults on the screen that is shown. */
export async function expectAccessible(page: Page): Promise<void> {
  if (page.url() === 'about:blank') return;
  const { violations } = await new AxeBuilder({ page })
    .withTags(['wcag2a', 'wcag2aa', 'wcag21aa'])
    .exclude('.ion-page-hidden')
    .analyze();
  const told = violations.map(({ id, nodes }) => `${id}: ${nodes.map((node) => node.html).join('\n')}`);
  expect(told, 'accessibility faults').toEqual([]);
}
