import { computed, type Injector } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { filter, firstValueFrom } from 'rxjs';

/** Ends as soon as a condition of signals holds, or its page is gone. */
export async function once(condition: () => boolean, injector: Injector): Promise<void> {
  const holds = toObservable(computed(condition), { injector }).pipe(filter(Boolean));
  await firstValueFrom(holds, { defaultValue: undefined });
}
