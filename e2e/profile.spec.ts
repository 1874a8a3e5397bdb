/*
 * Takes the profile area through a browser: menus, personal and company data, consents, password,
 * account deletion, saved cards, invoices, recurring purchases, favourites and the chat. The tests
 * act through small helpers, prepare failures, delays and repeats with servers.answerNext before
 * the action that meets them, and compare the screen with servers.world, the state behind the
 * answers. Pages and sheets overlap while they change, so helpers such as arriveAt and answer hold
 * a test back until the old one has gone. Two tests run on a played Android phone, which records
 * saved files, shares and rating requests.
 */
import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { PlayedPhone } from './played-phone.ts';
import { button, buttonWith, chooseOption, closeSheetBy, field, reais, tab, uncovered } from './screen.ts';
import { enter, password, signIn } from './sign-in.ts';
import { awayAndBack } from './visits.ts';
const save = (page: Page) => button(page, 'Salvar alterações');
const me = '/commerce/auth/me';
const failed = 'Ops! Algo deu errado, tente novamente!';

/** Waits until the page stands alone, its transition over. */
async function arriveAt(page: Page, element: string): Promise<void> {
  await expect(page.locator(element)).toBeVisible();
  // Goes up to the element's parent and down to those of its children that aren't marked as
  // hidden, the element itself included. A count of 1 therefore means that the page left behind is
  // hidden or gone.
  const shown = page.locator(element).locator('xpath=../*[not(contains(@class, "ion-page-hidden"))]');
  await expect(shown).toHaveCount(1);
}

/**
 * Waits for the transition as well, since a tap made during it could still meet the page that is
 * leaving.
 */
async function backTo(page: Page, element: string): Promise<void> {
  await button(page, 'Voltar').click();
  await arriveAt(page, element);
}

/** Taps a button of the sheet, and waits until that sheet has gone. */
async function answer(page: Page, name: string): Promise<void> {
  // Looked up inside the sheet, because the page beneath can have a button of the same name, as
  // with 'Salvar alterações'.
  const choice = button(page.locator('ion-modal'), name);
  await choice.click();
  // The sheet is recognised by the text of its button, so another sheet may already have opened in
  // its place. That lets 'Excluir' be followed by 'Deletar' at once.
  await expect(page.locator('ion-modal', { has: page.getByText(name, { exact: true }) })).toHaveCount(0);
}

async function fill(page: Page, values: Record<string, string>): Promise<void> {
  for (const [label, value] of Object.entries(values)) await field(page, label).fill(value);
}

async function expectFilled(page: Page, values: Record<string, string>): Promise<void> {
  for (const [label, value] of Object.entries(values)) await expect(field(page, label)).toHaveValue(value);
}

/** Waits until the page has read the profile again and takes the next save. */
async function saveAndReload(page: Page): Promise<void> {
  // The wait begins before the tap, since an answer that came earlier would be missed. It takes a
  // PATCH to whatever address, so it serves the person's form and the company's alike.
  const saved = page.waitForResponse((answer) => answer.request().method() === 'PATCH');
  await save(page).click();
  expect((await saved).ok()).toBe(true);
  await expect(page.locator('vendaro-button ion-spinner')).toHaveCount(0);
}

/** Collects the addresses that the app opens outside itself from now on. */
async function watchTabs(page: Page): Promise<string[]> {
  const opened: string[] = [];
  // Puts a function in place of the page's window.open, so the addresses land in the array and no
  // tab opens. The array is returned empty and filled later, which is why the tests poll it.
  await page.exposeFunction('open', (url: string) => void opened.push(url));
  return opened;
}

test('each entry of the menus opens its page, and signed out the guarded ones lead to the sign-in', async ({
  page,
  servers,
}) => {
  // Triples the time limit: twelve entries are opened and left one after another.
  test.slow();
  const opened = await watchTabs(page);
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/profile');
  for (const [entry, address] of [
    ['Dados pessoais', 'detail'],
    ['Meus endereços', 'my-addresses?telaAtual=endereco'],
    ['Compras recorrentes', 'recurring-purchases'],
    ['Formas de pagamento', 'my-payment'],
    ['Alterar senha', 'change-password'],
    ['Notificações', 'notification'],
    ['Notas Fiscais', 'my-billings'],
    ['Meus negócios', 'my-business'],
    ['Perguntas frequentes', 'faq'],
    ['Termos de uso', 'termos-conditions?id=termos-de-uso'],
    ['Políticas de Privacidade', 'termos-conditions?id=politica-de-privacidade'],
    ['Sobre', 'about'],
  ]) {
    await buttonWith(page, entry).click();
    await expect(page).toHaveURL(`/tabs/profile/${address}`);
    // Once the menu has been seen to go, arriveAt proves a real return. Otherwise it might pass on
    // a menu that hasn't left yet.
    await expect(page.locator('orvo-profile')).toBeHidden();
    if (entry === 'Termos de uso') {
      await expect(page.getByText('Ao usar o Vendaro você aceita estes termos.')).toBeVisible();
      // Neither script elements nor onclick attributes may be left in the terms as the page shows
      // them.
      await expect(page.locator('app-server-markup').locator('script, [onclick]')).toHaveCount(0);
    }
    await page.goBack();
    await arriveAt(page, 'orvo-profile');
  }

  await buttonWith(page, 'Solicitar suporte').click();
  await buttonWith(page, 'Avalie o App').click();
  await buttonWith(page, 'Avaliar').click();
  // The array keeps the order of the taps: support first, then the rating.
  await expect
    .poll(() => opened)
    .toEqual([expect.stringContaining('/send/?phone='), expect.stringContaining('details?id=')]);
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(page).toHaveURL('/tabs/profile');

  await button(page, 'Sair').click();
  await expect(button(page, 'Fazer login')).toBeVisible();
  // The guarded path comes back as one encoded value: '/tabs/profile/detail' becomes
  // '%2Ftabs%2Fprofile%2Fdetail'.
  for (const path of ['detail', 'delete-user', 'favorite-markets', 'page-seller']) {
    await page.goto(`/tabs/profile/${path}`);
    await expect(page).toHaveURL(`/auth?next=%2Ftabs%2Fprofile%2F${path}`);
  }
});

test('the financial history is judged anew for each who signs in', async ({ page, servers }) => {
  test.slow();
  const history = buttonWith(page, 'Histórico financeiro');
  const changeTo = async (name: string) => {
    await button(page, 'Sair').click();
    await button(page, 'Fazer login').click();
    await enter(page, `${name}@vendaro.test`);
    await tab(page, 'Perfil').click();
    // The new last name shows that the profile no longer belongs to the person before, and the
    // hidden password field that the sign-in page has gone.
    await expect(page.locator('orvo-profile')).toContainText(servers.world.person(name).user.last_name);
    await expect(field(page, 'Senha')).toBeHidden();
  };
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/profile');
  // The entry is also hidden before anything has been checked, so its absence means something only
  // after this request has arrived.
  await expect.poll(() => servers.receivedAt('GET', '*/employee/10020030169')).toHaveLength(1);
  await expect(history).toBeHidden();

  // The same entry has three outcomes: it is hidden for the first person, opens a sheet for the
  // second and leads straight to the history for the third.
  await changeTo('davi');
  await history.click();
  await expect(page.locator('app-modal-detail-client')).toContainText('Mercado Boa Hora');
  await closeSheetBy(button(page.locator('app-modal-detail-client'), 'Voltar'));

  await changeTo('renata');
  await history.click();
  await expect(page).toHaveURL('/tabs/profile/history-payment');
});

test('a person changes his data, consents and password, and finds them so after a new launch', async ({
  page,
  servers,
}) => {
  test.slow();
  const marina = servers.world.person('marina');
  await signIn(page, servers, 'marina');

  await test.step('consents', async () => {
    marina.user.contact_terms_accepted = false;
    // With the first read failed, the page can't know that the consent to calls is false. It still
    // takes a tap, but blocks saving until the retry has read the profile. After that the tapped
    // switch has to be off as the customer left it, and the one for calls off as the server has
    // it.
    servers.answerNext({ method: 'GET', path: me, status: 500 });
    await page.goto('/tabs/profile/notification');
    const offers = page.getByRole('switch', { name: /e-mail/ });
    await expect(offers).toBeChecked();
    await offers.click();
    await expect(save(page)).toBeDisabled();
    await button(page, 'Tentar novamente').click();
    await expect(page.getByRole('switch', { name: /ligações/ })).not.toBeChecked();
    await expect(offers).not.toBeChecked();
    // The choices must outlive a refused save: the second tap sends them without the switches
    // being touched again.
    servers.answerNext({ method: 'PATCH', path: me, status: 500 });
    await save(page).click();
    await expect(page.getByText(failed)).toBeVisible();
    await save(page).click();
    await expect(page.getByText('Notificações alteradas com sucesso.')).toBeVisible();
    expect(marina.user).toMatchObject({ marketing_terms_accepted: false, contact_terms_accepted: false });

    // Changed on the server while the app is running, so the switch can show it only if the
    // profile is read again on the way back.
    marina.user.contact_terms_accepted = true;
    await awayAndBack({ page, servers }, 101);
    await expect(page.getByRole('switch', { name: /ligações/ })).toBeChecked();
  });

  await test.step('nothing is saved over a consent that the phone does not know of', async () => {
    // The failure is not for what the last page still asks.
    await page.goto('about:blank');
    // Both consents are false on the server, but the phone fails to read them. Saving now could
    // overwrite them with other values, so the button stays disabled, even with a new name filled
    // in, until the retry succeeds. The body checked in the next step still carries both as false.
    Object.assign(marina.user, { contact_terms_accepted: false, whatsapp_terms_accepted: false });
    servers.answerNext({ method: 'GET', path: me, status: 500 });
    await page.goto('/tabs/profile/detail');
    await expect(button(page, 'Tentar novamente')).toBeVisible();
    await fill(page, { Nome: 'Mara' });
    await expect(save(page)).toBeDisabled();
    await button(page, 'Tentar novamente').click();
    await expect(save(page)).toBeEnabled();
  });

  await test.step('data', async () => {
    // The fields format bare digits. '051119857' has one digit too many and ends as 05/11/1985.
    // '989123' becomes '(98) 9123', which is 9 of the 15 characters of a full number, and the
    // longer phone below loses its last three zeros and becomes '(98) 91234-5678'.
    await fill(page, { 'Último nome': 'Lima', 'Data de nascimento': '051119857', Celular: '989123' });
    await field(page, 'Celular').blur();
    await expect(page.getByText('O campo contém 9 de 15 obrigatórios.')).toBeVisible();
    await expect(save(page)).toBeDisabled();
    await fill(page, { Celular: '98912345678000' });
    await saveAndReload(page);
    // A reload drops what the page holds, so the values found afterwards come from the server.
    await page.reload();
    await expectFilled(page, {
      Nome: 'Mara',
      'Último nome': 'Lima',
      'Data de nascimento': '05/11/1985',
      Celular: '(98) 91234-5678',
    });
    // The consent step has sent such requests too, so the last one is taken. The comparison allows
    // no further keys, and expects the names under both spellings.
    expect(servers.receivedAt('PATCH', me).at(-1)?.body).toEqual({
      firstName: 'Mara',
      first_name: 'Mara',
      lastName: 'Lima',
      last_name: 'Lima',
      phone: '(98) 91234-5678',
      birthdate: '05/11/1985',
      policies_accepted: true,
      terms_accepted: true,
      marketing_terms_accepted: false,
      contact_terms_accepted: false,
      whatsapp_terms_accepted: false,
    });
  });

  await test.step('no code goes out for a phone that was refused', async () => {
    await expect(save(page)).toBeEnabled();
    // This phone belongs to another person in the server's state, so the save that precedes the
    // code is refused. The end of the test checks that no code was asked for.
    await fill(page, { Celular: servers.world.person('caio').user.phone });
    await buttonWith(page, 'Solicitar código').click();
    await answer(page, 'Salvar alterações');
    await expect(page.getByText('Este telefone já está em uso.')).toBeVisible();
    await expect(page.getByText('Corrija os erros informados no formulário.')).toBeVisible();
  });

  await test.step('password', async () => {
    await page.goto('/tabs/profile/change-password');
    // 'segredo' has 7 characters where 8 are the minimum, and it differs from the new password, so
    // both messages appear. The mismatch is told at two places.
    await fill(page, {
      'Senha Atual': 'errada',
      'Nova senha': 'segredo123',
      'Confirmar nova senha': 'segredo',
    });
    await expect(page.getByText('As senhas não correspondem')).toHaveCount(2);
    await expect(page.getByText('A senha deve conter no mínimo 8 dígitos.')).toBeVisible();
    await page.keyboard.press('Enter');
    await fill(page, { 'Confirmar nova senha': 'segredo123' });
    await page.keyboard.press('Enter');
    await expect(page.getByText('Senha atual inválida')).toBeVisible();
    // The wrong current password has to be noticed without trying it out at the login.
    expect(servers.receivedAt('POST', '/commerce/auth/login'), 'a few might lock the account').toEqual([]);
    await fill(page, { 'Senha Atual': password });
    // The answer to this save gets lost and a 502 comes instead. The customer must still end up in
    // the menu, with the new password in force on the server.
    servers.answerNext({ path: '/commerce/auth/password/', lose: true, status: 502 });
    await save(page).click();
    await arriveAt(page, 'orvo-profile');
    expect(marina.password).toBe('segredo123');
  });
  expect(servers.receivedAt('POST', '/commerce/auth/phone/send/')).toEqual([]);
});

test('a company changes both its forms, and the one with the new phone is saved before the code', async ({
  page,
  servers,
}) => {
  test.slow();
  // This is the server's own object: what is set here is what the app will read, and what the app
  // saves can be checked on it.
  const { user } = servers.world.person('otavio');
  Object.assign(user, { phone_verified: false, terms_accepted: false, whatsapp_terms_accepted: false });
  const contact = { Nome: 'Olavo', 'Último nome': 'Reis', Celular: '(98) 91234-5678' };
  const company = {
    'Nome fantasia': 'Bar do Reis',
    'Razão Social': 'Reis Ltda',
    'Inscricão Social': '987',
    CEP: '64000-100',
    'E-mail da empresa': 'bar@reis.test',
    Telefone: '(86) 3200-1111',
    Endereço: 'Rua Nova',
    Número: '7',
    Bairro: 'Fátima',
    Complemento: 'Fundos',
    Cidade: 'Teresina',
  };
  await signIn(page, servers, 'otavio');
  // The positions are missing at first. The retry has to bring them in as well, since the select
  // below must offer 'Gerente'.
  servers.answerNext({ path: '/commerce/positions', status: 500 });
  await page.goto('/tabs/profile/detail');
  await button(page, 'Tentar novamente').click();
  await expectFilled(page, { Nome: 'Otávio', 'Outro cargo': 'Sócio' });
  await chooseOption(page.locator('ion-select', { hasText: 'Informe seu cargo' }), 'Gerente');
  await fill(page, contact);
  // The terms of use were set to false above, and saving stays blocked until the switch accepts
  // them.
  await expect(save(page)).toBeDisabled();
  await page.getByRole('switch', { name: /Termos de uso/ }).click();
  await expect(save(page)).toBeEnabled();

  await tab(page, 'Empresa').click();
  await expect(field(page, 'Inscricão Social')).not.toBeEditable();
  // The registration can't be edited until this box has been clicked, so the click has to come
  // before the company's form is filled.
  await page.getByRole('checkbox', { name: 'Isento de Inscrição Estadual' }).click();
  await fill(page, company);
  await chooseOption(page.locator('ion-select', { hasText: 'Ramo de atuação' }), 'Bar');
  await chooseOption(page.locator('ion-select', { hasText: 'Estado' }), 'Piauí');
  await saveAndReload(page);
  // Saving the company's tab must not send the person's: 'Olavo' is filled in there, but the
  // server still has the old name.
  expect(user.first_name).toBe('Otávio');

  // An unsaved change on the company's form, while the code needs the person's form saved first.
  // The 8 has to outlive the check of the phone without being sent: it is still in the field
  // afterwards, and after the reload the saved 7 is back.
  await fill(page, { Número: '8' });
  await buttonWith(page, 'Solicitar código').click();
  await answer(page, 'Salvar alterações');
  await field(page, 'Dígito 1').click();
  expect(user).toMatchObject({
    phone: contact.Celular,
    positions: 'Gerente',
    whatsapp_terms_accepted: false,
  });
  // One click and six keys: the focus has to move on from digit to digit by itself.
  await page.keyboard.type('123456');
  await button(page, 'Validar Código').click();
  await expect(page.locator('orvo-profile-detail .is-amber')).toHaveCount(0);
  await tab(page, 'Empresa').click();
  await expectFilled(page, { Número: '8' });

  await page.reload();
  await expectFilled(page, contact);
  await tab(page, 'Empresa').click();
  await expectFilled(page, company);
  expect(user.company).toMatchObject({ business: 'Bar', state: 'PI' });
  // Two requests in all, in this order: the company's form, then the person's. The second carries
  // an empty company, so it has nothing to write over the data saved just before.
  expect(servers.receivedAt('PATCH', '/commerce/auth/company').map(({ body }) => body)).toEqual([
    { company: expect.objectContaining({ core_business: expect.any(Number) }) },
    expect.objectContaining({
      company: {},
      another_position: '',
      employment_relationship: expect.any(Number),
    }),
  ]);
});

test('a customer asks for his account to be deleted, and stays signed in', async ({ page, servers }) => {
  const path = '/commerce/v2/block-user/';
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/profile/detail');
  await buttonWith(page, 'Clique aqui.').click();
  await answer(page, 'Quero excluir minha conta');
  await arriveAt(page, 'vendaro-delete-user');
  const form = page.locator('vendaro-delete-user');
  // Twelve digits are too many for a CPF, so the field formats them as a CNPJ: '10.020.030/1691'
  // has 15 of its 18 characters. The eleven digits filled in below become '100.200.301-69' and let
  // the form go on.
  await field(form, 'CPF').fill('100200301691');
  await field(form, 'Nome Completo').fill('Marina Teles');
  await field(form, 'E-mail').fill('marina@vendaro.test');
  await field(form, 'Infomações adicionais').fill('Mudei de cidade');
  await expect(page.getByText('O campo contém 15 de 18 obrigatórios.')).toBeVisible();
  await expect(button(page, 'Avançar')).toBeDisabled();
  await field(form, 'CPF').fill('10020030169');
  await button(page, 'Avançar').click();

  servers.answerNext({ path, status: 500 });
  await button(page, 'Enviar Solicitação').click();
  await expect(page.getByText(failed)).toBeVisible();
  // Both clicks happen within one call in the page, closer together than two separate taps could
  // be, and must send one request. With the refused attempt before, that makes the two expected
  // below.
  await button(page, 'Enviar Solicitação').evaluate((send: HTMLElement) => {
    send.click();
    send.click();
  });
  await answer(page, 'Ok entendi');

  await expect(page.locator('orvo-profile')).toContainText('Marina Teles');
  const sent = servers.receivedAt('POST', path);
  expect(sent).toHaveLength(2);
  // Comparing entries instead of the object checks the order of the keys too.
  expect(Object.entries(sent[1].body as object)).toEqual([
    ['name', 'Marina Teles'],
    ['cpf', '100.200.301-69'],
    ['email', 'marina@vendaro.test'],
    ['description', 'Mudei de cidade'],
  ]);
});

test.describe('saved ways to pay', () => {
  const group = (page: Page, name: string) => page.getByRole('region', { name });

  // Resolves once the form has closed, which also happens for a card that is refused as invalid. A
  // test in which the form stays open has to keep the promise and await it later.
  async function addCard(page: Page, title: string, number: string, cvv?: string): Promise<void> {
    await button(group(page, title), 'Adicionar novo cartão').click();
    // Without a cvv the spread adds no key, so the credit card's form isn't searched for that
    // field.
    await fill(page, {
      'Número do cartão': number,
      'Nome impresso no cartão': 'Lia Moura',
      Validade: '0799',
      'CPF/CNPJ do titular do cartão': '10020030320',
      ...(cvv && { CVV: cvv }),
    });
    await buttonWith(page.locator('ion-modal'), 'Adicionar').click();
    await expect(page.locator('orvo-profile-payment-modal')).toHaveCount(0);
  }

  // Deleting takes two sheets: the card's own choices, then a confirmation.
  async function remove(page: Page, card: Locator): Promise<void> {
    await card.click();
    await answer(page, 'Excluir');
    await answer(page, 'Deletar');
  }

  test('a card, a VR card and a Ticket account are added, made the main one and deleted', async ({
    page,
    servers,
  }) => {
    test.slow();
    const lia = servers.world.person('lia');
    const none = page.getByText('Você não possui nenhum');
    await signIn(page, servers, 'lia');
    servers.answerNext({ path: `${me}/payment-method/`, status: 500 });
    await page.goto('/tabs/profile/my-payment');
    // A failed read must not look like an empty list: the text for no cards may appear only after
    // the retry has succeeded.
    await expect(button(page, 'Tentar novamente')).toBeVisible();
    await expect(none).toBeHidden();
    await button(page, 'Tentar novamente').click();
    await expect(none).toBeVisible();

    await addCard(page, 'Cartão de crédito', '5100000000000009');
    await expect(page.getByText('Cartão inválido.')).toBeVisible();
    // The refused card doesn't count: no notice of the limit of five cards stands in the way.
    await addCard(page, 'Cartão de crédito', '5100000000000008');
    await addCard(page, 'Vale refeição', '6370360000000007', '321');
    // The popup is awaited together with the click that opens it, since it could appear before a
    // later wait had begun.
    const [ticket] = await Promise.all([
      page.waitForEvent('popup'),
      button(group(page, 'Vale alimentação'), 'Adicionar novo cartão').click(),
    ]);
    // The click doesn't wait for a navigation in the popup; the account appearing in the list is
    // the sign that the sign-in has worked.
    await ticket.getByRole('link', { name: 'Entrar', exact: true }).click({ noWaitAfter: true });
    await expect(buttonWith(page, 'Restaurante')).toBeVisible();

    // Each card is made the main one, checked and deleted before the next has its turn. The state
    // must show exactly one main card at that moment, the one just chosen.
    for (const [provider, card] of Object.entries({
      cielo: buttonWith(group(page, 'Cartão de crédito'), '0008'),
      vr: buttonWith(group(page, 'Vale refeição'), '0007'),
      ticket: buttonWith(group(page, 'Vale alimentação'), 'Restaurante'),
    })) {
      await card.click();
      // A card may be the main one already: its badge doesn't tell that the list was read again.
      const readAgain = page.waitForRequest(
        (read) => read.method() === 'GET' && read.url().includes('/payment-method/'),
      );
      await answer(page, 'Tornar principal');
      await readAgain;
      await expect(card).toContainText('Principal');
      expect(lia.cards.filter((saved) => saved.default)).toMatchObject([{ provider }]);
      await remove(page, card);
      await expect.poll(() => lia.cards.map((saved) => saved.provider)).not.toContain(provider);
      await expect(card).toHaveCount(0);
    }
    await expect(none).toBeVisible();
    expect(lia.cards).toEqual([]);
  });

  test('the connection may repeat a request: the fifth card is saved, and another one deleted', async ({
    page,
    servers,
  }) => {
    const bruno = servers.world.person('bruno');
    // Leaves four cards, so that one more fits the limit of five. Adding one and deleting another
    // ends at four again.
    bruno.cards.pop();
    const [first] = bruno.cards.map(({ card_number }) => card_number!.slice(-4));
    await signIn(page, servers, 'bruno');
    await page.goto('/tabs/profile/my-payment');
    // Sent twice, the new card would meet a full list the second time, and the deletion below a
    // card already gone. The customer must see neither as a failure.
    servers.answerNext({ method: 'POST', path: `${me}/payment-method/`, repeat: true });
    await addCard(page, 'Cartão de crédito', '5100000000000008');
    await expect(buttonWith(page, '0008')).toBeVisible();
    await uncovered(page);

    servers.answerNext({ method: 'DELETE', path: `${me}/payment-method/*`, repeat: true });
    await remove(page, buttonWith(page, first));
    await expect(buttonWith(page, '0008')).toBeVisible();
    await expect(buttonWith(page, first)).toHaveCount(0);
    await uncovered(page);
    expect(bruno.cards).toHaveLength(4);
  });

  test('a card that gets lost on its way stays in its form, and another tap saves it', async ({
    page,
    servers,
  }) => {
    const { cards } = servers.world.person('lia');
    // Installed before the app loads, so that the test can run the app's timers forward instead of
    // waiting for them.
    await page.clock.install();
    await signIn(page, servers, 'lia');
    await page.goto('/tabs/profile/my-payment');
    servers.answerNext({ method: 'POST', path: `${me}/payment-method/`, status: 0 });
    // Not awaited here: the helper waits for the form to close, which happens only after the
    // second tap further down. Awaiting it now would block the test.
    const adding = addCard(page, 'Cartão de crédito', '5100000000000008');
    // Each round runs 4 seconds of the page's time and then looks briefly for the message, so the
    // test needn't know how long the app takes to give up.
    await expect(async () => {
      await page.clock.runFor(4000);
      await expect(page.getByText('Não foi possível adicionar o cartão.')).toBeVisible({ timeout: 200 });
    }).toPass();
    expect(cards).toEqual([]);
    await buttonWith(page.locator('ion-modal'), 'Adicionar').click();
    await adding;
    expect(cards).toHaveLength(1);
  });

  test('a sixth card and a refused deletion are told', async ({ page, servers }) => {
    await signIn(page, servers, 'bruno');
    await page.goto('/tabs/profile/my-payment');
    await expect(buttonWith(page, '0092')).toBeVisible();
    await addCard(page, 'Cartão de crédito', '5100000000000008');
    await expect(page.getByText('Máximo de 5 cartões permitidos.')).toBeVisible();
    await closeSheetBy(button(page.locator('ion-modal'), 'Fechar'));

    servers.answerNext({ method: 'DELETE', path: `${me}/payment-method/*`, status: 400 });
    await remove(page, buttonWith(page, '0092'));
    await expect(page.getByText('Ops! Erro ao deletar cartão.')).toBeVisible();
    await expect(page.getByText('0092')).toBeVisible();
    await closeSheetBy(button(page.locator('ion-modal'), 'Fechar'));

    // Deleted on another phone.
    servers.world.person('bruno').cards.splice(1, 1);
    // The app still lists a card that the server no longer has. The failed change has to make it
    // read the list again, as the card must then disappear.
    await buttonWith(page, '0092').click();
    await answer(page, 'Tornar principal');
    await expect(page.getByText('Ops! Algo deu errado')).toBeVisible();
    await expect(buttonWith(page, '0092')).toHaveCount(0);
  });
});

test('invoices are found by period or by store, read and downloaded', async ({ page, servers }) => {
  const opened = await watchTabs(page);
  // The expected invoice is worked out from the server's state: the orders that have an invoice,
  // the latest first.
  const [newest] = servers.world
    .ordersBy(servers.world.person('bruno'))
    .filter(({ hasInvoice }) => hasInvoice)
    .map(({ record }) => record)
    .sort((a, b) => Date.parse(b.ordered_at) - Date.parse(a.ordered_at));
  await signIn(page, servers, 'bruno');
  await page.goto('/tabs/profile/my-billings');
  const summary = buttonWith(page, 'Minhas notas fiscais');
  await expect(summary).toContainText(`Pedido:${newest.order_number}`);
  await expect(summary).toContainText(reais(newest.payed_amount));
  await summary.click();

  const invoices = page.getByRole('article');
  const search = page.getByRole('searchbox');
  await expect(search).toBeFocused();
  await expect(invoices).toHaveCount(5);
  // Search and period replace each other: the store's name leaves 1 invoice of 5, then '15 dias'
  // shows 3 and empties the search box.
  await search.fill('PARCEIROS');
  await expect(invoices).toHaveCount(1);
  await buttonWith(page, '15 dias').click();
  await expect(invoices).toHaveCount(3);
  await expect(search).toHaveValue('');

  await button(invoices.first(), 'Visualizar pdf').click();
  // The viewer gets the file's address encoded inside its own, while the download goes to the file
  // directly.
  const file = `${servers.origin}/files/nota-${newest.id}.pdf`;
  await expect
    .poll(() => opened)
    .toEqual([`${servers.origin}/viewer?embedded=true&url=${encodeURIComponent(file)}`]);
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    button(invoices.first(), 'Baixar').click(),
  ]);
  expect(download.url()).toBe(file);
  await backTo(page, 'vendaro-billings');
});

test('an invoice that comes late opens only over its own page, and none outlives the sign-out', async ({
  page,
  servers,
}) => {
  const phone = await PlayedPhone.around(page, 'android');
  await phone.launch();
  await button(page, 'Fazer login').click();
  await enter(page, 'bruno@vendaro.test');
  await tab(page, 'Perfil').click();
  await button(page, 'Notas Fiscais').click();
  await buttonWith(page, 'Minhas notas fiscais').click();
  const download = button(page.getByRole('article'), 'Baixar');
  // The file is held back for 2 seconds, long enough to leave the page. It is still saved when it
  // comes, but must not open over the page the customer is on by then.
  servers.answerNext({ path: '/files/*', delay: 2000 });
  await download.first().click();
  await backTo(page, 'vendaro-billings');
  await expect.poll(() => phone.savedFiles).toHaveLength(1);

  await buttonWith(page, 'Minhas notas fiscais').click();
  await download.last().click();
  await expect.poll(() => phone.savedFiles).toHaveLength(2);
  // Two files are saved but one is shared, the second, whose page was still open. That rules out a
  // late share of the first.
  await expect.poll(() => phone.sharedFiles).toEqual([`file:///cache/${phone.savedFiles[1]}`]);

  // Another one is still on its way when he signs out.
  servers.answerNext({ path: '/files/*', delay: 2000 });
  await download.first().click();
  await backTo(page, 'vendaro-billings');
  await backTo(page, 'orvo-profile');
  await button(page, 'Sair').click();
  await expect(button(page, 'Fazer login')).toBeVisible();
  // Nothing on the screen tells that a late file was dropped, so the test waits as long as the
  // answer is held back. The empty list also means that the two files saved earlier went with the
  // sign-out.
  await page.waitForTimeout(2000);
  expect(phone.savedFiles).toEqual([]);
});

test('a recurring purchase loses only its own product, and ends only when the server agrees', async ({
  page,
  servers,
}) => {
  const item = { id: 1, name: 'Arroz', quantity: 2, price: 50 };
  const purchase = {
    market: { company_name: 'Borcelo' },
    date_to_next_order: '2027-03-05',
    total_items: 1,
    itens: [item],
  };
  const first = page.getByRole('region').first();
  const second = page.getByRole('region').last();
  await signIn(page, servers, 'bruno');

  await test.step('two purchases with the same product', async () => {
    servers.answerNext({
      path: '*/list-subscriptions/',
      status: 200,
      body: [1, 2].map((id) => ({ id, ...purchase })),
    });
    // The address names purchase 2 and item 1. Both purchases hold an item with id 1, so removing
    // it by that id alone would empty the first card as well.
    servers.answerNext({ path: '*/remove-item/2/1/', status: 200 });
    await page.goto('/tabs/profile/recurring-purchases');
    await expect(first).toContainText('Próxima compra: 05/03/2027');
    await expect(first.getByText('Grátis')).toHaveCount(2);
    for (const card of [first, second]) await button(card, 'Editar recorrência').click();
    await button(second, 'Remover Arroz').click();
    await answer(page, 'Confirmar');
    await expect(page.getByRole('listitem')).toHaveCount(1);
    await expect(first.getByRole('listitem')).toHaveCount(1);
  });

  await test.step('the amounts of the order, and the end', async () => {
    const [weekly, monthly] = servers.world.subscriptions;
    // The prepared list was used up by the first visit, so after the reload the purchases come
    // from the server's state.
    await page.reload();
    await expect(first.locator('.is-total')).toContainText(reais(weekly.order.record.payed_amount));
    await button(first, 'Editar recorrência').click();
    servers.answerNext({ path: '*/cancel-subscription/*', status: 500 });
    await button(first, 'Cancelar compra recorrente').click();
    await answer(page, 'Confirmar');
    await expect(page.getByText(failed)).toBeVisible();
    // The refusal above must leave the purchase in place. This time the request arrives twice, and
    // the second finds the purchase already ended; its card still has to go, and the other
    // purchase must stay.
    servers.answerNext({ path: '*/cancel-subscription/*', repeat: true });
    await button(first, 'Cancelar compra recorrente').click();
    await answer(page, 'Confirmar');
    await expect(page.getByRole('region')).toHaveCount(1);
    expect(servers.world.subscriptions.map(({ id }) => id)).toEqual([monthly.id]);
  });
});

test('the pages that only an address opens: favourites and the chat', async ({ page, servers }) => {
  test.slow();
  await signIn(page, servers, 'marina');
  await page.goto('/tabs/favorites');
  await expect(page.getByText('Ainda não faz parte do Vendaro.')).toBeVisible();
  await page.goto('/tabs/profile/favorite-markets');
  await expect(page.getByText('Ainda não faz parte do Orvo.')).toBeVisible();
  await buttonWith(page, 'Galpori São Luís').click();
  await expect(page).toHaveURL('/tabs/market/market-detail/106');
  await expect(page.locator('orvo-market-detail')).toContainText('Galpori São Luís');

  await page.goto('/tabs/profile/my-favorites');
  await tab(page, 'Mercados').click();
  await expect(tab(page, 'Mercados')).toHaveAttribute('aria-selected', 'true');

  await page.clock.install();
  // The chat's page is let through only after the loading text has been seen, which proves that
  // the text shows while the chat is on its way.
  await page.route('/chatbot/', async (route) => {
    await expect(page.getByText('Carregando o Chat')).toBeVisible();
    await route.continue();
  });
  await page.goto('/tabs/profile/chatbot');
  // Moving the clock once may come too early for a timer that hasn't started yet, so both steps
  // are repeated until the text has gone.
  await expect(async () => {
    await page.clock.fastForward(8000);
    expect(await page.getByText('Carregando o Chat').count()).toBe(0);
  }).toPass();
  await expect(page.frameLocator('iframe').getByText('Como podemos ajudar?')).toBeVisible();
  await backTo(page, 'vendaro-menu');
});

test("an Android phone shows its store's own rating prompt, and no chat without a network", async ({
  page,
}) => {
  const phone = await PlayedPhone.around(page, 'android');
  await phone.launch();
  await button(page, 'Fazer login').click();
  await enter(page, 'marina@vendaro.test');
  await tab(page, 'Perfil').click();
  await buttonWith(page, 'Avalie o App').click();
  // Here the request goes to the phone, whereas in the browser the same entry leads to an address
  // of the store.
  await expect.poll(() => phone.reviewsRequested).toBe(1);

  // Cut off after the sign-in, which needs the network itself.
  phone.connectionType = 'none';
  // The running app is led to the chat, since a launch would open the home tab.
  await page.evaluate(() => {
    // pushState changes the address without notifying the app, so the event is sent by hand to
    // make it follow.
    history.pushState(null, '', '/tabs/profile/chatbot');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await answer(page, 'Ok, Entendi');
  await expect(page.locator('vendaro-chatbot')).toBeHidden();
  await expect(tab(page, 'Perfil')).toBeVisible();
});
