import { Component, computed, ElementRef, input, output, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  alertCircle,
  callOutline,
  eyeOffOutline,
  eyeOutline,
  locationOutline,
  mailOutline,
} from 'ionicons/icons';
import { unitAmount } from '../../cart/cart-item/line-amounts';
import { namesIcms } from '../../cart/cart-totals';
import type { ShoppingList } from '../../cart/list-cart/list-cart.modal';
import { HapticsService } from '../../device/haptics.service';
import { ModalController } from '../../shell/core/modal-controller';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { addressText } from '../address-text';
import { CpfPipe } from '../document.pipe';
import type { OrderDraft } from '../order-draft';
import { TotalDockComponent } from '../total-dock.component';
import { linesOf } from './amount-lines';
import { AmountsComponent } from './amounts.component';
import { CouponLineComponent } from './coupon-line.component';
import { InvoiceQuestionComponent } from './invoice-question.component';
import { paymentLine, paymentMessages } from './payment-line';
import { SplitOrdersComponent } from './split-orders.component';

addIcons({ alertCircle, callOutline, eyeOffOutline, eyeOutline, locationOutline, mailOutline });

/** What is about to be ordered or sold. */
@Component({
  selector: 'vendaro-revision',
  imports: [
    AmountsComponent,
    ButtonComponent,
    CouponLineComponent,
    CpfPipe,
    InvoiceQuestionComponent,
    IonContent,
    IonIcon,
    LoadFailedComponent,
    NumberToBRLPipe,
    SplitOrdersComponent,
    TotalDockComponent,
  ],
  templateUrl: './revision.component.html',
  styleUrls: ['../step.scss', './revision.component.scss'],
})
export class RevisionComponent {
  readonly order = input.required<OrderDraft>();
  /** The order or the sale is confirmed: the page knows which of them it is. */
  readonly doCheckout = output();

  protected readonly addressText = addressText;
  protected readonly unitAmount = unitAmount;
  protected readonly namesIcms = namesIcms;
  protected readonly isCommissionMasked = signal(true);
  protected readonly isDelivery = computed(() => this.order().isDelivery());
  protected readonly addressMessage = computed(() => {
    const order = this.order();
    if (!this.isDelivery()) return undefined;
    if (order.feeState() === 'no-address') return 'Selecione um endereço na aba entrega!';
    if (order.feeState() === 'unplaced') return 'Marque o endereço no mapa na aba entrega!';
    if (order.feeState() !== 'outside') return undefined;
    const range = order.currentSelectedAddress()?.within_range;
    return range?.msg && !range.allowed ? range.msg : 'Endereço fora da área de entrega';
  });
  protected readonly payment = computed(() => paymentLine(this.order().payment));
  protected readonly paymentMessages = computed(() => paymentMessages(this.order().payment));
  protected readonly amounts = computed(() => linesOf(this.order()));
  private readonly invoiceQuestion = viewChild(InvoiceQuestionComponent);

  constructor(
    private readonly modalController: ModalController,
    private readonly haptics: HapticsService,
    private readonly host: ElementRef<HTMLElement>,
  ) {}

  protected async openList(items: ShoppingList['items']): Promise<void> {
    const { ListCartModal } = await import('../../cart/list-cart/list-cart.modal');
    await ListCartModal.open(this.modalController, { items, marketId: this.order().market().id });
  }

  protected advanceStep(): void {
    const order = this.order();
    this.haptics.notification('success');
    if (this.invoiceQuestion()?.insists()) return;
    // A purchase whose address or payment lacks something isn't sent by the page. What it lacks may be out of sight.
    this.host.nativeElement.querySelector('[role=alert]')?.scrollIntoView({ block: 'center' });
    if (!order.viewVender() || order.contact().cellphone) this.doCheckout.emit();
  }
}
