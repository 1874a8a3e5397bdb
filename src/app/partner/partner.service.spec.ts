/*
 * Runs the partner service against test servers and checks how it reads sales and balances. Each
 * test signs in through `partner`, sets the server's answer where it needs a special one, and then
 * looks at the result or the rejection.
 */
import { onlinePhone } from '../../testing/test-phone';
import { PartnerService } from './partner.service';

async function partner() {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('julia');
  return { service: new PartnerService(http), servers };
}

it('takes the sales as a list and as a page, and nothing else for "no sales"', async () => {
  const { service, servers } = await partner();
  const path = '/commerce/v3/accounts/orders/';
  const sales = await service.historySeller();
  // Without this, an empty list would let the comparison below pass and prove nothing.
  expect(sales).not.toHaveLength(0);

  // The same sales wrapped in a page must come out equal to those from the list.
  servers.answerNext({ path, status: 200, body: { results: sales, next: null } });
  expect(await service.historySeller()).toEqual(sales);

  servers.answerNext({ path, status: 200, body: { detail: 'Ops' } });
  await expect(service.historySeller()).rejects.toThrow();
});

// A balance may come in Brazilian notation, where "1.250,40" is 1250.4. Null and a 404 both count
// as 0.
it.each([
  { body: { balance: '1.250,40' }, balance: 1250.4 },
  { body: { balance: '0.00' }, balance: 0 },
  { body: { balance: null }, balance: 0 },
  { body: 'null', balance: 0 },
  { status: 404, balance: 0 },
])('reads a balance of $balance where the server answers $body', async ({ status = 200, body, balance }) => {
  const { service, servers } = await partner();
  servers.answerNext({ path: '/commerce/auth/me/c2c/balance/', status, body });
  expect(await service.balanceSeller()).toEqual({ balance });
});

// Unlike null, these must reject, so that a screen can't take them for an empty wallet.
it('takes an odd answer for no balance', async () => {
  const { service, servers } = await partner();
  for (const body of [{ detail: 'Ops' }, { balance: 'em breve' }]) {
    servers.answerNext({ path: '/commerce/auth/me/c2c/balance/', status: 200, body });
    await expect(service.balanceSeller()).rejects.toThrow();
  }
});
