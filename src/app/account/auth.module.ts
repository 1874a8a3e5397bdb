import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const routes: Routes = [
  { path: '', loadComponent: () => import('./welcome/welcome.page').then((m) => m.WelcomePage) },
  { path: 'login', loadComponent: () => import('./login/login.page').then((m) => m.LoginPage) },
  { path: 'resetPassword', loadComponent: () => import('./reset/reset.page').then((m) => m.ResetPage) },
  { path: 'register', loadComponent: () => import('./register/register.page').then((m) => m.RegisterPage) },
  {
    path: 'confirmModal',
    loadComponent: () => import('./first-step/first-step.page').then((m) => m.FirstStepPage),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AuthPageModule {}
