/*
 * Follows a salesperson at distribution centres from choosing a customer to a filled cart, by way
 * of discount lists, combos, brands and a repeated order. What the screen shows is compared with
 * the carts on the test's servers and with the requests they received, since customer, centre,
 * price table and credit have to change together. Within a test the steps build on each other:
 * carts, the chosen customer and open sheets pass from one to the next.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import { storedOnPhone } from './phone-storage.ts';
import { button, buttonWith, reais, searchFor, tab, uncovered } from './screen.ts';
import { boaVista, lagoaAzul, quitanda, sonia } from './sell.ts';
import { add } from './shop.ts';
import { signIn } from './sign-in.ts';
import { front, tapMessage } from './visits.ts';
import { chooseCustomer, openPicker, picker, withoutPopUps } from './wholesale.ts';

const frontOf = '/tabs/market/market-detail-forca-de-vendas';
const addItems = '/commerce/api/cart/add-items';
const box = (page: Page) => front(page).locator('app-wholesale-customer');
/**
 * Looked for inside the front, as the brand's sheet has a cart widget of its own.
 */
const bar = (page: Page) => front(page).locator('orvo-fixed-cart-widget');
const question = (page: Page) => page.locator('app-confirm-modal');
/**
 * Gives undefined while the customer has no cart at the centre, so a poll can wait until the first
 * item has made one.
 */
const totalOf = (servers: Servers, center: number, document: string) =>
  servers.world.cartsOf('renata', center, document).at(0)?.total_price;

// Each test is a long road.
test.slow();

/**
 * Pop-ups are turned off before the picker opens, or one could lie over the front. Left without a
 * center, it suits a customer whose front opens by the choice of the name alone.
 */
async function serve(page: Page, servers: Servers, name: string, center?: string): Promise<void> {
  withoutPopUps(servers);
  await openPicker(page, servers);
  await chooseCustomer(page, name, center);
}

/**
 * Waits until the question has gone, so that the next tap doesn't meet it.
 */
async function answer(page: Page, name: string): Promise<void> {
  await button(question(page), name).click();
  await expect(question(page)).toHaveCount(0);
}

test('a salesperson changes between customers and centres, and each has his own cart and credit', async ({
  page,
  servers,
}) => {
  // Two units at 3,49 make the 6,98 that the cart bar shows once this customer and this centre are
  // chosen.
  servers.world.putInCart('renata', { market: 302, item: 34, quantity: 2, document: lagoaAzul });
  // Her way to the customers doesn't hang on one answer.
  servers.answerNext({ path: '/commerce/api/accounts/external-profile/', status: 500 });
  await openPicker(page, servers);

  await test.step('one centre opens at once, with its pop-up', async () => {
    await picker(page).getByRole('searchbox').fill('boa vista');
    await expect(picker(page).locator('.v-card')).toHaveText([/C601.*São Luís - Ma\s*Contribuinte/]);
    await buttonWith(picker(page), 'Boa Vista').click();
    await button(page.locator('vendaro-poup'), 'Fechar').click();
    // Called here and not at the start, since the pop-up of the first visit was part of the check.
    withoutPopUps(servers);
    await uncovered(page);
    await expect(page).toHaveURL(`${frontOf}/301`);
    await expect(box(page)).toContainText('R$ 7.500,00');
    await button(page, 'Adicionar Arroz branco tipo 1').click();
    await expect.poll(() => totalOf(servers, 301, boaVista)).toBe(27.9);
    await expect(bar(page)).toContainText('R$ 27,90');
  });

  await test.step('a customer without a centre, and a centre that fails, leave the sale as it was', async () => {
    // Both choices below come to nothing, one for want of a centre and one by a 500. The sale must
    // not be left half changed: box and bar still have to show Boa Vista, the credit of 7.500,00
    // and the cart of 27,90.
    await button(page, 'Trocar cliente').click();
    await buttonWith(picker(page), 'Bar do Tião').click();
    const sheet = page.locator('app-modal-select-distribution-center');
    await expect(sheet).toContainText('Você não possui nenhum estabelecimento');
    await button(sheet, 'Fechar').click();
    await expect(sheet).toHaveCount(0);
    servers.answerNext({ path: '/commerce/api/products/market-detail-slug/*', status: 500 });
    await buttonWith(picker(page), 'Quitanda').click();
    await expect(page.getByText('Não foi possível abrir o estabelecimento')).toBeVisible();
    await uncovered(page);
    await expect(box(page)).toContainText(/Boa Vista.*R\$ 7.500,00/);
    await expect(bar(page)).toContainText('R$ 27,90');
  });

  await test.step("in the same centre, an unreadable credit is not the former customer's", async () => {
    // The centre stays 301, so the page could easily go on showing the former 7.500,00. It has to
    // say that the credit isn't loaded, and the bar has to fall from 27,90 to the new customer's
    // 0,00.
    await button(page, 'Trocar cliente').click();
    await buttonWith(picker(page), 'Sônia Vale').click();
    await expect(page.getByText('Serviço temporariamente indisponível')).toBeVisible();
    await uncovered(page);
    await expect(box(page)).toContainText(/Sônia Vale.*não carregado/);
    // Laid out for the retry: the tolerance_limit of 90 is what the box then shows as R$ 90,00.
    servers.answerNext({
      path: '*/user_balance/',
      status: 200,
      body: { tolerance_limit: 90, user_active: 1 },
    });
    await button(box(page), 'Tentar novamente').click();
    await expect(box(page)).toContainText(/Sônia Vale.*R\$ 90,00/);
    await expect(bar(page)).toContainText('R$ 0,00');
    await button(page, 'Adicionar Arroz branco tipo 1').click();
    await expect.poll(() => totalOf(servers, 301, sonia)).toBe(27.9);
  });

  await test.step('of two centres the chosen one counts, also after a reload', async () => {
    await button(page, 'Trocar cliente').click();
    // This customer has two centres, so one has to be named. The credit must then be asked with
    // the external code of 302 and with C602, not with what belonged to the sale before.
    await chooseCustomer(page, 'Empório Lagoa Azul', 'Teresina');
    await expect(box(page)).toContainText(/Não contribuinte.*R\$ 2.000,00/);
    await expect(bar(page)).toContainText('R$ 6,98');
    expect(servers.receivedAt('GET', '/commerce/api/gateway/boleto/user_balance/').at(-1)?.query).toEqual({
      filial_id: String(servers.world.store(302).external_code),
      bxcore_id: 'C602',
    });
    // A reload drops what the page held in memory. Customer and centre have to be restored before
    // the cart bar can show 6,98 again and the combos can be asked with price table PI and the
    // right document.
    await page.reload();
    await expect(bar(page)).toContainText('R$ 6,98');
    await expect(button(page, /Casa limpa/)).toBeVisible();
    expect(
      servers.receivedAt('GET', '/commerce/api/products/market/302/campaigns/combos/').at(-1)?.url,
    ).toContain(
      `?product_wallets[]=12&product_wallets[]=15&market_ids[]=302&price_table=PI&document=${lagoaAzul}`,
    );
  });

  // Leaving the centre ends the sale: the stored customer is cleared, while the cart of Boa Vista
  // stays on the server. Asking for carts without a document finds none, so no item went astray
  // into a cart without a customer.
  await button(front(page), 'Voltar').click();
  await expect(page).toHaveURL('/tabs/menu');
  await expect.poll(() => storedOnPhone(page, 'customer')).toBeNull();
  expect(totalOf(servers, 301, boaVista)).toBe(27.9);
  expect(servers.world.cartsOf('renata', 301)).toEqual([]);
});

test('a discount list is bought once, at the price that it showed', async ({ page, servers }) => {
  // The brands fail while the front loads. The lists don't depend on them and must still open.
  servers.answerNext({ path: '/commerce/api/products/brands/', status: 500 });
  await serve(page, servers, 'Empório Lagoa Azul', 'São Luís');
  const list = page.locator('app-detail-progressive-list-discount');
  const foot = list.locator('ion-footer');
  const tick = (name: string | RegExp) => list.getByRole('checkbox', { name });

  await test.step('failed brands leave the lists', async () => {
    await expect(front(page).locator('app-filter-brand-industry app-load-failed')).toBeVisible();
    await button(page, /Básicos da despensa/).click();
    await expect(foot).toContainText('Lista com desconto ativo');
  });

  await test.step('below its minimum a list asks, and cannot be bought', async () => {
    await tick(/itens selecionados/).click();
    // Going below the minimum raises a question. The first answer takes the tap back, so the box
    // is still ticked; the second time, Remover itens lets the change through.
    await answer(page, 'Continuar com o item');
    await expect(tick(/itens selecionados/)).toBeChecked();
    await tick(/itens selecionados/).click();
    await answer(page, 'Remover itens');
    await tick('Vinagre').click();
    await expect(foot).toContainText('Falta 1 produto para ativar o desconto');
    await expect(button(foot, 'Comprar Lista')).toBeDisabled();
    await tick('Vinagre').click();
    await answer(page, 'Continuar com o item');
    await expect(tick('Vinagre')).toBeChecked();
  });

  await test.step('a refusal keeps the selection, a lost answer counts', async () => {
    await tick('Feijão').click();
    await button(list.getByRole('group', { name: 'Vinagre' }), 'Aumentar').click();
    // The 3,49 taken off 41,87 is about 8.3 per cent, shown as 8%. The same 38,38 has to stand on
    // the foot, in the cart bar and in the server's cart.
    await expect(foot).toContainText('De: 41,87 8% off Por: 38,38');
    servers.answerNext({ path: addItems, status: 500 });
    await button(foot, 'Comprar Lista').click();
    await expect(page.getByText('Erro ao adicionar produto')).toBeVisible();
    // The failed purchase has to be over before the second try, or the tap could fall into the
    // first one.
    await expect(foot.locator('ion-spinner')).toHaveCount(0);
    // The items are added, but the answer is lost. The app has to carry on as after a success, and
    // the total must be 38,38: a second purchase on top would make it higher.
    servers.answerNext({ path: addItems, lose: true });
    await button(foot, 'Comprar Lista').click();
    await uncovered(page);
    await expect(bar(page)).toContainText('R$ 38,38');
    expect(totalOf(servers, 301, lagoaAzul)).toBe(38.38);
    expect(servers.receivedAt('POST', addItems).at(-1)?.body).toEqual({
      market_id: 301,
      document: lagoaAzul,
      campaign_id: 701,
      price_table: 'PI',
      products: [
        { id: '301001', quantity: 1, reference: '' },
        { id: '301034', quantity: 2, reference: '' },
        { id: '301004', quantity: 1, reference: '' },
      ],
    });
  });

  await test.step('who pays ICMS finds it on the card', async () => {
    await expect(button(page, /Bebidas para o balcão/)).toContainText('R$ 100,75');
    await button(page, 'Ver todas as listas').click();
    await expect(button(page.locator('app-discount-list'), /Bebidas para o balcão/)).toContainText(
      'R$ 90,77',
    );
  });

  await test.step('a value minimum that only the ICMS reaches holds in the cart, too', async () => {
    await button(page.locator('app-discount-list'), /Bebidas para o balcão/).click();
    await expect(foot).toContainText('Faltam R$');
    await tick('Cerveja pilsen').click();
    await button(list.getByRole('group', { name: 'Vinho tinto' }), 'Aumentar').dblclick();
    await button(list.getByRole('group', { name: 'Suco de caju' }), 'Aumentar').click();
    // The 16,29 taken off 202,31 is again about 8 per cent. The server has to grant it too: had it
    // judged the minimum without the ICMS, this list would cost more than 186,02 in the cart.
    await expect(foot).toContainText('De: 202,31 8% off Por: 186,02');
    await button(foot, 'Comprar Lista').click();
    await uncovered(page);
    expect(totalOf(servers, 301, lagoaAzul)).toBe(224.4); // with the 38,38 of the first list
  });
});

test('a combo earns its steps in order, and leads to the cart', async ({ page, servers }) => {
  // Item and customer are changed before the app reads them, so that the prices of this visit are
  // worked out with the ICMS from the start.
  Object.assign(servers.world.item(1).rules, { icms: '18', icmsprice: '' });
  servers.world.customers.find(({ document }) => document === boaVista)!.will_pay_icms = true;
  await serve(page, servers, 'Mercadinho Boa Vista');
  await tab(page, 'Combo progressivo').click();
  await button(page, 'Ver todos os combos').click();
  await button(page.locator('app-discount-list'), /Combo mercadinho/).click();
  const combo = page.locator('app-detail-progressive-discount');
  const foot = combo.locator('ion-footer');
  const line = (name: string) => combo.getByRole('group', { name });
  await expect(button(foot, 'Comprar Combo')).toBeDisabled();

  await button(line('Arroz'), 'Adicionar').click();
  await button(line('Água mineral'), 'Adicionar').click();
  await buttonWith(line('Água mineral'), 'Quantidade: 1.').click();
  // More than there is in stock, so the quantity becomes the 600 looked for below. The 20,7
  // entered after that loses its fraction: the post at the end carries 20.
  await page.getByRole('textbox', { name: 'Quantidade' }).fill('2000');
  await button(page, 'Confirmar').click();
  await expect(page.getByText('Ops! Limite em estoque atingido.')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Quantidade' })).toHaveCount(0);
  await buttonWith(line('Água mineral'), 'Quantidade: 600.').click();
  await page.getByRole('textbox', { name: 'Quantidade' }).fill('20,7');
  await button(page, 'Confirmar').click();
  await expect(page.locator('ion-alert')).toHaveCount(0);
  // One Arroz and 20 Água mineral reach the 5% step, and one Cerveja more leads on to 10%.
  await expect(foot.locator('[aria-current=true]')).toHaveText('5%');
  await button(line('Cerveja'), 'Adicionar').click();
  await expect(foot.locator('[aria-current=true]')).toHaveText('10%');

  await button(combo, /Despensa/).click();
  // Taking out the one Arroz raises a question that names a minimum of 10 items. Keeping it and
  // then adding one more gives the quantity of 2 in the post.
  await button(line('Arroz'), 'Remover').click();
  await expect(question(page)).toContainText('no mínimo 10 itens');
  await answer(page, 'Continuar com o item');
  await button(line('Arroz'), 'Aumentar').click();
  await expect(foot).toContainText(/R\$ 115,93\s*Total: R\$ 105,34/);
  // The double tap must buy once: the list of posts below has a single entry.
  await button(foot, 'Comprar Combo').dblclick();

  await expect(page).toHaveURL('/tabs/market/cart-detail/301');
  await expect(page.getByText('R$ 105,34').first()).toBeVisible();
  // The server keeps the full price and the discount apart: 115,93 - 10,59 = 105,34, which is the
  // amount on the page.
  const { total_price, discounts } = servers.world.cart('renata', 301, boaVista);
  expect([total_price, discounts]).toMatchObject([115.93, [{ discount: 10.59 }]]);
  expect(servers.receivedAt('POST', addItems).map(({ body }) => body)).toEqual([
    {
      market_id: 301,
      document: boaVista,
      campaign_id: 710,
      campaign_type: 'COMBO_FAMILY',
      price_table: 'MA',
      products: [
        { id: '301042', quantity: 20, additionals: [], reference: '' },
        { id: '301053', quantity: 1, additionals: [], reference: '' },
        { id: '301001', quantity: 2, additionals: [], reference: '' },
      ],
    },
  ]);
});

test("brands and industries lead to products at the customer's price table", async ({ page, servers }) => {
  await serve(page, servers, 'Mercadinho Boa Vista');
  const all = page.locator('app-modal-all-brands');
  const detail = page.locator('app-modal-detail-brand');
  const lastFilters = () => {
    // The body of a query holds its parameters as one URL-encoded string, and the filters in it as
    // JSON. Without a query or without filters this throws, so a check can't pass on nothing.
    const { params } = servers.receivedAt('POST', '*/query').at(-1)?.body as { params: string };
    return JSON.parse(new URLSearchParams(params).get('facetFilters') ?? '') as unknown[];
  };
  // Centre, product wallets and price table that go with the customer. The checks use
  // arrayContaining, which ignores the order and allows further filters beside these.
  const ofSeller = ['market_id:301', ['productwallet:12', 'productwallet:15'], 'price_table:MA'];

  await test.step('an industry of the full list, and back', async () => {
    await tab(page, 'Indústrias').click();
    await button(page, 'Ver todas as indústrias').click();
    await button(all, 'Casa e Cuidado').click();
    await button(detail, 'Lavelim').click();
    await expect(detail.locator('product-list-item .brand').first()).toHaveText(/Lavelim/i);
    // The brand narrows the industry it was tapped in, so both filters have to be there together.
    // Reading them is safe to do now, as a product of the brand is already on the screen.
    expect(lastFilters()).toEqual(expect.arrayContaining([...ofSeller, 'supplier_id:4', 'brand_id:13']));
    await button(detail, 'Voltar').click();
  });

  await test.step('a search finds a brand of the last page', async () => {
    // She came in by way of the industries, but on the way back the full list stands on Marcas.
    await expect(tab(all, 'Marcas')).toHaveAttribute('aria-selected', 'true');
    // Capital letters from the middle of the name: the search has to ignore case and look beyond
    // the beginning to find Zelumba.
    await all.getByRole('searchbox').fill('LUMB');
    await expect(all.locator('app-maker-logo')).toHaveText(['Zelumba']);
    await button(all, 'Zelumba').click();
  });

  await test.step("a product's page leads back to the brand, each time", async () => {
    // Goes round twice, since the return has to work more than once: the second brand is tapped in
    // the same sheet from which the first product was opened.
    for (const item of [1, 4]) {
      await button(detail, item === 1 ? 'Babaçu novo' : 'Grão maruá').click();
      const { name } = servers.world.item(item);
      await detail.locator('product-list-item .name', { hasText: name }).first().click();
      await uncovered(page);
      await expect(page.getByRole('heading', { name, level: 1 })).toBeVisible();
      await add(page);
    }
    // One of each item was added, 27,90 and 6,99. The sheet's own cart bar has to know of both,
    // though they were added on the products' pages.
    await expect(detail.locator('orvo-fixed-cart-widget')).toContainText('R$ 34,89');
    expect(totalOf(servers, 301, boaVista)).toBe(34.89);
    await button(detail, 'Voltar').click();
    await uncovered(page);
  });

  await test.step('a brand that no industry owns', async () => {
    // An answer without suppliers has to end in the message of an empty result, and the sheet must
    // still close.
    servers.answerNext({ path: '/commerce/api/products/brands/*/', status: 200, body: { suppliers: [] } });
    await front(page).locator('app-maker-logo').first().click();
    await expect(detail).toContainText('Nenhum resultado encontrado.');
    await button(detail, 'Voltar').click();
    await uncovered(page);
  });

  await test.step('the search of the front', async () => {
    await searchFor(front(page), 'vinagre');
    await expect(page.getByText('Resultados: 1')).toBeVisible();
    // No brand is asked for here, but the search still has to keep to the centre, its wallets and
    // the customer's price table.
    expect(lastFilters()).toEqual(expect.arrayContaining(ofSeller));
  });
});

test('a sale of a centre is made again for another customer, who can then be changed', async ({
  page,
  servers,
}) => {
  withoutPopUps(servers);
  // The order was sold to Boa Vista at 302. Repeating it for somebody else needs the list of
  // customers, whose failure is laid out next.
  const { id } = servers.world.putOrder('renata', { market: 302, status: 6, soldTo: boaVista });
  // Once for the order's page, and once for the picker.
  servers.answerNext({ path: '/commerce/api/accounts/customers/', status: 500, times: 2 });
  await signIn(page, servers, 'renata');
  await page.goto(`/tabs/orders/${id}`);
  await button(page, 'Comprar novamente').click();
  await button(page, 'Escolher outro cliente').click();
  await button(picker(page), 'Tentar novamente').click();
  // The centre serves nobody else.
  await expect(picker(page).locator('.v-card')).toHaveText([/Empório Lagoa Azul/]);
  await chooseCustomer(page, 'Empório Lagoa Azul');
  await expect(page).toHaveURL(`${frontOf}/302`);
  await expect(box(page)).toContainText('R$ 2.000,00');
  // The amount isn't written out but read from the cart that the repeated order left on the server
  // for the new customer.
  await expect(bar(page)).toContainText(reais(totalOf(servers, 302, lagoaAzul)!));

  await button(page, 'Trocar cliente').click();
  await chooseCustomer(page, 'Quitanda Flor do Campo');
  // The new customer moves the sale from 302 to 301, and neither the credit nor the cart of the
  // former one may come along.
  await expect(page).toHaveURL(`${frontOf}/301`);
  await expect(box(page)).toContainText('R$ 0,00');
  await expect(bar(page)).toContainText('R$ 0,00');

  await test.step('a push message into the same store keeps the cart of the customer', async () => {
    // The app's own post to the notification path has to be in before a message is tapped.
    await expect.poll(() => servers.receivedAt('POST', '/commerce/auth/notification')).not.toEqual([]);
    await tapMessage(page, { type: 'HomeMarket', key: 'galpori-borcelo' });
    await button(front(page), 'Adicionar Arroz branco tipo 1').click();
    // The item lands in Quitanda's cart, which shows that opening the store by a message kept the
    // customer. With the customer lost, this total would stay undefined and the poll would fail.
    await expect.poll(() => totalOf(servers, 301, quitanda)).toBe(27.9);
  });
});
