import { Component, computed } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { VisitService } from '../markets/visit.service';
import { ButtonComponent } from '../shell/widgets/button.component';
import { leaveForOrders } from './success/after-order';

/** Stands in a checkout whose cart has become an order, or was emptied. */
@Component({
  selector: 'app-closed-cart',
  imports: [ButtonComponent],
  template: `
    <img src="assets/imgs/empty-cart.svg" alt="" />
    <h2>Este carrinho não está mais aberto</h2>
    @if (isSale()) {
      <!-- A salesperson's orders don't list his sales. -->
      <p>A venda pode já ter sido feita. Confira com o cliente antes de fazer outra.</p>
    } @else {
      <p>Se você confirmou a compra, confira em Meus pedidos.</p>
      <vendaro-button action="Meus pedidos" (click)="showOrders()" />
    }
  `,
  host: { class: 'v-empty' },
})
export class ClosedCartComponent {
  protected readonly isSale = computed(() => {
    const { isSeller, customer } = this.visits.buyer();
    return isSeller && !!customer;
  });

  constructor(
    private readonly navController: NavController,
    private readonly visits: VisitService,
  ) {}

  protected showOrders(): Promise<void> {
    return leaveForOrders(this.navController);
  }
}
