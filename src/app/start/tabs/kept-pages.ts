import type { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';

/** A page that the tabs' outlet keeps, shown or hidden. `stackId` names its tab. */
export type KeptPage = NonNullable<ReturnType<IonRouterOutlet['getLastRouteView']>>;

/**
 * Ends those of the hidden pages that are over, so that their addresses open new ones. The toolkit can only
 * empty the tab that it enters, so this reaches into its list of all tabs' pages.
 */
export function endHiddenPages(outlet: IonRouterOutlet, isOver: (page: KeptPage) => boolean): void {
  const { stackCtrl } = outlet as unknown as { stackCtrl: { views: KeptPage[]; activeView?: KeptPage } };
  const ended = stackCtrl.views.filter((page) => page !== stackCtrl.activeView && isOver(page));
  stackCtrl.views = stackCtrl.views.filter((page) => !ended.includes(page));
  for (const page of ended) {
    page.ref.destroy();
    page.unlistenEvents();
  }
}
