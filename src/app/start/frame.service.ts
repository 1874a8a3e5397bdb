import { Injectable } from '@angular/core';
import { type ActivatedRouteSnapshot, NavigationEnd, Router, RoutesRecognized } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { settings } from '../../settings/settings';
import { uncoverPagesAfterOverlays } from '../device/overlays';
import { beforePagesEnter } from '../device/page-entries';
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
    beforePagesEnter((page) => {
      const { inStore } = this.look;
      this.visits.enterPage(page, inStore && { marketId: this.parameters[inStore] });
    });
    this.statusBar.followOverlays();
    this.router.events.subscribe((event) => {
      if (event instanceof NavigationEnd) this.frame(this.look);
      if (event instanceof RoutesRecognized && pathOf(event.urlAfterRedirects) !== pathOf(this.router.url)) {
        void closeModals();
      }
    });
    this.http.signInEnded$.subscribe(() => {
      void closeModals();
      void this.navController.navigateForward('/auth');
    });
  }

  private get look(): PageLook {
    return lookOf(this.router.routerState.snapshot.root);
  }

  private get parameters(): Partial<Record<string, string>> {
    return parametersOf(this.router.routerState.snapshot.root);
  }

  private frame({ tabBar = true, statusBar = 'theme' }: PageLook): void {
    if (tabBar) this.tabBar.show();
    else this.tabBar.hide();
    if (statusBar === 'hidden') return this.statusBar.hide();
    this.statusBar.show();
    this.statusBar.setBackground(colors[statusBar]);
  }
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
