/*
 * Drives the checkout through answers that a server may also give: nothing at all put in different
 * words, an address without coordinates, and instalments that come late. The alterations are set
 * on `servers` or on the records in `servers.world` before the checkout opens, because they work
 * on what the page reads. The first two tests then go on through payment to the amount on the
 * confirmation; the third stops at the field that follows the payment sheet.
 */
import { answerInvoice, confirmFor, nextButton, openCheckout, reviewWithPix, step } from '../buy.ts';
import { dialects } from '../dialects.ts';
import { expect, test } from '../fixture.ts';
import { holdRequests } from '../hold.ts';
import { button, buttonWith, field } from '../screen.ts';
import { add, tapCard } from '../shop.ts';
import { signIn } from '../sign-in.ts';

for (const words of ['null', 'an empty record', 'no text', 'a 404']) {
  test(`a first purchase, with neither cart nor address nor fee before, where ${words} stands for nothing`, async ({
    page,
    servers,
  }) => {
    dialects[`${words} for nothing`](servers);
    const { world } = servers;
    world.store(101).service_fee = 0;
    await signIn(page, servers, 'lia');
    await page.goto('/tabs/market/market-detail/101');
    await tapCard(page, servers, 20);
    await add(page);
    // Polling waits until the server has the cart; its id is needed for the next address, and
    // adding may still be under way when the click returns.
    await expect.poll(() => world.cartsOf('lia', 101)).toHaveLength(1);
    await page.goto(`/tabs/market/checkout/101/cart/${world.cart('lia', 101).id}/CALL_ME`);
    await expect(buttonWith(page, 'Cadastrar endereço')).toBeVisible();

    const farm = world.person('marina').addresses.find(({ nickname }) => nickname === 'Sítio')!;
    // Both people now share one address object, so a change to it here would reach Marina's too.
    world.person('lia').addresses.push(farm);
    await page.reload();
    await expect(page.getByText('Endereço fora da área de entrega')).toBeVisible();

    await buttonWith(page, 'Retirada').click();
    await reviewWithPix(page);
    await answerInvoice(page, 'Não');
    await confirmFor(page, servers, '54,90');
  });
}

test('an address that was never put on the map leads there, and back to its checkout', async ({
  page,
  servers,
}) => {
  const [address] = servers.world.person('marina').addresses;
  // NaN marks the address to be altered: that one goes out with an empty list, the others as they
  // are. Once the stored coordinates are numbers again, the answer passes unchanged.
  servers.retell('GET', '*/shipping-address/', ({ results }: { results: (typeof address)[] }) => ({
    results: results.map((one) => (Number.isNaN(one.coordinates[0]) ? { ...one, coordinates: [] } : one)),
  }));
  address.coordinates = [NaN, NaN];
  await openCheckout(page, servers, 'marina');
  await expect(step(page, 'delivery')).toContainText('Falta marcar este endereço no mapa');
  await expect(nextButton(page, 'delivery')).toBeDisabled();

  const map = page.locator('vendaro-confirm-location');
  await button(page, 'Marcar no mapa').click();
  // Leaving the map once without confirming makes the outline below prove that a second opening
  // draws it too.
  await button(map, 'Voltar').click();
  await button(page, 'Marcar no mapa').click();
  await expect(page.locator('app-map .leaflet-overlay-pane path')).toBeVisible();
  await button(map, 'Confirmar Endereço').click();
  await button(page.locator('vendaro-confirm-address'), 'Confirmar Endereço').click();
  await reviewWithPix(page);
  await answerInvoice(page, 'Não');
  await confirmFor(page, servers, '66,70');
});

test('who sells without a customer is asked how he pays as soon as the store has said what it takes', async ({
  page,
  servers,
}) => {
  const instalments = await holdRequests(page, /installments/);
  servers.world.store(109).c2c_has_seller_commission = true;
  const externalProfile = servers.world.person('renata').user.external_sale_profile;
  const stored = { externalProfile, vendaAvulsa: true };
  await openCheckout(page, servers, 'renata', { market: 109, items: [[1, 2]], stored });
  await expect(field(page, 'Contato')).toBeVisible();
  // The contact field has already shown while the answer was held, so the sheet has to open over a
  // checkout that is in use.
  instalments.release();
  const sheet = page.locator('app-modal-handle-method-payment');
  await buttonWith(sheet, 'Pagamento presencial').click();
  await button(sheet, 'Avançar').click();
  await expect(field(page, 'CPF')).toBeVisible();
});
