import { settings } from '../../../settings/settings';
import { bindNextUrl, dateParamsOf } from './list-query';

it.each([
  { today: '2025-05-15', period: '1', params: 'year_in=2025&month_in=04&day_in=15' },
  { today: '2025-05-31', period: '1', params: 'year_in=2025&month_in=05&day_in=01' },
  { today: '2025-01-31', period: '2', params: 'year_in=2024&month_in=12&day_in=01' },
  { today: '2025-02-05', period: '3', params: 'year_in=2024&month_in=11&day_in=05' },
  { today: '2025-02-05', period: '0', params: '' },
] as const)('on $today the period $period asks "$params"', ({ today, period, params }) => {
  expect(dateParamsOf(period, new Date(`${today}T23:30`))).toBe(params);
});

it.each([
  {
    next: 'http://api.test/orders/?page=2&search=http:',
    read: 'https://api.test/orders/?page=2&search=http:',
  },
  { next: 'https://api.test/orders/?page=2', read: 'https://api.test/orders/?page=2' },
  { next: 'https://api.test.elsewhere.test/orders/?page=2', read: '' },
  { next: null, read: '' },
])('the next page $next is read at "$read"', ({ next, read }) => {
  const apiUrl = vi.spyOn(settings, 'apiUrl', 'get').mockReturnValue('https://api.test');
  onTestFinished(() => apiUrl.mockRestore());
  expect(bindNextUrl(next)).toBe(read);
});
