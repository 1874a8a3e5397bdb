import type { Locator, Page } from '@playwright/test';
import { expect } from './fixture.ts';

/** The button of just this name. */
export function button(within: Page | Locator, name: string | RegExp): Locator {
  return within.getByRole('button', { name, exact: true });
}

/** The button whose name has this text in it, in small letters or capitals. */
export function buttonWith(within: Page | Locator, text: string): Locator {
  return within.getByRole('button', { name: text });
}

export function tab(within: Page | Locator, name: string): Locator {
  return within.getByRole('tab', { name });
}

/** The field with just this label. Pages that lie hidden under the screen may have one, too. */
export function field(within: Page | Locator, label: string): Locator {
  return within.getByLabel(label, { exact: true }).filter({ visible: true });
}

/** Types a word as the keyboards of most phones do: they put it together in the field, and enter it at its end. */
export async function buildWord(into: Locator, word: string): Promise<void> {
  await into.focus();
  const keyboard = await into.page().context().newCDPSession(into.page());
  for (let length = 1; length <= word.length; length++) {
    const text = word.slice(0, length);
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: length, selectionEnd: length });
  }
  await keyboard.send('Input.insertText', { text: word });
  await keyboard.detach();
}

export async function searchFor(within: Page | Locator, text: string): Promise<void> {
  const bar = within.getByRole('searchbox');
  await bar.fill(text);
  await bar.press('Enter');
}

/** Opens a field's list of options and chooses one. `confirm` is the button under the list. */
export async function chooseOption(select: Locator, option: string, confirm = 'Selecionar'): Promise<void> {
  const page = select.page();
  await expect(select.locator('ion-select-option').first()).toBeAttached();
  await select.click();
  await page.getByRole('radio', { name: option, exact: true }).click();
  await button(page, confirm).click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
}

export function sheetsGone(page: Page): Promise<void> {
  return expect(page.locator('ion-modal')).toHaveCount(0);
}

/** Taps what closes the open sheet, and waits until it has gone. */
export async function closeSheetBy(choice: Locator): Promise<void> {
  await choice.click();
  await sheetsGone(choice.page());
}

/** Waits until no sheet, question or loading layer would take the next tap. */
export function uncovered(page: Page): Promise<void> {
  return expect(page.locator('ion-modal, ion-alert, ion-loading')).toHaveCount(0);
}

/** An amount as the screens write it: "R$ 1.234,50". */
export function reais(amount: number): string {
  const digits = { minimumFractionDigits: 2, maximumFractionDigits: 2 };
  return `R$ ${amount.toLocaleString('pt-BR', digits)}`;
}

/** The one amount in a text of the screen: 1234.5 of "Total: R$ 1.234,50". */
export function amountIn(text: string): number {
  return Number(text.replace(/\D/g, '')) / 100;
}
