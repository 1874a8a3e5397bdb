import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import type { PageLook } from '../shell/core/page-look';
import { coming } from '../shell/widgets/coming';

/** A white page without the tab bar. */
const alone: PageLook = { tabBar: false, statusBar: 'white' };
/** A white page above the tab bar. */
const white: PageLook = { statusBar: 'white' };

const routes: Routes = [
  {
    path: '',
    data: white,
    canActivate: [signedIn],
    loadComponent: () => import('./landing/profile.page').then((m) => m.ProfilePage),
  },
  {
    path: 'detail',
    data: alone,
    canActivate: [signedIn],
    loadComponent: () => import('./detail/profile-detail.page').then((m) => m.ProfileDetailPage),
  },
  { path: 'delete-user', canActivate: [signedIn], ...coming('Excluir conta') },
  { path: 'change-password', ...coming('Alterar senha') },
  {
    path: 'my-addresses',
    data: alone,
    loadComponent: () => import('../addresses/my-addresses/my-addresses.page').then((m) => m.MyAddressesPage),
  },
  { path: 'my-payment', ...coming('Formas de pagamento') },
  { path: 'my-campaigns', ...coming('Minhas campanhas') },
  { path: 'campaign-detail', ...coming('Campanha') },
  { path: 'favorite-markets', canActivate: [signedIn], ...coming('Lojas favoritas') },
  { path: 'chatbot', ...coming('Atendimento') },
  {
    path: 'page-seller',
    canActivate: [signedIn],
    data: white,
    loadComponent: () => import('../partner/page-seller/page-seller.page').then((m) => m.PageSellerPage),
  },
  {
    path: 'about',
    data: white,
    loadChildren: () => import('../help/about/about.module').then((m) => m.AboutPageModule),
  },
  { path: 'faq', loadChildren: () => import('../help/faq/faq.module').then((m) => m.FaqModule) },
  {
    path: 'terms',
    data: white,
    loadChildren: () => import('../help/framed/terms.module').then((m) => m.TermModule),
  },
  {
    path: 'policies',
    data: white,
    loadChildren: () => import('../help/framed/policies.module').then((m) => m.PolicyModule),
  },
  {
    path: 'add-address-maps',
    data: alone,
    loadComponent: () =>
      import('../addresses/add-address-maps/add-address-maps.page').then((m) => m.AddAddressMapsPage),
  },
  {
    path: 'add-address-maps-full',
    data: alone,
    loadComponent: () =>
      import('../addresses/add-address-maps-full/add-address-maps-full.page').then(
        (m) => m.AddAddressMapsFullPage,
      ),
  },
  {
    path: 'confirm-location',
    data: alone,
    loadComponent: () =>
      import('../addresses/confirm-location/confirm-location.page').then((m) => m.ConfirmLocationPage),
  },
  {
    path: 'confirm-address',
    data: alone,
    loadComponent: () =>
      import('../addresses/confirm-address/confirm-address.page').then((m) => m.ConfirmAddressPage),
  },
  {
    path: 'use-terms',
    data: white,
    loadChildren: () => import('../help/inline/use-terms.module').then((m) => m.UseTermsPageModule),
  },
  {
    path: 'privacy-police',
    data: white,
    loadChildren: () => import('../help/inline/privacy-police.module').then((m) => m.PrivacyPolicePageModule),
  },
  { path: 'my-billings', ...coming('Notas fiscais') },
  { path: 'my-receipt', ...coming('Notas fiscais') },
  {
    path: 'my-business',
    data: alone,
    loadComponent: () => import('../partner/business/business.page').then((m) => m.BusinessPage),
  },
  { path: 'recurring-purchases', ...coming('Compras recorrentes') },
  { path: 'notification', ...coming('Notificações') },
  { path: 'termos-conditions', ...coming('Termos e condições') },
  { path: 'my-favorites', ...coming('Favoritos') },
  {
    path: 'history-payment',
    data: white,
    loadComponent: () =>
      import('../partner/history-payment/history-payment.page').then((m) => m.HistoryPaymentPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProfilePageModule {}
