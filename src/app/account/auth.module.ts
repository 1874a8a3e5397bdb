import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [
  { path: '', ...coming('Acesse sua conta') },
  { path: 'login', ...coming('Entrar') },
  { path: 'resetPassword', ...coming('Nova senha') },
  { path: 'register', ...coming('Cadastro') },
  { path: 'confirmModal', ...coming('Cadastro') },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AuthPageModule {}
