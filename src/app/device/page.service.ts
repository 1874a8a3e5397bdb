import { Injectable } from '@angular/core';

/** The web page in which the app runs. */
@Injectable({ providedIn: 'root' })
export class PageService {
  private lastTouch = performance.now();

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

  /** Milliseconds since the customer last touched the screen or a key, or since the app's start. */
  get untouchedFor(): number {
    return performance.now() - this.lastTouch;
  }

  /** Ends at the first moment in which the customer's taps and the screen leave time for other work. */
  async idle(): Promise<void> {
    // Browsers take the gaps between a new screen's first frames for idle, too. iOS tells of no idle moments:
    // there this pause is all.
    await new Promise((resolve) => setTimeout(resolve, 200));
    if (!('requestIdleCallback' in globalThis)) return;
    await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 5000 }));
  }
}
