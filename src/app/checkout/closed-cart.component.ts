import { Component } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { ButtonComponent } from '../shell/widgets/button.component';
import { leaveForOrders } from './success/after-order';

/** Stands in a checkout whose cart has become an order, or was emptied. */
@Component({
  selector: 'app-closed-cart',
  imports: [ButtonComponent],
  template: `
    <img src="assets/imgs/empty-cart.svg" alt="" />
    <h2>Este carrinho não está mais aberto</h2>
    <p>Se você confirmou a compra, confira em Meus pedidos.</p>
    <vendaro-button action="Meus pedidos" (click)="showOrders()" />
  `,
  host: { class: 'v-empty' },
})
export class ClosedCartComponent {
  constructor(private readonly navController: NavController) {}

  protected showOrders(): Promise<void> {
    return leaveForOrders(this.navController);
  }
}
