/*
 * Declares the route of a store's campaign page, with the tab bar set to false in its data and
 * codeLoaded as its guard.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { codeLoaded } from '../../shell/core/code-loaded';
import type { PageLook } from '../../shell/core/page-look';

const routes: Routes = [
  {
    path: ':market-id/selection/:id',
    data: { tabBar: false } satisfies PageLook,
    canActivate: [codeLoaded],
    // The import runs when the route is first opened, which keeps the page out of this module's
    // bundle.
    loadComponent: () => import('./selection-detail.page').then((m) => m.SelectionDetailPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class SelectionDetailPageModule {}
