import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';

interface RecordedPage {
  /** Keeps what it is told in `q` until the recorder's script takes over. */
  clarity?: { (...call: unknown[]): void; q?: unknown[][] };
}

/** What the app's addresses may tell of who the customer is and where he lives. */
const personal =
  'document client cpfOrCnpj next place_id streetName selectedNumber lat lng initLat initLng'.split(' ');

/** Of what stands in a marked element the recorder sends the shape, and neither texts nor pictures. */
export function maskFromRecorder(element: Element): void {
  element.setAttribute('data-clarity-mask', 'true');
}

/** Records how customers move through the screens, to find where they get stuck. */
@Injectable({ providedIn: 'root' })
export class ScreenRecordingService {
  async start(): Promise<void> {
    // These two calls wait until the recorder has started by itself. Started anew, it sends addresses without them.
    const calls: unknown[][] = [['stop'], ['start', { drop: personal }]];
    (globalThis as RecordedPage).clarity = Object.assign((...call: unknown[]) => calls.push(call), {
      q: calls,
    });
    await loadOutsideScript(`${settings.screenRecordingScriptUrl}/${settings.screenRecordingId}`);
  }
}
