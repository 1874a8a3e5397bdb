import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect } from './fixture.ts';

/** The foot of a product's page. */
export const dock = (page: Page) => page.locator('app-product-frame ion-footer');

export async function tapCard(page: Page, servers: Servers, item: number): Promise<void> {
  const { name } = servers.world.item(item);
  await page
    .locator('product-list-item:visible .name', { hasText: new RegExp(`^${name.slice(0, 20)}`) })
    .first()
    .click();
  await expect(page.getByRole('heading', { name, level: 1 })).toBeVisible();
}

export function tap(page: Page, name: string): Promise<void> {
  return dock(page).getByRole('button', { name, exact: true }).click();
}

export async function add(page: Page): Promise<void> {
  await tap(page, 'Adicionar');
  await expect(dock(page)).toHaveCount(0);
}
