import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect } from './fixture.ts';
import { button } from './screen.ts';

/** The foot of a product's page. */
export const dock = (page: Page) => page.locator('app-product-frame ion-footer');

export async function tapCard(page: Page, servers: Servers, item: number): Promise<void> {
  const { name } = servers.world.item(item);
  await page
    .locator('product-list-item:visible .name', { hasText: new RegExp(`^${name.slice(0, 20)}`) })
    .first()
    .click();
  // The results of a search for it may just be leaving, with the same title.
  const product = page.locator('app-product-heading');
  await expect(product.getByRole('heading', { name, level: 1 })).toBeVisible();
}

/** Finds an item by the store's search, and opens its page. */
export async function findProduct(page: Page, servers: Servers, item: number): Promise<void> {
  const search = page.locator('vendaro-search-bar:visible input');
  await expect(search).toHaveCount(1);
  await search.fill(servers.world.item(item).name);
  await search.press('Enter');
  await expect(page.locator('orvo-market-detail')).toBeHidden();
  await tapCard(page, servers, item);
}

export function tap(page: Page, name: string): Promise<void> {
  return button(dock(page), name).click();
}

export async function add(page: Page): Promise<void> {
  await tap(page, 'Adicionar');
  await expect(dock(page)).toHaveCount(0);
}
