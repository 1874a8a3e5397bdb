/*
 * Walks different buyers up to the button that confirms an order and checks what a tap there does
 * when the terms have changed, a reply fails or is held back, or the buyer leaves at once. Changes
 * are written straight into the world behind the servers, so the open page learns of them only by
 * asking again. A tap on outdated terms must bring a message and no order; a later one, at least
 * `reaction` afterwards, must order on the terms now shown.
 */
import type { Locator, Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { amountIn, uncovered } from './screen.ts';
import { ordersFromNow, shownTotal } from './sell.ts';
import { type Road, roads } from './ways-to-buy.ts';

/** In milliseconds: a tap that follows a new total sooner was aimed at the old one. */
const reaction = 400;

/** A double tap whose second half comes down on the same spot just as the new total is told. */
async function tapTwice(confirm: Locator): Promise<void> {
  await confirm.evaluate((button) => {
    // Measured before the first tap, so the later ones hit this spot even if the button moves or
    // is drawn anew.
    const { x, y, width, height } = button.getBoundingClientRect();
    const tapAgain = () => {
      // Looked up only when the tap falls due, so it hits whatever lies on top by then, be it the
      // message or a new button.
      const hit = document.elementFromPoint(x + width / 2, y + height / 2);
      if (hit instanceof HTMLElement) hit.click();
    };
    // Set up before the tap below, so that a quick message can't slip by. It stops at the first
    // toast, or later ones would set off more taps.
    new MutationObserver((changes, observer) => {
      const added = changes.flatMap(({ addedNodes }) => [...addedNodes]);
      if (!added.some(({ nodeName }) => nodeName === 'ION-TOAST')) return;
      observer.disconnect();
      // All three delays stay under `reaction`, so none of these taps may count as a yes to the
      // new total.
      for (const delay of [0, 100, 200]) setTimeout(tapAgain, delay);
    }).observe(document.body, { childList: true, subtree: true });
  });
  await confirm.click();
}

/** The new total that the last message names. */
const told = async (page: Page) =>
  amountIn(
    await page
      .getByText(/^O total do pedido mudou para R\$ /)
      .last()
      .innerText(),
  );

/** The sum of the lines that a review lists above its total. */
async function sumOfLines(page: Page): Promise<number> {
  // Keeps digits and hyphens only: "R$ 27,90" becomes 2790 and "- R$ 5,00" becomes -500, which add
  // up to 2290 cents or 22.9. Adding whole cents avoids rounding errors on the way. Amounts need
  // their two decimals, and a page without lines throws instead of giving zero.
  const lines = page.locator('app-amounts dd, app-data-resume div:not(.is-total) dd');
  const cents = (await lines.allInnerTexts()).map((text) => Number(text.replace(/[^\d-]/g, '')));
  return cents.reduce((sum, amount) => sum + amount) / 100;
}

/**
 * These run in this order on one page and stay in force, so the last total carries them all. Each
 * has to move the total, or the wait for a different one runs out.
 */
const changes: Record<string, (servers: Servers, road: Road) => void> = {
  'a fee': (servers, { market, fee }) => {
    if (fee) fee(servers);
    else servers.world.store(market).service_fee += 5;
  },
  'a price': ({ world }, { item }) => {
    world.item(item).price += 3;
    if (world.item(item).low_price) world.item(item).low_price! += 3;
  },
  'the cart': (servers, { who, market, item, document }) => {
    // Only goods for store 110 name 401 as their `from`; for other stores it stays undefined.
    const from = market === 110 ? 401 : undefined;
    const more = { market, item, from, quantity: 2, document: document?.(servers) };
    servers.world.putInCart(who, more);
  },
};

for (const [whose, road] of Object.entries(roads)) {
  test(`${whose} order costs what the last screen said, whatever changed meanwhile`, async ({
    page,
    servers,
  }) => {
    test.slow(true, 'One change after the other');
    const confirm = await road.walk(page, servers);
    const orders = ordersFromNow(servers);
    const total = road.total ?? shownTotal;

    for (const [what, change] of Object.entries(changes)) {
      await test.step(`${what} has changed`, async () => {
        const before = await total(page);
        change(servers, road);
        await tapTwice(confirm);
        // From the second round on, the former message may still stand and names `before`, so
        // waiting for another figure means waiting for the new message.
        await expect.poll(() => told(page)).not.toBe(before);
        await expect.poll(() => total(page)).toBe(await told(page));
        await uncovered(page);
        // Neither the first tap nor the three after it may have ordered.
        expect(orders()).toEqual([]);
        // Without this pause the next tap would itself count as aimed at the old total.
        await page.waitForTimeout(reaction);
      });
    }

    const last = await total(page);
    await expect.poll(() => sumOfLines(page)).toBe(last);
    await confirm.click();
    // Comparing the whole list checks that there is exactly one order, as well as its amount.
    await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([last]);
  });
}

test('a review stays as it is under a tap that can not check its total, and the next one orders', async ({
  page,
  servers,
}) => {
  const confirm = await roads["a customer's"].walk(page, servers);
  const orders = ordersFromNow(servers);
  const shown = await shownTotal(page);
  // Marks this very element. A review drawn anew would bring a button without the attribute, and
  // the check below would fail.
  await confirm.evaluate((button) => button.setAttribute('data-same', ''));
  servers.answerNext({ path: '*/servicetax/', status: 500 });
  servers.answerNext({ path: '/commerce/api/cart/*', delay: 1000 });
  await confirm.click();
  await expect(page.getByText('Nada foi enviado: não conseguimos conferir o valor.')).toBeVisible();
  await expect(confirm).toHaveAttribute('data-same');
  expect(orders()).toEqual([]);

  await uncovered(page);
  await page.waitForTimeout(reaction);
  await confirm.click();
  await expect.poll(() => orders().map(({ payed_amount }) => payed_amount)).toEqual([shown]);
});

const changed = 'O pedido mudou. Confira antes de confirmar.';
/**
 * Here the message names no new total, so its wording and a text on the page are checked instead.
 * `as const` keeps each `road` a literal, which lets it index `roads`.
 */
const unsaidChanges = {
  'goods go only where the last screen said, though the address was edited on another phone': {
    road: "a customer's",
    // As near to the store as before, so that the total stays.
    change: ({ world }: Servers) => (world.person('marina').addresses[0].number = '999'),
    told: changed,
    shown: 'Avenida dos Guarás - 999',
  },
  'an order asks for no invoice where the store has stopped offering the choice': {
    road: "a customer's",
    change: ({ world }: Servers) => (world.store(101).is_nf_request = false),
    told: changed,
    shown: 'Ver lista de compra',
  },
  'an appliance that takes longer by now is ordered only after the customer has read so': {
    road: 'an electronics package',
    change: ({ world }: Servers) => (world.store(401).information_delivery = 'Receba em até 45 dias'),
    told: changed,
    shown: 'Receba em até 45 dias',
  },
  'a partner sells without a commission only after she has heard so': {
    road: "a partner's",
    change: ({ world }: Servers) => (world.store(112).c2c_has_seller_commission = false),
    told: 'Sua comissão nesta venda mudou. Confira antes de confirmar.',
    shown: 'Comissão sobre a venda',
  },
} as const;

for (const [name, { road, change, told, shown }] of Object.entries(unsaidChanges)) {
  test(name, async ({ page, servers }) => {
    const confirm = await roads[road].walk(page, servers);
    const orders = ordersFromNow(servers);
    change(servers);
    await confirm.click();
    await expect(page.getByText(told)).toBeVisible();
    await expect(page.getByText(shown)).toBeVisible();
    expect(orders()).toEqual([]);

    await page.waitForTimeout(reaction);
    await uncovered(page);
    await confirm.click();
    await expect.poll(() => orders()).toHaveLength(1);
  });
}

test('a partner is asked how her buyer pays though that had to be read again, and sells before her commission is known', async ({
  page,
  servers,
}) => {
  servers.answerNext({ path: '*/installments/', status: 500 });
  // Held before the walk starts, so she reaches the review with her commission still unanswered.
  const commission = await holdRequests(page, /commission/);
  const confirm = await roads["a partner's"].walk(page, servers);
  const orders = ordersFromNow(servers);
  // Listens from before the tap, since a request that has already gone out would be missed.
  const asked = page.waitForRequest(/commission/);
  await confirm.click();
  await asked;
  commission.release();
  await expect.poll(() => orders()).toHaveLength(1);
});

test('who leaves while the amounts are read again has ordered nothing, and is told so', async ({
  page,
  servers,
}) => {
  const confirm = await roads["a customer's"].walk(page, servers);
  const fee = await holdRequests(page, /servicetax/);
  const asked = page.waitForRequest(/servicetax/);
  await confirm.click();
  await asked;
  // Changes the route within the running app; a full load would drop the code that still has to
  // tell him.
  await page.evaluate(`history.pushState(null, '', '/tabs/profile'); dispatchEvent(new Event('popstate'))`);
  await expect(page.getByText('Notas Fiscais')).toBeVisible();
  await expect(page.getByText('O pedido não foi feito. Tente novamente.')).toBeVisible();
  // Released only after the message was seen, which therefore can't have waited for the fee.
  fee.release();
  expect(servers.receivedAt('POST', '/commerce/cart/*')).toEqual([]);
});

for (const [moment, until] of [
  ['just as his order is made', (page: Page) => page.waitForResponse('**/checkout/')],
  ['as soon as its page shows', (page: Page) => page.waitForURL(/success/)],
] as const) {
  test(`who is led elsewhere ${moment} still hears of it`, async ({ page, servers }) => {
    const confirm = await roads["a customer's"].walk(page, servers);
    // The wait starts before the tap, or a quick answer could pass unnoticed.
    const moved = until(page);
    await confirm.click();
    await moved;
    await page.evaluate(`history.pushState(null, '', '/tabs/profile'); dispatchEvent(new Event('popstate'))`);
    await expect(page.getByText('Notas Fiscais')).toBeVisible();
    // What he does there doesn't show that he has seen the order's page.
    await page.keyboard.press('Shift');
    await expect(page.getByText(/^Pedido realizado.* em Meus pedidos/)).toBeVisible();
  });
}

test('a salesperson who is led elsewhere as the thanks for her sale rise still hears of it', async ({
  page,
  servers,
}) => {
  const confirm = await roads["a salesperson's at a centre"].walk(page, servers);
  await confirm.click();
  await page.locator('app-success-sales-force').waitFor();
  await page.evaluate(`history.pushState(null, '', '/tabs/profile'); dispatchEvent(new Event('popstate'))`);
  await expect(page.getByText('Notas Fiscais')).toBeVisible();
  await expect(page.getByText('Venda realizada com sucesso!')).toBeVisible();
});
