import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import { Preferences } from '@capacitor/preferences';

export interface TextStore {
  get(key: string): Promise<string | null>;
  set(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<string[]>;
}

/** For what isn't personal: it is stored in the clear. */
export const preferences: TextStore = {
  get: async (key) => (await Preferences.get({ key })).value,
  set: (key, value) => Preferences.set({ key, value }),
  remove: (key) => Preferences.remove({ key }),
  keys: async () => (await Preferences.keys()).keys,
};

/** For personal data: the keychain of an iPhone, the keystore of an Android phone. */
export const secureStorage: TextStore = {
  get: async (key) => (await SecureStorage.get(key, false)) as string | null,
  set: (key, text) => SecureStorage.set(key, text, false),
  remove: async (key) => void (await SecureStorage.remove(key)),
  keys: () => SecureStorage.keys(),
};

/** Of the keys in a browser. */
export const prefix = 'vendaro.';

/** In a browser, for personal and other data alike. */
export const browserStorage: TextStore = {
  get: async (key) => Promise.resolve(localStorage.getItem(prefix + key)),
  set: async (key, text) => Promise.resolve(localStorage.setItem(prefix + key, text)),
  remove: async (key) => Promise.resolve(localStorage.removeItem(prefix + key)),
  keys: async () =>
    Promise.resolve(
      Object.keys(localStorage)
        .filter((key) => key.startsWith(prefix))
        .map((key) => key.slice(prefix.length)),
    ),
};
