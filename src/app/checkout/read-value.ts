import { computed, type Injector, linkedSignal, type Resource, type Signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { filter } from 'rxjs/operators';

/** What a read has answered; nothing while it runs for the first time, or after it has failed. */
export function valueOf<T>(read: Resource<T>): T | undefined {
  return read.error() ? undefined : read.value();
}

/** The last answer of a read, which stays when reading again fails. */
export function lastValueOf<T>(read: Resource<T>): Signal<T | undefined> {
  return linkedSignal<T | undefined, T | undefined>({
    source: () => valueOf(read),
    computation: (value, previous) => value ?? previous?.value,
  });
}

/** Ends as soon as a condition of signals holds, or its page is gone. */
export async function once(condition: () => boolean, injector: Injector): Promise<void> {
  const holds = toObservable(computed(condition), { injector }).pipe(filter(Boolean));
  await firstValueFrom(holds, { defaultValue: undefined });
}
