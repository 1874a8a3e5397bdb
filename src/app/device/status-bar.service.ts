import { Injectable } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { StatusBar, Style } from '@capacitor/status-bar';

/** The strip with the clock, above the app. */
@Injectable({ providedIn: 'root' })
export class StatusBarService {
  /** The phone's own look, until a page asks for a colour. */
  setDefaultStyle(): void {
    if (Capacitor.isNativePlatform()) void StatusBar.setStyle({ style: Style.Default }).catch(ignore);
  }

  hide(): void {
    // A notch keeps its room without the bar, and with it the strip in the last page's colour.
    document.documentElement.style.removeProperty('--v-status-bar');
    if (Capacitor.isNativePlatform()) void StatusBar.hide().catch(ignore);
  }

  show(): void {
    if (Capacitor.isNativePlatform()) void StatusBar.show().catch(ignore);
  }

  /** Colours the strip and chooses clock and icons that can be read on it. */
  setBackground(color: string): void {
    // Newer phones draw the app under a clear status bar: there the page's own strip shows the colour.
    document.documentElement.style.setProperty('--v-status-bar', color);
    if (!Capacitor.isNativePlatform()) return;
    void StatusBar.setBackgroundColor({ color }).catch(ignore);
    void StatusBar.setStyle({ style: isDark(color) ? Style.Dark : Style.Light }).catch(ignore);
  }
}

/** iOS has no coloured status bar and says so each time. */
function ignore(): void {
  return;
}

function isDark(color: string): boolean {
  const [red, green, blue] = [1, 3, 5].map((at) => parseInt(color.slice(at, at + 2), 16));
  return red * 0.299 + green * 0.587 + blue * 0.114 < 140;
}
