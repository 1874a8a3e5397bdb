/*
 * Follows purchases across changes of store, account, address and message, and checks that the
 * visit keeps its own store, prices and delivery address. A test bundles buyer, page and servers
 * into a visit, begins it anew, enters the store and hands the same visit to the shared steps for
 * product, cart and checkout. Results are read from the screen and from the server's world, which
 * some tests also alter midway to force a case.
 */
import { answerInvoice, confirmFor, nextButton, reviewWithPix, step } from './buy.ts';
import { expect, test } from './fixture.ts';
import { button, buttonWith, searchFor } from './screen.ts';
import { lagoaAzul } from './sell.ts';
import { tapCard } from './shop.ts';
import { enter } from './sign-in.ts';
import {
  addProduct,
  awayAndBack,
  beginAnew,
  type Buyer,
  front,
  openCart,
  openMessage,
  openProduct,
  passWarning,
  rice,
  ways,
} from './visits.ts';

test.use({ geolocation: { latitude: -2.5307, longitude: -44.3028 }, permissions: ['geolocation'] });
// Each test is a long road.
test.slow();

/**
 * The price tells the stores apart: Marina pays 24,90 in store 108 and, as listed below, 27,90 in
 * store 101, so a page that slipped into the wrong store shows the wrong amount.
 */
const marina: Buyer = { who: 'marina', store: 108, price: '24,90' };
const otavio: Buyer = { who: 'otavio', store: 106, price: '29,38' };

/**
 * A question is the text to pick in the sheet that follows the sign-in; without one no sheet is
 * answered. Buyer and store go into the test's title, so a pair may occur only once.
 */
const signingIn: (Buyer & { question?: string })[] = [
  { who: 'marina', store: 101, price: '27,90' },
  otavio,
  { ...marina, question: 'Avenida dos Guarás' },
  { who: 'renata', store: 109, price: '32,92', soldTo: lagoaAzul, question: 'Lagoa Azul' },
];
for (const { question, ...buyer } of signingIn) {
  test(`a visitor who signs in as ${buyer.who} on the way into ${buyer.store} gets the same visit`, async ({
    page,
    servers,
  }) => {
    const visit = { ...buyer, page, servers };
    await beginAnew(visit);
    // Empties cookies and local storage after beginAnew, so that the road into the store starts
    // without an account.
    await page.context().setStorageState({ cookies: [], origins: [] });
    await ways.list(visit);
    // The way in may show either button. isVisible below answers at once without waiting, so one
    // of the two has to be there before it is asked.
    await button(page, /^(Já tenho uma conta|Entrar)$/)
      .first()
      .waitFor();
    const account = button(page, 'Já tenho uma conta');
    if (await account.isVisible()) await account.click();
    await enter(page, `${buyer.who}@vendaro.test`);
    if (question) await buttonWith(page.locator('ion-modal'), question).click();
    await openProduct(visit);
    await addProduct(visit);
    await openCart(visit);
  });
}

test('a message about till offers begins no visit, and a second one its own list', async ({
  page,
  servers,
}) => {
  const visit = { ...otavio, page, servers };
  const search = page.getByRole('searchbox', { name: 'O que você quer hoje?' });
  await beginAnew(visit);
  await ways.list(visit);
  await openProduct(visit);
  await openMessage({ page, servers, store: 101 }, 'CRMOff');
  await search.fill('foguete');
  await search.press('Enter');
  await expect(page.getByText('nenhum resultado encontrado para "foguete".')).toBeVisible();

  await openMessage({ page, servers, store: 102 }, 'CRMOff');
  await expect(page.locator('vendaro-productlist-crm ion-title')).toHaveText('Borcelo Jardim Guará');
  // The word typed into the first message's list must not carry over into the second's.
  await expect(search).toHaveValue('');
  await expect(page.locator('app-offer-card').first()).toBeVisible();

  // One step back for each message. The product of store 106 must then still be on offer, and go
  // into the cart as part of the visit that began before them.
  await page.goBack();
  await page.goBack();
  await addProduct(visit);
});

test('a second message about a product shows that product, and buys it in its own store', async ({
  page,
  servers,
}) => {
  await beginAnew({ ...otavio, page, servers });
  await page.goto('/');
  await openMessage({ page, servers, store: 106 }, 'Product', 34);
  await expect(page.getByRole('heading', { name: 'Vinagre de álcool', level: 1 })).toBeVisible();
  await openMessage({ page, servers, store: 107 }, 'Product', 37);
  await expect(page.getByRole('heading', { name: 'Açúcar demerara', level: 1 })).toBeVisible();
  // A count of zero demands that the first product has left the document, not merely that it is
  // covered.
  await expect(page.getByRole('heading', { name: 'Vinagre de álcool', level: 1 })).toHaveCount(0);
  await button(page, 'Adicionar').click();
  // The product's number joins store and item: 107 and 037 make 107037. The list must match in
  // length, so a second cart in store 106 would fail.
  await expect.poll(() => servers.world.carts).toMatchObject([{ store: 107, lines: [{ product: 107_037 }] }]);
});

test('a quantity that reaches a campaign price gets it, wherever it is raised', async ({ page, servers }) => {
  const visit = { ...otavio, page, servers };
  await beginAnew(visit);
  // The beans cost 6,99, and 5,99 each from two on.
  servers.world.item(4).rules['stored'] = '2:5.99';
  // Collects the lines of all his carts in this store, so the comparison with a list of one price
  // also rules out a doubled line.
  const prices = () =>
    servers.world.cartsOf('otavio', 106).flatMap(({ items }) => items.map((line) => line.price));
  await ways.list(visit);
  const card = front(page).locator('product-list-item', { hasText: 'Feijão carioca' });
  await button(card, /^Adicionar/).click();
  await expect.poll(prices).toEqual([6.99]);
  await button(card, 'Aumentar').click();
  await expect.poll(prices).toEqual([5.99]);

  await front(page).locator('.v-cartbar').click();
  const cart = page.locator('orvo-cart-detail');
  // The cart arrives here with two packs. One less gives 1 × 6,99 = 6,99, and one more again 2 ×
  // 5,99 = 11,98.
  for (const [tap, price, total] of [
    ['Diminuir', 6.99, '6,99'],
    ['Aumentar', 5.99, '11,98'],
  ] as const) {
    // Visits another store before each tap, so that the change of quantity has to find its way
    // back to the cart of store 106.
    await awayAndBack(visit, 101);
    await button(cart, tap).click();
    await expect.poll(prices).toEqual([price]);
    await expect(cart.locator('.v-total')).toContainText(`R$ ${total}`);
  }
});

test.describe('where an external sale goes', () => {
  test('is known without a question, also the second time', async ({ page, servers }) => {
    const visit = { ...marina, page, servers };
    await beginAnew(visit);
    await ways.search(visit);
    await button(front(page), 'Para o seu estoque').click();
    // The browser reports the address in encoded form, with the blank as %20 and the í as %C3%AD.
    await expect(page).toHaveURL(encodeURI('/tabs/market/108/selection/6?state=MA&city=São Luís'));
    await expect(page.locator('product-list-item:visible')).toHaveCount(3);
    await page.goBack();
    for (const time of [1, 2]) {
      await test.step(`purchase ${time}`, async () => {
        await openProduct(visit);
        await addProduct(visit);
        await openCart(visit);
        await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
        await passWarning(page);
        await expect(step(page, 'delivery')).toContainText('Avenida dos Guarás');
        await reviewWithPix(page);
        await confirmFor(page, servers, '54,80');
        await button(page.locator('ion-modal'), 'Fechar').click();
        await button(page, 'Voltar para a loja').click();
      });
    }
  });

  test('is the principal address once the chosen one is deleted, else to be chosen', async ({
    page,
    servers,
  }) => {
    const visit = { ...marina, page, servers };
    await beginAnew(visit);
    // This is the server's own list and not a copy, so the changes made to it below alter what the
    // app is told.
    const { addresses } = servers.world.person('marina');
    await ways.list(visit);
    const sheet = page.locator('vendaro-market-address-modal');
    await button(sheet, 'Trocar endereço').click();
    await sheet.getByText('Rua do Farol Velho').click();
    await openProduct(visit);
    await addProduct(visit);
    // Loads the cart by its address, which starts the app afresh: it has to ask for the addresses
    // again, while what the browser stored stays.
    const checkout = async () => {
      await page.goto('/tabs/market/cart-detail/108');
      await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
      await passWarning(page);
    };
    await checkout();
    await expect(step(page, 'delivery')).toContainText('Rua do Farol Velho');

    // Removes the second entry, the address chosen above. The principal one has to take its place.
    addresses.splice(1, 1);
    await checkout();
    await expect(step(page, 'delivery')).toContainText('Avenida dos Guarás');

    // With no principal address left the app has nothing to fall back on, so the step stays
    // blocked until one is chosen. She still has addresses, so the notice that she has none would
    // be wrong.
    for (const address of addresses) address.default = false;
    await checkout();
    await expect(nextButton(page, 'delivery')).toBeDisabled();
    await expect(step(page, 'delivery')).not.toContainText('não possui endereço');
    await button(step(page, 'delivery'), /^\w+ endereço$/).click();
    await buttonWith(page.locator('vendaro-list-address-modal'), 'Casa').click();
    await expect(nextButton(page, 'delivery')).toBeEnabled();
  });
});

// The order is put under the seller, while the visit runs in the store. They are the same in the
// first case and differ in the second, where 401 sells and the way back must lead to 110.
for (const { seller, item, ...buyer } of [
  { who: 'marina', store: 101, price: '27,90', seller: 101, item: 20 },
  { who: 'marina', store: 110, price: '129,90', seller: 401, item: 136 },
]) {
  test(`an order of ${buyer.store} that is paid anew leads back into its store`, async ({
    page,
    servers,
  }) => {
    const visit = { ...buyer, page, servers };
    await beginAnew(visit);
    const { id } = servers.world.putOrder('marina', { market: seller, status: 22, items: [[item, 1]] });
    await page.goto(`/tabs/orders/${id}`);
    // Another store is visited in between, so the way back has to follow the order and not the
    // store seen last.
    await awayAndBack(visit, 103);
    await button(page, 'Visualizar QRCode').click();
    await button(page, 'Trocar forma de pagamento').click();
    await buttonWith(step(page, 'payment'), 'Pagamento via Pix').click();
    await nextButton(page, 'payment').click();
    await passWarning(page);
    await button(page.locator('ion-modal'), 'Fechar').click();
    await button(page, 'Voltar para a loja').click();
    await openProduct(visit);
    await addProduct(visit);
  });
}

test('a cart that the server rebuilds under the number of an order can be ordered', async ({
  page,
  servers,
}) => {
  const visit = { who: 'marina', store: 101, price: '27,90', page, servers };
  const { world } = servers;
  await beginAnew(visit);
  await ways.list(visit);
  for (const time of [1, 2]) {
    await test.step(`order ${time}`, async () => {
      await openProduct(visit);
      await addProduct(visit);
      await openCart(visit);
      await button(page.locator('orvo-cart-detail'), 'Ir para pagamento').click();
      await passWarning(page);
      await reviewWithPix(page);
      await answerInvoice(page, 'Não');
      await confirmFor(page, servers, '39,70');
      await button(page.locator('ion-modal'), 'Fechar').click();
      // Lets the next cart get the number of the cart that was just ordered.
      world.orders.at(-1)!.cart.id = 1;
      // If the ordered cart had number 5, the counter falls to 4 and the next cart is number 5
      // again. The ordered one was given another number just before, so the two do not clash.
      world.lastIds.cart--;
      await button(page, 'Voltar para a loja').click();
    });
  }
});

test('shelves and searches keep their store', async ({ page, servers }) => {
  const visit = { ...marina, page, servers };
  await beginAnew(visit);
  await ways.list(visit);
  await page.locator('vendaro-market-address-modal').getByText('Avenida dos Guarás').click();
  await button(front(page), 'Mercearia').click();
  const shelf = page.locator('vendaro-product-category-list');
  const plus = button(shelf, `Adicionar ${rice}`);
  await expect(plus).toBeVisible();
  // Store 101 comes in between while the shelf of 108 stays open behind it. Both the price shown
  // and the cart that is filled afterwards must belong to 108.
  await awayAndBack(visit, 101);
  await expect(shelf.locator('product-list-item', { hasText: rice }).locator('.v-price')).toHaveText(
    'R$ 24,90',
  );
  await plus.click();
  await expect.poll(() => servers.world.carts).toMatchObject([{ store: 108, lines: [{ quantity: 1 }] }]);
  await page.goBack();

  await searchFor(front(page), rice);
  // The results must be there before the visit to the other store, since it is this list that has
  // to keep its store.
  await expect(page.locator('app-product-list-seach product-list-item').first()).toBeVisible();
  await awayAndBack(visit, 101);
  await tapCard(page, servers, 1);
  await expect(page.locator('app-product-frame ion-footer')).toContainText('R$ 24,90');
});
