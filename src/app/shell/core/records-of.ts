/** What the app can't do without: a field that holds a text (an id may be a number), or a test of the record. */
type Need<T> = (keyof T & string) | ((record: T) => boolean);

/** A server's single record. One that lacks what is needed counts as a failed read. */
export function recordOf<T extends object>(answer: unknown, ...needs: Need<T>[]): T {
  if (!isRecord(answer, needs)) throw new Error('The server answered with no usable record');
  return answer;
}

/** A record from the phone's store. One that lacks what is needed counts as a missing key. */
export function storedRecordOf<T extends object>(value: unknown, ...needs: Need<T>[]): T | null {
  return isRecord(value, needs) ? value : null;
}

/**
 * The usable entries of a server's list: an odd one costs its line and not the screen. What is no list at all
 * counts as a failed read, never as an empty one.
 */
export function recordsOf<T extends object>(list: unknown, ...needs: Need<T>[]): T[] {
  if (!Array.isArray(list)) throw new Error('The server answered with no list');
  return list.filter((entry) => isRecord(entry, needs));
}

/** The usable entries of a list that the server wraps as `results`. */
export function resultsOf<T extends object>(answer: unknown, ...needs: Need<T>[]): T[] {
  return recordsOf(recordOf<{ results: unknown }>(answer).results, ...needs);
}

/** The usable entries of a list within a record, which is of use without it: a missing list is an empty one. */
export function innerRecordsOf<T extends object>(list: unknown, ...needs: Need<T>[]): T[] {
  return Array.isArray(list) ? recordsOf(list, ...needs) : [];
}

function isRecord<T extends object>(value: unknown, needs: Need<T>[]): value is T {
  if (!value || typeof value !== 'object' || Array.isArray(value)) return false;
  const record = value as T;
  return needs.every((need) => {
    if (typeof need === 'function') return need(record);
    const field = record[need];
    if (!/(^|_)id$/.test(need)) return typeof field === 'string';
    return typeof field === 'number' || (typeof field === 'string' && field !== '');
  });
}
