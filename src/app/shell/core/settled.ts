/** What screens show of a record or reckon with, by the kind that it must have. */
export interface Fields<T> {
  texts?: readonly Name<T>[];
  numbers?: readonly Name<T>[];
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
 * The record with texts and numbers where its screens expect them. Some servers write a number as text or a text as
 * number, and what can't be read as the right kind counts as not told: null. A record without such a fault is handed
 * on as it came, neither copied nor changed, since it may be large and may travel back.
 */
export function settled<T extends object>(record: T, fields: Fields<T>): T {
  const told = record as Record<string, unknown>;
  const { texts = [], numbers = [], textsOrNumbers = [] } = fields;
  const { records, lists } = fields as { records?: InnerFields; lists?: InnerFields };
  let mended: Record<string, unknown> | undefined;
  const mend = (name: string, value: unknown) => {
    if (value !== told[name]) (mended ??= { ...told })[name] = value;
  };
  // A crowded store has thousands of fields: nothing is called for those that are well.
  for (const name of texts) if (typeof told[name] !== 'string') mend(name, textOf(told[name]));
  for (const name of numbers) if (typeof told[name] !== 'number') mend(name, numberOf(told[name]));
  for (const name of textsOrNumbers) if (typeof told[name] === 'object') mend(name, null);
  for (const name in records) mend(name, innerOf(told[name], records[name]));
  for (const name in lists) mend(name, listOf(told[name], lists[name]));
  return (mended ?? record) as T;
}

export function isRecord(value: unknown): value is object {
  return !!value && typeof value === 'object' && !Array.isArray(value);
}

function innerOf(value: unknown, fields: Fields<object>): unknown {
  return isRecord(value) ? settled(value, fields) : nothing(value);
}

function listOf(value: unknown, fields: Fields<object>): unknown {
  if (!Array.isArray(value)) return value ? [] : nothing(value);
  const entries = value.filter(isRecord).map((entry) => settled(entry, fields));
  const isWell = entries.length === value.length && entries.every((entry, place) => entry === value[place]);
  return isWell ? value : entries;
}

function textOf(value: unknown): unknown {
  return typeof value === 'number' ? String(value) : nothing(value);
}

function numberOf(value: unknown): unknown {
  const number = typeof value === 'string' && value.trim() ? Number(value) : NaN;
  return Number.isFinite(number) ? number : nothing(value);
}

/** A missing field stays missing. */
function nothing(value: unknown): null | undefined {
  return value === undefined ? undefined : null;
}
