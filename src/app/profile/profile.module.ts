/*
 * Maps the addresses of the profile area to their pages. Each entry names the look of the page in
 * its route data and, where needed, the guard that must agree before the page opens. Pages and
 * nested modules are fetched by import functions, so their code is loaded only when an address
 * calls for it. Several pages come from other folders and share only the address prefix with the
 * profile.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import type { PageLook } from '../shell/core/page-look';

/** A white page without the tab bar. */
const alone: PageLook = { tabBar: false, statusBar: 'white' };
/** A white page above the tab bar. */
const white: PageLook = { statusBar: 'white' };

/**
 * Angular takes the first entry that matches, so a path with a parameter or a wildcard placed
 * early would hide those after it.
 */
const routes: Routes = [
  {
    path: '',
    data: white,
    canActivate: [signedIn],
    // The empty path has no children, so it matches only when nothing of the address is left.
    // 'detail' therefore passes on to its own entry although this one stands first.
    loadComponent: () => import('./landing/profile.page').then((m) => m.ProfilePage),
  },
  {
    path: 'detail',
    data: alone,
    canActivate: [signedIn],
    // The callback must return the component class itself, hence the step from the loaded module
    // to its export. A renamed export has to be changed here too.
    loadComponent: () => import('./detail/profile-detail.page').then((m) => m.ProfileDetailPage),
  },
  {
    path: 'delete-user',
    data: alone,
    canActivate: [signedIn],
    loadComponent: () => import('./delete-user/delete-user.page').then((m) => m.DeleteUserPage),
  },
  {
    path: 'change-password',
    data: alone,
    loadComponent: () => import('./change-password/change-password.page').then((m) => m.ChangePasswordPage),
  },
  {
    path: 'my-addresses',
    data: alone,
    loadComponent: () => import('../addresses/my-addresses/my-addresses.page').then((m) => m.MyAddressesPage),
  },
  {
    path: 'my-payment',
    data: alone,
    loadComponent: () => import('./my-payment/my-payment.page').then((m) => m.MyPaymentPage),
  },
  {
    path: 'my-campaigns',
    data: { tabBar: false } satisfies PageLook,
    // Angular types route data loosely, so `satisfies` is what makes the compiler check this
    // literal. It leaves the status bar unset, unlike the two shared looks.
    loadComponent: () => import('../loyalty/my-campaigns/my-campaigns.page').then((m) => m.MyCampaignsPage),
  },
  {
    path: 'campaign-detail',
    data: { tabBar: false } satisfies PageLook,
    loadComponent: () =>
      import('../loyalty/my-campaigns/campaign-detail.page').then((m) => m.CampaignDetailPage),
  },
  {
    path: 'favorite-markets',
    data: alone,
    canActivate: [signedIn],
    loadComponent: () => import('./favorites/favorite-markets.page').then((m) => m.FavoriteMarketsPage),
  },
  {
    path: 'chatbot',
    data: alone,
    loadComponent: () => import('./chatbot/chatbot.page').then((m) => m.ChatbotPage),
  },
  {
    path: 'page-seller',
    canActivate: [signedIn],
    data: white,
    loadComponent: () => import('../partner/page-seller/page-seller.page').then((m) => m.PageSellerPage),
  },
  {
    path: 'about',
    data: white,
    // Brings in a module with routes of its own: 'about' is matched as a prefix, and the rest of
    // the address goes to the routes of that module.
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
    // Paths are compared by whole segments, so 'add-address-maps' above does not catch this
    // address.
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
    // The path is part of the address as spelled here; links have to use the same spelling.
    loadChildren: () => import('../help/inline/privacy-police.module').then((m) => m.PrivacyPolicePageModule),
  },
  {
    path: 'my-billings',
    data: alone,
    loadComponent: () => import('./invoices/billings.page').then((m) => m.BillingsPage),
  },
  {
    path: 'my-receipt',
    data: alone,
    loadComponent: () => import('./invoices/receipt.page').then((m) => m.ReceiptPage),
  },
  {
    path: 'my-business',
    data: alone,
    loadComponent: () => import('../partner/business/business.page').then((m) => m.BusinessPage),
  },
  {
    path: 'recurring-purchases',
    data: alone,
    loadComponent: () =>
      import('./recurring-purchases/recurring-purchases.page').then((m) => m.RecurringPurchasesPage),
  },
  {
    path: 'notification',
    data: alone,
    loadComponent: () => import('./notification/notification.page').then((m) => m.NotificationPage),
  },
  {
    path: 'termos-conditions',
    data: alone,
    // This path has no parameter segment, so the page's `id` input has to come from elsewhere in
    // the address, such as a query parameter.
    loadComponent: () =>
      import('./terms-conditions/terms-conditions.page').then((m) => m.TermsConditionsPage),
  },
  {
    path: 'my-favorites',
    data: alone,
    loadComponent: () => import('./favorites/my-favorites.page').then((m) => m.MyFavoritesPage),
  },
  {
    path: 'history-payment',
    data: white,
    loadComponent: () =>
      import('../partner/history-payment/history-payment.page').then((m) => m.HistoryPaymentPage),
  },
];

/**
 * `forChild` adds these routes to the router that the application already has; `forRoot` would
 * provide the router's services a second time.
 */
@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProfilePageModule {}
