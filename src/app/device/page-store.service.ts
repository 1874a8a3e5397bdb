import { Injectable } from '@angular/core';

/** Texts that the web view keeps for the page. */
@Injectable({ providedIn: 'root' })
export class PageStoreService {
  get(key: string): string | null {
    return localStorage.getItem(key);
  }

  set(key: string, text: string): void {
    localStorage.setItem(key, text);
  }

  remove(key: string): void {
    localStorage.removeItem(key);
  }
}
