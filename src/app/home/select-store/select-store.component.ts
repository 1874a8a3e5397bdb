import { Component, computed, injectAsync, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import { arrowForward, storefrontOutline } from 'ionicons/icons';
import {
  combineLatest,
  defer,
  distinctUntilChanged,
  EMPTY,
  filter,
  map,
  retry,
  skip,
  startWith,
  Subject,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs';
import { documentDigits, documentOf } from '../../account/document-of';
import { withNext } from '../../account/next-page';
import type { User } from '../../account/user.model';
import { BrowserService } from '../../device/browser.service';
import type { FavoriteMarket, Market } from '../../markets/market.model';
import { MarketService } from '../../markets/market.service';
import { OpenMarketService } from '../../markets/open-market.service';
import { ModalController } from '../../shell/core/modal-controller';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';

addIcons({ arrowForward, storefrontOutline });

/** The customer's favourite store: the shortest way into it, to its offers and to another one. */
@Component({
  selector: 'app-select-store',
  imports: [ButtonComponent, ButtonEmptyComponent, IonIcon, LoadFailedComponent],
  templateUrl: './select-store.component.html',
  styleUrl: './select-store.component.scss',
})
export class SelectStoreComponent {
  /** Null for a visitor. */
  readonly user = input<User | null>();
  /** The visitor goes to open an account: the first steps of a new user are due again. */
  // eslint-disable-next-line @angular-eslint/no-output-native -- no form stands around the card
  readonly reset = output<number>();

  protected readonly favorite = toSignal(this.marketService.favoriteMarket$, { requireSync: true });
  /** The store can't be read. The home tab's kinds of stores are those of its city, so they can't come either. */
  readonly failed = computed(() => this.unread() && !this.favorite());
  private readonly unread = signal(false);
  private readonly rereads = new Subject<void>();
  private readonly campaignUserService = injectAsync(() =>
    import('../../products/campaign-user.service').then((m) => m.CampaignUserService),
  );

  constructor(
    private readonly marketService: MarketService,
    private readonly openMarketService: OpenMarketService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
    private readonly browser: BrowserService,
    private readonly router: Router,
  ) {
    const user$ = toObservable(this.user).pipe(filter((user) => user !== undefined));
    // Who has just signed in must not see the visitors' store, or another customer's, while his own is on its way.
    user$
      .pipe(
        map((user) => documentDigits(documentOf(user))),
        distinctUntilChanged(),
        filter((document) => document !== this.favorite()?.document),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.marketService.setFavoriteMarket(null));
    combineLatest([user$, this.rereads.pipe(startWith(undefined))])
      .pipe(
        switchMap(([user]) => this.getFavoriteMarket(user)),
        takeUntilDestroyed(),
      )
      .subscribe((favorite) => this.marketService.setFavoriteMarket(favorite));
  }

  readAgain(): void {
    this.rereads.next();
  }

  protected create(): void {
    this.reset.emit(0);
    void this.navController.navigateForward('/auth/confirmModal', withNext('/tabs/menu'));
  }

  protected login(): void {
    void this.navController.navigateRoot('/auth/login', withNext('/tabs/menu'));
  }

  protected async openListStore(): Promise<void> {
    const { SelectYourStoreModal } = await import('../select-your-store/select-your-store.modal');
    await SelectYourStoreModal.open(this.modalController);
  }

  protected async marketDetail(market: Market): Promise<void> {
    await this.openMarketService.open(market, {
      questions: ['customer'],
      queryParams: { selectedCategory: market.category_id },
    });
  }

  protected async openOffers(favorite: FavoriteMarket): Promise<void> {
    const user = this.user();
    if (user) await this.openCrm(favorite, user);
    else this.openCrmSelect();
  }

  protected openCrmSelect(): void {
    void this.navController.navigateForward('/tabs/discount');
  }

  protected openEncarte(booklet?: string): void {
    if (booklet) void this.browser.openOutside(booklet);
  }

  private async openCrm({ market, document }: FavoriteMarket, user: User): Promise<void> {
    const isHere = pageOfTap(this.router);
    const campaigns = await this.campaignUserService();
    await campaigns.setCampaignMarketSelected(market);
    if (!isHere()) return;
    await this.navController.navigateForward('/cliente-vendaro/productlist-crm', {
      queryParams: { external_code: market.external_code, document, typeUser: user.company ? 'CNPJ' : 'CPF' },
    });
  }

  private getFavoriteMarket(user: User | null) {
    this.unread.set(false);
    return defer(() => waitedFor(this.marketService.getFavoriteMarket(documentOf(user)))).pipe(
      // After longer and longer pauses the card asks again; where it shows a store already, only a few times.
      retry({
        delay: (_, failures) => {
          if (this.favorite() && failures > 5) return EMPTY;
          this.unread.set(true);
          return timer(1000 * Math.min(2 ** failures, 60));
        },
      }),
      // A store that was chosen meanwhile is newer than this answer.
      takeUntil(this.marketService.favoriteMarket$.pipe(skip(1))),
    );
  }
}
