import { Injectable, signal, type WritableSignal } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';
import { FileService } from '../../device/file.service';
import { PageStoreService } from '../../device/page-store.service';
import { ResponseCacheService } from '../../device/response-cache.service';
import { StorageService } from '../../device/storage.service';
import { personalFamilies, personalKeys, personalPageKeys } from '../../device/stored-keys';

const signOutCount = signal(0);

/**
 * How many sign-outs there were. Work that finds another number at its end than at its beginning was done for
 * a customer who has signed out. The mechanisms of this folder look at it, so that pages needn't.
 */
export const signOuts = signOutCount.asReadonly();

/**
 * Makes the app forget the customer who signs out, whichever way that happens. A service or page that holds
 * something of his holds it in a `kept` or `keptSignal`, and need do nothing more.
 */
@Injectable({ providedIn: 'root' })
export class PersonalDataService {
  private readonly resets: (() => void)[] = [];
  private readonly forgotten = new Subject<void>();
  /** Tells of each sign-out, when all kept values are already reset: for those who have to do more than forget. */
  readonly forgotten$ = this.forgotten.asObservable();

  constructor(
    private readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly cache: ResponseCacheService,
    private readonly files: FileService,
  ) {}

  /** A value for a service to publish. Each sign-out sets it back to `first`. */
  kept<T>(first: T): BehaviorSubject<T> {
    const values = new BehaviorSubject(first);
    this.resets.push(() => values.next(first));
    return values;
  }

  /** Like `kept`, but a signal: for what templates read or a service keeps to itself. */
  keptSignal<T>(first: T): WritableSignal<T> {
    const value = signal(first);
    this.resets.push(() => value.set(first));
    return value;
  }

  async forget(): Promise<void> {
    signOutCount.update((count) => count + 1);
    this.cache.clear();
    for (const key of personalPageKeys) this.pageStore.remove(key);
    // The store works in the order of the calls. All removals are called before the first wait, so that no later
    // read finds the customer's data.
    const removals = [
      ...personalKeys.map((key) => this.storage.remove(key)),
      ...personalFamilies.map((family) => this.storage.removeAll(family)),
      this.files.removeCopies(),
    ];
    for (const reset of this.resets) reset();
    this.forgotten.next();
    await Promise.all(removals);
  }
}

/**
 * A promise that never ends, to be returned in place of an answer whose customer has signed out: the code
 * that waits for the answer goes no further, and the next customer hears nothing of it.
 */
export function dropped(): Promise<never> {
  return new Promise(() => undefined);
}

/**
 * For work in several steps: `const user = await stayed(this.getCurrentUser())`. When the customer signs out
 * during the step, the wait never ends, so that no later step is taken in the name of whoever signs in next.
 */
export async function stayed<T>(step: Promise<T>): Promise<T> {
  const signOutsBefore = signOuts();
  try {
    return await step;
  } finally {
    if (signOuts() !== signOutsBefore) await dropped();
  }
}
