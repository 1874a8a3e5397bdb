import { Injectable } from '@angular/core';
import { isPersonal } from './personal-keys';
import { PlatformService } from './platform.service';
import { browserStorage, preferences, secureStorage, type TextStore } from './text-stores';

/**
 * The phone's key-value store of structured values. Reads and writes apply in the order in which they were
 * asked for, so a value that is written and read in one breath is the new one.
 */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private readonly open = this.platform.isPhone ? preferences : browserStorage;
  private readonly secret = this.platform.isPhone ? secureStorage : browserStorage;
  private last: Promise<unknown> = this.emptyKeychainOfFormerInstallation();

  constructor(private readonly platform: PlatformService) {}

  /** The stored value, or null when there is none or it can't be read. */
  get<T>(key: string): Promise<T | null> {
    return this.inOrder(async () => {
      // A restored backup or a lost key makes the secure storage refuse: then nobody is signed in.
      const text = await this.storeOf(key)
        .get(key)
        .catch(() => null);
      return parse<T>(text);
    });
  }

  set(key: string, value: unknown): Promise<void> {
    const text = JSON.stringify(value ?? null);
    return this.inOrder(() => this.storeOf(key).set(key, text));
  }

  remove(key: string): Promise<void> {
    return this.inOrder(() => this.storeOf(key).remove(key));
  }

  /** Removes each value whose key begins so. */
  removeAll(beginning: string): Promise<void> {
    return this.inOrder(async () => {
      const store = this.storeOf(beginning);
      const family = (await store.keys()).filter((key) => key.startsWith(beginning));
      await Promise.all(family.map((key) => store.remove(key)));
    });
  }

  private storeOf(key: string): TextStore {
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
      // The first read or write meets the same trouble and tells its caller.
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
