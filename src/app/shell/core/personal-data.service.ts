import { Injectable, signal, type WritableSignal } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { PageStoreService } from '../../device/page-store.service';
import { ResponseCacheService } from '../../device/response-cache.service';
import { StorageService } from '../../device/storage.service';
import { personalFamilies, personalKeys, personalPageKeys } from '../../device/stored-keys';

const departures = signal(0);

/** How often somebody has left. For the mechanisms of this folder: what was begun under another count is over. */
export const signOuts = departures.asReadonly();

/** Forgets the person who leaves: one way for every kind of sign-out. */
@Injectable({ providedIn: 'root' })
export class PersonalDataService {
  private readonly resets: (() => void)[] = [];
  private readonly forgotten = new Subject<void>();
  /** For what has to be done, not only forgotten. All kept values are back at their first by then. */
  readonly forgotten$ = this.forgotten.asObservable();

  constructor(
    private readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly cache: ResponseCacheService,
  ) {}

  /** A value for a service to publish, which goes back to `first` at each sign-out. */
  kept<T>(first: T): BehaviorSubject<T> {
    const values = new BehaviorSubject(first);
    this.resets.push(() => values.next(first));
    return values;
  }

  /** The same as a signal, for what templates read or a service keeps to itself. */
  keptSignal<T>(first: T): WritableSignal<T> {
    const value = signal(first);
    this.resets.push(() => value.set(first));
    return value;
  }

  async forget(): Promise<void> {
    departures.update((count) => count + 1);
    this.cache.clear();
    for (const key of personalPageKeys) this.pageStore.remove(key);
    // Asked for in one go, so that nothing read after this call still finds the person.
    const removals = [
      ...personalKeys.map((key) => this.storage.remove(key)),
      ...personalFamilies.map((family) => this.storage.removeAll(family)),
    ];
    for (const reset of this.resets) reset();
    this.forgotten.next();
    await Promise.all(removals);
  }
}

/** What the person who left was waiting for: it neither comes nor fails, so no step after it is taken. */
export function dropped(): Promise<never> {
  return new Promise(() => undefined);
}

/** For work in several steps: none is taken for somebody who has left since the one before. */
export async function stayed<T>(step: Promise<T>): Promise<T> {
  const before = signOuts();
  const answer = await step;
  return signOuts() === before ? answer : dropped();
}
