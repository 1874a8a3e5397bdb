import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../shell/core/page-look';

const routes: Routes = [
  {
    path: '',
    data: { statusBar: 'white', inTab: true } satisfies PageLook & { inTab: boolean },
    loadComponent: () => import('./favorites/favorite-markets.page').then((m) => m.FavoriteMarketsPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class FavoritesPageModule {}
