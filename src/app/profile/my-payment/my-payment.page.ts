import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { addIcons } from 'ionicons';
import { addOutline, cardOutline } from 'ionicons/icons';
import { CardBrandComponent } from '../../checkout/card-brand.component';
import type { CardKind, SavedCard } from '../../checkout/payment.model';
import { PaymentService } from '../../checkout/payment.service';
import { TicketSignInService } from '../../checkout/ticket-sign-in.service';
import { failureOf, type HttpFailure } from '../../shell/core/http-failure';
import { isRefusal } from '../../shell/core/is-refusal';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { valueOf } from '../../shell/core/read-value';
import { ToastService } from '../../shell/core/toast.service';
import { longestWait, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { HeaderComponent } from '../../shell/header/header.component';
import { CardNumberPipe } from '../../shell/widgets/card-number.pipe';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { tellFailure } from '../tell-failure';
import { CardActionsModal } from './card-actions.modal';
import { CheckCardModal } from './check-card.modal';
import { paymentGroups } from './payment-groups';

addIcons({ addOutline, cardOutline });

/** The customer's saved cards and vouchers. */
@Component({
  selector: 'vendaro-my-payment',
  imports: [
    CardBrandComponent,
    HeaderComponent,
    IonContent,
    IonIcon,
    IonSkeletonText,
    CardNumberPipe,
    LoadFailedComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './my-payment.page.html',
  styleUrl: './my-payment.page.scss',
})
export class MyPaymentPage {
  /** A read that began before a change doesn't know of it, so each change starts a new read. */
  private readonly changes = signal(0);
  protected readonly payment = resource({
    params: this.changes,
    loader: async () => (await waitedFor(this.paymentService.get())).results,
  });
  protected readonly changing = oneAtATime();
  protected readonly groups = computed(() =>
    paymentGroups(this.changing.busy() ? [] : (valueOf(this.payment) ?? [])),
  );

  private readonly asking = oneAtATime();

  constructor(
    private readonly paymentService: PaymentService,
    private readonly ticketSignIn: TicketSignInService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {
    paymentService.changed$.pipe(takeUntilDestroyed()).subscribe(() => this.getPayment());
  }

  protected kindText(kind: CardKind, card: SavedCard): string {
    if (kind === 'ticket') return card.brand;
    return kind === 'vr-card' ? 'Cartão' : 'Crédito';
  }

  protected async add(kind: CardKind): Promise<void> {
    if (kind === 'ticket') {
      await this.ticketSignIn.paymentTicket();
      return;
    }
    await this.asking.run(async () => {
      const { AddCardModal } = await import('../../checkout/add-card/add-card.modal');
      const action = await AddCardModal.open(this.modalController, kind);
      this.getPayment();
      if (action === 'add-card') await CheckCardModal.open(this.modalController, 'add-card');
    });
  }

  protected presentActionSheetModal(card: SavedCard): Promise<void> {
    return this.asking.run(async () => {
      const action = await CardActionsModal.open(this.modalController, card);
      if (action === 'makeDefault') void this.makeDefault(card);
      if (action === 'delete') void this.presentDeleteAlertConfirm(card);
    });
  }

  private async makeDefault({ id }: SavedCard): Promise<void> {
    const isHere = pageOfTap(this.router);
    const failure = await this.change(() => this.paymentService.update(id, { default: true }));
    if (failure) tellFailure(this.toast, failure);
    else if (!isHere()) this.tell('Forma de pagamento principal alterada.');
  }

  private async presentDeleteAlertConfirm({ id }: SavedCard): Promise<void> {
    const question = {
      heading: 'Deletar',
      text: 'Deseja confirmar a remoção do cartão?',
      yes: 'Deletar',
      no: 'Cancelar',
      danger: true,
    };
    if (!(await ConfirmModal.open(this.modalController, question))) return;
    const isHere = pageOfTap(this.router);
    const failure = await this.change(() => this.paymentService.remove(id));
    if (!failure) {
      if (!isHere()) this.tell('Forma de pagamento excluída.');
      return;
    }
    if (!isRefusal(failure) || !isHere()) {
      tellFailure(this.toast, failure);
      return;
    }
    await CheckCardModal.open(this.modalController, 'delete-card');
  }

  /** During a change, placeholders stand for all cards, but no longer than `longestWait`. */
  private async change(write: () => Promise<void>): Promise<HttpFailure | void> {
    const change = this.loading.untilAnswered(write).catch(failureOf);
    await this.changing.run(() => within(longestWait, change));
    const failure = await change;
    // The card may have been deleted on another phone.
    if (failure) this.getPayment();
    return failure;
  }

  private tell(text: string): void {
    void this.toast.customToast('successToast', text, 'top', 3000);
  }

  private getPayment(): void {
    this.changes.update((changes) => changes + 1);
  }
}
