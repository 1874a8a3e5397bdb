import type { MarketSchedule } from '../markets/market.model';
import { clockOf } from '../shell/widgets/clock-of';
import type { DeliveryWindow } from './order.model';

type Hours = Omit<DeliveryWindow, 'notHavehourPreference'>;

/** A window in the making: its hours, and the ends that are on offer. */
export interface HourChoice {
  start: string;
  end: string;
  endList: string[];
}

const day = 24 * 60;

/** Every hour between two times, with the minutes of the first. They are in minutes, and run on over midnight. */
function generateHoursList(from: number, to: number): string[] {
  const hours = [];
  for (let time = from; time <= to; time += 60) hours.push(clockOf(time % day));
  return hours;
}

export function generateInitialScheduleRange(store: MarketSchedule): string[] {
  const { opens, closes } = deliveriesOf(store);
  return generateHoursList(opens, closes - lengthOf(store));
}

function generateEndScheduleRange(start: string, store: MarketSchedule): string[] {
  return generateHoursList(startOf(start, store) + lengthOf(store), deliveriesOf(store).closes);
}

/** The customer's saved hours, else the store's earliest; none where the store has no hours to offer. */
export function firstChoice(store: MarketSchedule, saved?: Partial<Hours>): HourChoice | undefined {
  const [start] = generateInitialScheduleRange(store);
  if (!start) return undefined;
  const endList = generateEndScheduleRange(start, store);
  const first = { start, end: endList[0] ?? '', endList };
  if (!saved?.delivery_starts_at || !saved.delivery_ends_at) return first;
  const own = {
    start: saved.delivery_starts_at.slice(0, 5),
    end: saved.delivery_ends_at.slice(0, 5),
    endList,
  };
  return isDuringDeliveries(own, store) ? own : first;
}

/** Hours that were chosen before, as long as the fields offer them; else the first choice. */
export function keptChoice(
  store: MarketSchedule,
  { delivery_starts_at: start, delivery_ends_at: end }: Hours,
  saved?: Partial<Hours>,
): HourChoice | undefined {
  const first = firstChoice(store, saved);
  if (!first) return undefined;
  // The fields open with the first choice. Another start keeps its end, unless that is too early.
  const shown = start === first.start ? first : withStart(first, start, store);
  const isOffered =
    [first.start, ...generateInitialScheduleRange(store)].includes(start) &&
    ['', shown.end, ...shown.endList].includes(end);
  return isOffered ? { ...shown, end } : first;
}

/** Whether a store still offers the hours that were chosen before. */
export function offersHours(store: MarketSchedule, chosen: Hours, saved?: Partial<Hours>): boolean {
  const kept = keptChoice(store, chosen, saved);
  const hours = kept && hoursOf(kept, store);
  return (
    hours?.delivery_starts_at === chosen.delivery_starts_at &&
    hours.delivery_ends_at === chosen.delivery_ends_at
  );
}

/** The end moves only when it has become too early. */
export function withStart({ end }: HourChoice, start: string, store: MarketSchedule): HourChoice {
  const endList = generateEndScheduleRange(start, store);
  const earliest = endList[0] ?? '';
  const isTooEarly = !end || endOf(end, start, store) < endOf(earliest, start, store);
  return { start, end: isTooEarly ? earliest : end, endList };
}

/** An end that isn't after the start counts as missing. */
export function hoursOf({ start, end }: HourChoice, store: MarketSchedule): Hours {
  const isAfter = endOf(end, start, store) > startOf(start, store);
  return { delivery_starts_at: start, delivery_ends_at: isAfter ? end : '' };
}

function lengthOf({ delivery_window }: MarketSchedule): number {
  return (Number(delivery_window) || 0) * 60;
}

/** In minutes. A store that delivers until 02:00 at night closes at 26:00, and one that never closes a day later. */
function deliveriesOf(store: MarketSchedule): { opens: number; closes: number } {
  const opens = minutesOf(store.delivery_starts_at);
  const closes = minutesOf(store.delivery_ends_at);
  return { opens, closes: closes > opens ? closes : closes + day };
}

function isDuringDeliveries({ start, end }: HourChoice, store: MarketSchedule): boolean {
  const { opens, closes } = deliveriesOf(store);
  return startOf(start, store) >= opens && endOf(end, start, store) <= closes;
}

function startOf(start: string, store: MarketSchedule): number {
  return notBefore(deliveriesOf(store).opens, start, store);
}

function endOf(end: string, start: string, store: MarketSchedule): number {
  return notBefore(startOf(start, store) + 1, end, store);
}

/** An early hour is the next day's where the store still delivers then. */
function notBefore(earliest: number, time: string, store: MarketSchedule): number {
  const minutes = minutesOf(time);
  return minutes < earliest && minutes + day <= deliveriesOf(store).closes ? minutes + day : minutes;
}

/** `NaN` for what is no clock time. No date is involved, and so no time zone. */
function minutesOf(time: string): number {
  const [, hour, minute] = /^(\d\d?):(\d\d)/.exec(time) ?? [];
  return Number(hour) * 60 + Number(minute);
}
