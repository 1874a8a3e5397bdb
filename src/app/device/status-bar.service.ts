import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';

/** The strip with the clock, above the app. */
@Injectable({ providedIn: 'root' })
export class StatusBarService {
  /** At the top of the page; none where the page shows a picture there. */
  private pageColor?: string;
  /** What lies over the page, the topmost last. */
  private overlays: HTMLElement[] = [];

  /** The phone's own look, until a page asks for a colour. */
  setDefaultStyle(): void {
    if (Capacitor.isNativePlatform()) void StatusBar.setStyle({ style: Style.Default }).catch(ignore);
  }

  hide(): void {
    // Beside a notch the strip stays, and would keep the colour of the last page.
    this.pageColor = undefined;
    this.paint();
    if (Capacitor.isNativePlatform()) void StatusBar.hide().catch(ignore);
  }

  show(): void {
    if (Capacitor.isNativePlatform()) void StatusBar.show().catch(ignore);
  }

  /** Gives the strip the colour at the top of the page. */
  setBackground(color: string): void {
    this.pageColor = color;
    this.paint();
  }

  /** Over a page that a sheet or a question dims, the strip is as dim; over a modal that covers the page, white. */
  followOverlays(): void {
    for (const kind of ['Modal', 'Alert', 'ActionSheet', 'Popover', 'Loading']) {
      document.addEventListener(`ion${kind}WillPresent`, ({ target }) => {
        this.overlays = [...this.overlays, target as HTMLElement];
        this.paint();
      });
      document.addEventListener(`ion${kind}WillDismiss`, ({ target }) => {
        this.overlays = this.overlays.filter((overlay) => overlay !== target && overlay.isConnected);
        this.paint();
      });
    }
  }

  /** Colours the strip and chooses clock and icons that can be read on it. */
  private paint(): void {
    const color = this.visibleColor();
    // Newer phones draw the app under a clear status bar: there the page's own strip shows the colour.
    document.documentElement.style.setProperty('--v-status-bar', color ?? null);
    if (!color || !Capacitor.isNativePlatform()) return;
    void StatusBar.setBackgroundColor({ color }).catch(ignore);
    void StatusBar.setStyle({ style: isDark(color) ? Style.Dark : Style.Light }).catch(ignore);
  }

  /** The page's colour as it looks under the overlays. A modal that isn't a sheet covers the whole page in white. */
  private visibleColor(): string | undefined {
    let color = this.pageColor;
    for (const overlay of this.overlays) {
      const coversPage = overlay.matches('ion-modal:not(:has(app-sheet))');
      if (coversPage) color = '#ffffff';
      else if (color) color = dimmed(color);
    }
    return color;
  }
}

/** iOS has no coloured status bar and says so each time. */
function ignore(): void {
  return;
}

/** As under the styles' backdrop: --ion-backdrop-color at --ion-backdrop-opacity. */
function dimmed(color: string): string {
  const backdrop = partsOf('#15181f');
  const parts = partsOf(color).map((part, at) => Math.round(part * 0.52 + backdrop[at] * 0.48));
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`;
}

function isDark(color: string): boolean {
  const [red, green, blue] = partsOf(color);
  return red * 0.299 + green * 0.587 + blue * 0.114 < 140;
}

function partsOf(color: string): number[] {
  return [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16));
}
