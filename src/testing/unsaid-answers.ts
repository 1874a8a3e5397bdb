import type { ResourceRef } from '@angular/core';

/** What a checkout has asked, by the name of the field that holds it. */
type Read = [string, ResourceRef<unknown>];

/** A checkout at its last step, as it can be asked at any moment. */
interface Reviewed {
  reads: Read[];
  /** The text of the screen. */
  draws: () => string;
  says: () => unknown;
  sends: () => unknown;
  /** Ends once all questions are answered. */
  settled: () => Promise<unknown>;
  /** What the confirming tap does before anything leaves. */
  readAgain: () => Promise<unknown>;
}

export type Change = (answer: { whole: unknown }) => void;

/**
 * Changes each field of each answer that a checkout has, one at a time, and names those that could change under the
 * customer's finger without a word: drawn or sent, but not said; or said, but not read again by his tap.
 */
export async function unsaidAnswers(review: Reviewed): Promise<string[]> {
  const { reads } = review;
  const isReadAgain = new Set<string>();
  const spies = reads.map(([name, read]) =>
    vi.spyOn(read, 'reload').mockImplementation(() => !!isReadAgain.add(name)),
  );
  await review.readAgain();
  for (const spy of spies) spy.mockRestore();

  const asked = async () => {
    // Another answer may lead to other questions.
    if (reads.some(([, read]) => read.isLoading())) await review.settled();
    return [review.draws(), review.says(), review.sends()].map((part) => JSON.stringify(part));
  };
  const faults = [];
  for (const [name, read] of reads) {
    if (!read.hasValue()) continue;
    const answer = read.value();
    for (const [field, change] of changesOf(answer)) {
      const [drawn, said, sent] = await asked();
      const changed = { whole: structuredClone(answer) };
      change(changed);
      read.set(changed.whole);
      const [drawnNow, saidNow, sentNow] = await asked();
      read.set(answer);
      if (saidNow === said) {
        if (drawnNow !== drawn) faults.push(`${name}${field} is drawn, but not said`);
        if (sentNow !== sent) faults.push(`${name}${field} is sent, but not said`);
      } else if (!isReadAgain.has(name)) faults.push(`${name}${field} is said, but not read again`);
    }
  }
  return faults;
}

/** All that is read in the fields of these objects. */
export function readsIn(readers: object[]): Read[] {
  return readers.flatMap((reader) =>
    Object.entries(reader).filter((entry): entry is Read => isRead(entry[1])),
  );
}

function isRead(field: unknown): boolean {
  return !!field && typeof field === 'object' && 'hasValue' in field;
}

/** Every field of an answer with another value. Of a list, its first entry stands for all. */
export function* changesOf(value: unknown, path: string[] = []): Generator<[string, Change]> {
  if (value && typeof value === 'object') {
    for (const [key, inner] of Object.entries(value).slice(0, Array.isArray(value) ? 1 : undefined))
      yield* changesOf(inner, [...path, key]);
  } else if (value !== undefined && value !== null) {
    yield [
      path.map((key) => `.${key}`).join(''),
      (answer) => replace(answer, ['whole', ...path], other(value)),
    ];
  }
}

function other(value: unknown): unknown {
  if (typeof value === 'number') return value + 1;
  return typeof value === 'boolean' ? !value : `${String(value)}x`;
}

function replace(record: object, [key, ...rest]: string[], value: unknown): void {
  const fields = record as Record<string, unknown>;
  if (rest.length > 0) replace(fields[key] as object, rest, value);
  else fields[key] = value;
}
