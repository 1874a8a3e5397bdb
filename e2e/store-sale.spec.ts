/*
 * Takes a salesperson's sale from the cart to the order, by bank slip, by payment link and without
 * a customer. Most tests start with sellBy, which stops at the delivery step, and then go through
 * the slip's terms and the review. They change the servers' world in between, such as credit,
 * addresses or the next answer, and check both what the page says and what the servers received.
 * Where a change is made matters: made after a step has been passed, it meets the sale at the
 * final confirmation.
 */
import type { Page } from '@playwright/test';
import type { Servers } from '../servers/start-servers.ts';
import { addressAt } from '../servers/world/places.ts';
import { answerInvoice, confirmFor, nextButton, openCheckout, step } from './buy.ts';
import { expect, test } from './fixture.ts';
import { holdRequests } from './hold.ts';
import { storedOnPhone } from './phone-storage.ts';
import { button, chooseOption, closeSheetBy, field, uncovered } from './screen.ts';
import { knownCredit, openSale, recordPhone, shownTotal } from './sell.ts';

const sales = '*/sale_checkout';
const addresses = '*/sellers/customers/601/addresses/';
const sheet = (page: Page) => page.locator('app-sheet');
const slipStep = (page: Page) => page.locator('app-select-salesforce-billet');
const review = (page: Page) => page.locator('app-salesforce-revision');

/**
 * Opens a sale in store 109, picks the kind of payment and waits for the delivery step, so callers
 * can act on that step at once. Customer 601 is the default. The return value is that of openSale,
 * from which tests take orders to see what was really sold.
 */
async function sellBy(page: Page, servers: Servers, kind: string, customer = 601) {
  const items: [number, number][] = [
    [1, 3],
    [11, 6],
    [2, 1],
    [4, 1],
  ];
  const sale = await openSale(page, servers, 'renata', {
    checkout: 'checkout',
    market: 109,
    customer,
    items,
  });
  await button(page, kind).click();
  await button(sheet(page), 'Avançar').click();
  await expect(step(page, 'delivery')).toBeVisible();
  return sale;
}

test('a sale by bank slip goes to a new address in its window, at the total shown', async ({
  page,
  servers,
}) => {
  test.slow(true, 'Three sheets and three steps');
  // Without a saved address the delivery step has nothing to choose, so it asks for one and keeps
  // its button disabled.
  servers.world.customerAddresses[601] = [];
  recordPhone(servers, 601, '98900000601 / 98900000602');
  const { orders } = await sellBy(page, servers, 'Pagamento via boleto');
  const delivery = step(page, 'delivery');
  await expect(delivery).toContainText('Selecione um endereço');
  await expect(nextButton(page, 'delivery')).toBeDisabled();

  await test.step('an unknown postal code is cleared, and a late answer changes nothing', async () => {
    await button(page, 'Trocar endereço').click();
    await button(page, 'Adicionar novo endereço').click();
    await field(page, 'Cep').fill('99999999');
    await expect(page.getByText('Erro ao buscar endereço pelo CEP')).toBeVisible();
    await expect(field(page, 'Cep')).toHaveValue('');

    // The answer for 65000-104 is held while 65000-103 is typed and answered, so the older lookup
    // finishes last. The wait for its response has to start before the release, or the response
    // could pass unnoticed. The address saved below must still be that of 65000-103.
    const late = await holdRequests(page, '**/ws/65000-104/**');
    await field(page, 'Cep').fill('65000104');
    await field(page, 'Cep').fill('65000103');
    await expect(field(page, 'Rua')).toHaveValue('Rua do Farol Velho');
    const answered = page.waitForResponse('**/ws/65000-104/**');
    late.release();
    await answered;
  });

  await test.step('a saved address is on offer although the list cannot be read again', async () => {
    await field(page, 'Número').fill('77');
    // Two failed reads keep the list from being loaded again after the save. The new address must
    // then be on offer from what the app already knows, until the retry in the next step.
    servers.answerNext({ method: 'GET', path: addresses, status: 500, times: 2 });
    await button(page, 'Confirmar Endereço').click();
    await expect(page.getByText('Endereço adicionado com sucesso')).toBeVisible();
    // toEqual compares the whole list and each field, so a second save or an additional field
    // would fail here. The code typed as 65000103 is sent as 65000-103.
    expect(servers.receivedAt('POST', addresses).map(({ body }) => body)).toEqual([
      {
        zipcode: '65000-103',
        street: 'Rua do Farol Velho',
        number: '77',
        district: 'Praia Mansa',
        city: 'São Luís',
        state: 'MA',
        nickname: 'Casa',
        complement: '',
        default: false,
        coordinates: [-2.49, -44.26],
        customer: 601,
      },
    ]);
    await closeSheetBy(button(sheet(page), 'Fechar'));
    await button(page, 'Trocar endereço').click();
    await expect(button(sheet(page), /Rua do Farol Velho, 77/)).toBeVisible();
  });

  await test.step('it counts only once it is picked', async () => {
    // The retry reads the list successfully, yet the delivery step still has no address: neither
    // saving nor loading one selects it. That takes the tap at the end of this step.
    await button(sheet(page), 'Tentar novamente').click();
    await expect(sheet(page).locator('app-load-failed, ion-spinner')).toHaveCount(0);
    await expect(delivery).toContainText('Selecione um endereço');
    await closeSheetBy(button(sheet(page), /Rua do Farol Velho, 77/));
  });

  await button(page, 'Trocar horário').click();
  await chooseOption(sheet(page).locator('ion-select', { hasText: 'A partir das:' }), '12:00', 'Ok');
  await closeSheetBy(button(sheet(page), 'Continuar'));
  // The sheet is opened again and confirmed untouched, to see that it starts from the chosen hour
  // and doesn't reset it. A start at 12:00 gives a window that ends at 14:00.
  await button(page, 'Trocar horário').click();
  await closeSheetBy(button(sheet(page), 'Continuar'));
  await expect(delivery).toContainText('A partir das 12:00h até as 14:00h');

  await test.step('the address stays chosen on the way back', async () => {
    await nextButton(page, 'delivery').click();
    // This is the credit still free. With 2,500 used, 7,500 are left, which puts the limit at
    // 10,000; the checks at the end of this test and the refused slip further down rest on the
    // same sums.
    await expect(slipStep(page)).toContainText('R$ 7.500,00');
    // The recorded phone holds two numbers in one text, which the contact field doesn't accept as
    // a number.
    await expect(slipStep(page)).toContainText('Número inválido.');
    await expect(page.getByRole('radio', { name: '14 dias' })).toBeChecked();
    await button(page, 'Voltar').click();
    await expect(delivery).toContainText('Rua do Farol Velho, 77');
    await nextButton(page, 'delivery').click();
  });

  await test.step('the marked term counts once it is tapped, after the review as before', async () => {
    const next = button(slipStep(page), 'Avançar');
    const term = page.getByRole('radio', { name: '14 dias' });
    // A radio that looks checked isn't yet a choice: the button stays disabled until the term is
    // tapped. The contact must be valid too, so ten digits still block it and eleven let it pass.
    await expect(term).toBeChecked();
    await expect(next).toBeDisabled();
    await term.click();
    await field(page, 'Contato').fill('9890000060');
    await expect(next).toBeDisabled();
    await field(page, 'Contato').fill('98900000699');
    await next.click();
    // Coming back from the review keeps the mark but drops the choice, so the term has to be
    // tapped once more.
    await button(page, 'Voltar').click();
    await expect(term).toBeChecked();
    await expect(next).toBeDisabled();
    await term.click();
    await next.click();
  });

  await expect(review(page)).toContainText('Pagamento via Boleto (14 dias)');
  // Confirming before the invoice question is answered must give the message and send nothing; the
  // list of received sales below would show a request too many.
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText('Por favor, selecione a opção da nota fiscal.')).toBeVisible();
  await page.getByRole('radio', { name: 'Não' }).click();
  // Read while the review is still on screen, as the confirmation replaces it and later checks
  // need the amount.
  const total = await shownTotal(page);
  // A double tap must make one sale. The two array checks below also compare lengths, so a second
  // order or a second request fails the test.
  await button(page, 'Confirmar venda').dblclick();

  await expect(page.getByRole('heading', { name: /Parabéns, Renata/ })).toBeVisible();
  expect(orders()).toMatchObject([{ payed_amount: total }]);
  expect(servers.receivedAt('POST', sales).map(({ body }) => body)).toMatchObject([
    {
      address: { number: '77', customer: 601 },
      initial_phone: '(98) 90000-0699',
      is_nf_requested: false,
      delivery_preference: { delivery_starts_at: '12:00', delivery_ends_at: '14:00' },
      payments: [{ payment_deadline: '31', installments: 1 }],
    },
  ]);
  // Amounts are sums of decimals, hence toBeCloseTo. The servers add the sale to the 2,500 already
  // used, and the phone's own figure is polled because it may follow later: 7,500 less the total.
  expect(servers.world.credits['C601'].used).toBeCloseTo(2500 + total);
  await expect.poll(() => knownCredit(page)).toBeCloseTo(7500 - total);
});

test('a refused sale by link says so, and one that the line asks for twice is found', async ({
  page,
  servers,
}) => {
  // Recorded with the country code 55, the number must appear in the contact field without it.
  recordPhone(servers, 603, '5598900000603');
  const { orders } = await sellBy(page, servers, 'Link de pagamento', 603);
  await expect(field(page, 'Contato')).toHaveValue('(98) 90000-0603');
  await nextButton(page, 'delivery').click();
  await page.getByRole('radio', { name: 'Sim' }).click();
  await expect(review(page)).not.toContainText('Taxa de entrega');
  const total = await shownTotal(page);

  // One refusal with a reason of its own: the page has to show that text, and no order may exist
  // afterwards.
  servers.answerNext({ path: sales, status: 400, body: { detail: 'Cliente bloqueado' } });
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText('Cliente bloqueado')).toBeVisible();
  expect(orders()).toEqual([]);

  // One tap now reaches the servers as two requests. With the refused one that makes three, but
  // the order list must hold a single sale.
  servers.answerNext({ path: sales, repeat: true });
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText('Parabéns')).toBeVisible();

  expect(servers.receivedAt('POST', sales)).toHaveLength(3);
  expect(orders()).toMatchObject([{ payed_amount: total }]);
});

test('a slip that names an address which another phone has replaced is sold to the new one', async ({
  page,
  servers,
}) => {
  const { orders } = await sellBy(page, servers, 'Pagamento via boleto');
  await button(page, 'Trocar horário').click();
  await closeSheetBy(button(sheet(page), 'Sem preferência de horário'));
  await nextButton(page, 'delivery').click();
  await page.getByRole('radio', { name: '14 dias' }).click();
  await button(slipStep(page), 'Avançar').click();
  await page.getByRole('radio', { name: 'Não' }).click();

  // Replaced after the review was reached, so the sale on screen still names the former address
  // when it is confirmed.
  servers.world.customerAddresses[601] = [addressAt('65000-103', { id: 6019, number: '77' })];
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText(/O (total do )?pedido mudou/)).toBeVisible();
  await expect(review(page)).toContainText('Rua do Farol Velho');
  expect(orders()).toEqual([]);

  await uncovered(page);
  await page.waitForTimeout(400);
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText('Parabéns')).toBeVisible();
  // The first sale request received already names address 6019. The confirmation that met the
  // change was therefore stopped before a sale was sent.
  expect(servers.receivedAt('POST', sales)[0].body).toMatchObject({ address: { id: 6019 } });
});

test("a slip that is refused for the customer's credit shows what is left of it", async ({
  page,
  servers,
}) => {
  await sellBy(page, servers, 'Pagamento via boleto');
  await button(page, /Retirada/).click();
  await nextButton(page, 'delivery').click();
  await page.getByRole('radio', { name: '14 dias' }).click();
  await button(slipStep(page), 'Avançar').click();
  await page.getByRole('radio', { name: 'Não' }).click();
  // Raised once the slip step has been passed, so the page's own check has let the sale through
  // and the refusal comes at confirmation. Of the 10,000 limit 100 are left, which the slip step
  // must show on the way back instead of the older figure.
  servers.world.credits['C601'].used = 9900;
  await button(page, 'Confirmar venda').click();
  await expect(page.getByText('Limite de crédito insuficiente')).toBeVisible();

  await button(page, 'Voltar').click();
  await expect(slipStep(page)).toContainText('R$ 100,00');
  await expect(slipStep(page)).toContainText('O valor da venda está maior que o saldo disponível.');
});

test('an address whose answer was lost is not saved twice', async ({ page, servers }) => {
  servers.world.customerAddresses[601] = [];
  await sellBy(page, servers, 'Pagamento via boleto');
  await button(page, 'Trocar endereço').click();
  await button(page, 'Adicionar novo endereço').click();
  await field(page, 'Cep').fill('65000103');
  await expect(field(page, 'Rua')).toHaveValue('Rua do Farol Velho');
  await field(page, 'Número').fill('77');
  // The servers store the address, but the phone gets no answer to its request. The app must come
  // to show the address all the same, without leaving a second copy behind.
  servers.answerNext({ method: 'POST', path: addresses, lose: true });
  await button(page, 'Confirmar Endereço').click();

  await expect(button(sheet(page), /Rua do Farol Velho, 77/)).toBeVisible();
  expect(servers.world.customerAddresses[601]).toHaveLength(1);
});

test('a customer without credit gets no bank slip', async ({ page, servers }) => {
  await sellBy(page, servers, 'Pagamento via boleto', 603);
  await button(page, /Retirada/).click();
  await nextButton(page, 'delivery').click();
  await expect(slipStep(page)).toContainText('Você precisa ter crédito aprovado');
  // Without approved credit no terms are offered, so there is nothing to tap that could enable the
  // button.
  await expect(page.getByRole('radio')).toHaveCount(0);
  await expect(button(slipStep(page), 'Avançar')).toBeDisabled();
});

test('an address outside the area and a total above the credit hold a sale back', async ({
  page,
  servers,
}) => {
  // So much is used that the rest can't cover the four lines of sellBy. The address below lies
  // outside the delivery area, which gives the sale two separate obstacles.
  servers.world.credits['C602'].used = 4990;
  servers.world.customerAddresses[602] = [addressAt('14000-101', { id: 6020 })];
  await sellBy(page, servers, 'Pagamento via boleto', 602);
  // The time is settled first, so that the address is what keeps the delivery step's button
  // disabled.
  await button(page, 'Trocar horário').click();
  await closeSheetBy(button(sheet(page), 'Sem preferência de horário'));
  await expect(page.getByText('Endereço fora da área de entrega')).toBeVisible();
  await expect(nextButton(page, 'delivery')).toBeDisabled();

  // Pick-up needs no delivery address and lifts the first obstacle. The sale then gets as far as
  // the slip step, where the credit stops it.
  await button(page, /Retirada/).click();
  await nextButton(page, 'delivery').click();
  await page.getByRole('radio', { name: '28 dias' }).click();
  await expect(slipStep(page)).toContainText('O valor da venda está maior que o saldo disponível.');
  await expect(button(slipStep(page), 'Avançar')).toBeDisabled();
});

test('a sale without a customer is not asked for a kind of payment, and ends with its order', async ({
  page,
  servers,
}) => {
  // Only who pays needs them.
  const instalments = await holdRequests(page, /installments/);
  const externalProfile = servers.world.person('renata').user.external_sale_profile;
  await openCheckout(page, servers, 'renata', {
    market: 109,
    items: [[1, 2]],
    stored: { externalProfile, vendaAvulsa: true },
  });
  await field(page, 'Contato').fill('98900000777');
  await nextButton(page, 'delivery').click();
  await answerInvoice(page, 'Sim');
  await button(page, 'Mostrar comissão').click();
  await expect(page.getByText('R$ 0,00')).toBeVisible();

  await confirmFor(page, servers, '85,70');
  // Released after the order is confirmed: had the checkout waited for the instalments, it would
  // have been stuck before this point.
  instalments.release();

  // The mark of a sale without a customer was put on the phone at the start. It has to go with the
  // order, or the next sale would begin with it.
  await expect.poll(() => storedOnPhone(page, 'vendaAvulsa')).toBeNull();
});
