import { Injectable, injectAsync } from '@angular/core';
import { Router } from '@angular/router';
import type { Buyer } from '../markets/buyer';
import type { MarketId } from '../markets/market.model';
import { VisitService } from '../markets/visit.service';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ModalController } from '../shell/core/modal-controller';
import { pageOfTap } from '../shell/core/page-of-tap';
import { ToastService } from '../shell/core/toast.service';
import { CartService } from './cart.service';

/** Asks a salesperson for whom he buys in a store. */
@Injectable({ providedIn: 'root' })
export class CustomerChoiceService {
  private readonly salesOfForce = injectAsync(() =>
    import('../seller/sales-of-force.service').then((m) => m.SalesOfForceService),
  );

  constructor(
    private readonly visits: VisitService,
    private readonly cartService: CartService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly modalController: ModalController,
    private readonly router: Router,
  ) {}

  /**
   * For each tap that needs a cart: true when it can't be followed yet, because the salesperson has to choose his
   * customer first or the store is still being read. He taps again afterwards, as prices may be others by then.
   */
  asksFirst({ lacksCustomer, market }: Buyer): boolean {
    if (!market) {
      void this.toast.customToast(
        'primaryToast',
        'A loja ainda está carregando. Tente novamente em instantes.',
      );
      return true;
    }
    if (!lacksCustomer) return false;
    const isHere = pageOfTap(this.router);
    const asking = market.is_salesforce_galpori
      ? this.salesOfForce().then((sales) => sales.callCustomerModal(isHere))
      : this.choose(market.id);
    asking.catch(logFailure('Choice of a customer'));
    return true;
  }

  async choose(marketId: MarketId): Promise<void> {
    const isHere = pageOfTap(this.router);
    const { CustomerPickerModal } = await import('../seller/customer-picker/customer-picker.modal');
    if (!isHere()) return;
    const answers = await CustomerPickerModal.open(this.modalController);
    if (!answers) return;
    const serving = this.visits.serve(marketId, answers);
    // A store that is open already doesn't read the new customer's carts by itself.
    this.cartService.cartLoad().catch(logFailure('Carts'));
    await this.loading.during(() => serving, 'Carregando...');
  }
}
