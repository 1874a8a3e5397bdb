import { EMPTY, Subject } from 'rxjs';
import { testPhone } from '../../testing/test-phone';
import type { Market } from '../markets/market.model';
import type { MarketService } from '../markets/market.service';
import { CheckoutDoverService } from './checkout-dover.service';
import type { CartPackage, FinishedPackages } from './electronics.model';

it('takes a partner for a seller in no other store than the one he chose', () => {
  const marketChanged = new Subject<Market>();
  const service = new CheckoutDoverService(testPhone().personalData, {
    marketChanged,
  } as Partial<MarketService> as MarketService);
  const seen: boolean[] = [];
  service.veioSocinda$.subscribe((seller) => seen.push(seller));

  marketChanged.next({ id: '112' } as Market);
  service.socinda(true);
  // The store's own record, read anew.
  marketChanged.next({ id: 112 } as Market);
  expect(seen.at(-1)).toBe(true);
  marketChanged.next({ id: 101 } as Market);
  expect(seen.at(-1)).toBe(false);
});

it('moves ordered packages to the finished ones, the latest first and without a security code', async () => {
  const { personalData } = testPhone();
  const service = new CheckoutDoverService(personalData, {
    marketChanged: EMPTY,
  } as Partial<MarketService> as MarketService);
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
