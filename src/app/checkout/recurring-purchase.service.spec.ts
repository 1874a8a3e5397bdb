import { onlinePhone } from '../../testing/test-phone';
import { RecurringPurchaseService } from './recurring-purchase.service';

it('begins, changes and ends though the connection repeats each request, and tells a real refusal', async () => {
  const { http, servers, signIn } = await onlinePhone();
  await signIn('marina');
  const service = new RecurringPurchaseService(http);
  const { id } = servers.world.putOrder('marina', { status: 6 });
  await expect(service.createSubscriptions(id, 9)).rejects.toMatchObject({ status: 400 });

  servers.answerNext({ method: 'POST', path: '*/subscriptions/*', repeat: true, times: 3 });
  await service.createSubscriptions(id, 2);
  const [purchase] = await service.getSubscriptions();
  await service.removeItemSubscription(purchase.id, purchase.itens[0].id);
  await service.cancelSubscription(purchase.id);
  expect(await service.getSubscriptions()).toEqual([]);
});

it('a store whose server writes its no as "0" takes no recurring purchases', async () => {
  const { http, servers } = await onlinePhone();
  servers.answerNext({ path: '*/tokenization_info/', status: 200, body: { recurrence_enable: '0' } });
  const { recurrence_enable } = await new RecurringPurchaseService(http).getMarketSubscription(101);
  expect(recurrence_enable).toBe(false);
});
