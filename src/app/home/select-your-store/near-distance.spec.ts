import { nearDistance } from './near-distance';

it.each([
  { kilometres: 0.35, text: '350 m' },
  { kilometres: 0.9996, text: '1.0 Km' },
  { kilometres: 1, text: '1.0 Km' },
  { kilometres: 2.5, text: '2.5 Km' },
])('$kilometres km reads "$text"', ({ kilometres, text }) => {
  expect(nearDistance(kilometres)).toBe(text);
});
