import { pathSegment } from './path-segment';

it.each([0, 'loja-1.5', '../auth/me', '%2e%2e', '..\\..', '7?page=2#top'])('keeps %s one step', (value) => {
  const { pathname } = new URL(`https://shop.example/market/${pathSegment(value)}/`);
  expect(pathname.split('/').map(decodeURIComponent)).toEqual(['', 'market', String(value), '']);
});

it.each(['', '.', '..', null, undefined])('refuses %j', (value) => {
  expect(() => pathSegment(value)).toThrow();
});
