const offset = 3 * 3_600_000;

/** The date so many days from today where the stores are, "2026-05-31". */
export function day(daysFromToday = 0): string {
  return new Date(Date.now() - offset + daysFromToday * 86_400_000).toISOString().slice(0, 10);
}

/** A time of the day so many days from today, "2026-05-31T14:05:00-03:00". */
export function dateTime(daysFromToday = 0, clock = '12:00:00'): string {
  return `${day(daysFromToday)}T${clock}-03:00`;
}

/** A time that `Date.now()` has given, in the form of `dateTime`. */
export function moment(time: number): string {
  return `${new Date(time - offset).toISOString().slice(0, 19)}-03:00`;
}
