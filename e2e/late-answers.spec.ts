/*
 * Checks what happens when a server answers after the customer has moved on. Each entry of
 * `writes` describes one form, and a shared test fills it in, holds its request back, lets the
 * app's waiting time run out, leaves the screen and only then releases the request. The customer
 * must be told of the result wherever he is and find it on the page. The last test holds back an
 * answer instead, so that it arrives while a different question is open.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { holdAnswers, holdRequests } from './hold.ts';
import { button, buttonWith, chooseOption, closeSheetBy, field, sheetsGone } from './screen.ts';
import { signIn } from './sign-in.ts';
const late = 'Está demorando mais que o normal. Aguarde antes de tentar de novo.';

/**
 * The test opens `opens` as `who`, then uses `ask`, `leave`, `told` and `shown` in this order.
 * `shown` has to fit the page on which `leave` ends, because nothing is reloaded in between.
 */
interface Write {
  what: string;
  who: string;
  opens: string;
  /** Fills in the form and sends it. */
  ask: (page: Page) => Promise<void>;
  /**
   * This must be the very end of the request's address: it is used both behind `**` to hold the
   * request and to recognise it when it is sent.
   */
  path: string;
  /** How the customer leaves the screen before the server answers. */
  leave: (page: Page) => Promise<void>;
  /** The message that tells him of the answer, wherever he is by then. */
  told: string;
  /** What was saved, on the page that he has gone to. */
  shown: (page: Page) => Locator;
}

const closeSheet = (page: Page) => closeSheetBy(button(page.locator('ion-modal'), 'Fechar'));

const writes: Write[] = [
  {
    what: 'the deletion of his account',
    who: 'marina',
    opens: '/tabs/profile/delete-user',
    async ask(page) {
      await field(page, 'Nome Completo').fill('Marina Teles');
      await field(page, 'E-mail').fill('marina@vendaro.test');
      await field(page, 'CPF').fill('10020030169');
      await field(page, 'Infomações adicionais').fill('Mudei de cidade');
      await button(page, 'Avançar').click();
      await button(page, 'Enviar Solicitação').click();
    },
    path: '/commerce/v2/block-user/',
    leave: closeSheet,
    told: 'Solicitação enviada com sucesso!',
    shown: (page) => page.locator('vendaro-delete-user'),
  },
  {
    what: 'a business',
    who: 'marina',
    opens: '/tabs/profile/my-business',
    async ask(page) {
      await button(page, 'Cadastrar Novo').click();
      await field(page, 'Como é conhecido o seu negócio?').fill('Pão da Marina');
      await chooseOption(page.locator('ion-select'), 'Padaria');
      await page.locator('ion-modal').getByText('Cadastrar', { exact: true }).click();
    },
    path: '/customer/b2b-profile/',
    leave: closeSheet,
    told: 'Estabelecimento cadastrado com sucesso.',
    shown: (page) => page.getByRole('article').filter({ hasText: 'Pão da Marina' }),
  },
  {
    what: 'a payout account',
    who: 'julia',
    opens: '/tabs/profile/page-seller',
    async ask(page) {
      await button(page, 'Meus dados bancários').click();
      await button(page, 'Opções dos dados bancários').click();
      await button(page, 'Editar dados bancários').click();
      await field(page, 'Conta:').fill('445566');
      await button(page, 'Salvar').click();
    },
    path: '/commerce/auth/me/bank',
    leave: (page) => button(page.locator('ion-modal'), 'Voltar').click(),
    told: 'Dados bancários cadastrado com sucesso.',
    shown: (page) => page.locator('vendaro-bank-data').getByText('445566'),
  },
  {
    what: 'a card',
    who: 'lia',
    opens: '/tabs/profile/my-payment',
    async ask(page) {
      await buttonWith(
        page.getByRole('region', { name: 'Cartão de crédito' }),
        'Adicionar novo cartão',
      ).click();
      await field(page, 'Número do cartão').fill('5100000000000008');
      await field(page, 'Nome impresso no cartão').fill('Lia Moura');
      await field(page, 'Validade').fill('0799');
      await field(page, 'CPF/CNPJ do titular do cartão').fill('10020030320');
      await buttonWith(page.locator('ion-modal'), 'Adicionar').click();
    },
    path: '/auth/me/payment-method/',
    leave: closeSheet,
    told: 'Cartão adicionado com sucesso!',
    // The saved card is recognised by its last four digits, those of the number typed above.
    shown: (page) => buttonWith(page, '0008'),
  },
  {
    what: 'an address',
    who: 'marina',
    opens: '/tabs/profile/my-addresses',
    async ask(page) {
      await button(page, 'Adicionar novo endereço').click();
      await buttonWith(page, 'Rua das Mangueiras, 100 - São Luís').click();
      // The two screens follow each other and their buttons have the same name, so each button is
      // looked for within its own screen.
      for (const screen of ['addres-confirmation-modal', 'confirm-location']) {
        await button(page.locator(`vendaro-${screen}`), 'Confirmar Endereço').click();
      }
      await button(page, 'Casa').click();
      await button(page.locator('vendaro-confirm-address'), 'Confirmar Endereço').click();
    },
    path: '/auth/me/shipping-address/',
    // The form has led through several screens, and three steps back bring the customer to the
    // list in which the new address is looked for.
    async leave(page) {
      await page.goBack();
      await page.goBack();
      await page.goBack();
    },
    told: 'Endereço cadastrado com sucesso!',
    shown: (page) => page.locator('app-address-card').filter({ hasText: 'Rua das Mangueiras, 100' }),
  },
  {
    what: 'his name',
    who: 'marina',
    opens: '/tabs/profile',
    async ask(page) {
      await button(page, 'Dados pessoais').click();
      await field(page, 'Nome').fill('Mara');
      await field(page, 'Nome').blur();
      await button(page, 'Salvar alterações').click();
    },
    path: '/commerce/auth/me',
    leave: (page) => button(page, 'Voltar').click(),
    told: 'Salvo com sucesso.',
    // Only the first name was changed, so the full name becomes Mara Teles.
    shown: (page) => page.getByText('Mara Teles'),
  },
  {
    what: "the end of an order's Pix",
    who: 'bruno',
    opens: '/tabs/orders/5036',
    async ask(page) {
      await button(page, 'Visualizar QRCode').click();
      await button(page, 'Trocar forma de pagamento').click();
    },
    path: '/cancel-payments/',
    leave: closeSheet,
    told: 'O código Pix deste pedido não vale mais.',
    shown: (page) => button(page, 'Visualizar QRCode'),
  },
];

// The browser reports this position and asks nobody for permission, in all tests below.
test.use({ geolocation: { latitude: -2.529, longitude: -44.3005 }, permissions: ['geolocation'] });

for (const { what, who, opens, ask, path, leave, told, shown } of writes) {
  test(`who left before the answer to ${what} is told of it, and finds it done`, async ({
    page,
    servers,
  }) => {
    // The clock is taken over before the page loads, so that the app's timers run on it and half a
    // minute passes at once.
    await page.clock.install();
    await signIn(page, servers, who);
    await page.goto(opens);
    // Only the writing is held. A reading of the same address, such as that of the customer's own
    // data, goes through, or the page could not open.
    const write = await holdRequests(page, `**${path}`, /POST|PATCH/);
    // Watching begins before the form is sent. The browser reports the request although the hold
    // keeps it from the server.
    const asked = page.waitForRequest(
      (request) => request.method() !== 'GET' && request.url().endsWith(path),
    );
    await ask(page);
    await asked;
    // Time moves on only after the request has been made, because the app's waiting time can't
    // have begun earlier. After 31 seconds the app must say that it takes long and give the screen
    // free again.
    await page.clock.runFor(31_000);
    await expect(page.getByText(late)).toBeVisible();
    await expect(page.locator('ion-loading')).toHaveCount(0);
    await leave(page);
    await page.clock.runFor(4000);
    // While the server knows nothing of the request, no success may be announced, even after the
    // screen has been left.
    await expect(page.getByText(told)).toBeHidden();

    write.release();
    await expect(page.getByText(told)).toBeVisible();
    await expect(shown(page)).toBeVisible();
    await sheetsGone(page);
  });
}

test('a right code that is answered over another question answers only itself', async ({ page, servers }) => {
  const caio = servers.world.person('caio');
  // Counted before anything is opened, to prove at the end that no address was deleted.
  const addresses = caio.addresses.length;
  await signIn(page, servers, 'caio');
  await page.goto('/tabs/profile/detail');
  const warning = buttonWith(page, 'Solicite o envio do código');
  await warning.click();
  await field(page, 'Dígito 1').click();
  await page.keyboard.type('123456');
  // Here the server does verify the code at once, and only its answer is kept back. The sheet is
  // closed in the meantime, and another question is opened.
  const answer = await holdAnswers(page, '**/auth/phone/verify');
  await button(page, 'Validar Código').click();
  await closeSheet(page);

  await button(page, 'Voltar').click();
  await buttonWith(page, 'Endereços').click();
  await button(page, /^Opções de/)
    .first()
    .click();
  await button(page, 'Excluir').click();
  const question = page.getByText('Tem certeza que deseja excluir este endereço?');
  await expect(question).toBeVisible();
  // Returns only when the answer has reached the page completely, so the checks below look at the
  // app after it.
  await answer.release();
  await expect(page.getByText('Código verificado com sucesso')).toBeVisible();
  // The late answer may neither close this question nor count as its confirmation. It is still
  // open to be cancelled, and the addresses are as many as before.
  await expect(question).toBeVisible();
  await button(page, 'CANCELAR').click();
  expect(caio.addresses).toHaveLength(addresses);

  await page.goto('/tabs/profile/detail');
  // The form has to be there first, as a warning is also absent from a page that is still loading.
  await expect(button(page, 'Salvar alterações')).toBeVisible();
  await expect(warning).toBeHidden();
  // One code was sent in all: neither the late answer nor the second visit asked for another.
  expect(servers.receivedAt('POST', '/commerce/auth/phone/send/')).toHaveLength(1);
});
