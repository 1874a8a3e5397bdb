/*
 * Walks through the profile pages of a customer, a partner and a salesperson: joining the
 * partners, the payout account, balance and sales, own businesses, and customers' credit. The
 * steps of a test build on one another in one signed-in page, so their order matters. Many of them
 * let a read or a save fail first and check that the failure is not shown as an empty list, an
 * amount or a success. What the page shows is compared with the requests received and with the
 * records in `servers.world`.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { button, buttonWith, chooseOption, field, tab, uncovered } from './screen.ts';
import { signIn } from './sign-in.ts';

/** Waits for the balance, too: until then a loading layer may still come over what already shows. */
async function openPartnerArea(page: Page): Promise<void> {
  // The wait has to start together with the navigation. Begun after it, it could miss a balance
  // that had already arrived and would then run into its timeout.
  await Promise.all([page.waitForResponse('**/c2c/balance/'), page.goto('/tabs/profile/page-seller')]);
  await uncovered(page);
}

test('a customer asks to join, is approved and saves his payout account', async ({
  page,
  servers,
  request,
}) => {
  // This is the server's own record and no copy, so the later steps can read from it what the
  // requests have changed.
  const marina = servers.world.person('marina');
  const joining = '/commerce/auth/me/register_seller/';
  const bank = '/commerce/auth/me/bank';
  await signIn(page, servers, 'marina');
  await openPartnerArea(page);

  await test.step('a refused request is not called sent', async () => {
    await button(page, 'Saiba mais').click();
    await button(page, 'Ok, entendi').click();
    await button(page, 'Sim, quero participar').click();
    // One answer fails, so the same button can succeed in the next step without further
    // preparation.
    servers.answerNext({ path: joining, status: 500 });
    await button(page, 'Declaro que li e concordo com os termos').click();
    await expect(page.getByText('Ops! Algo deu errado, tente novamente!')).toBeVisible();
    await expect(page.getByText('Solicitação enviada!')).toBeHidden();
  });

  await test.step('an accepted one is', async () => {
    await button(page, 'Declaro que li e concordo com os termos').click();
    await expect(page.getByText('Solicitação enviada!')).toBeVisible();
    expect(marina.user.c2c_status).toBe('Aguardando aprovação');
    // The refused request was received as well and stands at index 0; the accepted one is at 1.
    expect(servers.receivedAt('POST', joining)[1].body).toEqual({
      register_seller: true,
      c2c_terms_accepted: true,
    });
  });

  await test.step('once approved he has an empty wallet', async () => {
    // The approval happens behind the page's back, so the partner area is opened again to read it.
    await request.post('/_demo/approve-partner', { data: { user: 'marina' } });
    await openPartnerArea(page);
    await expect(page.getByText('Você não possui nenhum extrato.')).toBeVisible();
    await expect(page.getByText('Você não possui nenhuma venda.')).toBeVisible();
  });

  await test.step('the form wants a bank and four digits of its branch', async () => {
    await button(page, 'Meus dados bancários').click();
    await expect(page.getByText('Adicione uma conta bancária')).toBeVisible();
    await button(page, '+ Adicionar').click();
    await expect(field(page, 'Banco:')).toHaveValue('Escolher o banco');
    await chooseOption(page.locator('ion-select'), 'Conta poupança');
    await field(page, 'Conta:').fill('987654');
    await field(page, 'Variação:').fill('51');
    // Three digits keep the button disabled, while four enable it although the bank is still
    // missing; that is told only after the click.
    await field(page, 'Agência').fill('123');
    await expect(button(page, 'Salvar')).toBeDisabled();
    await field(page, 'Agência').fill('1234');
    await button(page, 'Salvar').click();
    await expect(page.getByText('Selecione um banco')).toBeVisible();
  });

  await test.step('the saved account is the one that is shown', async () => {
    await page.locator('app-field', { hasText: 'Banco:' }).locator('ion-input').click();
    // Capitals, a missing cedilla and a trailing space must not matter: 'CAIXA babacu ' still has
    // to leave exactly one bank, Caixa Babaçu.
    await page.getByRole('searchbox').fill('CAIXA babacu ');
    await expect(page.locator('app-bank-picker .v-line')).toHaveText(['903 Caixa Babaçu']);
    await button(page, '903 Caixa Babaçu').click();
    await button(page, 'Salvar').click();
    // The list fixes the order and the number of the entries too. The account type shows as the
    // code that is sent, 'CP', and not as the option's text.
    await expect(page.locator('vendaro-bank-data dd')).toHaveText([
      '903 Caixa Babaçu',
      'CP',
      '1234',
      '987654',
      '51',
    ]);
    // The newest request is taken, so the check does not depend on how many came before it.
    expect(servers.receivedAt('POST', bank).at(-1)?.body).toEqual({
      bank: '903',
      bank_account_type: 'CP',
      bank_agency: '1234',
      bank_account: '987654',
      bank_variation: '51',
    });
    await uncovered(page);
  });

  await test.step('leaving the form changes nothing, also while the server is down', async () => {
    await button(page, 'Opções dos dados bancários').click();
    await button(page, 'Editar dados bancários').click();
    await expect(field(page, 'Banco:')).toHaveValue('903 Caixa Babaçu');
    // Limited to POST, so that a read of the same path cannot use up the failure meant for saving.
    servers.answerNext({ method: 'POST', path: bank, status: 500 });
    await field(page, 'Conta:').fill('111');
    await button(page, 'Salvar').click();
    await expect(page.getByText('Não foi possivel cadastrar os dados bancários.')).toBeVisible();
    // Now any method fails, and up to nine times, so repeated reads on the way back fail too. The
    // account shown must then be the one known before, neither the refused 111 nor nothing.
    servers.answerNext({ path: bank, status: 500, times: 9 });
    await button(page.locator('vendaro-modal-add-bank'), 'Voltar').click();
    await uncovered(page);
    await expect(page.locator('vendaro-bank-data')).toContainText('987654');
    expect(marina.bank.bank_account).toBe('987654');
  });
});

test('each page that reads the profile tells the others of an approved partner', async ({
  page,
  servers,
  request,
}) => {
  await signIn(page, servers, 'marina');
  // The approval comes after the sign-in, so what was read then is out of date and the pages have
  // to learn of it by reading the profile again.
  await request.post('/_demo/approve-partner', { data: { user: 'marina' } });
  await page.goto('/tabs/profile');
  await expect(page.getByText('Histórico financeiro')).toBeVisible();
  // The tabs are clicked and not loaded by address, so the application keeps running and has to
  // pass its knowledge on from page to page.
  await tab(page, 'Inicio').click();
  await expect(page.getByText('Venda online')).toBeVisible();
  await tab(page, 'Pedidos').click();
  // Without `exact`, longer texts that contain the word in any case would match as well.
  await expect(page.getByText('Vendas', { exact: true })).toBeVisible();
});

test('on a slow line the partner area comes bit by bit, and none of it counts as failed', async ({
  page,
  servers,
}) => {
  // The clock has to be replaced before the application loads, or its timers would run on real
  // time and `runFor` could not move them.
  await page.clock.install();
  await signIn(page, servers, 'julia');
  const reads = ['auth/me', 'c2c/extract/', 'accounts/orders/*', 'c2c/balance/'];
  const held = await Promise.all(reads.map((path) => holdRequests(page, `**/${path}`, /GET/)));
  // These waits are set up before the navigation, since a request sent earlier than its wait would
  // be missed.
  const asked = reads.map((path) => page.waitForRequest(`**/${path}`));
  await page.goto('/tabs/profile/page-seller');
  for (const [turn, read] of held.entries()) {
    // Each read is known to be under way before its 12 seconds pass, so the time falls on an open
    // request. Four turns add up to 48 seconds on the page's clock, far more than a single read
    // takes, and still nothing may be reported as failed.
    await asked[turn];
    await page.clock.runFor(12_000);
    read.release();
  }
  await expect(page.locator('app-hidden-balance')).toBeVisible();
  await expect(page.getByText('Não foi possível carregar as informações.')).toBeHidden();
});

test('a partner follows her balance, commissions and sales', async ({ page, servers }) => {
  await signIn(page, servers, 'julia');
  // Prepared after the sign-in and for one answer only: the first balance fails, and the click on
  // 'Tentar novamente' gets the real one.
  servers.answerNext({ path: '/commerce/auth/me/c2c/balance/', status: 500 });
  await page.goto('/tabs/profile/page-seller');

  await test.step('a balance that was not read is no amount', async () => {
    await expect(page.getByText('Não foi possível carregar as informações.')).toBeVisible();
    await expect(page.getByRole('heading', { name: 'Minhas vendas' })).toBeVisible();
    await expect(page.getByText('Saldo disponível')).toBeHidden();
    await button(page, 'Tentar novamente').click();
  });

  await test.step('the balance is hidden at first', async () => {
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ -----');
    await uncovered(page);
    await button(page, 'Mostrar saldo').click();
    await expect(page.locator('app-hidden-balance')).toHaveText('R$ 184,35');
  });

  await test.step('the statement unfolds', async () => {
    const entries = buttonWith(page, 'Comissão');
    await expect(entries).toHaveCount(6);
    // All six entries are in the document even while folded, so the count proves nothing about
    // folding; what lies in the viewport does. The fourth is visible at once, the last only after
    // 'Ver mais'.
    await expect(entries.nth(3)).toBeInViewport();
    await expect(entries.last()).not.toBeInViewport();
    await button(page, 'Ver mais').click();
    await expect(entries.last()).toBeInViewport();
    await entries.nth(1).click();
    await expect(page.locator('app-partner-statement')).toContainText(/70002\s*Marina Teles\s*\+ R\$ 8,90/);
  });

  await expect(page.locator('app-sale-card').first()).toContainText(/Cliente: Sônia Vale.*Comissão:R\$ \d/);
});

test('a customer registers businesses and deletes one', async ({ page, servers }) => {
  const marina = servers.world.person('marina');
  // A locator is looked up anew at each use, so this one serves for the list before the first
  // business and after the last.
  const nothing = page.getByText('Você não possui nenhum estabelecimento cadastrado.');
  await signIn(page, servers, 'marina');
  servers.answerNext({ path: '/commerce/customer/b2b-profile/', status: 500 });
  await page.goto('/tabs/profile/my-business');

  await test.step('a failed read is no empty list', async () => {
    await expect(button(page, 'Tentar novamente')).toBeVisible();
    // Hidden here and visible after the retry: the same sentence has to tell a failed read from a
    // list that is really empty.
    await expect(nothing).toBeHidden();
    await button(page, 'Tentar novamente').click();
    await expect(nothing).toBeVisible();
  });

  await test.step("a wrong salesperson's code keeps the form", async () => {
    await button(page, 'Cadastrar Novo').click();
    await field(page, 'Como é conhecido o seu negócio?').fill('Pão da Marina');
    // The name alone does not enable the button; the segment and the code are filled in before it
    // is clicked.
    await expect(button(page, 'Cadastrar')).toBeDisabled();
    await expect(page.locator('ion-select-option')).toHaveCount(5);
    await chooseOption(page.locator('ion-select'), 'Padaria');
    await field(page, 'Insira o código do seu vendedor').fill('R1');
    await button(page, 'Cadastrar').click();
    await expect(page.getByText('Código de vendedor inválido.')).toBeVisible();
  });

  await test.step('the business is listed', async () => {
    // Only the code is typed again. That the name and the segment arrive with it shows that the
    // refusal has left the form filled.
    await field(page, 'Insira o código do seu vendedor').fill('R500');
    await button(page, 'Cadastrar').click();
    await expect(page.getByRole('article')).toHaveText(
      /Pão da Marina\s*Ramo: Padaria\s*Código do vendedor: R500/,
    );
    // Index 1 again, because the attempt with R1 was received first.
    expect(servers.receivedAt('POST', '/commerce/customer/b2b-profile/')[1].body).toEqual({
      fantasy_name: 'Pão da Marina',
      segment: '1',
      rca_user: 'R500',
    });
    await uncovered(page);
  });

  await test.step('it goes after a yes only', async () => {
    await button(page, 'Excluir Pão da Marina').click();
    await button(page, 'CANCELAR').click();
    await uncovered(page);
    // Checked on the server's side, since a row still on the page would not prove that nothing was
    // deleted.
    expect(marina.businesses).toHaveLength(1);
    await button(page, 'Excluir Pão da Marina').click();
    await button(page, 'EXCLUIR').click();
    await expect(nothing).toBeVisible();
    expect(marina.businesses).toEqual([]);
  });
});

test("a salesperson searches, filters and opens her customers' credit", async ({ page, servers }) => {
  const customers = page.locator('app-history-payment article');
  const detail = page.locator('app-modal-detail-client');
  await signIn(page, servers, 'renata');
  await page.goto('/tabs/profile/history-payment');
  await expect(customers).toHaveCount(6);
  await uncovered(page);
  // The middle is the top plus half the height: a box at 100 that is 40 high has its middle at
  // 120. The boxes are measured once nothing covers the page.
  const middles = [page.locator('vendaro-search-bar'), button(page, 'Filtros')].map(async (one) => {
    const { y, height } = (await one.boundingBox())!;
    return y + height / 2;
  });
  const [search, filter] = await Promise.all(middles);
  // With 0 digits, the middles may differ by less than half a pixel.
  expect(search, 'the search stands in line with its filter').toBeCloseTo(filter, 0);

  await test.step('a filter takes the place of a search', async () => {
    await page.getByRole('searchbox').fill('LAGOA');
    await expect(customers).toHaveText([/C602 - Empório Lagoa Azul.*90\.100\.204\/0001-97/]);
    await button(page, 'Filtros').click();
    await page.getByRole('checkbox', { name: 'Cliente Bloqueado' }).click();
    await button(page, 'Filtrar').click();
    // If the search still counted, C604 would have to match LAGOA as well; one row with this
    // customer shows that the filter has replaced it.
    await expect(customers).toHaveText([/C604.*Sem limite\s*Bloqueado\s*Vencido/s]);
    await uncovered(page);
  });

  await test.step('closing the filter takes it away', async () => {
    // The button's name changes while a filter is on, so finding it by this name is already part
    // of the check.
    await button(page, 'Filtros (ativos)').click();
    await expect(page.getByRole('checkbox', { name: 'Cliente Bloqueado' })).toBeChecked();
    await button(page, 'Fechar').click();
    await expect(customers).toHaveCount(6);
    await uncovered(page);
  });

  await test.step('titles that were not read are not "nothing due"', async () => {
    // Only the titles fail. The credit has a request of its own and must still appear, with the
    // third amount being the first less the second: 10.000 - 2.500 = 7.500.
    servers.answerNext({ path: '/commerce/api/gateway/boleto/user_financial_security/*', status: 500 });
    await buttonWith(page, 'C601').click();
    await expect(detail.getByRole('region', { name: 'Crédito' }).locator('dd')).toHaveText([
      'R$ 10.000,00',
      'R$ 2.500,00',
      'R$ 7.500,00',
    ]);
    expect(servers.receivedAt('GET', '*/user_balance/').at(-1)?.url).toMatch(
      /\?bxcore_id=C601&filial_id=116$/,
    );
    await expect(button(detail, 'Tentar novamente')).toBeVisible();
    // A total shown here would pass off the failed read as a sum.
    await expect(detail.getByText('Total de títulos')).toBeHidden();
    await button(detail, 'Tentar novamente').click();
  });

  await test.step('the totals follow the tab and the status', async () => {
    const totals = detail.locator('app-titles > dl dd');
    // The first pair covers all titles of the tab. With 'Á vencer' both amounts fall by 900,00,
    // from 1.900,00 to 1.000,00 and from 1.300,00 to 400,00.
    await expect(totals).toHaveText(['R$ 1.900,00', 'R$ 1.300,00']);
    await button(detail, 'Filtrar: Ver todos').click();
    await button(detail, 'Á vencer').click();
    await expect(totals).toHaveText(['R$ 1.000,00', 'R$ 400,00']);
    await buttonWith(detail, '770002').click();
    // The date is taken from the server's record and turned round, as 2027-03-05 becomes
    // 05/03/2027, so the test holds whatever day the record names.
    const due = servers.world.titles['C601'][1].due_date.split('-').reverse().join('/');
    await expect(detail.locator('app-title-entry')).toContainText(`Vencimento:${due}`);
    await button(detail, 'Demais cobranças').click();
    // Changing the tab has to drop the status chosen in the other one; otherwise these totals
    // would leave titles out.
    await expect(button(detail, 'Filtrar: Ver todos')).toBeVisible();
    await expect(totals).toHaveText(['R$ 1.550,00', 'R$ 1.200,00']);
  });

  await button(detail, 'Voltar').click();
  await uncovered(page);
  // The detail lies over the list without an address of its own, so going back has to end on the
  // same page.
  await expect(page).toHaveURL(/history-payment$/);
});
