/*
 * Buys items under different kinds of price in two stores and checks that the card in the list and
 * the product's page both name what one unit really costs. The yardstick is the line that the
 * purchase leaves in the server's cart, so the texts are collected first and compared after
 * adding. Checks are soft, so one wrong price doesn't hide the others.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { button, buttonWith, reais, searchFor } from './screen.ts';
import { add, dock, tapCard } from './shop.ts';
import { signIn } from './sign-in.ts';

/** Each price holds from its quantity on. Some lower only the last unit of so many. */
const kinds = [
  { kind: 'an offer', item: 33, quantity: 1 },
  { kind: 'a wholesale price', item: 31, quantity: 6 },
  { kind: 'the lowest tier', item: 12, quantity: 12 },
  { kind: "a customer's own price", item: 16, quantity: 3 },
  { kind: 'the same by weight', item: 66, quantity: 3 },
  { kind: 'each third for one real', item: 17, quantity: 3, lastOnly: true },
  { kind: 'each second at half price', item: 18, quantity: 2, lastOnly: true },
  { kind: 'a loyalty price', item: 3, quantity: 1, isLoyalty: true },
  { kind: 'the same by weight', item: 72, quantity: 2, isLoyalty: true },
];

for (const { store, where } of [
  { store: 101, where: 'its prices carry the ICMS' },
  { store: 108, where: 'the ICMS is named apart' },
]) {
  test(`card and page name what a unit costs where ${where}`, async ({ page, servers }) => {
    test.slow(true, 'Nine purchases');
    const { world } = servers;
    if (store === 101) world.store(101).sells = 'A'; // Supermarkets tell no taxes.
    for (const { item } of kinds) {
      world.item(item).stores = 'AD';
      Object.assign(world.item(item).rules, { icms: '18', icmsprice: '' });
    }
    await signIn(page, servers, 'otavio');
    for (const { kind, item, quantity, lastOnly, isLoyalty } of kinds) {
      if (isLoyalty && store === 108) continue; // It has none.
      const { name, sku } = world.item(item);
      await page.goto(`/tabs/market/market-detail/${store}`);
      if (isLoyalty) await button(page, 'Cliente Vendaro').first().click();
      else await searchFor(page, name);
      await expect(page.locator('orvo-market-detail')).toBeHidden();
      const named = page.locator('.name', { hasText: new RegExp(`^${name.slice(0, 20)}`) });
      // Read before the tap, which leaves the list.
      const card = await page.locator('product-list-item:visible').filter({ has: named }).first().innerText();
      await tapCard(page, servers, item);
      // Typed before the page is read, because many of these prices hold only from that quantity
      // on.
      await type(page, quantity);
      const texts = [page.locator('app-product-frame ion-content'), dock(page).locator('app-campaign-panel')];
      const product = (await Promise.all(texts.map((text) => text.innerText()))).join(' ');
      await add(page);

      const line = world
        .cartsOf('otavio', store)
        .flatMap(({ items }) => items)
        .find((held) => held.sku === sku)!;
      const tax = store === 108 ? 0 : line.icms_value;
      const total = quantity * (line.price + tax) - line.total_discount;
      // With three units at 10 and a discount of 9, the total is 21. Where only the last unit is
      // cheaper, it costs 21 - 20 = 1; spread evenly, each would cost 7.
      const unit = lastOnly ? total - (quantity - 1) * (line.price + tax) : total / quantity;
      expect.soft(card, `card: ${kind}`).toMatch(amount(unit));
      expect.soft(product, `page: ${kind}`).toMatch(amount(unit));
      // If a unit costs 11.80 with 1.80 of tax, 10.00 must appear in neither text.
      if (tax) expect.soft(card + product, `untaxed: ${kind}`).not.toMatch(amount(unit - tax));
    }
  });
}

/**
 * Drops the leading "R$ " and refuses neighbouring digits, so 7,50 is not found within 17,50, nor
 * 234,56 within 1.234,56.
 */
function amount(value: number): RegExp {
  return new RegExp(`(?<![\\d.])${reais(value).slice(3)}(?!\\d)`);
}

async function type(page: Page, quantity: number): Promise<void> {
  await buttonWith(dock(page), 'Quantidade').click();
  await page.getByRole('textbox', { name: 'Quantidade' }).fill(String(quantity));
  await button(page, 'Confirmar').click();
  // Waits until the dialog has left the page, so that it can't cover what is tapped next.
  await expect(page.locator('ion-alert')).toHaveCount(0);
}
