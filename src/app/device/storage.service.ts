import { Injectable } from '@angular/core';
import { never } from './never';
import { PlatformService } from './platform.service';
import { isPersonal, personalKeys, type StoredKey } from './stored-keys';
import { browserStorage, preferences, prefix, secureStorage, type TextStore } from './text-stores';

/**
 * The phone's key-value store of structured values. Reads and writes apply in the order in which they were
 * asked for, so a value that is written and read in one breath is the new one. No write fails: what the phone
 * refuses holds until the app ends.
 */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly open = this.platform.isPhone ? preferences : browserStorage;
  private readonly secret = this.platform.isPhone ? secureStorage : browserStorage;
  /** Texts that the phone refused to keep; null where it refused to remove one. */
  private readonly unsaved = new Map<StoredKey, string | null>();
  private last: Promise<unknown> = this.emptyKeychainOfFormerInstallation();

  constructor(private readonly platform: PlatformService) {}

  /** The stored value, or null when there is none or it can't be read. */
  get<T>(key: StoredKey): Promise<T | null> {
    return this.inOrder(() => this.read<T>(key));
  }

  set(key: StoredKey, value: unknown): Promise<void> {
    const text = JSON.stringify(value ?? null);
    return this.inOrder(() => this.write(key, text));
  }

  /** Changes a value in one turn, so that no other change is lost to it; null removes it. Answers the new value. */
  update<T>(key: StoredKey, change: (value: T | null) => T): Promise<T> {
    return this.inOrder(async () => {
      const before = await this.read<T>(key);
      const value = change(before);
      if (value !== before) await this.write(key, value === null ? null : JSON.stringify(value));
      return value;
    });
  }

  remove(key: StoredKey): Promise<void> {
    return this.inOrder(() => this.write(key, null));
  }

  removePersonal(except: StoredKey[]): Promise<void> {
    return this.inOrder(async () => {
      const found = (await this.secret.keys().catch(() => [])) as StoredKey[];
      const keys = new Set([...personalKeys, ...found.filter(isPersonal)]);
      for (const key of except) keys.delete(key);
      await Promise.all([...keys].map((key) => this.write(key, null)));
    });
  }

  /** The page is about to end: whoever asks for anything from now on waits for ever. */
  end(): void {
    this.last = never();
  }

  /** Tells when another tab changes a value. Only a browser has tabs. */
  watchOtherTabs<T>(key: StoredKey, heed: (before: T | null, now: T | null) => void): void {
    addEventListener('storage', (change) => {
      if (change.key === prefix + key) heed(parse(change.oldValue), parse(change.newValue));
    });
  }

  private async read<T>(key: StoredKey): Promise<T | null> {
    const unsaved = this.unsaved.get(key);
    if (unsaved !== undefined) return parse<T>(unsaved);
    // A restored backup or a lost key makes the secure storage refuse: then nobody is signed in.
    return this.storeOf(key)
      .get(key)
      .then(parse<T>, () => null);
  }

  private async write(key: StoredKey, text: string | null): Promise<void> {
    const store = this.storeOf(key);
    try {
      await (text === null ? store.remove(key) : store.set(key, text));
      this.unsaved.delete(key);
    } catch {
      console.warn('The store refused', key);
      this.unsaved.set(key, text);
      // The next start mustn't find the value that this one replaced.
      await store.remove(key).catch(() => undefined);
    }
  }

  private storeOf(key: StoredKey): TextStore {
    return isPersonal(key) ? this.secret : this.open;
  }

  private inOrder<T>(step: () => Promise<T>): Promise<T> {
    const result = this.last.then(step);
    this.last = result.catch(() => undefined);
    return result;
  }

  /** iOS keeps its keychain when the app is removed: a new installation must not wake up signed in. */
  private async emptyKeychainOfFormerInstallation(): Promise<void> {
    if (!this.platform.isPhone) return;
    try {
      if (await this.open.get('installed')) return;
      for (const key of await this.secret.keys()) await this.secret.remove(key);
      await this.open.set('installed', 'true');
    } catch {
      // The first read or write meets the same trouble.
    }
  }
}

function parse<T>(text: string | null): T | null {
  if (text === null) return null;
  try {
    return JSON.parse(text) as T;
  } catch {
    return null;
  }
}
