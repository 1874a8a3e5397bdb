/** The app gets the answer 404. */
export class NotFound extends Error {}

/** The record that was asked for, or a `NotFound` that names it. */
export function found<T>(record: T | null | undefined, name = 'such record'): T {
  if (record === null || record === undefined) throw new NotFound(`The demo world has no ${name}.`);
  return record;
}
