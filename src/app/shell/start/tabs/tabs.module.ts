import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { MenuPage } from '../../../markets/menu/menu.page';
import { coming } from '../../widgets/coming';
import { TabsPage } from './tabs.page';

const routes: Routes = [
  {
    path: 'tabs',
    component: TabsPage,
    children: [
      { path: 'map', children: [] },
      {
        path: 'market',
        loadChildren: () => import('../../../markets/market.module').then((m) => m.MarketModule),
      },
      { path: 'wallet', ...coming('Cashback') },
      { path: 'favorites', ...coming('Favoritos') },
      { path: 'discount', ...coming('Descontos') },
      {
        path: 'orders',
        loadChildren: () => import('../../../orders/order.module').then((m) => m.OrderModule),
      },
      {
        path: 'profile/auth',
        loadChildren: () => import('../../../account/auth.module').then((m) => m.AuthPageModule),
      },
      {
        path: 'profile',
        loadChildren: () => import('../../../profile/profile.module').then((m) => m.ProfilePageModule),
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
