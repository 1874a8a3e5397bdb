import { Injectable } from '@angular/core';
import { sleep } from './sleep';
import type { StoredKey } from './stored-keys';

/** In milliseconds: who has touched the screen more lately than this is likely to do so again. */
const rest = 4000;

/** What a page leaves to the one that is loaded in its place. */
export interface Handover {
  /** Where the app goes on. */
  address: string;
  /** What the customer has still to hear. */
  words: string[];
  /** The personal values that stay when those of a customer who has left are removed. Missing where none are. */
  kept?: StoredKey[];
}

/** Its name in the session's store, which belongs to one tab and outlives its pages. */
const handoverKey = 'vendaro.handover';

/** The web page in which the app runs. */
@Injectable({ providedIn: 'root' })
export class PageService {
  private lastTouch = performance.now();
  /** Null unless the app has started anew by itself, with `startAnew`. */
  readonly handover = handedOver();
  private isEnding = false;

  constructor() {
    for (const touch of ['pointerdown', 'keydown']) {
      document.addEventListener(touch, () => (this.lastTouch = performance.now()), { capture: true });
    }
  }

  /** Path and query of the page, as somebody typed or kept them. */
  get address(): string {
    return location.pathname.replace(/(?<=.)\/$/, '') + location.search;
  }

  addClass(name: string): void {
    document.documentElement.classList.add(name);
  }

  /** Loads the page anew; the app starts over. */
  reload(): void {
    location.reload();
  }

  /** Starts the app anew at one of its addresses. It remembers nothing then but the handover. */
  startAnew(handover: Handover): void {
    this.isEnding = true;
    try {
      sessionStorage.setItem(handoverKey, JSON.stringify(handover));
    } catch {
      console.warn('The session store refused a handover');
    }
    history.pushState(null, '', handover.address);
    this.reload();
  }

  /** Once all of it has been used: the next start is one like any other. */
  endHandover(): void {
    // By then there may be one for the next page.
    if (this.handover && !this.isEnding) sessionStorage.removeItem(handoverKey);
  }

  /**
   * Posts as the page itself, with none of the app's headers, and answers JSON. The content policy must name
   * the host.
   */
  async postForm(url: string, fields: Record<string, string>): Promise<unknown> {
    const answer = await fetch(url, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: new URLSearchParams(fields).toString(),
    });
    if (!answer.ok) throw new Error(`Request failed with status ${answer.status}`);
    return answer.json();
  }

  /** Whether the customer has touched the screen or a key since then, told by the clock of `performance.now()`. */
  touchedSince(moment: number): boolean {
    return this.lastTouch > moment;
  }

  /** Ends at the first moment in which the customer's taps and the screen leave time for other work. */
  async idle(): Promise<void> {
    // Browsers take the gaps between a new screen's first frames for idle, too. iOS tells of no idle moments:
    // there this pause is all.
    await sleep(200);
    if (!('requestIdleCallback' in globalThis)) return;
    await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 5000 }));
  }

  /** Ends in an idle moment in which the customer only looks: for work that would get in the way of his next tap. */
  async leftAlone(): Promise<void> {
    do await this.idle();
    while (this.touchedSince(performance.now() - rest));
  }
}

function handedOver(): Handover | null {
  try {
    return JSON.parse(sessionStorage.getItem(handoverKey) ?? 'null') as Handover | null;
  } catch {
    // A browser may be told to keep nothing.
    return null;
  }
}
