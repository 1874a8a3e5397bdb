import { nextPage } from './next-page';

it.each([
  { next: '/tabs/market/market-detail/101;modalC2C=false?selectedCategory=a%20b', counts: true },
  { next: '//elsewhere.test/tabs', counts: false },
  { next: '/\\elsewhere.test', counts: false },
  { next: '/\t/elsewhere.test', counts: false },
  { next: 'https://elsewhere.test/', counts: false },
  { next: 'tabs/menu', counts: false },
  { next: ['/tabs/menu', '/tabs/orders'], counts: false },
])('$next is a page of the app: $counts', ({ next, counts }) => {
  expect(nextPage(next)).toBe(counts ? next : undefined);
});
