import { linkedSignal, type Resource, type WritableSignal } from '@angular/core';

/** A read's answer; undefined until it has come, and after a failure. Templates ask `hasValue()` instead. */
export function valueOf<T>(read: Resource<T>): T | undefined {
  return read.error() ? undefined : read.value();
}

/** Nothing can be shown yet. While a read is sent again, its last answer can. */
export function isAwaited(read: Resource<unknown>): boolean {
  return read.isLoading() && !read.hasValue();
}

/**
 * The last answer of a read, which stays when reading again fails. With a `question`, it stays only as long as that is the
 * same: name the read's parameters where a former answer would mislead.
 */
export function lastValueOf<T>(read: Resource<T>, question?: () => unknown): WritableSignal<T | undefined> {
  return linkedSignal<{ value?: T; question: unknown }, T | undefined>({
    source: () => ({ value: valueOf(read), question: question?.() }),
    computation: ({ value, question }, previous) =>
      value ?? (previous?.source.question === question ? previous?.value : undefined),
  });
}
