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
  expect(sales).not.toHaveLength(0);

  servers.answerNext({ path, status: 200, body: { results: sales, next: null } });
  expect(await service.historySeller()).toEqual(sales);

  servers.answerNext({ path, status: 200, body: { detail: 'Ops' } });
  await expect(service.historySeller()).rejects.toThrow();
});

it('tells a balance of nothing from an answer without a balance', async () => {
  const { service, servers } = await partner();
  const path = '/commerce/auth/me/c2c/balance/';
  servers.answerNext({ path, status: 200, body: { balance: '0.00' } });
  expect(await service.balanceSeller()).toEqual({ balance: 0 });

  servers.answerNext({ path, status: 200, body: { balance: null } });
  await expect(service.balanceSeller()).rejects.toThrow();
});
