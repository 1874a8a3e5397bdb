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
import { NavController } from '@ionic/angular/nav-controller';
import { settings } from '../../settings/settings';
import { uncoverPagesAfterOverlays } from '../device/overlays';
import { beforePagesEnter, ignoreTaps } from '../device/page-entries';
import { StatusBarService } from '../device/status-bar.service';
import { VisitService } from '../markets/visit.service';
import { HttpService } from '../shell/core/http.service';
import { closeModals } from '../shell/core/open-modal';
import type { PageLook } from '../shell/core/page-look';
import { TabBarService } from '../shell/core/tab-bar.service';

const colors = { theme: settings.color, white: '#ffffff', ground: '#f3f4f8', party: '#fdf3cd' };

/** Keeps what lies around and over the pages, bars and sheets, and the store in step with the page that is shown. */
@Injectable({ providedIn: 'root' })
export class FrameService {
  /** The ids of the stores to which the open pages belong. */
  private readonly stores = new WeakMap<Element, string | undefined>();
  private heedTaps: () => void = () => undefined;

  constructor(
    private readonly router: Router,
    private readonly navController: NavController,
    private readonly http: HttpService,
    private readonly tabBar: TabBarService,
    private readonly statusBar: StatusBarService,
    private readonly visits: VisitService,
  ) {}

  followPages(): void {
    uncoverPagesAfterOverlays();
    beforePagesEnter((page) => this.enterStore(this.storeOf(page)));
    this.statusBar.followOverlays();
    this.router.events.subscribe((event) => {
      if (event instanceof ResolveEnd) this.leaveFor(storeIdOf(event.state.root));
      // The page before it stays.
      if (event instanceof NavigationCancel || event instanceof NavigationError) {
        this.heedTaps();
        this.enterStore(storeIdOf(this.route));
      }
      if (event instanceof NavigationEnd) {
        this.heedTaps();
        this.frame(lookOf(this.route));
      }
      if (event instanceof RoutesRecognized && pathOf(event.urlAfterRedirects) !== pathOf(this.router.url)) {
        void closeModals();
      }
    });
    this.http.signInEnded$.subscribe(() => {
      void closeModals();
      void this.navController.navigateForward('/auth');
    });
  }

  private get route(): ActivatedRouteSnapshot {
    return this.router.routerState.snapshot.root;
  }

  /** While a page is swiped away, the address is still its own: the page under it tells by what it was opened with. */
  private storeOf(page: Element): string | undefined {
    if (!this.stores.has(page)) this.stores.set(page, storeIdOf(this.route));
    return this.stores.get(page);
  }

  /**
   * Enters the store before its page is made: what that asks for first is meant for its own store. The former page
   * still shows for a moment, in which a tap on it would be for the wrong one.
   */
  private leaveFor(marketId: string | undefined): void {
    if (marketId !== undefined && !this.visits.isIn(marketId)) this.heedTaps = ignoreTaps();
    this.enterStore(marketId);
  }

  private enterStore(marketId: string | undefined): void {
    if (marketId !== undefined) this.visits.enter(marketId);
  }

  private frame({ tabBar = true, statusBar = 'theme' }: PageLook): void {
    if (tabBar) this.tabBar.show();
    else this.tabBar.hide();
    if (statusBar === 'hidden') return this.statusBar.hide();
    this.statusBar.show();
    this.statusBar.setBackground(colors[statusBar]);
  }
}

/** Of the store that the address names; undefined for a page outside of stores. */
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
