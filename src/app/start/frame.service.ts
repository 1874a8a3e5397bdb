import { Injectable } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  NavigationCancel,
  NavigationEnd,
  NavigationError,
  ResolveEnd,
  Router,
  RoutesRecognized,
} from '@angular/router';
import { ReplaySubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { hideSheetsUnderSheets, uncoverPagesAfterOverlays } from '../device/overlays';
import { beforePagesEnter, ignoreTaps } from '../device/page-entries';
import { StatusBarService } from '../device/status-bar.service';
import { VisitService } from '../markets/visit.service';
import { closeModals } from '../shell/core/open-modal';
import type { PageLook } from '../shell/core/page-look';
import { TabBarService } from '../shell/core/tab-bar.service';
import { pageKind } from './page-kind';

/** The colours of the strip under the status bar, by the `statusBar` of a route. */
const colors = { theme: settings.color, white: '#ffffff', ground: '#f3f4f8', party: '#fdf3cd' };

/**
 * Keeps what surrounds the pages in step with the one on the screen: tab bar and status bar, open sheets, and
 * the store in which the customer is. Tells which pages he opens.
 */
@Injectable({ providedIn: 'root' })
export class FrameService {
  private readonly openedPages = new ReplaySubject<string>();
  /** The kind of each page that has been opened since the start, in their order. */
  readonly openedPages$ = this.openedPages.asObservable();
  /** The store id with which each open page was opened; undefined for a page outside of stores. */
  private readonly storeIds = new WeakMap<Element, string | undefined>();
  private heedTapsAgain: () => void = () => undefined;

  constructor(
    private readonly router: Router,
    private readonly tabBar: TabBarService,
    private readonly statusBar: StatusBarService,
    private readonly visits: VisitService,
  ) {}

  followPages(): void {
    uncoverPagesAfterOverlays();
    hideSheetsUnderSheets();
    beforePagesEnter((page) => this.enterStore(this.storeIdOfPage(page)));
    this.statusBar.followOverlays();
    this.router.events.subscribe((event) => {
      if (event instanceof RoutesRecognized && pathOf(event.urlAfterRedirects) !== pathOf(this.router.url)) {
        void closeModals();
      }
      if (event instanceof ResolveEnd) this.leaveFor(storeIdOf(event.state.root));
      if (event instanceof NavigationCancel || event instanceof NavigationError) this.stay();
      if (event instanceof NavigationEnd) this.arrive();
    });
  }

  /**
   * Another page is about to be made. If it belongs to a store, the app enters that store now, because the
   * page asks its first questions while it is being made. The former page still shows for a moment: a tap on
   * it would count for the wrong store, and is ignored.
   */
  private leaveFor(storeId: string | undefined): void {
    if (storeId !== undefined && !this.visits.isIn(storeId)) this.heedTapsAgain = ignoreTaps();
    this.enterStore(storeId);
  }

  /** The page that was about to be made doesn't come. */
  private stay(): void {
    this.heedTapsAgain();
    this.enterStore(storeIdOf(this.currentRoute));
  }

  private arrive(): void {
    this.heedTapsAgain();
    this.showBars(lookOf(this.currentRoute));
    this.openedPages.next(pageKind(this.currentRoute));
  }

  private enterStore(storeId: string | undefined): void {
    if (storeId !== undefined) this.visits.enter(storeId);
  }

  /**
   * Remembered from the page's first entry: when a swipe back uncovers it, the address is still that of the
   * page above.
   */
  private storeIdOfPage(page: Element): string | undefined {
    if (!this.storeIds.has(page)) this.storeIds.set(page, storeIdOf(this.currentRoute));
    return this.storeIds.get(page);
  }

  private showBars({ tabBar = true, statusBar = 'theme' }: PageLook): void {
    if (tabBar) this.tabBar.show();
    else this.tabBar.hide();
    if (statusBar === 'hidden') return this.statusBar.hide();
    this.statusBar.show();
    this.statusBar.setBackground(colors[statusBar]);
  }

  private get currentRoute(): ActivatedRouteSnapshot {
    return this.router.routerState.snapshot.root;
  }
}

/** The id of the store to which a route's page belongs; undefined for a page outside of stores. */
function storeIdOf(route: ActivatedRouteSnapshot): string | undefined {
  const { inStore } = lookOf(route);
  const parameters: Partial<Record<string, string>> = { ...route.queryParams, ...parametersOf(route) };
  return inStore && parameters[inStore];
}

function parametersOf(route: ActivatedRouteSnapshot | null): Partial<Record<string, string>> {
  return route ? { ...route.params, ...parametersOf(route.firstChild) } : {};
}

function lookOf(route: ActivatedRouteSnapshot | null): PageLook {
  return route ? { ...route.routeConfig?.data, ...lookOf(route.firstChild) } : {};
}

function pathOf(url: string): string {
  return url.replace(/[?#].*/, '');
}
