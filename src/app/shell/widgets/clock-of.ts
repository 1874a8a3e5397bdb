/** Seconds as "01:59", or the minutes of a day as "14:30". */
export function clockOf(count: number): string {
  return [Math.floor(count / 60), count % 60].map((part) => String(part).padStart(2, '0')).join(':');
}
