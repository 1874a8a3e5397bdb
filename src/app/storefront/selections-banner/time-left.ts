import type { SelectionBanner } from '../../products/selection.model';

/** The end in milliseconds: its hour in local time, else the start of its day in UTC. NaN when it is no date. */
export function endOf({ end_date, end_hour }: Pick<SelectionBanner, 'end_date' | 'end_hour'>): number {
  const atItsHour = Date.parse(`${end_date}T${end_hour}`);
  return Number.isNaN(atItsHour) ? Date.parse(end_date) : atItsHour;
}

/** "3 dias 05:12:09". The last two days are told in hours. */
export function timeLeft(seconds: number, digits = 2): string {
  const hours = Math.floor(seconds / 3600);
  const days = hours < 48 ? 0 : Math.floor(hours / 24);
  const clock = [hours - days * 24, Math.floor(seconds / 60) % 60, seconds % 60]
    .map((part) => String(part).padStart(digits, '0'))
    .join(':');
  return days > 0 ? `${days} dias ${clock}` : clock;
}
