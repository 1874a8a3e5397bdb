import { type Fields, isRecord, settled } from './settled';

/**
 * What makes a record usable: the name of a field that must hold a text (an id may be a number), or a test of
 * the record. `Fields` make no demands: they bring the named fields into the right kind, before the other
 * needs are checked.
 */
type Need<T> = (keyof T & string) | ((record: T) => boolean) | Fields<T>;

/** A server's single record. One that lacks what is needed counts as a failed read. */
export function recordOf<T extends object>(answer: unknown, ...needs: NoInfer<Need<T>>[]): T {
  const record = storedRecordOf<T>(answer, ...needs);
  if (!record) throw new Error('The server answered with no usable record');
  return record;
}

/** A record from the phone's store. One that lacks what is needed counts as a missing key. */
export function storedRecordOf<T extends object>(value: unknown, ...needs: NoInfer<Need<T>>[]): T | null {
  if (!isRecord(value)) return null;
  let record = value as T;
  for (const need of needs) {
    if (typeof need === 'object') record = settled(record, need);
  }
  return needs.every((need) => meets(record, need)) ? record : null;
}

/** The single record of an answer that may also say that there is none. An odd one counts as a failed read. */
export function foundRecordOf<T extends object>(answer: unknown, ...needs: NoInfer<Need<T>>[]): T | null {
  return saysNothing(answer) ? null : recordOf(answer, ...needs);
}

/**
 * The usable entries of a server's list: an odd one costs its line and not the screen. Anything else that is no list
 * counts as a failed read, never as an empty one.
 */
export function recordsOf<T extends object>(list: unknown, ...needs: NoInfer<Need<T>>[]): T[] {
  if (saysNothing(list)) return [];
  if (!Array.isArray(list)) throw new Error('The server answered with no list');
  return list.map((entry) => storedRecordOf<T>(entry, ...needs)).filter((record) => record !== null);
}

/** The usable entries of a list that the server wraps as `results`. */
export function resultsOf<T extends object>(answer: unknown, ...needs: NoInfer<Need<T>>[]): T[] {
  return recordsOf<T>(resultsIn(answer), ...needs);
}

/** The list that a server wraps as `results`, for an area's own way to read it. */
export function resultsIn(answer: unknown): unknown {
  return saysNothing(answer) ? answer : recordOf<{ results: unknown }>(answer).results;
}

/** The usable entries of a list within a record. The record is of use without the list: a missing one is empty. */
export function innerRecordsOf<T extends object>(list: unknown, ...needs: NoInfer<Need<T>>[]): T[] {
  return Array.isArray(list) ? recordsOf<T>(list, ...needs) : [];
}

/** Servers have many words for it: null, an empty text, an empty record, an empty list. See also `orNothing`. */
export function saysNothing(answer: unknown): boolean {
  return answer === null || answer === '' || (typeof answer === 'object' && Object.keys(answer).length === 0);
}

function meets<T extends object>(record: T, need: Need<T>): boolean {
  if (typeof need === 'object') return true;
  if (typeof need === 'function') return need(record);
  const value = record[need];
  const isId = /(^|_)id$/.test(need);
  if (isId) return typeof value === 'number' || (typeof value === 'string' && value !== '');
  return typeof value === 'string';
}
