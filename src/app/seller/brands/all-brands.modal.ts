/*
 * Lets the customer pick a brand or an industry from a list that grows page by page, and closes
 * with the choice. The chosen kind starts the list afresh; letter and text filter only what has
 * been loaded. Because a filter can leave few logos, an effect keeps asking for further pages
 * until enough are shown or the list can give no more. Whoever opens it receives the chosen maker,
 * or undefined if it is closed without one.
 */
import { Component, computed, effect, input, linkedSignal, signal, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { SellerCustomer } from '../../account/user.model';
import { KeyboardService } from '../../device/keyboard.service';
import { failureOf } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { type Page, PagedList } from '../../shell/core/paged-list';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { MorePagesComponent } from '../../shell/widgets/more-pages.component';
import { NoHitsComponent } from '../../shell/widgets/no-hits.component';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { searchFor, withoutAccents } from '../../shell/widgets/without-accents';
import { SalesCatalogueService } from '../sales-catalogue.service';
import { TabStripComponent } from '../tab-strip.component';
import { MakerLogoComponent } from './maker-logo.component';
import {
  categorizeBrands,
  type ChosenMaker,
  chosenMaker,
  type Maker,
  type MakerKind,
  makerKinds,
  readMakers,
  shortName,
} from './makers';

/**
 * Longer than one character, so it cannot be taken for one of the letters.
 */
const everyLetter = 'A-Z';
/** Scrolling asks for the next page, and with fewer logos than this there may be nothing to scroll. */
const screenful = 24;

/** All brands or industries by initial. A letter or a text narrows them, whichever was given last. */
@Component({
  selector: 'app-modal-all-brands',
  imports: [
    BackArrowComponent,
    IonContent,
    IonHeader,
    IonSpinner,
    IonToolbar,
    LoadFailedComponent,
    MakerLogoComponent,
    MorePagesComponent,
    NoHitsComponent,
    SearchBarComponent,
    TabStripComponent,
  ],
  templateUrl: './all-brands.modal.html',
  styles: `
    .v-page {
      padding-top: var(--v-1);
    }
    .letters {
      gap: var(--v-1);
    }
    .v-chip {
      justify-content: center;
      min-width: var(--v-touch);
    }
    h2 {
      font: var(--v-bold) var(--v-t-title) / var(--v-l-title) var(--v-font);
    }
    .logos {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(4.75rem, 1fr));
      gap: var(--v-3) var(--v-1);
    }
    ion-spinner {
      justify-self: center;
    }
  `,
})
export class AllBrandsModal {
  readonly customer = input.required<SellerCustomer>();
  readonly filterBy = input.required<MakerKind>();

  protected readonly filters = makerKinds;
  /**
   * Starts with the kind the opener asked for; a tab can override it until that input changes.
   */
  protected readonly filtersSelect = linkedSignal(() => this.filterBy());
  protected readonly filterLetter = [everyLetter, ...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'.split('')];
  protected readonly selectedLetter = signal(everyLetter);
  protected readonly search = signal('');
  /**
   * The list counts its pages from 0 and the server from 1, so page 0 is requested as 1. The id is
   * the key of an entry.
   */
  protected readonly brands = new PagedList<MakerKind, Maker>(
    (kind, page) => this.fetchMoreBrands(kind, page + 1),
    ({ id }) => id,
  );
  private readonly shown = computed(() => {
    // An empty initial lets every name pass, for each string starts with the empty one. The letter
    // is lowered because it is compared with a normalised name, which has to be lower case as
    // well.
    const initial = this.selectedLetter() === everyLetter ? '' : this.selectedLetter().toLowerCase();
    const isMeant = searchFor(this.search());
    return this.brands
      .items()
      .filter(({ name }) => withoutAccents(name).startsWith(initial) && isMeant(name));
  });
  protected readonly categorizedBrands = computed(() => categorizeBrands(this.shown()));
  /**
   * Counts the logos left after filtering, not those loaded. If 60 are loaded and 5 match the
   * search, the next page is fetched; with 24 matches it waits for scrolling.
   */
  protected readonly needsNextPage = computed(
    () => this.brands.hasMore() && !this.brands.stuck() && this.shown().length < screenful,
  );
  protected readonly shortName = shortName;

  constructor(
    private readonly catalogue: SalesCatalogueService,
    private readonly modalController: ModalController,
    protected readonly keyboard: KeyboardService,
  ) {
    effect(() => {
      const kind = this.filtersSelect();
      // Untracked, so that only another kind restarts the list and not the signals read while
      // loading.
      void untracked(() => this.brands.first(kind));
    });
    effect(() => {
      // Reading the items has this run again after each page, for one page may not be enough.
      this.brands.items();
      // A failure is logged here, since nobody awaits this promise. A list that is stuck does not
      // ask again, which keeps the effect from repeating a failing request.
      if (this.needsNextPage()) void untracked(() => this.brands.next().catch(logFailure('Further brands')));
    });
  }

  static open(
    modals: ModalController,
    customer: SellerCustomer,
    filterBy: MakerKind,
  ): Promise<ChosenMaker | undefined> {
    const htmlAttributes = { 'aria-label': 'Marcas e indústrias' };
    return openModal(modals, {
      component: AllBrandsModal,
      componentProps: { customer, filterBy },
      htmlAttributes,
    });
  }

  /**
   * Clears the text, as searching resets the letter: only one of the two filters is in force at a
   * time.
   */
  protected filterByLetter(letter: string): void {
    this.search.set('');
    this.selectedLetter.set(letter);
  }

  protected searchBrand(text: string): void {
    this.search.set(text);
    this.selectedLetter.set(everyLetter);
  }

  protected showAll(): void {
    this.filterByLetter(everyLetter);
  }

  protected async openModalDetailBrand(maker: Maker): Promise<void> {
    // The kind goes along with the maker, because both kinds share this list.
    await this.modalController.dismiss(chosenMaker(this.filtersSelect(), maker));
  }

  protected async dismiss(): Promise<void> {
    // Closes without a value, which the opener sees as undefined.
    await this.modalController.dismiss();
  }

  /** The server never says that a page is the last one: it refuses the page after it. */
  private async fetchMoreBrands(kind: MakerKind, page: number): Promise<Page<Maker>> {
    try {
      const items = await readMakers(this.catalogue, this.customer(), kind, page);
      // An empty page ends the list too, in case the server answers with one instead of refusing.
      return { items, last: items.length === 0 };
    } catch (reason) {
      // The text has to match the server's message to the letter. Any other failure is passed on,
      // so that a lost connection is not mistaken for the end of the list.
      if (failureOf(reason).detail !== 'Página inválida.') throw reason;
      return { items: [], last: true };
    }
  }
}
