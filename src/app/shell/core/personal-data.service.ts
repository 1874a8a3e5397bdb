import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import { PageStoreService } from '../../device/page-store.service';
import { personalFamilies, personalKeys } from '../../device/personal-keys';
import { ResponseCacheService } from '../../device/response-cache.service';
import { StorageService } from '../../device/storage.service';

/** What the web view keeps about the person. */
const personalTexts = ['segmented_campaign'];

/**
 * Forgets the person who leaves: one way for every kind of sign-out. A service that holds personal data in
 * memory empties it on `forgotten$`.
 */
@Injectable({ providedIn: 'root' })
export class PersonalDataService {
  private readonly forgotten = new Subject<void>();
  readonly forgotten$ = this.forgotten.asObservable();

  constructor(
    private readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly cache: ResponseCacheService,
  ) {}

  async forget(): Promise<void> {
    this.cache.clear();
    for (const key of personalTexts) this.pageStore.remove(key);
    // Asked for in one go, so that nothing read after this call still finds the person.
    const removals = [
      ...personalKeys.map((key) => this.storage.remove(key)),
      ...personalFamilies.map((beginning) => this.storage.removeAll(beginning)),
    ];
    this.forgotten.next();
    await Promise.allSettled(removals);
  }
}
