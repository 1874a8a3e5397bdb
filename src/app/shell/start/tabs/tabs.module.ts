import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { TabsPage } from './tabs.page';

const routes: Routes = [
  {
    path: 'tabs',
    component: TabsPage,
    children: [
      { path: 'menu', loadComponent: () => import('../../../markets/menu/menu.page').then((m) => m.MenuPage) },
    ],
  },
  { path: '', redirectTo: '/tabs/menu', pathMatch: 'full' },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class TabsPageModule {}
