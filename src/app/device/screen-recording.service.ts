import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';

interface RecordedPage {
  /** Keeps what it is told in `q` until the recorder's script takes over. */
  clarity?: { (...call: unknown[]): void; q?: unknown[][] };
}

/** Records how customers move through the screens, to find where they get stuck. */
@Injectable({ providedIn: 'root' })
export class ScreenRecordingService {
  async start(): Promise<void> {
    const calls: unknown[][] = [];
    (globalThis as RecordedPage).clarity = Object.assign((...call: unknown[]) => calls.push(call), {
      q: calls,
    });
    await loadOutsideScript(`${settings.screenRecordingScriptUrl}/${settings.screenRecordingId}`);
  }
}
