import { Injectable } from '@angular/core';
import type { CreditLimit, SellerCustomer } from '../account/user.model';
import { UserService } from '../account/user.service';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import type { Market } from './market.model';

/** Knows how much a salesperson's customer may still buy at a branch. */
@Injectable({ providedIn: 'root' })
export class CustomerCreditService {
  constructor(
    private readonly userService: UserService,
    private readonly toast: ToastService,
  ) {}

  /** Null in a store that sells to nobody's customers, and where it can't be read. */
  async read(market: Market, customer: SellerCustomer | null): Promise<CreditLimit | null> {
    const sellsToCustomers = [market.is_salesforce_flow, market.is_salesforce_galpori].some(Boolean);
    if (!customer || !sellsToCustomers) return null;
    try {
      return await waitedFor(
        this.userService.getUserBalance(market.external_code ?? '', customer.external_id),
      );
    } catch (reason) {
      logFailure('Credit')(reason);
      if (failureOf(reason).status === 400) {
        void this.toast.customToast(
          'errorToast',
          'Serviço temporariamente indisponível, tente novamente em alguns minutos.',
        );
      }
      return null;
    }
  }
}
