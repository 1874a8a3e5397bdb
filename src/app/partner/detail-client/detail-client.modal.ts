import { Component, computed, input, resource } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { valueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { BackArrowComponent } from '../../shell/widgets/back-arrow.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { FinanceFlagsComponent } from '../finance-flags.component';
import { HistoryPaymentService } from '../history-payment.service';
import { maskDocument } from '../mask-document';
import { ReaisPipe } from '../reais.pipe';
import { TitlesComponent } from './titles.component';

/** One customer's data, credit and debts. Each of the three reads fails, and is tried again, by itself. */
@Component({
  selector: 'app-modal-detail-client',
  imports: [
    BackArrowComponent,
    FinanceFlagsComponent,
    HeaderComponent,
    IonContent,
    IonSkeletonText,
    LoadFailedComponent,
    ReaisPipe,
    TitlesComponent,
  ],
  templateUrl: './detail-client.modal.html',
  styleUrl: './detail-client.modal.scss',
})
export class DetailClientModal {
  /** The customer's id, or his code in the back office. */
  readonly idClient = input.required<number | string>();
  /** The customer looks at his own company, from his profile. */
  readonly isCustomer = input(false);

  protected readonly clientDetail = resource({
    params: () => this.idClient(),
    loader: ({ params: key }) =>
      waitedFor(this.historyPaymentService.getDetailClient(key)).catch(
        noted('Error fetching client details'),
      ),
  });
  private readonly code = computed(() => valueOf(this.clientDetail)?.external_id);
  protected readonly balanceClient = resource({
    params: this.code,
    loader: ({ params: code }) =>
      waitedFor(this.historyPaymentService.getBalanceClient(code)).catch(noted('Error fetching balance')),
  });
  protected readonly allListExtracts = resource({
    params: this.code,
    loader: ({ params: code }) =>
      waitedFor(this.historyPaymentService.getListExtracts(code)).catch(noted('Error fetching extracts')),
  });
  protected readonly maskDocument = maskDocument;

  constructor(
    private readonly historyPaymentService: HistoryPaymentService,
    private readonly modalController: ModalController,
    private readonly router: Router,
  ) {}

  static async open(
    modals: ModalController,
    customer: { idClient: number | string; isCustomer?: boolean },
  ): Promise<void> {
    await openModal(modals, { component: DetailClientModal, componentProps: customer });
  }

  protected async navigate(): Promise<void> {
    const page = this.isCustomer() ? '/tabs/profile' : '/tabs/profile/history-payment';
    await Promise.all([this.router.navigateByUrl(page), this.modalController.dismiss()]);
  }
}

/** Logs a failure and lets it through to the screen. */
function noted(what: string): (reason: unknown) => never {
  return (reason) => {
    logFailure(what)(reason);
    throw reason;
  };
}
