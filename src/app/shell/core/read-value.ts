import { linkedSignal, type Resource, type Signal } from '@angular/core';

/** A read's answer; undefined until it has come, and after a failure. Templates ask `hasValue()` instead. */
export function valueOf<T>(read: Resource<T>): T | undefined {
  return read.error() ? undefined : read.value();
}

/** Nothing can be shown yet. While a read is sent again, its last answer can. */
export function isAwaited(read: Resource<unknown>): boolean {
  return read.isLoading() && !read.hasValue();
}

/** The last answer of a read, which stays when reading again fails. */
export function lastValueOf<T>(read: Resource<T>): Signal<T | undefined> {
  return linkedSignal<T | undefined, T | undefined>({
    source: () => valueOf(read),
    computation: (value, previous) => value ?? previous?.value,
  });
}
