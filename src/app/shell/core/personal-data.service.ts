import { Injectable } from '@angular/core';
import { FileService } from '../../device/file.service';
import { never } from '../../device/never';
import { PageService } from '../../device/page.service';
import { PageStoreService } from '../../device/page-store.service';
import { SplashScreenService } from '../../device/splash-screen.service';
import { StorageService } from '../../device/storage.service';
import { personalPageKeys, type StoredKey } from '../../device/stored-keys';
import { within } from './within';

/** In milliseconds. The new page tries again what the phone hasn't removed by then. */
const longestRemoval = 2000;

export interface Farewell {
  /** The address at which the app goes on; else the home tab. */
  next?: string;
  /** Said there. */
  word?: string;
  /** What is stored of somebody who has signed in in his place. */
  kept?: StoredKey[];
}

/**
 * Ends a customer's sign-in on this phone: removes what is stored of him, and starts the app anew. So no page, value or
 * late answer outlives him, and nobody else has to think of that.
 */
@Injectable({ providedIn: 'root' })
export class PersonalDataService {
  private readonly unheard = new Set<{ text: string }>();
  private isLeaving = false;

  constructor(
    private readonly storage: StorageService,
    private readonly pageStore: PageStoreService,
    private readonly files: FileService,
    private readonly page: PageService,
    private readonly splashScreen: SplashScreenService,
  ) {
    // Once more: the former page may have stored something in its last moment, or the phone have refused a removal.
    const kept = page.handover?.kept;
    if (kept) void this.remove(kept);
    storage.watchOtherTabs<{ id: unknown }>('user', (before, now) => {
      if (before && before.id !== now?.id && !this.isLeaving) this.startAnew();
    });
  }

  async forget({ next, word, kept = [] }: Farewell = {}): Promise<never> {
    // Several servers may refuse him in one breath.
    if (this.isLeaving) return never();
    this.isLeaving = true;
    this.splashScreen.show();
    const removal = this.remove(kept);
    this.storage.end();
    await within(longestRemoval, removal);
    this.startAnew(next, word, kept);
    return never();
  }

  /**
   * For a word that mustn't get lost with the page: when the app starts anew before `heard` has ended, it is said there. It
   * tells nothing personal, since the next person may read it.
   */
  sayAnyway(text: string, heard: Promise<unknown>): void {
    const word = { text };
    this.unheard.add(word);
    const end = () => this.unheard.delete(word);
    heard.then(end, end);
  }

  private async remove(except: StoredKey[]): Promise<void> {
    for (const key of personalPageKeys) this.pageStore.remove(key);
    await Promise.all([this.storage.removePersonal(except), this.files.removeCopies()]);
  }

  private startAnew(address = '/', word?: string, kept?: StoredKey[]): void {
    this.storage.end();
    const unheard = [...this.unheard].map(({ text }) => text);
    const words = [...new Set(word ? [word, ...unheard] : unheard)];
    this.page.startAnew({ address, words, kept });
  }
}
