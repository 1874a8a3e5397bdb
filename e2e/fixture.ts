import { expect, test as base } from '@playwright/test';
import { type Servers, startServers } from '../servers/start-servers.ts';
import { appFolder } from '../scripts/build-app.ts';
import { AccessibilityWatch } from './accessibility.ts';
import { speakAsAsked } from './dialects.ts';

interface Fixtures {
  /**
   * Whether the advertising network's library can be had. While the app tells it of a page, the address is another one
   * for a moment: a test that reloads just then would open that.
   */
  adPixel: boolean;
  /** The stand-in servers with a fresh world, for this test alone. */
  servers: Servers;
  /** Fails the test on what no customer should meet. */
  nothingWrong: undefined;
}

export const test = base.extend<Fixtures>({
  adPixel: [false, { option: true }],

  servers: async ({ adPixel }, use) => {
    const servers = await startServers({ port: 0, app: appFolder });
    speakAsAsked(servers);
    if (!adPixel) servers.answerNext({ path: '/pixel/library.js', status: 404, times: Infinity });
    await use(servers);
    await servers.close();
  },

  baseURL: async ({ servers }, use) => use(servers.origin),

  page: async ({ page }, use) => {
    await page.addInitScript(expectNoKeyboard);
    await use(page);
  },

  nothingWrong: [
    async ({ page, servers }, use, testInfo) => {
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(error.stack ?? error.message));
      page.on('console', (message) => {
        // The browser itself writes a line for each answer of 400 or more: refusals are part of the roads.
        if (message.type() === 'error' && !message.text().startsWith('Failed to load resource')) {
          errors.push(message.text());
        }
      });
      const accessibility = await AccessibilityWatch.start(page);
      await use(undefined);
      // Checked after a failed test too: the stand-in's faults often explain the failure.
      expect(servers.takeFaults(), 'faults that the stand-in met').toEqual([]);
      if (testInfo.status !== 'passed') return;
      expect(errors, 'errors in the page').toEqual([]);
      await expect(page.locator('ion-loading'), 'a loading layer stayed open').toHaveCount(0);
      await accessibility.checkAgain();
    },
    { auto: true },
  ],
});

/**
 * Runs in the page. Ionic expects a phone's keyboard to open, which doesn't happen here. It would scroll a field that
 * gets the focus, and scroll again when the field is left: away from under the test's next tap.
 */
function expectNoKeyboard(): void {
  Object.assign(window, { Ionic: { config: { inputShims: false } } });
}

export { expect } from '@playwright/test';
