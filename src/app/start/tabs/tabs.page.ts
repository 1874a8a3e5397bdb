import { Component, ElementRef, type OnInit, signal, viewChild, viewChildren } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import type { ViewWillEnter, ViewWillLeave } from '@ionic/angular/common';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { NavController } from '@ionic/angular/nav-controller';
import { addIcons } from 'ionicons';
import {
  home,
  homeOutline,
  person,
  personOutline,
  pricetag,
  pricetagOutline,
  receipt,
  receiptOutline,
  search,
  searchOutline,
} from 'ionicons/icons';
import { withNext } from '../../account/next-page';
import type { User } from '../../account/user.model';
import { UserService } from '../../account/user.service';
import { HapticsService } from '../../device/haptics.service';
import { StorageService } from '../../device/storage.service';
import { endsStoresTab, TabBarService } from '../../shell/core/tab-bar.service';
import { VersionService } from '../../shell/core/version.service';
import { UnrecordedPagesDirective } from '../unrecorded-pages.directive';
import { endHiddenPages, type KeptPage } from './kept-pages';

addIcons({
  home,
  homeOutline,
  person,
  personOutline,
  pricetag,
  pricetagOutline,
  receipt,
  receiptOutline,
  search,
  searchOutline,
});

/** Holds the tabs' pages over the bar that leads to them. */
@Component({
  selector: 'app-tabs',
  imports: [IonIcon, IonLabel, IonRouterOutlet, IonTabBar, IonTabButton, UnrecordedPagesDirective],
  templateUrl: './tabs.page.html',
  styles: `
    ion-router-outlet {
      position: relative;
      flex: 1;
    }
  `,
})
export class TabsPage implements OnInit, ViewWillEnter, ViewWillLeave {
  protected readonly tabs = [
    { name: 'menu', label: 'Inicio', icon: 'home', open: () => this.openTab('/tabs/menu') },
    { name: 'market', label: 'Busca', icon: 'search', open: () => this.openTab('/tabs/market') },
    { name: 'discount', label: 'Descontos', icon: 'pricetag', open: () => this.openTab('/tabs/discount') },
    { name: 'orders', label: 'Pedidos', icon: 'receipt', open: () => this.redirectOrders() },
    { name: 'profile', label: 'Perfil', icon: 'person', open: () => this.openProfile() },
  ];
  protected readonly selected = signal<string | undefined>(undefined);
  protected readonly tabBarVisible = this.tabBar.visible;
  /** The servers no longer work with this version: no tab leads on. */
  protected readonly forceUpdate = signal(false);
  protected readonly phoneVerified = signal(false);

  private readonly outlet = viewChild.required(IonRouterOutlet);
  private readonly buttons = viewChildren<IonTabButton, ElementRef<HTMLElement>>(IonTabButton, {
    read: ElementRef,
  });
  /** The tab's page, while a page outside the tabs lies over it, such as sign-in. */
  private covered?: HTMLElement;

  constructor(
    private readonly userService: UserService,
    private readonly versionService: VersionService,
    private readonly storage: StorageService,
    private readonly tabBar: TabBarService,
    private readonly haptics: HapticsService,
    private readonly navController: NavController,
    private readonly router: Router,
  ) {
    userService.userSubject.pipe(takeUntilDestroyed()).subscribe((user) => this.follow(user));
  }

  ngOnInit(): void {
    void this.markTourPresented();
    void this.userService.getCurrentUser().then((user) => this.follow(user));
    void this.versionService.needUpdateVersion().then((needed) => this.forceUpdate.set(needed));
  }

  // When a page outside the tabs covers them, the toolkit tells only this component: the tab's page hears it from here.
  ionViewWillLeave(): void {
    this.covered = this.shownPage()?.element;
    dispatch(this.covered, 'ionViewWillLeave', 'ionViewDidLeave');
  }

  ionViewWillEnter(): void {
    // The customer may come back to another page of the tabs. The toolkit tells that one itself.
    if (this.covered === this.shownPage()?.element) {
      dispatch(this.covered, 'ionViewWillEnter', 'ionViewDidEnter');
    }
    this.covered = undefined;
  }

  protected open(tap: Event): void {
    // Ionic would go to the page where the customer left the tab; here a tab always opens with its first page.
    tap.stopPropagation();
    this.haptics.notification('success');
    const { tab } = (tap as CustomEvent<{ tab: string }>).detail;
    this.tabs.find(({ name }) => name === tab)?.open();
  }

  /** Once another page shows: ends the hidden ones to which nobody is to come back. */
  protected endPagesLeft(): void {
    const endsStores = this.router.lastSuccessfulNavigation()?.extras.info === endsStoresTab;
    const isOver = ({ stackId }: KeptPage) => stackId === 'market' && stackId !== this.selected();
    if (endsStores) endHiddenPages(this.outlet(), isOver);
    this.endFormerAddress();
  }

  /** The toolkit's tabs listen to keys, but without an address of their own they take no focus. */
  protected letKeysReachTabs(): void {
    for (const { nativeElement } of this.buttons()) {
      nativeElement.shadowRoot?.querySelector('a')?.setAttribute('tabindex', '0');
    }
  }

  /**
   * Once the customer has left the pages on which an address is added, all of them end, so that the next address
   * begins with empty ones.
   */
  private endFormerAddress(): void {
    const isOfAddress = ({ url }: KeptPage) =>
      /\/(add-address-maps|confirm-location|confirm-address)/.test(url);
    const shown = this.shownPage();
    if (shown && !isOfAddress(shown)) endHiddenPages(this.outlet(), isOfAddress);
  }

  private shownPage(): KeptPage | undefined {
    return this.outlet().getLastRouteView(this.selected());
  }

  private openTab(path: string): void {
    void this.navController.navigateForward(path, { animationDirection: 'back' });
  }

  private async redirectOrders(): Promise<void> {
    if (await this.userService.getCurrentUser()) return this.openTab('/tabs/orders');
    await this.navController.navigateForward('/auth/login', withNext('/tabs/orders'));
  }

  private openProfile(): void {
    void this.navController.navigateRoot('/tabs/profile');
  }

  private async markTourPresented(): Promise<void> {
    const presented = await this.storage.get<boolean>('tourPresented');
    if (!presented) await this.storage.set('tourPresented', true);
  }

  /** The dot on "Perfil" asks for a verified phone. */
  private follow(user: User | null): void {
    if (user) this.phoneVerified.set(user.phone_verified === true);
  }
}

function dispatch(page: HTMLElement | undefined, ...events: string[]): void {
  for (const event of events) page?.dispatchEvent(new CustomEvent(event));
}
