import type { Page } from '@playwright/test';

/** Puts values where the app keeps its own on the phone. Call it before `page.goto`. */
export async function storeOnPhone(page: Page, values: Record<string, unknown>): Promise<void> {
  await page.addInitScript((entries) => {
    for (const [key, value] of entries) localStorage.setItem(`vendaro.${key}`, JSON.stringify(value));
  }, Object.entries(values));
}

export function storedOnPhone(page: Page, key: string): Promise<string | null> {
  return page.evaluate((key) => localStorage.getItem(`vendaro.${key}`), key);
}
