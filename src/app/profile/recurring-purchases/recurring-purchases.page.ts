/*
 * Lists the recurring purchases and lets the customer end one or take a product out of it. Both
 * actions describe themselves as a change and pass through one method, which asks for
 * confirmation, sends the request, tells of a failure and brings the list up to date. After a
 * clear success the list is adjusted in place; where the outcome is uncertain, it is read again
 * from the server.
 */
import { Component, resource } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { type RecurringPurchase, RecurringPurchaseService } from '../../checkout/recurring-purchase.service';
import { failureOf } from '../../shell/core/http-failure';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { ModalController } from '../../shell/core/modal-controller';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { HeaderComponent } from '../../shell/header/header.component';
import { ConfirmModal } from '../../shell/widgets/confirm.modal';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { tellFailure } from '../tell-failure';
import { RecurringPurchaseComponent } from './recurring-purchase.component';

@Component({
  selector: 'app-recurring-purchases',
  imports: [HeaderComponent, IonContent, IonSkeletonText, LoadFailedComponent, RecurringPurchaseComponent],
  template: `
    <vendaro-header title="Produtos recorrentes" backButton />
    <ion-content class="v-on-ground">
      <div class="v-page v-stack">
        @if (subscriptions.hasValue()) {
          @for (purchase of subscriptions.value(); track purchase.id) {
            <app-recurring-purchase
              [purchase]="purchase"
              (cancelled)="cancelSubscription(purchase.id)"
              (removed)="deleteItem(purchase.id, $event)"
            />
          } @empty {
            <div class="v-empty">
              <img src="assets/imgs/empty-orders.svg" alt="" />
              <p>Você não possui nenhuma <br />compra recorrente.</p>
            </div>
          }
        } @else if (subscriptions.error()) {
          <app-load-failed (retry)="subscriptions.reload()" />
        } @else {
          <ion-skeleton-text animated />
        }
      </div>
    </ion-content>
  `,
  styles: `
    ion-skeleton-text {
      --border-radius: var(--v-r-card);
      height: 21rem;
    }
  `,
})
export class RecurringPurchasesPage {
  /**
   * Has no params, so it loads as soon as the page is created. A reload keeps the old list on show
   * until the answer comes.
   */
  protected readonly subscriptions = resource({
    loader: () => waitedFor(this.recurringPurchaseService.getSubscriptions()),
  });

  /**
   * Shared by both actions, so that ending a purchase and removing a product go through the same
   * guard.
   */
  private readonly changing = oneAtATime();

  constructor(
    private readonly recurringPurchaseService: RecurringPurchaseService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
    private readonly router: Router,
  ) {}

  protected cancelSubscription(id: number): Promise<void> {
    return this.change({
      heading: 'Confirmar Cancelamento',
      text: 'Tem certeza de que deseja cancelar esta recorrencia?',
      overlay: 'Cancelando recorrência...',
      // A function and not a promise, because nothing may be sent before the customer has
      // confirmed.
      request: () => this.recurringPurchaseService.cancelSubscription(id),
      after: (list) => list.filter((purchase) => purchase.id !== id),
    });
  }

  protected deleteItem(id: number, itemId: number): Promise<void> {
    return this.change({
      heading: 'Confirmar remoção',
      text: 'Tem certeza de que deseja deletar este item?',
      overlay: 'Deletando item...',
      request: () => this.recurringPurchaseService.removeItemSubscription(id, itemId),
      // The other purchases keep their identity, so only the changed one gives its component a new
      // input.
      after: (list) =>
        list.map((purchase) => (purchase.id === id ? withoutItem(purchase, itemId) : purchase)),
    });
  }

  private change({ heading, text, overlay, request, after }: Change): Promise<void> {
    return this.changing.run(async () => {
      const question = { heading, text, yes: 'Confirmar', no: 'Cancelar', danger: true };
      // Any falsy answer counts as a no, and nothing is sent.
      if (!(await ConfirmModal.open(this.modalController, question))) return;
      // Taken before the request, so that it can tell afterwards whether the customer has moved on
      // meanwhile.
      const isHere = pageOfTap(this.router);
      // Turns a rejection into a value: undefined means success, anything else is the failure. The
      // steps below rely on that instead of a try block.
      const failure = await this.loading.untilAnswered(request, overlay).catch(failureOf);
      // On this page the altered list is answer enough. The toast of success is for a customer who
      // has already left it.
      if (failure) tellFailure(this.toast, failure);
      else if (!isHere()) void this.toast.customToast('successToast', 'Compra recorrente alterada.');
      // Without an answer the server may have changed the purchase all the same.
      const isInDoubt = !!failure && isAnswerLost(failure);
      // Without a loaded list, as after a failed reload, there is nothing to adjust, so it is read
      // again. When the server has plainly refused, the list stays as it is.
      if (isInDoubt || !this.subscriptions.hasValue()) this.subscriptions.reload();
      else if (!failure) this.subscriptions.update(after);
    });
  }
}

function withoutItem(purchase: RecurringPurchase, itemId: number): RecurringPurchase {
  // Copies instead of changing the purchase, since signals compare by identity. Taking 7 out of
  // products 7 and 8 leaves 8; taking out the last one leaves the purchase with an empty list.
  return { ...purchase, itens: purchase.itens.filter(({ id }) => id !== itemId) };
}

interface Change {
  /** The customer confirms the change under this heading. */
  heading: string;
  /**
   * The question itself, put to the customer before anything is sent.
   */
  text: string;
  /** Shown while the server works. */
  overlay: string;
  /**
   * Must reject when the server refuses, for a promise that resolves counts as success.
   */
  request: () => Promise<void>;
  /** The list once the server has accepted. */
  after: (list: RecurringPurchase[]) => RecurringPurchase[];
}
