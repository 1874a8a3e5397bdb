import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';

/** Opens the app on a phone where somebody of the demo ("marina") signed in earlier. Call it before `page.goto`. */
export async function signIn(page: Page, servers: Servers, name: string): Promise<void> {
  const { user, token } = servers.world.person(name);
  const record = JSON.stringify({ ...user, token, userId: user.id });
  const stored = {
    // Without it the app takes itself for newly installed and empties the secure storage.
    'CapacitorStorage.installed': 'true',
    'CapacitorStorage.userPJ': String(!!user.company),
    // The secure storage of a browser packs each text once more.
    'capacitor-storage_user': JSON.stringify(record),
  };
  await page.context().setStorageState({
    cookies: [],
    origins: [
      {
        origin: servers.origin,
        localStorage: Object.entries(stored).map(([name, value]) => ({ name, value })),
      },
    ],
  });
}
