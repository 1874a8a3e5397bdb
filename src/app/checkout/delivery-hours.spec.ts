import type { MarketSchedule } from '../markets/market.model';
import { firstChoice, generateInitialScheduleRange, hoursOf, keptChoice, withStart } from './delivery-hours';

const storeOf = (from: unknown, to: unknown, delivery_window: number) =>
  ({ delivery_starts_at: from, delivery_ends_at: to, delivery_window }) as MarketSchedule;
const store = storeOf('08:00:00', '18:00:00', 2);

it.each([
  { from: '08:00', to: '12:00', length: 2, starts: ['08:00', '09:00', '10:00'] },
  { from: '08:30:00', to: '11:00:00', length: 1, starts: ['08:30', '09:30'] },
  { from: '08:00', to: '10:00', length: 3, starts: [] },
  { from: '21:00', to: '01:00', length: 2, starts: ['21:00', '22:00', '23:00'] },
  { from: null, to: undefined, length: 2, starts: [] },
])('$from to $to in windows of $length start at $starts', ({ from, to, length, starts }) => {
  expect(generateInitialScheduleRange(storeOf(from, to, length))).toEqual(starts);
});

it.each([
  { saved: undefined, start: '08:00', end: '10:00' },
  { saved: { delivery_starts_at: '09:00:00', delivery_ends_at: '12:00:00' }, start: '09:00', end: '12:00' },
  { saved: { delivery_starts_at: '09:00:00', delivery_ends_at: '' }, start: '08:00', end: '10:00' },
])('the first window with $saved is $start to $end', ({ saved, start, end }) => {
  const choice = firstChoice(store, saved);
  expect(choice).toMatchObject({ start, end });
  expect([choice?.endList.at(0), choice?.endList.at(-1)]).toEqual(['10:00', '18:00']);
});

it.each([
  { from: '14:00', to: '16:00', start: '14:00', end: '16:00' },
  { from: '14:00', to: '', start: '14:00', end: '' },
  { from: '14:00', to: '15:00', start: '08:00', end: '10:00' },
  { from: '17:00', to: '19:00', start: '08:00', end: '10:00' },
  { from: '', to: '', start: '08:00', end: '10:00' },
])('hours from "$from" to "$to" are read again as $start to $end', ({ from, to, start, end }) => {
  const chosen = { delivery_starts_at: from, delivery_ends_at: to };
  expect(keptChoice(store, chosen)).toMatchObject({ start, end });
});

it.each([
  { before: '11:00', after: '15:00' },
  { before: '17:00', after: '17:00' },
  { before: '', after: '15:00' },
])('a start at 13:00 makes the end "$before" $after', ({ before, after }) => {
  expect(withStart({ start: '08:00', end: before, endList: [] }, '13:00', store).end).toBe(after);
});

it.each(['10:00', '14:00'])('an end at %s is no end for a start at 14:00', (end) => {
  expect(hoursOf({ start: '14:00', end, endList: [] }).delivery_ends_at).toBe('');
});
