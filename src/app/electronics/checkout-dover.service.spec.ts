import { EMPTY } from 'rxjs';
import { testPhone } from '../../testing/test-phone';
import type { VisitService } from '../markets/visit.service';
import { CheckoutDoverService } from './checkout-dover.service';
import type { CartPackage, FinishedPackages } from './electronics.model';

it('moves ordered packages to the finished ones, the latest first and without a security code', async () => {
  const { personalData } = testPhone();
  const service = new CheckoutDoverService(personalData, {
    visit$: EMPTY,
  } as Partial<VisitService> as VisitService);
  const records: FinishedPackages[] = [];
  service.finishedPackages$.subscribe((record) => records.push(record));
  const [first, second, third] = [1, 2, 3].map((id) => ({ id }) as CartPackage);
  first.payments = { type: 'card', provider: 'cielo', amount: 5, cvv: '123' };
  const payments = { type: 'card', provider: 'cielo', amount: 5 };

  service.getFinishedPackages(first, [first, second], [], 501);
  service.getFinishedPackages(third, [second], records[1].finishedPackages, 502);
  service.getFinishedPackages(second, [second], records[1].finishedPackages, 503);
  expect(records.slice(1)).toEqual([
    { finishedPackages: [{ id: 1, order_id: 501, payments }], packages: [second], fromFinished: true },
    {
      finishedPackages: [
        { id: 2, order_id: 503 },
        { id: 1, order_id: 501, payments },
      ],
      packages: [],
      fromFinished: true,
    },
  ]);

  await personalData.forget();
  expect(records.at(-1)).toEqual({ finishedPackages: [], packages: [], fromFinished: false });
});
