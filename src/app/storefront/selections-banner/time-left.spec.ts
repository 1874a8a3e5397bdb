/*
 * Checks by tables how a remaining time is worded and how an end is read from a date and an hour.
 */
import { endOf, timeLeft } from './time-left';

const hour = 3600;

it.each([
  { seconds: 77 * hour + 9, text: '3 dias 05:00:09' },
  { seconds: 48 * hour, text: '2 dias 00:00:00' },
  { seconds: 48 * hour - 1, text: '47:59:59' },
  { seconds: 40 * 60, text: '00:40:00' },
])('$seconds seconds are told as $text', ({ seconds, text }) => {
  expect(timeLeft(seconds)).toBe(text);
});

// The first end is built in local time, so it holds in any time zone; month 2 is March. In the
// third row, appending the hour gives an invalid date, so `end_date` counts alone.
it.each([
  { end_date: '2027-03-07', end_hour: '18:30:00', end: new Date(2027, 2, 7, 18, 30).getTime() },
  { end_date: '2027-03-07', end_hour: null, end: Date.UTC(2027, 2, 7) },
  { end_date: '2027-03-07T10:00:00Z', end_hour: '18:30:00', end: Date.UTC(2027, 2, 7, 10) },
  { end_date: '', end_hour: '18:30:00', end: NaN },
])('the end of $end_date at $end_hour', ({ end, ...selection }) => {
  expect(endOf(selection)).toBe(end);
});
