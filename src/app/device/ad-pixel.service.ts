import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';

/** The function through which pages talk to the pixel's library. It keeps calls until the library takes over. */
interface Pixel {
  (...call: unknown[]): void;
  callMethod?: (...call: unknown[]) => void;
  queue: unknown[][];
  push?: Pixel;
  loaded: boolean;
  version: string;
  /** Unless true, the library itself reports each new address, with all that stands in it. */
  disablePushState: boolean;
}

interface PageWithPixel {
  fbq?: Pixel;
  _fbq?: Pixel;
}

/** Tells the advertising network which kinds of pages are opened, never whose or with what in their address. */
@Injectable({ providedIn: 'root' })
export class AdPixelService {
  private started?: Promise<Pixel>;

  start(): void {
    this.started ??= startPixel();
    // Without network there is nobody to tell.
    this.started.catch(() => undefined);
  }

  /** Reports a visit. `address` takes the place of the real one, which may hold a document or a name. */
  async pageView(address: string): Promise<void> {
    const pixel = await this.started?.catch(() => undefined);
    if (!pixel) return;
    withAddress(address, () => pixel('track', 'PageView'));
  }
}

async function startPixel(): Promise<Pixel> {
  const page = globalThis as PageWithPixel;
  const pixel: Pixel = Object.assign(
    (...call: unknown[]) => {
      if (pixel.callMethod) pixel.callMethod(...call);
      else pixel.queue.push(call);
    },
    { queue: [], loaded: true, version: '2.0', disablePushState: true },
  );
  pixel.push = pixel;
  page.fbq = page._fbq = pixel;
  await loadOutsideScript(settings.pixelScriptUrl);
  withAddress('/', () => pixel('set', 'mobileBridge', settings.pixelId, settings.pixelId));
  return pixel;
}

/** Calls the library while the page seems to have this address: during each call it reads the address by itself. */
function withAddress(address: string, call: () => void): void {
  const { href } = location;
  const state: unknown = history.state;
  history.replaceState(state, '', address);
  try {
    call();
  } finally {
    history.replaceState(state, '', href);
  }
}
