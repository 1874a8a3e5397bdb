import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { addIcons } from 'ionicons';
import { ticketOutline } from 'ionicons/icons';
import { documentDigits, documentOf } from '../../account/document-of';
import { failureText } from '../../shell/core/failure-text';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { GenericService } from '../generic.service';
import type { OrderDraft } from '../order-draft';

addIcons({ ticketOutline });

/** Shows the coupon that the server has on the cart; a tap adds one or takes it off. */
@Component({
  selector: 'app-coupon-line',
  imports: [IonIcon, IonSpinner],
  template: `
    @let busy = order().reads.isChanging();
    <button type="button" class="v-line" [attr.aria-disabled]="busy" (click)="changeCoupon()">
      <ion-icon name="ticket-outline" aria-hidden="true" />
      @if (code()) {
        <b class="v-grow">{{ code() }}</b>
      } @else {
        <span class="v-grow">Cupom promocional</span>
      }
      @if (busy) {
        <ion-spinner aria-label="Carregando" />
      } @else {
        <span class="v-link">{{ code() ? 'Remover' : 'Adicionar' }}</span>
      }
    </button>
  `,
  styles: `
    .v-line {
      flex-wrap: wrap;
      row-gap: 0;
    }
    .v-grow {
      flex-basis: 6rem;
      overflow-wrap: anywhere;
    }
    .v-link {
      font-size: var(--v-t-body);
    }
  `,
  host: { class: 'v-rows' },
})
export class CouponLineComponent {
  readonly order = input.required<OrderDraft>();

  protected readonly code = computed(() => this.order().cart().cupom?.code);
  private readonly document = computed(() => documentDigits(documentOf(this.order().reads.buyer().user)));

  constructor(
    private readonly genericService: GenericService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
  ) {}

  protected async changeCoupon(): Promise<void> {
    if (this.order().reads.isChanging()) return;
    const code = this.code();
    await (code ? this.removeCupom(code) : this.openCupomModal());
  }

  private async openCupomModal(): Promise<void> {
    const { reads } = this.order();
    const { DiscountCouponModal } = await import('../discount-coupon/discount-coupon.modal');
    const answer = await DiscountCouponModal.open(this.modalController, {
      cartID: reads.cart().id,
      document: this.document(),
      follow: (request) => reads.changeCart(request),
    });
    if (answer) await this.toast.customToast('successToast', 'Cupom adicionado com sucesso.', 'top', 5000);
  }

  private async removeCupom(cupom_id: string): Promise<void> {
    const { reads } = this.order();
    const body = { cupom_id, document: this.document() };
    try {
      await reads.changeCart(this.genericService.removeCouponFromCart(reads.cart().id, body));
    } catch (reason) {
      logFailure('Coupon removal')(reason);
      await this.toast.customToast('errorToast', failureText(reason));
    }
  }
}
