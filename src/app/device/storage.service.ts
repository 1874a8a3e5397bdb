import { Injectable } from '@angular/core';
import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Preferences } from '@capacitor/preferences';

/** Kept in the phone's secure storage, since they say who the person is or let others act for them. */
const secretKeys = new Set(['user', 'userPJ', 'externalProfile', 'customer', 'balance', 'vendaAvulsa']);

/**
 * The phone's key-value store of structured values. Reads and writes apply in the order in which they were
 * asked for, so a value that is written and read in one breath is the new one.
 */
@Injectable({ providedIn: 'root' })
export class StorageService {
  private last: Promise<unknown> = this.emptyKeychainOfFormerInstallation();

  /** The stored value, or null when there is none or it can't be read. */
  get<T>(key: string): Promise<T | null> {
    return this.inOrder(async () => {
      const text = await this.read(key).catch(() => null);
      return parse<T>(text);
    });
  }

  set(key: string, value: unknown): Promise<void> {
    const text = JSON.stringify(value ?? null);
    return this.inOrder(() =>
      secretKeys.has(key) ? SecureStorage.set(key, text, false) : Preferences.set({ key, value: text }),
    );
  }

  remove(key: string): Promise<void> {
    return this.inOrder(async () => {
      if (secretKeys.has(key)) await SecureStorage.remove(key);
      else await Preferences.remove({ key });
    });
  }

  /** Removes each value whose key begins so; secret ones have no such families. */
  removeAll(beginning: string): Promise<void> {
    return this.inOrder(async () => {
      const { keys } = await Preferences.keys();
      const family = keys.filter((key) => key.startsWith(beginning));
      await Promise.all(family.map((key) => Preferences.remove({ key })));
    });
  }

  private async read(key: string): Promise<string | null> {
    // A restored backup or a lost key makes the secure storage refuse: then nobody is signed in.
    if (secretKeys.has(key)) return (await SecureStorage.get(key, false)) as string | null;
    return (await Preferences.get({ key })).value;
  }

  private inOrder<T>(step: () => Promise<T>): Promise<T> {
    const result = this.last.then(step);
    this.last = result.catch(() => undefined);
    return result;
  }

  /** iOS keeps its keychain when the app is removed: a new installation must not wake up signed in. */
  private async emptyKeychainOfFormerInstallation(): Promise<void> {
    try {
      if ((await Preferences.get({ key: 'installed' })).value) return;
      await SecureStorage.clear();
      await Preferences.set({ key: 'installed', value: 'true' });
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
