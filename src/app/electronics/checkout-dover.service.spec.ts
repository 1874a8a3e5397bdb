import { Subject } from 'rxjs';
import type { PersonalDataService } from '../shell/core/personal-data.service';
import { CheckoutDoverService } from './checkout-dover.service';
import type { CartPackage, FinishedPackages } from './electronics.model';

it('moves ordered packages to the finished ones, the latest first', () => {
  const forgotten$ = new Subject<void>();
  const service = new CheckoutDoverService({
    forgotten$,
  } as Partial<PersonalDataService> as PersonalDataService);
  const records: FinishedPackages[] = [];
  service.finishedPackages$.subscribe((record) => records.push(record));
  const [first, second, third] = [1, 2, 3].map((id) => ({ id }) as CartPackage);

  service.getFinishedPackages(first, [first, second], [], 501);
  service.getFinishedPackages(third, [second], records[1].finishedPackages, 502);
  service.getFinishedPackages(second, [second], records[1].finishedPackages, 503);
  expect(records.slice(1)).toEqual([
    { finishedPackages: [{ id: 1, order_id: 501 }], packages: [second], fromFinished: true },
    {
      finishedPackages: [
        { id: 2, order_id: 503 },
        { id: 1, order_id: 501 },
      ],
      packages: [],
      fromFinished: true,
    },
  ]);

  forgotten$.next();
  expect(records.at(-1)).toEqual({ finishedPackages: [], packages: [], fromFinished: false });
});
