import { Injectable } from '@angular/core';
import type { PageKey } from './stored-keys';

/** Texts that the web view keeps for the page. */
@Injectable({ providedIn: 'root' })
export class PageStoreService {
  /** What the web view refused to store, because its room is full. */
  private readonly unsaved = new Map<PageKey, string>();

  get(key: PageKey): string | null {
    return this.unsaved.get(key) ?? localStorage.getItem(key);
  }

  /** Never fails. False when the text will be gone with the page. */
  set(key: PageKey, text: string): boolean {
    try {
      localStorage.setItem(key, text);
      this.unsaved.delete(key);
      return true;
    } catch {
      console.warn('The page store refused', key);
      this.unsaved.set(key, text);
      return false;
    }
  }

  remove(key: PageKey): void {
    this.unsaved.delete(key);
    localStorage.removeItem(key);
  }
}
