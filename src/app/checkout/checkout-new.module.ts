import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { coming } from '../shell/widgets/coming';

const routes: Routes = [
  { path: ':id/cart/:cartId/:exchangeProduct', ...coming('Finalizar compra') },
  { path: ':id/cart/:cartId/:exchangeProduct/:popupAddress', ...coming('Finalizar compra') },
  { path: '', ...coming('Pagamento') },
  { path: 'checkout-success/:marketId/:id/:user/:showPixQrcode', ...coming('Pedido realizado') },
  {
    path: 'checkout-success-seller/:marketId/:id/:user/:showPixQrcode/:order_number_sequential?',
    ...coming('Pedido realizado'),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class CheckoutNewModule {}
