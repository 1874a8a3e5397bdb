/*
 * Checks what people read about themselves and their customers when servers put the same facts
 * differently: nothing as null, a record, a text or a 404, a missing profile as one of several
 * statuses, dues in two notations. Cases that share a test start with `beginAnew`, which empties
 * the page, resets the servers and signs somebody in. Alterations on the servers are therefore
 * made after it and before the page that reads them is opened.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../../servers/start-servers.ts';
import { expect, test } from '../fixture.ts';
import { button, buttonWith } from '../screen.ts';
import { signIn } from '../sign-in.ts';
import { withoutPopUps } from '../wholesale.ts';

type Row = Record<string, unknown>;

/** Ways to say that there is nothing. */
const forms: Record<string, () => unknown> = {
  // These are functions because a Response body can be read just once; each request needs a new
  // one.
  null: () => null,
  'an empty record': () => ({}),
  'an empty text': () => new Response(''),
  'a 404': () => Response.json({ detail: 'Não encontrado.' }, { status: 404 }),
};

/** Signs somebody in to a fresh world. */
async function beginAnew(page: Page, servers: Servers, who: string): Promise<void> {
  // Leaving the application first keeps a page that is still running from sending requests into
  // the fresh world.
  await page.goto('about:blank');
  servers.reset();
  await signIn(page, servers, who);
}

// Four forms times four steps make sixteen cases, with a different person in each step of a test.
for (const [name, nothing] of Object.entries(forms)) {
  test(`who has nothing yet reads so where a server answers ${name}`, async ({ page, servers }) => {
    await test.step('a partner names her bank account', async () => {
      await beginAnew(page, servers, 'julia');
      servers.retell('GET', '/commerce/auth/me/bank', nothing);
      await page.goto('/tabs/profile/page-seller');
      await button(page, 'Meus dados bancários').click();
      await button(page, '+ Adicionar').click();
      await expect(page.getByLabel('Banco:')).toHaveValue('Escolher o banco');
    });

    await test.step('a wallet is empty', async () => {
      await beginAnew(page, servers, 'tereza');
      servers.retell('GET', '/cashback/qrs/*', nothing);
      await page.goto('/tabs/wallet');
      await expect(page.locator('app-hidden-balance')).toHaveText('R$ 0,00');
      await expect(page.getByText('Você não possui transações.')).toBeVisible();
    });

    await test.step('a search finds nothing', async () => {
      await beginAnew(page, servers, 'marina');
      servers.retell('GET', '/commerce/api/products/products/', nothing);
      await page.goto('/tabs/market?searchType=menuSearch&searchString=arroz');
      await expect(page.getByText('Nenhum produto encontrado.')).toBeVisible();
    });

    await test.step('a company has no credit', async () => {
      await beginAnew(page, servers, 'renata');
      servers.retell('GET', '/commerce/api/gateway/boleto/*', nothing);
      await page.goto('/tabs/profile/history-payment');
      await buttonWith(page, 'C601').click();
      // A list of three texts also demands exactly three amounts, so a missing one fails as much
      // as a wrong one.
      await expect(page.getByRole('region', { name: 'Crédito' }).locator('dd')).toHaveText(
        Array.from({ length: 3 }, () => 'R$ 0,00'),
      );
      await expect(page.getByText('não possui títulos disponíveis.')).toBeVisible();
    });
  });
}

test('who has chosen no store yet sees the one of all others, however the server puts it', async ({
  page,
  servers,
}) => {
  for (const status of [400, 404, 422]) {
    await beginAnew(page, servers, 'marina');
    // A document made up of zeros alone is answered as usual; any other, an empty one included,
    // gets the status of this round. The page has to take all three statuses to mean that no store
    // was chosen.
    servers.retell('POST', '*/market-default/users/', (favorite: { document: string }) =>
      /^0+$/.test(favorite.document) ? favorite : Response.json({}, { status }),
    );
    await page.goto('/');
    await expect(button(page, 'Trocar')).toBeVisible();
    await expect(button(page, 'Supermercados')).toBeVisible();
  }
});

for (const type of [0, 1]) {
  test(`who is in the sales system stays there where the server doesn't know him as type ${type}`, async ({
    page,
    servers,
  }) => {
    // This is set on the page and not on the servers, so the reset in `beginAnew` leaves it
    // standing for both people below.
    await page.route(`**/external-profile/?type_of_sale=${type}`, (route) => route.fulfill({ status: 404 }));
    const ordinary = () => page.goto('/tabs/market/market-detail/101');
    const rice = page.getByText('Arroz branco tipo 1').first();

    await beginAnew(page, servers, 'renata');
    // Each of the two visits an ordinary store first and has to see its products; only then is it
    // checked that the sales system still knows them.
    await ordinary();
    await expect(rice).toBeVisible();
    await page.goto('/');
    await expect(page.getByText('Utilize o Vendaro nas vendas.')).toBeVisible();

    await beginAnew(page, servers, 'davi');
    withoutPopUps(servers);
    await ordinary();
    await expect(rice).toBeVisible();
    await page.goto('/tabs/market/market-detail/301');
    // Only who buys for a company is offered its brands.
    await expect(page.locator('app-filter-brand-industry')).toBeVisible();
  });
}

test("a customer's dues are read as they are meant", async ({ page, servers }) => {
  // Both rows mean the same: an overdue customer, 5 March 2027 and R$ 1.250,00. In the second, the
  // dot separates decimals and not thousands, and the date is midnight UTC: converted to a zone
  // three hours behind, it would read 04/03/2027.
  const ways: { overdue: unknown; due: string; value: string }[] = [
    { overdue: true, due: '05/03/2027', value: '1.250,00' },
    { overdue: '1.250,00', due: '2027-03-05T00:00:00Z', value: '1250.00' },
  ];
  for (const { overdue, due, value } of ways) {
    await beginAnew(page, servers, 'renata');
    const history_finance = { past_due_amount: overdue };
    const told = (customer: Row) => ({ ...customer, history_finance });
    servers.retell('GET', '*/accounts/customers/', (customers: Row[]) => customers.map(told));
    // Just the first title is kept, and its value and open value are equal, which is why the two
    // totals below are the same.
    servers.retell('GET', '*/user_financial_security/*', ([title]: Row[]) => [
      { ...title, due_date: due, financial_security_value: value, open_value: value },
    ]);
    await page.goto('/tabs/profile/history-payment');
    const customer = page.locator('app-history-payment article', { hasText: 'C601' });
    await expect(customer).toContainText(/Sem limite\s*Não bloqueado\s*Vencido/);
    await buttonWith(customer, 'C601').click();
    await expect(page.locator('app-titles > dl dd')).toHaveText(['R$ 1.250,00', 'R$ 1.250,00']);
    await page.locator('app-title-entry button').click();
    await expect(page.locator('app-title-entry')).toContainText('Vencimento:05/03/2027');
  }
});
