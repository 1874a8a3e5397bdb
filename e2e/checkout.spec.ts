/*
 * Plays a market checkout whose service fee fails to load once: the page shows an error and hides
 * the total until the customer tries again.
 */
import { expect, test } from './fixture.ts';
import { button } from './screen.ts';
import { signIn } from './sign-in.ts';

test('a checkout that lacks its service fee says so, and shows no total until it has it', async ({
  page,
  servers,
}) => {
  const { id } = servers.world.putInCart('marina', { market: 101, item: 20, quantity: 1 });
  // Queued before the page opens and used up by one read, so the retry gets the fee.
  servers.answerNext({ path: '/commerce/api/markets/101/servicetax/', status: 500 });
  await signIn(page, servers, 'marina');
  await page.goto(`/tabs/market/checkout/101/cart/${id}/CALL_ME`);

  await expect(page.getByRole('alert')).toContainText('Houve um problema');
  await expect(page.getByText('Valor total')).toBeHidden();

  await button(page, 'Tentar novamente').click();

  await expect(page.locator('vendaro-delivery-forms .v-total')).toContainText('R$ 66,70');
});
