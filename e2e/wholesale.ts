import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect } from './fixture.ts';
import { button, buttonWith } from './screen.ts';
import { signIn } from './sign-in.ts';

export const front = (page: Page) => page.locator('app-market-detail-force-of-sales:visible').last();
export const picker = (page: Page) => page.locator('app-customer-modal');

/** Keeps away the pop-up with which a store may greet every visit. */
export function withoutPopUps(servers: Servers): void {
  servers.answerNext({ path: '/commerce/v2/campaigns/*/popup', status: 200, body: [], times: 100 });
}

/** Opens the picker of the demo salesperson's customers from her home tab. */
export async function openPicker(page: Page, servers: Servers): Promise<void> {
  await signIn(page, servers, 'renata');
  await page.goto('/');
  await button(page, 'Olá, Renata. Utilize o Vendaro nas vendas.').click();
}

/** Chooses a customer in the open picker, and the distribution centre of one who has several. */
export async function chooseCustomer(page: Page, name: string, center?: string): Promise<void> {
  await buttonWith(picker(page), name).click();
  if (center) await buttonWith(page.locator('app-modal-select-distribution-center'), center).click();
  await expect(front(page).locator('app-wholesale-customer')).toContainText(name);
  await expect(picker(page)).toHaveCount(0);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  if (center) await expect(front(page).getByRole('heading', { level: 1 })).toContainText(center);
  await expect(page.locator('app-market-detail-force-of-sales')).toHaveCount(1);
}

/** Taps a button that leads to the next step of the checkout, and waits for that step's heading. */
export async function tapInto(page: Page, name: string, step: string): Promise<void> {
  await button(page.locator('app-total-dock'), name).click();
  await expect(page.getByRole('heading', { name: step, level: 1, exact: true })).toBeVisible();
}
