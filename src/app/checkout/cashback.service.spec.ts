import { ResponseCacheService } from '../device/response-cache.service';
import type { HttpService } from '../shell/core/http.service';
import { CashbackService } from './cashback.service';

function answering(answer: unknown) {
  const get = vi.fn().mockResolvedValue(answer);
  return {
    get,
    service: new CashbackService({ get } as Partial<HttpService> as HttpService, new ResponseCacheService()),
  };
}

it('groups the statement by month, newest first, whichever date a line has', async () => {
  const { service } = answering([
    { transactionType: 'Debit', transactionDate: '2026-02-27T10:00:00' },
    { transactionType: 'Blocked', generationDate: '2026-03-02T10:00:00', creditLiberationDate: '2026-04-01' },
    { transactionType: 'Credit', transactionDate: '2026-03-20T10:00:00', creditLiberationDate: '2026-03-21' },
  ]);
  expect(await service.getTransactionsGroupByDay()).toMatchObject({
    transactionsGroup: [
      { month: '03', date: '2026-03', transactions: [{ transactionType: 'Credit' }, { positive: true }] },
      { month: '02', transactions: [{ positive: false }] },
    ],
    lastDataTransactionBlocked: new Date('2026-04-01'),
  });
});

it('keeps the campaigns of each company apart', async () => {
  const { service, get } = answering([{ products: [{ id: 1 }] }, { products: [] }]);
  for (const cnpj of ['', '901', '901']) expect(await service.getProductCampaign(cnpj)).toHaveLength(1);
  expect(get).toHaveBeenCalledTimes(2);
});
