import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';

export const password = 'vendaro123';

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

/** Through the sign-in page, as a person does. */
export async function enter(page: Page, identifier: string, secret = password): Promise<void> {
  await page.getByLabel('Usuário (CPF/CNPJ ou E-mail)').fill(identifier);
  await page.getByLabel('Senha', { exact: true }).fill(secret);
  await page.getByRole('button', { name: 'Entrar' }).click();
}
