const midnight = /^00:00(:00(\.0+)?)?(Z|[+-]\d\d:?\d\d)?$/;

/**
 * A server's date as "2027-03-05", with its time as "2027-03-05T14:30:00Z"; null for what is none. Some write
 * "05/03/2027", and some a day as its midnight in Greenwich: taken for a moment, that is the evening before in Brazil.
 */
export function dateIn(value: unknown): string | null {
  if (typeof value !== 'string') return null;
  const [date, time = ''] = value.trim().split(/[T ]+(.*)/);
  const day = date.replace(/^(\d\d)\/(\d\d)\/(\d{4})$/, '$3-$2-$1');
  const written = !time || midnight.test(time) ? day : `${day}T${time}`;
  return Number.isNaN(Date.parse(written)) ? null : written;
}
