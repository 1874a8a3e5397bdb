import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [
  { path: '', ...coming('Pedidos') },
  { path: 'rate/:id', canActivate: [signedIn], ...coming('Avaliar pedido') },
  { path: 'saved/:id', canActivate: [signedIn], ...coming('Pedidos salvos') },
  { path: ':id', canActivate: [signedIn], ...coming('Pedido') },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OrderModule {}
