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

/** Every hour from one clock time to another of the same day, with the minutes of the first. */
function generateHoursList(from: string, to: string): string[] {
  const hours = [];
  for (let time = minutesOf(from); time <= minutesOf(to); time += 60) hours.push(clockOf(time));
  return hours;
}

export function generateInitialScheduleRange(store: MarketSchedule): string[] {
  return generateHoursList(store.delivery_starts_at, moved(store.delivery_ends_at, -lengthOf(store)));
}

function generateEndScheduleRange(start: string, store: MarketSchedule): string[] {
  return generateHoursList(moved(start, lengthOf(store)), store.delivery_ends_at);
}

/** The customer's saved hours, else the store's earliest; none where the store has no hours to offer. */
export function firstChoice(store: MarketSchedule, saved?: Partial<Hours>): HourChoice | undefined {
  const [start] = generateInitialScheduleRange(store);
  if (!start) return undefined;
  const endList = generateEndScheduleRange(start, store);
  return saved?.delivery_starts_at && saved.delivery_ends_at
    ? { start: saved.delivery_starts_at.slice(0, 5), end: saved.delivery_ends_at.slice(0, 5), endList }
    : { start, end: endList[0] ?? '', endList };
}

/** Hours that were chosen before, as long as the store offers them; else the first choice. */
export function keptChoice(
  store: MarketSchedule,
  { delivery_starts_at: start, delivery_ends_at: end }: Hours,
  saved?: Partial<Hours>,
): HourChoice | undefined {
  const endList = generateEndScheduleRange(start, store);
  const isOffered = generateInitialScheduleRange(store).includes(start) && (!end || endList.includes(end));
  return isOffered ? { start, end, endList } : firstChoice(store, saved);
}

/** The end moves only when it has become too early. */
export function withStart({ end }: HourChoice, start: string, store: MarketSchedule): HourChoice {
  const endList = generateEndScheduleRange(start, store);
  const earliest = endList[0] ?? '';
  return { start, end: !end || end.slice(0, 2) < earliest.slice(0, 2) ? earliest : end, endList };
}

/** An end that isn't after the start counts as missing. */
export function hoursOf({ start, end }: HourChoice): Hours {
  return { delivery_starts_at: start, delivery_ends_at: end > start ? end : '' };
}

function lengthOf({ delivery_window }: MarketSchedule): number {
  return Number(delivery_window) || 0;
}

function moved(time: string, hours: number): string {
  const minutes = minutesOf(time) + hours * 60;
  return Number.isNaN(minutes) ? '' : clockOf(((minutes % day) + day) % day);
}

/** `NaN` for what is no clock time. No date is involved, and so no time zone. */
function minutesOf(time: string): number {
  const [, hour, minute] = /^(\d\d?):(\d\d)/.exec(time) ?? [];
  return Number(hour) * 60 + Number(minute);
}
