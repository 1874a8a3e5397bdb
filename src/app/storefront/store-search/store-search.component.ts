/*
 * Takes what is typed in a store's front, fetches suggestions for it and leads to the page of
 * results. Typed text goes through `texts$`, which waits for a pause before it asks the server;
 * the answers land in `wordsSearches`. Whether the box is open is kept apart from what it holds,
 * so it can close and open again without a new request. Clearing the bar resets both and restarts
 * the stream, while a search closes the box and navigates with the store's data in the query.
 */
import { Component, computed, input, model, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Params } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { debounceTime, distinctUntilChanged, filter, repeat, Subject, switchMap, takeUntil } from 'rxjs';
import { KeyboardService } from '../../device/keyboard.service';
import type { Market } from '../../markets/market.model';
import { storePage } from '../../markets/store-page';
import { AlgoliaService, type Suggestion } from '../../products/algolia.service';
import { FirebaseService } from '../../shell/core/firebase.service';
import { logFailure } from '../../shell/core/log-failure';
import { SearchBarComponent } from '../../shell/widgets/search-bar.component';
import { ServerMarkupComponent } from '../../shell/widgets/server-markup.component';
import { SteadyTapsDirective } from '../../shell/widgets/steady-taps.directive';

/**
 * Shorter texts never reach the pause or the server: "a" is dropped, "ar" passes.
 */
const fewestLetters = 2;
/** In milliseconds. */
const typingPause = 500;

/** The search bar of a store front, with suggestions. It stands in the header itself: a toolbar would cut them off. */
@Component({
  selector: 'app-store-search',
  imports: [IonIcon, SearchBarComponent, ServerMarkupComponent, SteadyTapsDirective],
  templateUrl: './store-search.component.html',
  styles: `
    :host {
      position: relative;
      display: block;
      padding-bottom: var(--v-2);
      background: var(--v-surface);
    }
    .box {
      position: absolute;
      z-index: 1;
      top: 100%;
      inset-inline: var(--v-page);
      max-height: 40dvh;
      overflow-y: auto;
      box-shadow: var(--v-shadow-float);
    }
    p {
      margin: 0;
      padding: var(--v-4);
    }
  `,
  host: { '[inert]': '!market()' },
})
export class StoreSearchComponent {
  /** Null while the page reads its store: until then the bar only keeps its place. */
  readonly market = input.required<Market | null>();
  /** What the page adds to the address of the results, which read only `isSalesForce` of it. `cartId` is a category. */
  readonly queryParams = input<Params>();
  /**
   * A model, so the page around it can bind the text both ways. Setting it asks for no
   * suggestions; only `typed` feeds the stream.
   */
  readonly searchTerm = model('');

  protected readonly wordsSearches = signal<Suggestion[]>([]);
  protected readonly queries = computed(() => this.wordsSearches().map(({ query }) => query));
  /**
   * False at first, true from a clearing of the bar until the next suggestions arrive.
   */
  protected readonly showTopWords = signal(false);
  protected readonly autocompleteBoxStatus = signal(false);
  private readonly texts$ = new Subject<string>();
  private readonly cleared$ = new Subject<void>();

  constructor(
    private readonly firebaseService: FirebaseService,
    private readonly keyboard: KeyboardService,
    private readonly navController: NavController,
    algoliaService: AlgoliaService,
  ) {
    // With "ar", "arr" and "arro" typed 100 ms apart, only "arro" is asked, 500 ms after the last
    // letter. A newer text makes `switchMap` ignore an older answer still on its way. The failure
    // is caught inside it, since an error in the outer stream would end the suggestions for good.
    // `takeUntilDestroyed` stands after `repeat`, so that leaving the page ends the stream instead
    // of starting it anew.
    this.texts$
      .pipe(
        filter((text) => text.length >= fewestLetters),
        debounceTime(typingPause),
        distinctUntilChanged(),
        switchMap((text) => algoliaService.autocompleteSearch(text).catch(logFailure('Suggestions'))),
        // A cleared bar begins anew: what was on its way is dropped, and the same text is asked again.
        takeUntil(this.cleared$),
        repeat(),
        takeUntilDestroyed(),
      )
      .subscribe((words) => {
        // After a failed request there is no list, and the earlier suggestions stay. An empty list
        // does pass and replaces them.
        if (!words) return;
        this.showTopWords.set(false);
        this.wordsSearches.set(words);
      });
  }

  disabledAutocomplete(): void {
    this.autocompleteBoxStatus.set(false);
  }

  searchOnCancel(): void {
    // Comes first: it ends a running pause or request, so no late answer can refill the list
    // emptied below.
    this.cleared$.next();
    this.searchTerm.set('');
    this.wordsSearches.set([]);
    this.showTopWords.set(true);
    this.disabledAutocomplete();
  }

  /**
   * Opens the box at once, before the pause is over, so until the answer comes it holds the
   * suggestions of an earlier text.
   */
  protected typed(): void {
    this.autocompleteBoxStatus.set(true);
    this.texts$.next(this.searchTerm());
  }

  /** The magnifier clears, as the cross does. */
  protected tapped({ target }: Event): void {
    // The target may be an element inside the icon or button, so its ancestors are searched too. A
    // tap elsewhere in the bar only opens the box again.
    if ((target as Element).closest('ion-icon, button')) this.searchOnCancel();
    else this.autocompleteBoxStatus.set(true);
  }

  protected async search(text: string): Promise<void> {
    // Read once, so the address and its query describe the same store even if the input changes
    // meanwhile.
    const market = this.market();
    if (!market) return;
    this.disabledAutocomplete();
    this.keyboard.hide();
    // The searched text may differ from what stands in the bar, so the bar is brought in line with
    // it.
    this.searchTerm.set(text);
    // Not awaited: the event neither delays the results nor, when it fails, keeps them from
    // opening.
    this.firebaseService
      .registerFirebaseEvent('search', { search_term: text })
      .catch(logFailure('Analytics'));
    // The page's own parameters are spread last, so they win over those of the same name here.
    // When the page gives none, the spread adds nothing.
    await this.navController.navigateForward(storePage('product-list-search', market.id), {
      queryParams: {
        marketId: market.id,
        name_product: text,
        productMarkets: market.product_markets,
        cnpj: market.cnpj,
        marketCashback: market.is_cashback,
        marketIsWholesale: market.is_wholesale,
        marketIsExternal: market.is_external_sale,
        toogleStatus: false,
        codFilial: market.external_code,
        ...this.queryParams(),
      },
    });
  }
}
