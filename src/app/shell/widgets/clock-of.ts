/** Seconds as "01:59", or the minutes of a day as "14:30". */
export function clockOf(count: number): string {
  return `${twoDigits(Math.floor(count / 60))}:${twoDigits(count % 60)}`;
}

function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}
