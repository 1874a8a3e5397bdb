/*
 * Checks renaming, status order and period addresses of `OrderService` against the test phone's
 * servers, with a new phone for each test.
 */
import { onlinePhone } from '../../testing/test-phone';
import { OrderService } from './order.service';

async function ordersOfBruno() {
  const phone = await onlinePhone();
  await phone.signIn('bruno');
  return { orders: new OrderService(phone.http), servers: phone.servers };
}

it('finds an order among the saved ones once it has a name', async () => {
  const { orders } = await ordersOfBruno();
  await orders.update(5001, 101, { title: 'Churrasco' });
  const { results } = await orders.getSaved(101);
  expect(results.map(({ title }) => title)).toEqual(['Churrasco', 'Compra do mês']);
});

// As keys of a single object these ids would come out ascending, 2 before 13; separate records
// keep their order.
it("keeps the server's order of an order's statuses", async () => {
  const { orders } = await ordersOfBruno();
  expect((await orders.getStatusList(5001)).map(({ id }) => id)).toEqual([13, 2, 5, 3, 6]);
});

// January is month 0, and 0 - 2 rolls back to November 2025. Starting from day 1 keeps the 31st
// from spilling into December.
it('counts calendar periods back across the end of a year', async () => {
  const { orders } = await ordersOfBruno();
  vi.setSystemTime(new Date(2026, 0, 31));
  onTestFinished(() => void vi.useRealTimers());
  expect(orders.buildUrl(false, 'last3Months')).toMatch(/\?year_in=2025&month_in=11&day_in=1$/);
});
