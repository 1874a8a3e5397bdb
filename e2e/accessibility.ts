import { type CDPSession, expect, type Locator, type Page } from '@playwright/test';
import axe from 'axe-core';

/** What a test does to an element, and how it leaves a screen otherwise. */
const actions = ['click', 'dblclick', 'tap', 'check', 'fill', 'press', 'pressSequentially'] as const;
const departures = ['goto', 'goBack', 'goForward', 'reload'] as const;

/** How long a check waits for a moving screen, in milliseconds. Then the test's next action checks it. */
const patience = 3000;

const watches = new WeakMap<Page, AccessibilityWatch>();
let locatorsWait = false;

/**
 * Checks each screen and sheet of a test once, just before the test acts on it or leaves it: by then it shows
 * what the test waited for, and the test can't move on under the check.
 */
export class AccessibilityWatch {
  private readonly checked = new Set<string>();
  private readonly page: Page;
  private readonly session: CDPSession;

  private constructor(page: Page, session: CDPSession) {
    this.page = page;
    this.session = session;
  }

  static async start(page: Page): Promise<AccessibilityWatch> {
    const watch = new AccessibilityWatch(page, await page.context().newCDPSession(page));
    watches.set(page, watch);
    precede(page, departures, () => watch.checkIfNew());
    precede(page.keyboard, ['press'], () => watch.checkIfNew());
    if (!locatorsWait) {
      locatorsWait = true;
      const locators = Object.getPrototypeOf(page.locator('html')) as Locator;
      // Unlike a tap, typing wouldn't wait for a loading layer, which takes the focus.
      precede(locators, ['fill', 'pressSequentially'], (target) =>
        expect(target.page().locator('ion-loading')).toHaveCount(0),
      );
      precede(locators, actions, async (target) => {
        await watches.get(target.page())?.checkScreenOf(target);
      });
    }
    return watch;
  }

  /** Checks the screen that shows even if it was checked before: it may have changed since. */
  async checkAgain(): Promise<void> {
    this.checked.clear();
    await this.checkIfNew();
  }

  private async checkScreenOf(target: Locator): Promise<void> {
    await target.waitFor();
    await this.checkIfNew({ afterLoading: true });
  }

  private async checkIfNew({ afterLoading = false } = {}): Promise<void> {
    if (this.page.url() === 'about:blank') return;
    const question: Question = { checked: [...this.checked], afterLoading, patience };
    const findings = await this.inspect(question).catch((error: unknown) => {
      // The app itself has loaded another document meanwhile.
      if (/context|navigated/i.test(String(error))) return undefined;
      throw error;
    });
    if (!findings) return;
    this.checked.add(findings.screen);
    expect(findings.faults, `accessibility faults of ${findings.screen}`).toEqual([]);
  }

  /** Runs in a world of its own: neither the page's content policy nor a stopped clock holds the check up. */
  private async inspect(question: Question): Promise<Findings | undefined> {
    const { frameTree } = await this.session.send('Page.getFrameTree');
    const world = { frameId: frameTree.frame.id, worldName: 'accessibility' };
    const { executionContextId: contextId } = await this.session.send('Page.createIsolatedWorld', world);
    const evaluate = async (expression: string): Promise<unknown> => {
      const options = { expression, contextId, awaitPromise: true, returnByValue: true };
      const { result, exceptionDetails } = await this.session.send('Runtime.evaluate', options);
      if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
      return result.value;
    };
    if (!(await evaluate(`'axe' in window`))) await evaluate(`${axe.source}; undefined`);
    return (await evaluate(`(${String(findFaults)})(axe, ${JSON.stringify(question)})`)) as
      Findings | undefined;
  }
}

/** Makes methods of an object wait for something first. */
function precede<T extends object>(owner: T, names: readonly (keyof T)[], first: (self: T) => Promise<void>) {
  for (const name of names) {
    const method = owner[name] as (...values: unknown[]) => Promise<unknown>;
    Object.assign(owner, {
      async [name](this: T, ...values: unknown[]) {
        await first(this);
        return method.apply(this, values);
      },
    });
  }
}

interface Question {
  checked: string[];
  /** Waits for a loading layer to go, as a tap would. Otherwise a screen under a loading layer is passed over. */
  afterLoading: boolean;
  patience: number;
}

interface Findings {
  screen: string;
  faults: string[];
}

/** Runs in the page, so it can use nothing of this file. Answers nothing for a known or a restless screen. */
async function findFaults(engine: typeof axe, question: Question): Promise<Findings | undefined> {
  const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time));
  const shown = (selector: string) =>
    [...document.querySelectorAll(selector)].filter((element) => element.checkVisibility());

  /** Headings tell the steps of one page apart, and one question from another. */
  const nameOfScreen = () =>
    [
      ...shown('.ion-page, ion-alert, ion-action-sheet, ion-popover').map((layer) => layer.localName),
      ...shown('h1, h2').map((heading) => `"${heading.textContent.trim()}"`),
    ].join(' ');

  /** Spinners and placeholders move for ever, and don't count. */
  const moves = (root: Document | ShadowRoot): boolean =>
    root
      .getAnimations()
      .some((one) => one.playState === 'running' && one.effect?.getTiming().iterations !== Infinity) ||
    [...root.querySelectorAll('*')].some(({ shadowRoot }) => shadowRoot && moves(shadowRoot));

  const newScreenAtRest = async () => {
    const end = performance.now() + question.patience;
    for (let calm = 0; performance.now() < end; await pause(20)) {
      const loading = !!document.querySelector('ion-loading');
      const screen = nameOfScreen();
      if (question.checked.includes(screen) || (loading && !question.afterLoading)) break;
      calm = loading || shown('.ion-page-invisible').length > 0 || moves(document) ? 0 : calm + 1;
      if (calm === 3) return screen;
    }
    return undefined;
  };

  /** What no rule of the engine looks for. */
  const ownFaults = () => {
    const isInTree = (element: Element) => !element.closest('[aria-hidden=true]');
    const told = (id: string, elements: Element[]) =>
      elements.map(({ outerHTML }) => ({ id, told: `${id}: ${outerHTML.slice(0, 200)}` }));
    const sheets = shown('ion-modal, ion-alert, ion-action-sheet').filter(isInTree);
    const titles = shown('ion-title').filter((title) => !title.matches('[role=heading]'));
    const tabs = shown('ion-tab-button').filter((tab) => tab.shadowRoot?.querySelector('a')?.tabIndex !== 0);
    return [
      ...told('a title is no heading', titles),
      ...told('a sheet under another one can be read', sheets.slice(0, -1)),
      ...told('no key reaches a tab', tabs),
    ];
  };

  // Without frames and preloading, all rules read the page in one go: nothing changes under them.
  const faultsNow = async () => {
    const { violations } = await engine.run(
      { exclude: ['.ion-page-hidden'] },
      {
        runOnly: ['wcag2a', 'wcag2aa', 'wcag21aa'],
        rules: { 'aria-dialog-name': { enabled: true } },
        resultTypes: ['violations'],
        iframes: false,
        preload: false,
      },
    );
    return [
      ...ownFaults(),
      ...violations.flatMap(({ id, nodes }) =>
        nodes.map(({ html, failureSummary }) => ({ id, told: `${id}: ${html}\n${failureSummary}` })),
      ),
    ];
  };

  const screen = await newScreenAtRest();
  if (screen === undefined) return undefined;
  const suspected = await faultsNow();
  if (suspected.length === 0) return { screen, faults: [] };

  // The screen may have paused in the middle of a transition: only faults that outlast it count.
  await pause(500);
  const settled = await newScreenAtRest();
  if (settled === undefined) return undefined;
  const stayed = (await faultsNow()).filter(({ id }) => suspected.some((fault) => fault.id === id));
  return { screen: settled, faults: stayed.map(({ told }) => told) };
}
