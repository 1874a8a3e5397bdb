import { expect, test } from './fixture.ts';
import { button, buttonWith, field, sheetsGone } from './screen.ts';
import { signIn } from './sign-in.ts';

test('a form is filled in by keyboard alone', async ({ page }) => {
  const { keyboard } = page;
  await page.goto('/auth/register?cpfOrCnpj=100.200.310-50');

  await field(page, 'Nome').focus();
  await keyboard.press('Tab');
  await expect(field(page, 'Nome')).toHaveAccessibleDescription('Campo obrigatório.');
  await keyboard.press('Shift+Tab');
  await keyboard.type('Íris');
  await expect(field(page, 'Nome')).toHaveAccessibleDescription('');

  // "segredo" has seven characters, one short of the eight. The first Tab lands on the button that
  // reveals the password, which Space presses, and the message is expected once the second Tab has
  // left that button too.
  await field(page, 'Senha').focus();
  await keyboard.type('segredo');
  await keyboard.press('Tab');
  await keyboard.press('Space');
  await expect(field(page, 'Senha')).toHaveAttribute('type', 'text');
  await keyboard.press('Tab');
  await expect(field(page, 'Senha')).toHaveAccessibleDescription('O campo contém 7 de 8 obrigatórios.');

  const birthdate = field(page, 'Data de nascimento');
  await birthdate.focus();
  // The mask adds the slash after the month by itself, so it must also let Backspace take it away.
  // The second Backspace removes the 5, leaving 12/0, and 61990 completes 12/06/1990.
  await keyboard.type('1205');
  await expect(birthdate).toHaveValue('12/05/');
  await keyboard.press('Backspace');
  await expect(birthdate).toHaveValue('12/05');
  await keyboard.press('Backspace');
  await keyboard.type('61990');
  await expect(birthdate).toHaveValue('12/06/1990');

  const phone = field(page, 'Contato');
  await phone.focus();
  // The text arrives in one piece, as when pasted, without key presses. The 55 is dropped and the
  // ten digits left are grouped anew, one short of a full number.
  await keyboard.insertText('+55 98 9000-0310');
  await expect(phone).toHaveValue('(98) 90000-310');
  // Three steps back put the caret before 310. Typing 12 there makes 12310, of which the last 0 no
  // longer fits, so 1231 stays. A caret that jumped to the end after the first digit would give
  // another number.
  for (let step = 0; step < 3; step++) await keyboard.press('ArrowLeft');
  await keyboard.type('12');
  await expect(phone).toHaveValue('(98) 90000-1231');

  await field(page, 'Cidade').focus();
  await keyboard.press('Enter');
  const search = page.getByRole('searchbox');
  await expect(search).toBeVisible();
  // Presses Tab until the box has the focus, however many stops lie before it. If Tab can't reach
  // it, the loop ends only with the test's timeout.
  while (!(await search.evaluate((input) => input === document.activeElement))) await keyboard.press('Tab');
  await keyboard.type('são luís');
  await keyboard.press('Enter');
  const found = button(page, 'São Luís - MA');
  await expect(found).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  while (!(await found.evaluate((button) => button === document.activeElement))) await keyboard.press('Tab');
  await keyboard.press('Enter');
  await expect(field(page, 'Cidade')).toHaveValue('São Luís - MA');

  const terms = page.getByRole('checkbox', { name: 'Declaro que li e aceito' });
  await terms.focus();
  await keyboard.press('Space');
  await expect(terms).toBeChecked();
  await keyboard.press('Space');
  await expect(page.locator('app-form > div', { has: terms }).getByText('Campo obrigatório.')).toBeVisible();
});

test('cities are searched again after a failure, and an odd one costs only its line', async ({
  page,
  servers,
}) => {
  const path = '*/locations/city/';
  await page.goto('/auth/register?cpfOrCnpj=100.200.310-50');
  await field(page, 'Nome').fill('Íris');
  await field(page, 'Cidade').tap();
  // Planted before typing, because the typing sets off the request that should fail.
  servers.answerNext({ path, status: 500 });
  await page.getByRole('searchbox').fill('são');
  const retry = button(page, 'Tentar novamente');
  await expect(retry).toBeVisible();

  servers.answerNext({
    path,
    status: 200,
    body: { results: [null, { name: 'São Bento', uf: 'MA', code: '1' }] },
  });
  await retry.click();
  await expect(button(page, 'São Bento - MA')).toBeVisible();

  // An empty page of results means that the list has ended, so the button for more is expected to
  // be disabled.
  servers.answerNext({ path, status: 200, body: { results: [] } });
  const more = buttonWith(page, 'Carregar mais cidades');
  await more.click();
  await expect(more).toBeDisabled();
  const city = page.locator('app-field', { hasText: 'Cidade' });
  await expect(city, 'it is being chosen').not.toContainText('Campo obrigatório.');

  await button(page, 'São Bento - MA').click();
  await sheetsGone(page);
  await expect(field(page, 'Cidade')).toHaveValue('São Bento - MA');
  // Not the name that was typed before, to which the form would scroll back.
  await expect(field(page, 'Cidade')).toBeFocused();
});

test('what is wrong with a field is said below it and marked in red, and ends together', async ({
  page,
  servers,
}) => {
  const line = (label: string) => page.locator('ion-input', { has: field(page, label) });
  // A click on a heading takes the focus out of the field, and some messages appear only then.
  const leave = () => page.getByRole('heading').last().click();
  const isWrong = async (label: string, words: string) => {
    await expect(field(page, label)).toHaveAccessibleDescription(words);
    await expect(line(label)).toHaveClass(/is-wrong/);
  };
  const isRight = async (label: string) => {
    await expect(line(label)).not.toHaveClass(/is-wrong/);
    await expect(field(page, label)).toHaveAccessibleDescription('');
  };

  await test.step('a CPF', async () => {
    await page.goto('/auth/confirmModal');
    await field(page, 'Digite seu CPF ou CNPJ').click();
    await leave();
    await isRight('Digite seu CPF ou CNPJ');
    // Only the last check digit is wrong: 100200301 gives 6 and then 9, so 68 is refused and 69
    // accepted. The message must go while typing, without leaving the field again.
    await field(page, 'Digite seu CPF ou CNPJ').fill('10020030168');
    await leave();
    await isWrong('Digite seu CPF ou CNPJ', 'CPF invalido.');
    await field(page, 'Digite seu CPF ou CNPJ').fill('10020030169');
    await isRight('Digite seu CPF ou CNPJ');
  });

  await test.step('two addresses that differ', async () => {
    await page.goto('/auth/register?cpfOrCnpj=100.200.310-50');
    await field(page, 'E-mail').fill('iris@vendaro.test');
    await field(page, 'Confirme o e-mail').fill('iris@vendaro.tes');
    await leave();
    await isWrong('Confirme o e-mail', 'Os e-mails não correspondem');
    await field(page, 'Confirme o e-mail').fill('iris@vendaro.test');
    await isRight('Confirme o e-mail');
  });

  await test.step('a refused password', async () => {
    await signIn(page, servers, 'marina');
    await page.goto('/tabs/profile/change-password');
    await field(page, 'Senha Atual').fill('vendaro124');
    await field(page, 'Nova senha').fill('vendaro125');
    await field(page, 'Confirmar nova senha').fill('vendaro125');
    await button(page, 'Salvar alterações').click();
    await isWrong('Senha Atual', 'Senha atual inválida');
    await isRight('Nova senha');
  });
});
