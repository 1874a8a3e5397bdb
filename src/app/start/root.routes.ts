import type { Routes } from '@angular/router';
import { AuthPageModule } from '../account/auth.module';
import type { PageLook } from '../shell/core/page-look';
import { TabsPageModule } from './tabs/tabs.module';

const white: PageLook = { statusBar: 'white' };
const party: PageLook = { statusBar: 'party', personal: true };

/** An address that none of these takes leaves the current screen in place. */
export const rootRoutes: Routes = [
  { path: '', loadChildren: () => TabsPageModule },
  {
    path: 'home',
    data: white,
    loadComponent: () => import('./first-start/home.page').then((m) => m.HomePage),
  },
  {
    path: 'force-update',
    data: white,
    loadComponent: () => import('./force-update/force-update.page').then((m) => m.ForceUpdatePage),
  },
  {
    path: 'location/permission',
    data: { statusBar: 'ground' } satisfies PageLook,
    loadComponent: () => import('./location-permission/location.page').then((m) => m.LocationPage),
  },
  // No screen leads here: the tabs have the same page.
  {
    path: 'selection-detail',
    data: { inStore: 'market-id' } satisfies PageLook,
    loadChildren: () =>
      import('../loyalty/selection/selection-detail.module').then((m) => m.SelectionDetailPageModule),
  },
  {
    path: 'cashback',
    data: { personal: true } satisfies PageLook,
    loadChildren: () => import('../loyalty/wallet/cashback.module').then((m) => m.CashbackPageModule),
  },
  // No screen leads here: the tabs have the same page.
  { path: 'menu', loadComponent: () => import('../home/menu/menu.page').then((m) => m.MenuPage) },
  {
    path: 'prize-draw',
    data: party,
    loadChildren: () => import('../loyalty/prize-draw/prize-draw.module').then((m) => m.PrizeDrawModule),
  },
  { path: 'auth', data: { personal: true } satisfies PageLook, loadChildren: () => AuthPageModule },
  // No screen leads here: the tabs have the same page.
  {
    path: 'confirm-address',
    data: { ...white, personal: true },
    loadComponent: () =>
      import('../addresses/confirm-address/confirm-address.page').then((m) => m.ConfirmAddressPage),
  },
  {
    path: 'borcelo-go',
    data: white,
    loadComponent: () => import('../markets/borcelo-go/borcelo-go.page').then((m) => m.BorceloGoPage),
  },
  {
    path: 'opa',
    data: white,
    loadComponent: () =>
      import('../seller/mock-ups/all-suggestion-lists.page').then((m) => m.AllSuggestionListsPage),
  },
  {
    path: 'ixi',
    data: white,
    loadComponent: () =>
      import('../seller/mock-ups/all-brand-industry.page').then((m) => m.AllBrandIndustryPage),
  },
  {
    path: 'queisso',
    data: white,
    loadComponent: () =>
      import('../seller/mock-ups/list-products-industry.page').then((m) => m.ListProductsIndustryPage),
  },
  {
    path: 'teste',
    data: white,
    loadComponent: () =>
      import('../seller/mock-ups/detail-list-suggestion.page').then((m) => m.DetailListSuggestionPage),
  },
  {
    path: 'cliente-vendaro',
    loadChildren: () =>
      import('../loyalty/offers/cliente-vendaro.module').then((m) => m.ClienteVendaroModule),
  },
  {
    path: 'birthday-vendaro',
    data: party,
    loadChildren: () =>
      import('../loyalty/birthday/detail-birthday-vendaro.module').then((m) => m.DetailBirthdayVendaroModule),
  },
];
