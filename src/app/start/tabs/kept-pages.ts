import type { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

export type KeptPage = NonNullable<ReturnType<IonRouterOutlet['getLastRouteView']>>;

/**
 * Ends the hidden pages that are over, so that their addresses open new ones. The toolkit empties only the
 * stack of the tab that it enters, and has no public way to the others.
 */
export function endHiddenPages(outlet: IonRouterOutlet, isOver: (page: KeptPage) => boolean): void {
  const stacks = (outlet as unknown as { stackCtrl: { views: KeptPage[]; activeView?: KeptPage } }).stackCtrl;
  const over = stacks.views.filter((page) => page !== stacks.activeView && isOver(page));
  stacks.views = stacks.views.filter((page) => !over.includes(page));
  for (const page of over) {
    page.ref.destroy();
    page.unlistenEvents();
  }
}
