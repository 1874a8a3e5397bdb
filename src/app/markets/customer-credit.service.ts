import { Injectable } from '@angular/core';
import type { SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import { failureOf } from '../shell/core/http-failure';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { ToastService } from '../shell/core/toast.service';
import type { Market } from './market.model';

/** Keeps on the phone how much a salesperson's customer may still buy at a branch. */
@Injectable({ providedIn: 'root' })
export class CustomerCreditService {
  constructor(
    private readonly userService: UserService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /** Never fails. With the text of an overlay, the salesperson waits for the answer. */
  async getCustomerBalance(market: Market, customer: SellerCustomer, overlay?: string): Promise<void> {
    const ask = () => this.userService.getUserBalance(market.external_code ?? '', customer.external_id);
    try {
      const balance = await (overlay ? this.loading.during(ask, overlay) : ask());
      // By now he may buy for somebody else.
      const chosen = await this.userService.getCustomerStorage();
      if (chosen?.external_id === customer.external_id) this.userService.setBalanceStorage(balance);
    } catch (reason) {
      logFailure('Credit')(reason);
      if (failureOf(reason).status !== 400) return;
      void this.toast.customToast(
        'errorToast',
        'Serviço temporariamente indisponível, tente novamente em alguns minutos.',
      );
    }
  }
}
