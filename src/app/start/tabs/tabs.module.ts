import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { AuthPageModule } from '../../account/auth.module';
import { MarketModule } from './market.module';
import { MenuPage } from '../../home/menu/menu.page';
import { OrderModule } from '../../orders/order.module';
import { ProfilePageModule } from '../../profile/profile.module';
import type { PageLook } from '../../shell/core/page-look';
import { TabsPage } from './tabs.page';

const personal: PageLook = { personal: true };

// The tables of the tabs' routes are small and come along, so that a tab's first page is one step away.
const routes: Routes = [
  {
    path: 'tabs',
    component: TabsPage,
    children: [
      // Empty: only the address "/tabs" leads here.
      { path: 'map', children: [] },
      {
        path: 'market',
        loadChildren: () => MarketModule,
      },
      {
        path: 'wallet',
        data: personal,
        loadChildren: () => import('../../loyalty/wallet/cashback.module').then((m) => m.CashbackPageModule),
      },
      {
        path: 'favorites',
        loadChildren: () => import('../../profile/favorites.module').then((m) => m.FavoritesPageModule),
      },
      {
        path: 'discount',
        loadChildren: () =>
          import('../../loyalty/offers/cliente-vendaro.module').then((m) => m.ClienteVendaroModule),
      },
      {
        path: 'orders',
        data: personal,
        loadChildren: () => OrderModule,
      },
      {
        path: 'profile/auth',
        data: personal,
        loadChildren: () => AuthPageModule,
      },
      {
        path: 'profile',
        data: personal,
        loadChildren: () => ProfilePageModule,
      },
      // The first screen of every start: it comes with the first bundle.
      { path: 'menu', component: MenuPage },
      { path: '', redirectTo: '/tabs/map', pathMatch: 'full' },
    ],
  },
  { path: '', redirectTo: '/tabs/menu', pathMatch: 'full' },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TabsPageModule {}
