/*
 * Loads a store's saved orders and turns a chosen one into a cart once the customer agrees. The
 * store's id drives the `saved` resource, and the end of each load also closes the
 * pull-to-refresh. Buying again passes through one shared `buying` guard and then leaves the work
 * to `RepurchaseService`.
 */
import { Component, effect, input, resource, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { arrowDownOutline } from 'ionicons/icons';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { PullDirective } from '../../shell/widgets/pull.directive';
import type { Order } from '../order.model';
import { OrderService } from '../order.service';
import { RepurchaseService } from '../repurchase.service';

addIcons({ arrowDownOutline });

/** The orders of one store that the customer gave a name, to buy again. No screen leads here. */
@Component({
  selector: 'orvo-order-saved-list',
  imports: [
    ButtonEmptyComponent,
    HeaderComponent,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PullDirective,
    IonSkeletonText,
    LoadFailedComponent,
    NumberToBRLPipe,
  ],
  templateUrl: './order-saved-list.page.html',
  styles: `
    h2 {
      text-align: center;
    }
    ion-skeleton-text {
      height: 22px;
    }
  `,
})
export class OrderSavedListPage {
  /** The store, from the address. */
  readonly id = input.required<string>();

  /**
   * `params` reads the required input lazily, as reading it during construction would throw.
   * Another id starts another load.
   */
  protected readonly saved = resource({
    params: () => this.id(),
    loader: ({ params: id }) => waitedFor(this.orderService.getSaved(id)),
  });
  /**
   * Only the length counts: the ten entries are undefined.
   */
  protected readonly placeholders = Array.from({ length: 10 });

  private readonly buying = oneAtATime();
  private readonly refresher = viewChild(IonRefresher);

  constructor(
    private readonly orderService: OrderService,
    private readonly repurchaseService: RepurchaseService,
    private readonly modalController: ModalController,
  ) {
    // `isLoading` turns false after a failure too, so the refresher doesn't keep spinning then.
    // The effect also runs before the view exists, when there is no refresher yet, hence the `?.`.
    effect(() => {
      if (!this.saved.isLoading()) void this.refresher()?.complete();
    });
  }

  protected repurchase(order: Order): Promise<void> {
    // The question is asked inside the run, so it belongs to the same turn as the rebuilding that
    // follows.
    return this.buying.run(async () => {
      const heading = 'Deseja criar um carrinho a partir do pedido selecionado?';
      if (await ConfirmModal.open(this.modalController, { heading, yes: 'Confirmar', no: 'Cancelar' })) {
        // Without a document the products go into the user's own cart. The service shows success
        // or failure itself, so nothing is told here.
        await this.repurchaseService.repurchase(order);
      }
    });
  }
}
