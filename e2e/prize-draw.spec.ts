import type { Locator } from '@playwright/test';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { button, chooseOption, closeSheetBy, field, sheetsGone, tab } from './screen.ts';
import { enter, signIn } from './sign-in.ts';

async function scrollToAll(lines: Locator, count: number): Promise<void> {
  await expect(async () => {
    await lines.last().scrollIntoViewIfNeeded();
    await expect(lines).toHaveCount(count, { timeout: 500 });
  }).toPass();
}

test('a customer sees all her lucky numbers and vouchers, and who comes after her none', async ({
  page,
  servers,
}) => {
  const card = page.locator('app-birthday-vendaro');
  test.slow();
  const birthday = page.locator('app-detail-birthday-vendaro');
  const lines = birthday.getByRole('listitem');
  await signIn(page, servers, 'tereza');
  servers.answerNext({ path: '/cashback/purchase-ticket/', status: 500, times: 2 });
  // The draw's server may refuse her. She stays signed in with the shop.
  servers.answerNext({ path: '*/register/sync', status: 401 });
  await page.goto('/');

  await test.step('a failed read is not a count of 0', async () => {
    await expect(card.getByText('Tentar novamente')).toBeVisible();
    await expect(card.locator('app-counter b')).toHaveText(['–', '–']);
    await button(page, 'Acessar sorteio').click();
    await tab(page, 'Vales-compra').click();
    await expect(birthday.locator('app-counter b')).toHaveText(['27', '–']);
    await button(page, 'Tentar novamente').click();
    await expect(birthday.locator('app-counter b')).toHaveText(['27', '12']);
    await button(page, 'Voltar').click();
    await card.getByText('Tentar novamente').click();
    await expect(card.locator('app-counter b')).toHaveText(['27', '12']);
  });

  await test.step('both lists are paged to their ends', async () => {
    await button(page, 'Acessar sorteio').click();
    await expect(card).toBeHidden();
    await scrollToAll(lines, 27);
    await tab(page, 'Vales-compra').click();
    await expect(lines.first()).toContainText('R$ 20,00');
    await scrollToAll(lines, 12);
  });

  await test.step('only a voucher that can be spent shows its code', async () => {
    await expect(lines.nth(2).getByRole('button')).toBeDisabled();
    await lines.nth(1).getByRole('button').click();
    await expect(page.locator('app-code-boxes')).toHaveText(
      servers.world.person('tereza').prizes.vouchers[1].codAutorizacao,
    );
    await expect(page.getByText('até R$ 50,00')).toBeVisible();
    await closeSheetBy(button(page, 'Fechar'));
  });

  await test.step('a second opening starts from the first pages, as they are now', async () => {
    await button(page, 'Voltar').click();
    await expect(birthday).toHaveCount(0);
    servers.world.person('tereza').prizes.vouchers[0].situacao = 'UTILIZADO';
    await button(page, 'Acessar sorteio').click();
    await expect(card).toBeHidden();
    await expect(lines).toHaveCount(10);
    await tab(page, 'Vales-compra').click();
    await expect(lines.first().getByRole('button')).toBeDisabled();
  });

  await test.step('after a reload the page reads the lists itself', async () => {
    await page.reload();
    await expect(lines).toHaveCount(10);
  });

  await test.step('how it works', async () => {
    await button(page, 'Informações').click();
    await button(page, 'Entenda como funciona').click();
    await button(page, 'Passo 3').click();
    await expect(page.getByText('Acompanhe no aplicativo seus')).toBeVisible();
    await page.goBack();
    await sheetsGone(page);
    await expect(birthday).toHaveCount(0);
  });

  await test.step('the next person starts anew', async () => {
    await tab(page, 'Perfil').click();
    await button(page, 'Sair').click();
    await expect(card).toContainText('para participar da campanha.');
  });
});

test('a visitor signs in from the birthday card and accepts the regulation', async ({ page, servers }) => {
  const card = page.locator('app-birthday-vendaro');
  const agree = page.getByRole('switch', { name: 'Sim, eu concordo com o regulamento.' });
  await page.goto('/');
  await button(page, 'Faça o login').click();
  expect(servers.receivedAt('POST', '*/register/sync')).toEqual([]);
  await enter(page, 'marina@vendaro.test');

  await button(page, 'regulamento.').click();
  await expect(page.getByAltText('A promoção Aniversário Borcelo')).toBeVisible();
  await closeSheetBy(button(page, 'Fechar'));

  servers.answerNext({ method: 'POST', path: '*/terms-accepted', status: 500 });
  await agree.click();
  await expect(page.getByText('Ops! Algo deu errado')).toBeVisible();
  await expect(agree).not.toBeChecked();
  await agree.click();
  await expect(button(page, 'Acessar sorteio')).toBeVisible();
  await expect(card.locator('app-counter b')).toHaveText(['0', '0']);
  expect(servers.world.person('marina').prizes.termsAccepted).toBe(true);
  expect(servers.receivedAt('POST', '*/register/sync')).toHaveLength(1);
});

test('the birthday card moves nothing when it comes, and takes no room without a campaign', async ({
  page,
  servers,
}) => {
  const kinds = page.getByRole('heading', { name: 'Mais lojas pra você' });
  const campaigns = await holdRequests(page, '**/get-active-draw-campaigns*');
  await signIn(page, servers, 'tereza');
  await page.goto('/');
  await expect(kinds).toBeVisible();
  const before = await kinds.boundingBox();
  campaigns.release();
  await expect(button(page, 'Acessar sorteio')).toBeVisible();
  expect(await kinds.boundingBox()).toEqual(before);

  servers.answerNext({ path: '*/get-active-draw-campaigns', status: 404 });
  await page.reload();
  await expect(kinds).toBeVisible();
  await expect(page.locator('vendaro-menu .birthday')).toHaveCount(0);
});

test('scratch cards win and lose, and a gift card renews its code', async ({ page, servers }) => {
  test.slow();
  const surface = button(page, 'Raspar a raspadinha');
  const home = page.locator('vendaro-prize-draw');
  const openCards = async () => {
    await expect(page.locator('vendaro-scratch-card')).toHaveCount(0);
    await tab(page, 'Minhas raspadinhas').click();
  };
  const scratchNext = async (untouched: number) => {
    await openCards();
    await expect(button(page, 'Raspar')).toHaveCount(untouched);
    await button(page, 'Raspar').first().click();
    await expect(home).toBeHidden();
    await surface.hover();
  };
  const leave = async () => {
    await expect(page.locator('ion-loading')).toHaveCount(0);
    await button(page, 'Voltar').click();
  };
  await signIn(page, servers, 'tereza');
  servers.answerNext({ path: '*/coupon/by/user/sync', status: 500 });
  await page.goto('/prize-draw/scratch');

  await test.step('without a card the lists open; a failed one says so', async () => {
    await button(page, 'Tentar novamente').click();
    await expect(page.locator('app-counter b')).toHaveText(['27', '4', '2']);
    await expect(page.getByText('Número:')).toHaveCount(10);
  });

  await test.step('a finger scratches; a failure is not a loss', async () => {
    await scratchNext(2);
    servers.answerNext({ path: '*/perform/scrape/sync', status: 500 });
    const { x, y, width, height } = (await surface.boundingBox())!;
    await page.mouse.down();
    for (const row of [0, 1, 2, 3, 4, 5, 6])
      await page.mouse.move(x + (row % 2) * width, y + (row * height) / 6);
    await page.mouse.up();
    await button(page, 'Tentar novamente').click();
    await expect(page.getByText('Você ganhou R$ 10 reais')).toBeVisible();
    const { giftCards } = servers.world.person('tereza').prizes;
    giftCards.push(giftCards[0]);
    await leave();
    await expect(page.locator('app-counter b')).toHaveText(['27', '4', '3']);
  });

  await test.step('a key scratches too, and an empty prize is none', async () => {
    servers.retell('POST', '*/perform/scrape/sync', (card: object) => ({ ...card, premio: {} }));
    await scratchNext(1);
    await surface.press('Enter');
    await expect(page.getByText('Infelizmente não foi dessa vez...')).toBeVisible();
    await leave();
    await openCards();
    await expect(page.getByRole('tabpanel').locator('ion-button, .v-badge')).toHaveText([
      'Premiada',
      'Raspado',
      'Ver prêmio',
      'Raspado',
    ]);
    await button(page, 'Premiada').click();
    await expect(page.getByText('Você ganhou R$ 10,00 na sua carteira digital.')).toBeVisible();
    await closeSheetBy(button(page, 'Fechar'));
  });

  await test.step('a gift card', async () => {
    const code = page.locator('app-code-boxes');
    const now = Date.now();
    await page.clock.setFixedTime(now);
    await tab(page, 'Vales compra').click();
    await button(page, /R\$ 25,50/).click();
    await expect(code).toHaveText(/^\d{6}$/);
    const first = await code.textContent();
    await page.clock.setFixedTime(now + 120_000);
    await expect(code).not.toHaveText(first!);
    await expect(page.getByRole('timer')).toHaveText('02:00');
  });
});

test("the draw's prizes, regulation and form open by their addresses", async ({ page }) => {
  await page.goto('/prize-draw/prizes');
  await expect(page.getByAltText('Números da sorte').first()).toHaveAttribute('src', /carro/);

  await page.clock.install();
  await page.goto('/prize-draw/how-works');
  await button(page, 'Ver regulamento').click();
  await button(page, 'Ver regulamento completo').click();
  await page.clock.fastForward(5000);
  await expect(page.getByAltText('Regulamento completo')).toBeVisible();

  await page.goto('/prize-draw/form');
  await field(page, 'Nome').fill('Ana');
  await field(page, 'Sobrenome').fill('Lima');
  await field(page, 'RG').fill('12.345-6');
  await expect(field(page, 'RG')).toHaveValue('123456');
  await field(page, 'Data de nascimento').pressSequentially('01021990');
  await expect(button(page, 'Enviar dados')).toBeDisabled();
  await chooseOption(page.locator('ion-select'), 'Prefiro não informar');
  await button(page, 'Enviar dados').click();
  await expect(page.getByText('Cadastro concluido')).toBeVisible();
});
