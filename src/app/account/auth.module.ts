import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import type { PageLook } from '../shell/core/page-look';

const alone: PageLook = { tabBar: false, statusBar: 'white' };

const routes: Routes = [
  {
    path: '',
    data: { tabBar: false, statusBar: 'hidden' } satisfies PageLook,
    loadComponent: () => import('./welcome/welcome.page').then((m) => m.WelcomePage),
  },
  { path: 'login', data: alone, loadComponent: () => import('./login/login.page').then((m) => m.LoginPage) },
  {
    path: 'resetPassword',
    data: alone,
    loadComponent: () => import('./reset/reset.page').then((m) => m.ResetPage),
  },
  {
    path: 'register',
    data: alone,
    loadComponent: () => import('./register/register.page').then((m) => m.RegisterPage),
  },
  {
    path: 'confirmModal',
    data: alone,
    loadComponent: () => import('./first-step/first-step.page').then((m) => m.FirstStepPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AuthPageModule {}
