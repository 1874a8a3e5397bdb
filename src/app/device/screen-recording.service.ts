import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';

interface RecordedPage {
  /** Keeps what it is told in `q` until the recorder's script takes over. */
  clarity?: { (...call: unknown[]): void; q?: unknown[][] };
}

/** The parameters of the app's addresses that tell nothing of who the customer is, where he lives or what he buys. */
const harmless = ['telaAtual', 'tela', 'isEdit', 'marketId', 'selectedCategory', 'searchType'];
/**
 * The pages of thanks have the customer's name in their path. The recorder can drop parameters, but no part
 * of a path.
 */
const pathWithName = 'checkout-success';

/** Hides the texts and pictures of an element from the recorder, which then sends its shape only. */
export function maskFromRecorder(element: Element): void {
  element.setAttribute('data-clarity-mask', 'true');
}

/** Records how customers move through the screens, to find where they get stuck. */
@Injectable({ providedIn: 'root' })
export class ScreenRecordingService {
  private readonly dropped = new Set<string>();
  private isStopped = false;

  async start(address: string): Promise<void> {
    // Calls wait in this list until the recorder's script has loaded and begun to record.
    const calls: unknown[][] = [];
    (globalThis as RecordedPage).clarity = Object.assign((...call: unknown[]) => calls.push(call), {
      q: calls,
    });
    this.prepareFor(address);
    this.goOnAt(address);
    await loadOutsideScript(`${settings.screenRecordingScriptUrl}/${settings.screenRecordingId}`);
  }

  /**
   * To be called before the page has this address: the recorder reads it by itself, and sends what it isn't
   * told to drop.
   */
  prepareFor(address: string): void {
    const names = [...new URLSearchParams(address.split('?')[1]).keys()];
    const unknown = names.filter((name) => !harmless.includes(name) && !this.dropped.has(name));
    for (const name of unknown) this.dropped.add(name);
    if (this.isStopped || (unknown.length === 0 && !address.includes(pathWithName))) return;
    this.isStopped = true;
    (globalThis as RecordedPage).clarity?.('stop');
  }

  /** To be called once the page has this address. Only a recorder that starts takes a new list of what to drop. */
  goOnAt(address: string): void {
    if (!this.isStopped || address.includes(pathWithName)) return;
    this.isStopped = false;
    (globalThis as RecordedPage).clarity?.('start', { drop: [...this.dropped] });
  }
}
