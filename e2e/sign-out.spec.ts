/*
 * Leads a salesperson through the app so that her words, her customer and her sale stand in its
 * pages, signs her out, and then looks for what is left, first as a visitor and then as Marina.
 * The three steps share one page without a reload between them, so what the app still holds in
 * memory would show up too. The search covers text, input fields and browser storage, against one
 * pattern of her data.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { button, tab, uncovered } from './screen.ts';
import { boaVista } from './sell.ts';
import { enter, signIn } from './sign-in.ts';
import { front } from './visits.ts';
import { chooseCustomer, tapInto, withoutPopUps } from './wholesale.ts';

/** What must go with the salesperson: her name and words, her customer and his document, her balance and her sale. */
const hers = /Renata|gravidez|Boa Vista|90100203000142|120,50|195,30/;

/** Waits until the tab's page stands alone. */
async function openTab(page: Page, name: string, path: string): Promise<void> {
  await tab(page, name).click();
  await expect(page).toHaveURL(`/tabs/${path}`);
  // Ionic keeps left pages in the document under a hidden class, and shows two at once while one
  // slides over the other. A count of one means that the change of pages is over.
  await expect(page.locator('app-tabs > ion-router-outlet > .ion-page:not(.ion-page-hidden)')).toHaveCount(1);
}

/** Also in the pages that are hidden. */
async function expectNothingOfHers(page: Page): Promise<void> {
  // textContent also returns the text of elements that are not displayed, which innerText would
  // leave out.
  await expect.poll(() => page.locator('ion-app').textContent()).not.toMatch(hers);
  // What was typed into an input is no part of textContent, so the values are gathered separately.
  const typed = () =>
    page
      .locator('input')
      .evaluateAll((fields: HTMLInputElement[]) => fields.map(({ value }) => value).join());
  await expect.poll(typed).not.toMatch(hers);
  await expect.poll(() => page.evaluate('JSON.stringify([localStorage, sessionStorage])')).not.toMatch(hers);
}

test('after a sign-out no tab keeps anything, for a visitor or the next person', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Every tab, for two people');
  const { world } = servers;
  const { wallet, prizes } = world.person('tereza');
  // Gives Renata a balance and prizes to leave behind. Must come before the sign-in, so that the
  // app meets them from its first page.
  Object.assign(world.person('renata'), { wallet, prizes });
  world.putInCart('renata', { market: 301, item: 1, quantity: 7, document: boaVista });
  const card = page.locator('app-birthday-vendaro');
  withoutPopUps(servers);
  await signIn(page, servers, 'renata');

  await test.step('a salesperson leaves a page in every tab', async () => {
    await page.goto('/tabs/wallet');
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ 120,50');
    await openTab(page, 'Inicio', 'menu');
    await expect(card.locator('app-counter b')).toHaveText(['27', '12']);
    await page.getByRole('searchbox').fill('teste de gravidez');
    await button(page, 'Olá, Renata. Utilize o Vendaro nas vendas.').click();
    await chooseCustomer(page, 'Mercadinho Boa Vista');
    await front(page).locator('.v-cartbar').click();
    await button(page, 'Ir para pagamento').click();
    await expect(page.getByText('Receber do entregador')).toBeVisible();
    await tapInto(page, 'Avançar', 'Pagamento');
    await tapInto(page, 'Continuar', 'Revisão');
    await button(page, 'Confirmar Venda').click();
    await button(page, 'Acompanhar pedido').click();
    await expect(page.locator('app-order-detail')).toContainText('195,30');
    await uncovered(page);
    await button(page.locator('app-order-detail'), 'Voltar').click();
    await expect(page.locator('app-order-detail')).toBeHidden();
    await openTab(page, 'Descontos', 'discount');
    await openTab(page, 'Perfil', 'profile');
  });

  await test.step('the visitor', async () => {
    await button(page, 'Sair').click();
    await expect(card).toContainText('Crie sua conta');
    await expectNothingOfHers(page);
    // Hidden pages count here as well, so the pages of the other tabs must be gone, not just out
    // of sight.
    await expect(page.locator('app-tabs > ion-router-outlet > .ion-page')).toHaveCount(1);
  });

  await test.step('the next person', async () => {
    await button(page, 'Fazer login').click();
    await enter(page, 'marina@vendaro.test');
    await openTab(page, 'Perfil', 'profile');
    await expect(page.locator('orvo-profile')).toContainText('Marina Teles');
    await openTab(page, 'Pedidos', 'orders');
    await expect(page.getByText('você ainda não fez nenhum pedido')).toBeVisible();
    await openTab(page, 'Descontos', 'discount');
    await openTab(page, 'Busca', 'market');
    await openTab(page, 'Inicio', 'menu');
    await expect(card).toContainText('é necessário aceitar');
    await expectNothingOfHers(page);
  });
});
