import { greatCircleDistance } from './great-circle-distance';

const saoLuis = [-2.5307, -44.3028] as const;
const teresina = [-5.0892, -42.8019] as const;

it.each([
  { unit: 'K', far: 329.8 },
  { unit: 'N', far: 178.0 },
  { unit: 'KM', far: 204.9 }, // an unknown unit: miles
])('measures $far between two cities in "$unit"', ({ unit, far }) => {
  expect(greatCircleDistance(...saoLuis, ...teresina, unit)).toBeCloseTo(far, 0);
});

it('is nothing from a point to itself, which rounding could make not a number', () => {
  expect(greatCircleDistance(...saoLuis, ...saoLuis, 'K')).toBe(0);
});
