import { Injectable, signal } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { Keyboard } from '@capacitor/keyboard';

/** The keyboard on the phone's screen. A browser tells nothing of its own. */
@Injectable({ providedIn: 'root' })
export class KeyboardService {
  private readonly up = signal(false);
  readonly shown = this.up.asReadonly();

  constructor() {
    if (!Capacitor.isNativePlatform()) return;
    void Keyboard.addListener('keyboardWillShow', () => this.up.set(true));
    void Keyboard.addListener('keyboardWillHide', () => this.up.set(false));
  }

  hide(): void {
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
    // Android refuses when nothing has the focus: then there is no keyboard to hide.
    if (Capacitor.isNativePlatform()) Keyboard.hide().catch(() => undefined);
  }
}
