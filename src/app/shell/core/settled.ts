import { dateIn } from './date-in';
import { numberIn } from './number-in';

/** The fields of a record that screens show or calculate with, by the kind of value that they expect there. */
export interface Fields<T> {
  texts?: readonly Name<T>[];
  numbers?: readonly Name<T>[];
  /** Days, or moments. */
  dates?: readonly Name<T>[];
  /** Yes or no, which some servers write as a number, or as a text of one of these: all but 0 is a yes. */
  flags?: readonly Name<T>[];
  /** May be either, and stays as it came. */
  textsOrNumbers?: readonly Name<T>[];
  /** Records within the record. */
  records?: { readonly [Inner in Name<T>]?: Fields<NonNullable<T[Inner]>> };
  /** Lists of records. */
  lists?: { readonly [Inner in Name<T>]?: Fields<EntryOf<NonNullable<T[Inner]>>> };
}

type Name<T> = keyof T & string;
type InnerFields = Record<string, Fields<object>>;
type EntryOf<List> = List extends readonly (infer Entry)[] ? Entry : never;

/**
 * A server's record with texts, numbers, dates and flags where its screens expect them. Some servers write a number as a
 * text, or a text as a number: both are put right. What can't be read as the right kind becomes null, as
 * if the server had said nothing. A record without such a fault is answered as it came, not as a copy: it may
 * be large, and is sent back as it is.
 */
export function settled<T extends object>(record: T, fields: Fields<T>): T {
  const original = record as Record<string, unknown>;
  const { texts = [], numbers = [], dates = [], flags = [], textsOrNumbers = [] } = fields;
  const { records, lists } = fields as { records?: InnerFields; lists?: InnerFields };
  let copy: Record<string, unknown> | undefined;
  const replace = (name: string, value: unknown) => {
    if (value === original[name]) return;
    copy ??= { ...original };
    copy[name] = value;
  };
  // A crowded store has thousands of fields: no function is called for a field of the right kind.
  for (const name of texts) if (typeof original[name] !== 'string') replace(name, textOf(original[name]));
  for (const name of numbers) if (typeof original[name] !== 'number') replace(name, numberOf(original[name]));
  for (const name of dates) replace(name, dateIn(original[name]) ?? nullOrMissing(original[name]));
  for (const name of flags) if (typeof original[name] !== 'boolean') replace(name, flagOf(original[name]));
  for (const name of textsOrNumbers) if (typeof original[name] === 'object') replace(name, null);
  for (const name in records) replace(name, recordIn(original[name], records[name]));
  for (const name in lists) replace(name, listIn(original[name], lists[name]));
  return (copy ?? record) as T;
}

export function isRecord(value: unknown): value is object {
  return !!value && typeof value === 'object' && !Array.isArray(value);
}

function recordIn(value: unknown, fields: Fields<object>): unknown {
  return isRecord(value) ? settled(value, fields) : nullOrMissing(value);
}

function listIn(value: unknown, fields: Fields<object>): unknown {
  if (!Array.isArray(value)) return value ? [] : nullOrMissing(value);
  const entries = value.filter(isRecord).map((entry) => settled(entry, fields));
  const isUnchanged = entries.length === value.length && entries.every((entry, at) => entry === value[at]);
  return isUnchanged ? value : entries;
}

function textOf(value: unknown): unknown {
  return typeof value === 'number' ? String(value) : nullOrMissing(value);
}

function numberOf(value: unknown): unknown {
  const number = numberIn(value);
  return Number.isFinite(number) ? number : nullOrMissing(value);
}

function flagOf(value: unknown): unknown {
  if (typeof value === 'string')
    return !['', 'false'].includes(value.trim().toLowerCase()) && numberIn(value) !== 0;
  return typeof value === 'number' ? value !== 0 : nullOrMissing(value);
}

/** In place of a value of another kind: null, but a missing field stays missing. */
function nullOrMissing(value: unknown): null | undefined {
  return value === undefined ? undefined : null;
}
