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
  { from: '22:30:00', to: '02:30:00', length: 1, starts: ['22:30', '23:30', '00:30', '01:30'] },
  { from: '20:00', to: '00:00', length: 2, starts: ['20:00', '21:00', '22:00'] },
  { from: '06:00', to: '06:00', length: 22, starts: ['06:00', '07:00', '08:00'] },
  { from: null, to: undefined, length: 2, starts: [] },
])('$from to $to in windows of $length start at $starts', ({ from, to, length, starts }) => {
  expect(generateInitialScheduleRange(storeOf(from, to, length))).toEqual(starts);
});

it.each([
  { saved: undefined, start: '08:00', end: '10:00' },
  { saved: { delivery_starts_at: '09:00:00', delivery_ends_at: '12:00:00' }, start: '09:00', end: '12:00' },
  { saved: { delivery_starts_at: '09:00:00', delivery_ends_at: '' }, start: '08:00', end: '10:00' },
  { saved: { delivery_starts_at: '16:00:00', delivery_ends_at: '19:00:00' }, start: '08:00', end: '10:00' },
  { saved: { delivery_starts_at: '07:00:00', delivery_ends_at: '09:00:00' }, start: '08:00', end: '10:00' },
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
  { from: '08:00', to: '18:00', saved: ['12:00:00', '16:00:00'] },
  { from: '08:00', to: '18:00', saved: ['08:30:00', '17:30:00'] },
  { from: '18:00', to: '02:00', saved: ['22:30:00', '01:30:00'] },
])('from $from to $to, all that the fields offer beside the saved $saved is kept', ({ from, to, saved }) => {
  const store = storeOf(from, to, 2);
  const preference = { delivery_starts_at: saved[0], delivery_ends_at: saved[1] };
  const opened = firstChoice(store, preference)!;
  const moved = generateInitialScheduleRange(store).map((start) => withStart(opened, start, store));
  for (const choice of [opened, ...moved]) {
    for (const end of [choice.end, ...choice.endList]) {
      const hours = hoursOf({ ...choice, end }, store);
      expect(hoursOf(keptChoice(store, hours, preference)!, store)).toEqual(hours);
    }
  }
});

it.each([
  { before: '11:00', after: '15:00' },
  { before: '17:00', after: '17:00' },
  { before: '', after: '15:00' },
])('a start at 13:00 makes the end "$before" $after', ({ before, after }) => {
  expect(withStart({ start: '08:00', end: before, endList: [] }, '13:00', store).end).toBe(after);
});

it.each([
  {
    from: '18:00',
    to: '02:00',
    start: '18:00',
    ends: ['20:00', '21:00', '22:00', '23:00', '00:00', '01:00', '02:00'],
  },
  { from: '18:00', to: '02:00', start: '23:00', ends: ['01:00', '02:00'] },
  { from: '18:00', to: '02:00', start: '00:00', ends: ['02:00'] },
  { from: '18:00', to: '00:00', start: '21:00', ends: ['23:00', '00:00'] },
  { from: '00:00', to: '00:00', start: '21:00', ends: ['23:00', '00:00'] },
])('from $from to $to, a delivery from $start on may end at $ends', ({ from, to, start, ends }) => {
  const nightly = storeOf(from, to, 2);
  const choice = withStart({ start: from, end: '', endList: [] }, start, nightly);
  expect(choice.endList).toEqual(ends);
  for (const end of ends) {
    const hours = { delivery_starts_at: start, delivery_ends_at: end };
    expect(hoursOf({ ...choice, end }, nightly)).toEqual(hours);
    expect(keptChoice(nightly, hours)).toMatchObject({ start, end });
  }
});

it.each([
  { from: '08:00', to: '18:00', start: '14:00', end: '10:00', earliest: '15:00' },
  { from: '08:00', to: '18:00', start: '14:00', end: '14:00', earliest: '15:00' },
  { from: '18:00', to: '02:00', start: '23:00', end: '20:00', earliest: '00:00' },
  { from: '18:00', to: '02:00', start: '00:00', end: '20:00', earliest: '01:00' },
  { from: '18:00', to: '02:00', start: '01:00', end: '23:00', earliest: '02:00' },
])('from $from to $to, $end is no end for a start at $start', ({ from, to, start, end, earliest }) => {
  const store = storeOf(from, to, 1);
  const choice = { start, end, endList: [] };
  expect(hoursOf(choice, store).delivery_ends_at).toBe('');
  expect(withStart(choice, start, store).end).toBe(earliest);
});
