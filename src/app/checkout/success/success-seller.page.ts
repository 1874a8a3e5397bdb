import { TitleCasePipe } from '@angular/common';
import { Component, input, type OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { NavController } from '@ionic/angular/nav-controller';
import { CartService } from '../../cart/cart.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { unasked } from '../../shell/core/unasked';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { leaveForOrders, showPixCode } from './after-order';

/** Congratulates a seller on a sale. */
@Component({
  selector: 'app-success-page-seller',
  imports: [ButtonComponent, IonContent, IonFooter, TitleCasePipe],
  template: `
    <ion-content class="v-on-ground">
      <div class="page" role="group" tabindex="0" aria-label="Venda realizada">
        <section class="v-card thanks">
          <img src="assets/imgs/icons/icon-check-blue.png" alt="" />
          <h1>Uhuuu! <br />Parabéns, {{ user() | titlecase }} <br />pela venda!</h1>
          @if (sequentialNumber) {
            <b>#{{ sequentialNumber }}</b>
          }
          <p>
            Enviamos um link por sms ou e-mail para o seu cliente realizar o pagamento e finalizar o pedido
          </p>
        </section>
      </div>
    </ion-content>
    <ion-footer class="v-dock">
      <vendaro-button action="Meus pedidos" (click)="goToOrderDetail()" />
    </ion-footer>
  `,
  styleUrl: './success.scss',
})
export class SuccessSellerPage implements OnInit {
  /** From the address. */
  readonly marketId = input.required<string>();
  readonly id = input.required<string>();
  readonly user = input.required<string>();
  readonly showPixQrcode = input.required<string>();
  /** Its name ends in a question mark, which no input's name can. */
  protected readonly sequentialNumber = this.route.snapshot.paramMap.get('order_number_sequential?');

  constructor(
    private readonly route: ActivatedRoute,
    private readonly cartService: CartService,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  ngOnInit(): void {
    // Renews the phone's copy of the carts.
    unasked(() => this.cartService.get(this.marketId(), { force: true })).catch(logFailure('Carts'));
    if (this.showPixQrcode() !== 'true') return;
    void showPixCode(this.modalController, { order: this.id(), market: this.marketId() });
  }

  protected goToOrderDetail(): Promise<void> {
    return leaveForOrders(this.navController, this.id());
  }
}
