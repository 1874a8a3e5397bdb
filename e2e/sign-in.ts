import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';

/** Opens the app on a phone where somebody of the demo ("marina") signed in earlier. Call it before `page.goto`. */
export async function signIn(page: Page, servers: Servers, name: string): Promise<void> {
  const { user, token } = servers.world.person(name);
  const stored = {
    'vendaro.user': { ...user, token, userId: user.id },
    'vendaro.userPJ': !!user.company,
  };
  await page.context().setStorageState({
    cookies: [],
    origins: [
      {
        origin: servers.origin,
        localStorage: Object.entries(stored).map(([name, value]) => ({
          name,
          value: JSON.stringify(value),
        })),
      },
    ],
  });
}
