import { expect, type Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { button, field } from './screen.ts';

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

/** Signs in on the sign-in page, as a person does. */
export async function enter(page: Page, identifier: string, secret = password): Promise<void> {
  await field(page, 'Usuário (CPF/CNPJ ou E-mail)').fill(identifier);
  await field(page, 'Senha').fill(secret);
  await button(page, 'Entrar').click();
}

/**
 * Opens the registration of a person whom no server knows yet, and fills it in. The phone's keyboard adds a blank after
 * each word that it suggests.
 */
export async function fillRegistration(page: Page, email = 'iris@vendaro.test', next = ''): Promise<void> {
  await page.goto(`/auth/confirmModal?next=${encodeURIComponent(next)}`);
  await field(page, 'Digite seu CPF ou CNPJ').pressSequentially('10020031050');
  await button(page, 'Continuar cadastro').click();
  await expect(field(page, 'CPF')).toHaveValue('100.200.310-50');
  await field(page, 'Nome').fill('Íris ');
  await field(page, 'Último nome').fill('Vale ');
  await field(page, 'E-mail').fill(`${email} `);
  await field(page, 'Confirme o e-mail').fill(email);
  for (const name of ['Senha', 'Confirme a senha']) await field(page, name).fill(password);
  await field(page, 'Data de nascimento').pressSequentially('12051990');
  await field(page, 'Contato').pressSequentially('98900000310');
  await field(page, 'Cidade').tap();
  await page.getByRole('searchbox').fill('são luís ');
  await page.getByText('São Luís - MA').click();
  await page.getByRole('checkbox', { name: 'Declaro que li e aceito' }).click();
}
