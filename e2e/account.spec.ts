/*
 * Drives the app in a browser through signing in, registering, proving a phone, asking for a new
 * password and signing out, against test servers that each test can steer. A test first queues
 * special answers with `servers.answerNext`, then acts on the page, since a queued answer must be
 * in place before the tap that sends the request. Afterwards it compares what the page shows with
 * the requests the servers received and with the people held in `servers.world`. Tests about time
 * limits install the page's clock before they open a page, so that half a minute passes at once.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { expect, test } from './fixture.ts';
import {
  buildWord,
  button,
  buttonWith,
  chooseOption,
  field,
  searchFor,
  sheetsGone,
  tab,
  uncovered,
} from './screen.ts';
import { enter, fillRegistration, password, signIn } from './sign-in.ts';

/** Taps, and lets the app give up before the server answers. `answered` waits for that late answer. */
async function giveUpOn(page: Page, servers: Servers, path: string, tap: () => Promise<void>) {
  // Has to come before the tap, or the request could be answered normally.
  servers.answerNext({ path, delay: 4000 });
  // The wait for the request starts together with the tap; started after it, it could miss a
  // request that was already sent.
  const [request] = await Promise.all([page.waitForRequest(`**${path}`), tap()]);
  // This moves the page's clock, not the server's delay: the app's time limit passes while the
  // answer is still on its way. Both callers have installed the clock before.
  await page.clock.runFor(30_100);
  // A function, so that the test decides when to wait. In between it can do what the late answer
  // must not disturb.
  return { answered: () => request.response() };
}

// The e-mail address loses its capital and its trailing space on the way to the server. CPF and
// CNPJ go out as typed, with or without punctuation, and in the same `email` property of the
// request.
for (const { identifier, sent, name } of [
  { identifier: 'Marina@Vendaro.test ', sent: 'marina@vendaro.test', name: 'Marina' },
  { identifier: '100.200.301-69', sent: '100.200.301-69', name: 'Marina' },
  { identifier: '90100201000153', sent: '90100201000153', name: 'Otávio' },
]) {
  test(`${name} signs in with ${identifier} and stays signed in`, async ({ page, servers }) => {
    await page.goto('/');
    await page.goto('/tabs/profile');
    // The wanted page survives in `next`, encoded, so that its slashes can't be taken for a part
    // of the address itself.
    await expect(page).toHaveURL('/auth?next=%2Ftabs%2Fprofile');
    await button(page, 'Já tenho uma conta').click();
    await enter(page, identifier);

    await expect(page).toHaveURL('/tabs/profile');
    expect(servers.receivedAt('POST', '/commerce/auth/login')[0].body).toEqual({ email: sent, password });
    // The push registration is separate from the page that shows, so it may reach the server
    // later. Polling waits for it, where a plain comparison would read too early.
    await expect.poll(() => servers.world.person(name).pushId).toBe('browser');

    // `goto` loads the document anew, so what the app held in memory is gone. Being sent on from
    // the sign-in page shows that the session was stored.
    await page.goto('/auth');
    await expect(page).toHaveURL('/tabs/profile');
  });
}

test('a wrong password is told and leaves nobody signed in', async ({ page }) => {
  await page.goto('/auth/login');
  await expect(button(page, 'Entrar')).toBeDisabled();
  await enter(page, 'marina@vendaro.test', 'vendaro124');
  await expect(page.getByText('Ops! Impossível fazer login com as credenciais fornecidas.')).toBeVisible();
  await expect(field(page, 'Senha')).toHaveValue('vendaro124');
  // The message alone wouldn't show that no session was kept; a page that needs one does.
  await page.goto('/tabs/profile');
  await expect(page).toHaveURL(/\/auth/);
});

// The second person has an unproved phone, which puts one more step before the same destination.
// The third `next` begins with two slashes, which a browser reads as another host, so the app must
// drop it and go to the profile.
for (const { who, next, arrives } of [
  { who: 'marina', next: '/tabs/market/market-detail/101', arrives: '/tabs/market/market-detail/101' },
  { who: 'caio', next: '/tabs/market/market-detail/101', arrives: '/tabs/market/market-detail/101' },
  { who: 'marina', next: '//elsewhere.test/tabs/menu', arrives: '/tabs/profile' },
]) {
  // Passes through registration, password recovery and sign-in in one go: `next` has to be handed
  // on at each of these steps, and losing it at one of them changes the page of arrival.
  test(`${who} asks for ${next} and, by whatever way he signs in, arrives at ${arrives}`, async ({
    page,
  }) => {
    // Pages that were left can stay in the document under the new one, so a name may match more
    // than once. The last match is that of the latest page.
    const tap = (name: string) => buttonWith(page, name).last().click();
    await page.goto(`/auth?next=${encodeURIComponent(next)}`);
    await tap('Criar conta');
    // This CPF belongs to an existing customer, the one who signs in with 100.200.301-69 above.
    // That is why the next screen offers to recover a password.
    await field(page, 'Digite seu CPF ou CNPJ').fill('10020030169');
    await tap('Continuar cadastro');
    await tap('Recuperar senha');
    await expect(field(page, 'CPF/CNPJ/E-mail')).toBeVisible();
    await button(page.locator('orvo-reset'), 'Voltar').click();
    await tap('Já tenho uma conta');
    await enter(page, `${who}@vendaro.test`);
    if (who === 'caio') await tap('Validar depois');
    await expect(page).toHaveURL(arrives);
  });
}

// The last case doesn't return to where the visitor started: he comes to the step he had asked for
// when the sign-in got in his way, with its query intact.
for (const { from, tap, arrives } of [
  { from: '/', tap: ['Pedidos'], arrives: '/tabs/orders' },
  { from: '/', tap: ['Faça o login'], arrives: '/tabs/menu' },
  { from: '/', tap: ['Fazer login'], arrives: '/tabs/menu' },
  {
    from: '/tabs/market',
    tap: ['São Luís, MA', 'Adicionar novo endereço', 'Já tenho uma conta'],
    arrives: '/tabs/profile/add-address-maps?fromMarketList=true',
  },
]) {
  test(`a visitor who taps "${tap.join('", "')}" and signs in comes to ${arrives}`, async ({ page }) => {
    await page.goto(from);
    // The names are tapped in order, and each click waits for its text to appear. An exact match
    // keeps a longer text that contains the same words from being taken instead.
    for (const name of tap) await page.getByText(name, { exact: true }).click();
    await enter(page, 'marina@vendaro.test');
    await expect(page).toHaveURL(arrives);
  });
}

test('a visitor at the address of a checkout signs in first', async ({ page }) => {
  for (const checkout of [
    'checkout',
    'checkout-dover-eletro',
    'checkout-sales-force',
    'checkout-sales-force-customer',
    'change-payment',
  ]) {
    // The parameters of the path must survive too: `/tabs/market/checkout/101/cart/5` becomes
    // `next=%2Ftabs%2Fmarket%2Fcheckout%2F101%2Fcart%2F5`.
    const path = `/tabs/market/${checkout}/101/cart/5`;
    await page.goto(path);
    await expect(page).toHaveURL(`/auth?next=${encodeURIComponent(path)}`);
  }
});

test('a visitor who leaves the sign-in is asked nothing over his next search', async ({ page }) => {
  await page.goto('/tabs/market');
  await buttonWith(page, 'São Luís, MA').click();
  await button(page, 'Adicionar novo endereço').click();
  // Leaves the sign-in without finishing it. The wish to add an address must end here, or it would
  // open its sheet over the search below.
  await button(page.locator('orvo-auth'), 'Voltar').click();

  await searchFor(page.locator('vendaro-menu'), 'arroz');

  await expect(page.locator('search-product-list article').first()).toBeVisible();
  await uncovered(page);
  // A trial click makes the checks of a real one, including that nothing else would receive it,
  // but doesn't press. A leftover layer over the page therefore fails the test.
  await buttonWith(page, 'São Luís, MA').click({ trial: true });
});

test('who registers on the way to a store comes to the store, and signs in with a long address', async ({
  page,
}) => {
  // The address ends in a domain of seven letters, so a form that expects short endings would
  // refuse it here or at the later sign-in.
  await fillRegistration(page, 'iris@loja.digital', '/tabs/market/market-detail/101');
  await button(page, 'Cadastrar').click();
  await expect(page).toHaveURL('/tabs/market/market-detail/101');

  await page.goto('/tabs/profile');
  await button(page, 'Sair').click();
  await button(page, 'Fazer login').click();
  await enter(page, 'iris@loja.digital');
  // The phone is still unproved, so the sign-in makes a detour to the profile details and keeps
  // the real destination in `next`.
  await expect(page).toHaveURL('/tabs/profile/detail?phoneNotVerified=true&next=%2Ftabs%2Fmenu');
});

test('a full store keeps nobody from signing in', async ({ page }) => {
  // Must be registered before `goto`, because it runs ahead of the page's own scripts. Replacing
  // the method on the prototype reaches local and session storage alike.
  await page.addInitScript(() => {
    Storage.prototype.setItem = () => {
      throw new DOMException('Full', 'QuotaExceededError');
    };
  });
  await page.goto('/auth/login');
  await enter(page, 'marina@vendaro.test');
  await expect(page.getByText('Marina Teles')).toBeVisible();
  // Comes after the name is visible: earlier, the absence of an error would prove nothing, as the
  // sign-in might not have finished.
  await expect(page.getByText('Ops!')).toBeHidden();
});

test('a double tap asks for one SMS', async ({ page, servers }) => {
  await signIn(page, servers, 'caio');
  await page.goto('/tabs/profile/detail');
  // Both clicks happen in one task of the page, so no redraw can disable the button between them.
  // The app has to remember the first tap at once; two clicks by Playwright would leave it time.
  await buttonWith(page, 'Solicitar código').evaluate((button: HTMLElement) => {
    button.click();
    button.click();
  });
  await expect(field(page, 'Dígito 1')).toBeVisible();
  expect(servers.receivedAt('POST', '/commerce/auth/phone/send/')).toHaveLength(1);
});

test('who has an unproved phone goes on to prove it, though the partner programme is silent', async ({
  page,
  servers,
}) => {
  // Two failures are queued, so one repeat of the request by the app fails as well.
  servers.answerNext({ path: '/partner/socindaenabled', status: 500, times: 2 });
  await page.goto('/auth/login');
  await enter(page, 'caio@vendaro.test');
  await expect(page).toHaveURL('/tabs/profile/detail?phoneNotVerified=true');
  await expect(page.getByRole('dialog', { name: 'Confirme seu telefone' })).toBeFocused();
  await button(page, 'Validar depois').click();
  await expect(page).toHaveURL('/tabs/profile');
});

test('a phone is proved by its code: wrong, expired, sent again and right', async ({ page, servers }) => {
  // Installed before the sign-in opens the app, so that the countdown of the code runs on this
  // clock from its start.
  await page.clock.install();
  await signIn(page, servers, 'caio');
  await page.goto('/tabs/profile/detail?phoneNotVerified=true');
  await buttonWith(page.locator('ion-modal'), 'Solicitar código').click();
  const code = page.getByRole('group', { name: 'Código' });
  // The keyboard types into whatever has the focus, so the test waits for the first digit to have
  // it. The app then has to carry the digits on from field to field.
  await expect(field(code, 'Dígito 1')).toBeFocused();
  await page.keyboard.type('123457');
  await button(page, 'Validar Código').click();
  await expect(page.getByText('Código inválido')).toBeVisible();

  // Runs the timers that fall due on the way, so the countdown goes through its steps and ends.
  // After 121 seconds the fields must be closed until a new code is asked for.
  await page.clock.runFor(121_000);
  await expect(field(code, 'Dígito 1')).toBeDisabled();
  await button(page, 'Reenviar Código').click();
  await field(code, 'Dígito 1').click();
  await page.keyboard.type('123456');
  await button(page, 'Validar Código').click();

  await expect(page).toHaveURL('/tabs/profile');
  await expect(page.getByText('Código verificado com sucesso!')).toBeVisible();
  await expect(page.locator('.v-dot')).toHaveCount(0);
  // The first request and the repeated one: a wrong code must not cause a third message.
  expect(servers.receivedAt('POST', '/commerce/auth/phone/send/')).toHaveLength(2);
  expect(servers.world.person('caio').user.phone_verified).toBe(true);
});

test('an earlier code still proves the phone when no new one can be sent', async ({ page, servers }) => {
  await signIn(page, servers, 'caio');
  await page.goto('/tabs/profile/detail?phoneNotVerified=true');
  // Queued once the page is open, so that just the sending of the code fails, not the proving that
  // follows.
  servers.answerNext({ path: '/commerce/auth/phone/send/', status: 500 });
  await buttonWith(page.locator('ion-modal'), 'Solicitar código').click();
  await expect(page.getByText('Código não enviado')).toBeVisible();
  await field(page, 'Dígito 1').click();
  // The code begins with zero. Treated as a number, it would shrink to five digits and be refused.
  await page.keyboard.type('012345');
  await button(page, 'Validar Código').click();

  await expect(page).toHaveURL('/tabs/profile');
  await sheetsGone(page);
  await expect(page.locator('.v-dot')).toHaveCount(0);
});

test('once the sign-in has ended, nobody is asked for a code, and no page of the customer lies below', async ({
  page,
  servers,
}) => {
  await signIn(page, servers, 'caio');
  await page.goto('/tabs/profile/detail?phoneNotVerified=true');
  // A 401 tells the app that the session is over, though the customer was in the middle of a
  // sheet.
  servers.answerNext({ path: '/commerce/auth/phone/send/', status: 401 });
  await buttonWith(page.locator('ion-modal'), 'Solicitar código').click();
  await expect(button(page, 'Já tenho uma conta')).toBeVisible();
  await sheetsGone(page);
  // Counts elements instead of asking whether one is visible: a page kept hidden in the stack
  // would pass as invisible and could still be reached by going back.
  await expect(page.locator('orvo-profile-detail')).toHaveCount(0);
});

test('a new password is asked for by CPF, and an unknown address or a lost connection is told', async ({
  page,
  servers,
}) => {
  await page.goto('/auth/login');
  await button(page, 'Esqueceu sua senha?').click();
  const identifier = field(page, 'CPF/CNPJ/E-mail');
  // The capital stays in the request, as the bodies at the end of this test show, whereas the
  // sign-in sends addresses in small letters.
  await identifier.fill('Ninguem@vendaro.test');
  await button(page, 'Continuar').click();
  await expect(
    page.getByText('Não foi possível solicitar sua redefinição, E-mail não encontrado.'),
  ).toBeVisible();

  // Here the request gets no usable answer, so the app can't tell whether the message was sent and
  // must say that, not that it failed.
  servers.answerNext({ path: '/commerce/auth/password/reset', status: 0 });
  await button(page, 'Continuar').click();
  await expect(page.getByText('Não sabemos se deu certo.')).toBeVisible();

  await identifier.fill('100.200.301-69');
  // The look-up takes a second longer. The screen that follows must still speak of the new CPF,
  // not of the address that was typed before.
  servers.answerNext({ path: '/commerce/auth/user_exist/', delay: 1000 });
  await button(page, 'Continuar').click();
  await expect(page.getByRole('heading', { name: 'Enviaremos instruções' })).toBeVisible();
  await expect(page.getByText('Ninguem@vendaro.test')).toBeHidden();
  // Whoever types a CPF may be a stranger to its owner.
  await expect(page.getByText('m•••••@vendaro.test')).toBeVisible();
  // Three attempts, three requests: the unknown address, the lost connection and the CPF. The last
  // one travels under another property, without the e-mail address from before.
  expect(servers.receivedAt('POST', '/commerce/auth/password/reset').map(({ body }) => body)).toEqual([
    { email: 'Ninguem@vendaro.test', by_phone: 0 },
    { email: 'Ninguem@vendaro.test', by_phone: 0 },
    { cpf_or_cnpj: '100.200.301-69', by_phone: 0 },
  ]);
});

test('who has an account already is led to it', async ({ page }) => {
  await page.goto('/auth');
  await button(page, 'Criar conta').click();
  const document = field(page, 'Digite seu CPF ou CNPJ');
  // Typed key by key, so that the mask works on each character. It drops the letter, stops after
  // 14 digits and punctuates them: `90a100201000153999` ends as `90.100.201/0001-53`, without the
  // last `999`.
  await document.pressSequentially('90a100201000153999');
  await expect(document).toHaveValue('90.100.201/0001-53');
  await button(page, 'Continuar cadastro').click();
  await expect(page.getByRole('heading', { name: 'Esse CNPJ já é Cliente Vendaro!' })).toBeVisible();
  await button(page, 'Fazer login').click();
  await expect(page).toHaveURL('/auth/login');
});

test('a person registers, also after a refusal, and when the connection repeats the request', async ({
  page,
  servers,
}) => {
  // This address belongs to an existing customer, which provokes the refusal. The form must keep
  // the rest of what was filled in for the second attempt.
  await fillRegistration(page, 'marina@vendaro.test');
  const register = button(page, 'Cadastrar');
  await register.click();
  await expect(page.getByText('Este e-mail já está em uso.')).toBeVisible();
  await field(page, 'E-mail').fill('iris@vendaro.test');
  // Five characters of the ten in a full date, which is what the message below counts. The changed
  // e-mail address no longer matches its confirmation either.
  await field(page, 'Data de nascimento').fill('12/05');
  // The helper has already ticked this box, so the click takes the consent back. The same click
  // further down gives it again.
  await page.getByRole('checkbox', { name: 'Declaro que li e aceito' }).click();
  await register.click();
  await expect(
    page.getByText('em branco: Confirme o e-mail, Data de nascimento, Termos de uso'),
  ).toBeVisible();
  await expect(page.getByText('Os e-mails não correspondem')).toBeInViewport();
  await expect(page.getByText('O campo contém 5 de 10 obrigatórios.')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Declaro que li e aceito' }).click();
  await field(page, 'Data de nascimento').fill('12/05/1990');
  await field(page, 'Confirme o e-mail').fill('iris@vendaro.test');
  // The server gets the registration twice. The second copy meets an account that exists by then,
  // and the person must still end up signed in instead of reading that the address is taken.
  servers.answerNext({ path: '/commerce/auth/register', repeat: true });
  await register.click();

  await expect(page).toHaveURL('/tabs/menu');
  // Takes the last request, because the refused attempt is in the list too. `toEqual` also fails
  // on properties that aren't expected, so a new field of the form has to be added here.
  expect(servers.receivedAt('POST', '/commerce/auth/register').at(-1)?.body).toEqual({
    first_name: 'Íris',
    last_name: 'Vale',
    email: 'iris@vendaro.test',
    password,
    cpf: '100.200.310-50',
    birthdate: '12/05/1990',
    phone: '(98) 90000-0310',
    city: 'São Luís',
    state: 'MA',
    terms_accepted: true,
    whatsapp_terms_accepted: false,
    marketing_terms_accepted: false,
    contact_terms_accepted: false,
    registration_platform: 4,
  });
});

test('a sign-in that was given up signs nobody in over the next person', async ({ page, servers }) => {
  await page.clock.install();
  await page.goto('/auth/login');
  const { answered } = await giveUpOn(page, servers, '/commerce/auth/login', () =>
    enter(page, 'marina@vendaro.test'),
  );
  await expect(page.getByText('Ops! Algo deu errado, tente novamente!')).toBeVisible();
  await enter(page, 'bruno@vendaro.test');
  await expect(page.getByText('Bruno Salgueiro')).toBeVisible();

  // Now the answer to the abandoned sign-in arrives, while somebody else is signed in. The second
  // on the page's clock gives the app the chance to act on it wrongly.
  await answered();
  await page.clock.runFor(1000);
  // Loading the page anew also checks the stored session, which the late answer could have
  // overwritten without a visible change.
  await page.goto('/tabs/profile');
  await expect(page.getByText('Bruno Salgueiro')).toBeVisible();
});

test('a registration that was given up signs nobody in, and another tap finds its account', async ({
  page,
  servers,
}) => {
  await page.clock.install();
  await fillRegistration(page);
  const register = button(page, 'Cadastrar');
  const { answered } = await giveUpOn(page, servers, '/commerce/auth/register', () => register.click());
  await expect(page.getByText('Não sabemos se o cadastro foi feito.')).toBeVisible();
  await answered();
  await page.clock.runFor(1000);
  await expect(page).toHaveURL(/register/);

  // The second attempt differs from the first in the phone number, so the app can't rely on an
  // identical request to recognise the account it made before.
  await field(page, 'Contato').fill('98900000311');
  await register.click();
  await expect(page.getByText('Você já tinha uma conta e entrou nela.')).toBeVisible();
  await expect(page).toHaveURL('/tabs/menu');
  // The delay held back the answer, not the registration. The account therefore existed before the
  // second tap, which must not create another.
  expect(servers.world.people.filter(({ user }) => user.first_name === 'Íris')).toHaveLength(1);
});

test('a company registers with what the register of companies knows', async ({ page, servers }) => {
  await page.goto('/auth/confirmModal');
  await field(page, 'Digite seu CPF ou CNPJ').pressSequentially('90100207000120');
  await button(page, 'Continuar cadastro').click();

  // Waits for the data of the register before going on; a tap ahead of it would find more fields
  // empty than the message below names.
  await expect(field(page, 'Razão Social')).toHaveValue('Café da Ladeira Ltda');
  await button(page, 'Avançar').click();
  await expect(page.getByText('Preencha o(s) campo(s) em branco: Ramo de atuação, E-mail')).toBeVisible();
  await field(page, 'E-mail').fill('contato@cafe.test');
  await page.getByRole('checkbox', { name: 'Isento de Inscrição Estadual' }).click();
  await chooseOption(page.locator('ion-select', { hasText: 'Ramo de atuação' }), 'Restaurante');
  await button(page, 'Avançar').click();

  // The digit at the end must not get into the name: `José2` is sent as `José`, and `D'Ávila2` as
  // `D'Ávila`, with its apostrophe and accent.
  await field(page, 'Nome').pressSequentially('José2');
  await buildWord(field(page, 'Último nome'), "D'Ávila2");
  await field(page, 'Celular').pressSequentially('98900000310');
  await field(page, 'CPF').pressSequentially('10020031050');
  // This choice brings up a further field. The request then carries both:
  // `employment_relationship: '4'` and the typed position.
  await chooseOption(page.locator('ion-select', { hasText: 'Informe seu cargo' }), 'Outro');
  await field(page, 'Outro cargo').fill('Sócio');
  await button(page, 'Avançar').click();

  await field(page, 'E-mail').fill('jose@cafe.test');
  await field(page, 'Confirme seu e-mail').fill('jose@cafe.tst');
  // A password manager fills in both without going there, and then only the first is changed.
  for (const label of ['Senha', 'Confirme a senha']) {
    // Sets the value and raises only the input event. The fields get no focus and lose none, so
    // the comparison of the two passwords can't depend on somebody having visited them.
    await field(page, label).evaluate((input: HTMLInputElement) => {
      input.value = 'suggested by the phone';
      input.dispatchEvent(new Event('input', { bubbles: true }));
    });
  }
  await field(page, 'Senha').fill(password);
  await expect(page.getByText('Digite o mesmo email que está no campo acima.')).toBeVisible();
  await expect(page.getByText('As senhas não correspondem.')).toBeVisible();
  await field(page, 'Confirme a senha').fill(password);
  await button(page, 'Cadastrar').click();
  // The passwords match by now, so the list names just the e-mail address, which still ends in
  // `.tst`, and the terms.
  await expect(page.getByText('em branco: Confirme seu e-mail, Termos de uso')).toBeVisible();
  await page.getByRole('checkbox', { name: 'Declaro que li e aceito' }).click();
  await field(page, 'Confirme seu e-mail').fill('jose@cafe.test');
  await button(page, 'Cadastrar').click();

  await expect(page).toHaveURL('/tabs/menu');
  await button(page, 'Adicionar endereço').click();
  await expect(page).toHaveURL('/tabs/profile/add-address-maps?telaAtual=novoUsuario&cartId=&newUser=true');
  // Compares only the listed properties. The company's phone and main activity were not typed in
  // this test: they come from the register and must be passed on.
  expect(servers.receivedAt('POST', '/commerce/auth/register')[0].body).toMatchObject({
    first_name: 'José',
    last_name: "D'Ávila",
    phone: '(98) 90000-0310',
    cpf: '100.200.310-50',
    registration_platform: 4,
    employment_relationship: '4',
    another_position: 'Sócio',
    company: {
      cnpj: '90.100.207/0001-20',
      social_registration: '',
      phone: '(98) 3200-0207',
      main_activity: 'Lanchonetes, casas de chá, de sucos e similares',
      core_business: '3',
      state: 'MA',
    },
  });
  expect(servers.world.person('José').user.company?.company_name).toBe('Café da Ladeira Ltda');
});

test('a company reads again the lists that failed, and is shown what a step still lacks', async ({
  page,
  servers,
}) => {
  // Two kinds of failure: an error status, and a success whose body is a web page instead of a
  // list. The app has to look at the content to notice the second.
  servers.answerNext({ path: '/commerce/core-business', status: 500 });
  servers.answerNext({ path: '/commerce/locations/state/', status: 200, body: '<html></html>' });
  await page.goto('/auth/register?cpfOrCnpj=90.100.207%2F0001-20');
  const retry = button(page, 'Tentar novamente');
  await expect(retry).toHaveCount(2);
  // One tap on either button must read both lists again, which is why none of the two may remain.
  await retry.first().click();
  // `ion-select` is a custom element and not a native form control, so its value is read as a
  // property.
  await expect(page.locator('ion-select', { hasText: 'Estado' })).toHaveJSProperty('value', 'MA');
  await expect(retry).toHaveCount(0);

  await button(page, 'Avançar').click();
  const email = field(page, 'E-mail');
  await expect(email).toBeFocused();
  await expect(email).toHaveAccessibleDescription('Campo obrigatório.');
  await expect(page.locator('app-field', { hasText: 'Ramo de atuação' })).toContainText('Campo obrigatório.');
  await chooseOption(page.locator('ion-select', { hasText: 'Ramo de atuação' }), 'Restaurante');
});

test('who goes on after his sign-in has ended reads so, and signs in again', async ({ page, servers }) => {
  await signIn(page, servers, 'marina');
  // Nine refusals are queued, so that reading the orders again doesn't succeed by chance before
  // the message is seen.
  servers.answerNext({ path: '/commerce/v3/accounts/orders/', status: 401, times: 9 });
  await page.goto('/');
  await tab(page, 'Pedidos').click();
  await expect(page.getByText('Seu acesso expirou')).toBeVisible();
  await button(page, 'Entrar').click();
  await button(page, 'Já tenho uma conta').click();
  await enter(page, 'marina@vendaro.test');
  await expect(page.getByText('Marina Teles')).toBeVisible();
});

test('the next person on the same phone finds nothing of the one before', async ({ page, servers }) => {
  await signIn(page, servers, 'Marina');
  await page.goto('/tabs/profile');
  await expect(page.getByText('Marina Teles')).toBeVisible();
  await button(page, 'Sair').click();
  await expect(page).toHaveURL('/tabs/menu');
  await button(page, 'Fazer login').click();
  await enter(page, 'otavio@vendaro.test');
  await tab(page, 'Perfil').click();
  await expect(page.getByText('Otávio')).toBeVisible();

  const kept = await page.evaluate(() => JSON.stringify({ ...localStorage }));
  // Shows that the store does hold the new person. Without this, an empty store would satisfy the
  // next line and prove little.
  expect(kept).toContain('Otávio');
  expect(kept).not.toContain('Marina');
});

test('a visitor who tapped a store of distribution centres is asked where to deliver once he is signed in', async ({
  page,
}) => {
  await page.goto('/tabs/market/category/atacado');
  await button(page, 'Galpori Distribuição').click();
  await button(page, 'Já tenho uma conta').click();
  await enter(page, 'marina@vendaro.test');

  // Nobody taps the store a second time: the app has to remember it through the sign-in and ask by
  // itself.
  await expect(page.getByRole('heading', { name: 'Onde você deseja receber seu pedido?' })).toBeVisible();
});
