import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { signedIn } from '../account/auth.guard';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [{ path: ':id', canActivate: [signedIn], ...coming('Carrinho') }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CartModule {}
