import { Component, computed, input, type OnInit, output, resource, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import {
  addOutline,
  alertCircle,
  carOutline,
  cubeOutline,
  informationCircleOutline,
  locationOutline,
  phonePortraitOutline,
  refreshOutline,
  storefrontOutline,
  timeOutline,
} from 'ionicons/icons';
import { CartService } from '../../cart/cart.service';
import type { DeliveryType } from '../../cart/checkout-request.model';
import { HapticsService } from '../../device/haptics.service';
import { KeyboardService } from '../../device/keyboard.service';
import { joined } from '../../location/address-lines';
import { UnplacedAddressComponent } from '../../location/unplaced-address.component';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { LoadFailedComponent } from '../../shell/widgets/load-failed.component';
import { addressText } from '../address-text';
import type { OrderDraft } from '../order-draft';
import { SelectSalesforceDeliveryComponent } from '../salesperson/select-salesforce-delivery.component';
import { TotalDockComponent } from '../total-dock.component';
import { BuyerFormComponent } from './buyer-form.component';
import { DeliveryWindowComponent } from './delivery-window.component';

addIcons({
  addOutline,
  alertCircle,
  carOutline,
  cubeOutline,
  informationCircleOutline,
  locationOutline,
  phonePortraitOutline,
  refreshOutline,
  storefrontOutline,
  timeOutline,
});

/** Delivery or pick-up, where and when; in a sale, the buyer's contact. */
@Component({
  selector: 'vendaro-delivery-forms',
  imports: [
    ButtonComponent,
    BuyerFormComponent,
    DeliveryWindowComponent,
    IonContent,
    IonIcon,
    LoadFailedComponent,
    SelectSalesforceDeliveryComponent,
    TotalDockComponent,
    UnplacedAddressComponent,
  ],
  templateUrl: './delivery-forms.component.html',
  styleUrls: ['../step.scss', './delivery-forms.component.scss'],
})
export class DeliveryFormsComponent implements OnInit {
  readonly order = input.required<OrderDraft>();
  /** The customer is back from adding an address: the list opens at once. */
  readonly popupAddress = input(false);
  /** A partner wants to change how his buyer pays. */
  readonly switchPayment = output();
  readonly changeNextStep = output();

  protected readonly addressText = addressText;
  protected readonly isDelivery = computed(() => this.order().isDelivery());
  protected readonly information = computed(() => {
    const cart = this.order().cart();
    const market = this.order().market();
    const texts = cart.distribution_center
      ? cart.delivery_deadlines
      : { delivery: market.information_delivery, pickup: market.information_pickup };
    return this.isDelivery() ? texts?.delivery : texts?.pickup;
  });

  /** The distribution centre that the goods come from, if they come from one. */
  private readonly centreId = computed(() => {
    const product = this.order().cart().items.at(0)?.product;
    return product?.is_from_distribution_center ? product.market_id : undefined;
  });
  private readonly infoCd = resource({
    params: this.centreId,
    loader: ({ params }) =>
      this.cartService.getCdInfo(this.order().market().id, params).catch(logFailure('Centre')),
  });
  /** When the goods come: the day that the store names, or the text of the centre that sends them. */
  protected readonly day = computed(() => {
    const { delivery_day, is_cashback, is_bookable_delivery } = this.order().market();
    const { description, date } = delivery_day ?? {};
    const hasNoDay = this.isDelivery() ? is_cashback || is_bookable_delivery : description === 'Sem entrega';
    if (hasNoDay) return undefined;
    if (this.centreId() || !description) return { text: this.infoCd.value()?.information_pickup };
    return { label: 'Entrega:', text: joined([description, dayAndMonth(date)], ' ') };
  });

  protected readonly asksWindow = computed(
    () => !!this.order().market().is_bookable_delivery && !this.order().viewVender(),
  );
  protected readonly asksBuyer = computed(
    () => this.order().viewVender() && this.order().selectedTypePayment() !== 'boleto',
  );
  protected readonly isBuyerValid = signal(false);
  /**
   * A partner's sale goes wherever its buyer says, but the server calculates its fee for the partner's own address.
   * That address shows only if it keeps him from selling.
   */
  protected readonly isAddressInTheWay = computed(() => {
    const order = this.order();
    if (!this.isDelivery() || order.isSalesforceFlow()) return false;
    if (order.feeState() === 'outside') {
      const sellsAnywhere =
        order.viewVender() && order.profile().c2c_seller && order.market().c2c_has_seller_commission;
      return !sellsAnywhere;
    }
    return ['no-address', 'unplaced', 'failed'].includes(order.feeState());
  });
  protected readonly isBlocked = computed(() => {
    const order = this.order();
    if (!order.deliveryType()) return true;
    if (!order.viewVender()) return !order.isDeliverable();
    if (this.asksBuyer()) return !this.isBuyerValid() || this.isAddressInTheWay();
    // What is left is a salesperson's sale by bank slip.
    return !order.reachesCustomer();
  });
  /** The store's hours are still being read, or not proposed yet. */
  private readonly awaitsWindow = computed(() => {
    const { reads, hourChoice, hasWindow } = this.order();
    if (!this.asksWindow() || !this.isDelivery()) return false;
    return reads.schedule.isLoading() || (!!hourChoice() && !hasWindow());
  });
  protected readonly isWaiting = computed(() => !this.order().isSettled() || this.awaitsWindow());

  constructor(
    protected readonly keyboard: KeyboardService,
    private readonly cartService: CartService,
    private readonly modalController: ModalController,
    private readonly toast: ToastService,
    private readonly haptics: HapticsService,
  ) {}

  ngOnInit(): void {
    if (this.popupAddress()) void this.openListAddress();
  }

  protected updateDeliveryType(type: DeliveryType): void {
    this.haptics.notification('success');
    this.order().chooseDeliveryType(type);
  }

  protected async openListAddress(): Promise<void> {
    this.haptics.notification('success');
    const order = this.order();
    const { ListAddressModal } = await import('../../location/list-address/list-address.modal');
    const answer = await ListAddressModal.open(this.modalController, order.reads.opening());
    if (answer?.address) order.chooseAddress(answer.address);
  }

  protected advanceStep(): void {
    this.haptics.notification('success');
    const { delivery_starts_at, delivery_ends_at, notHavehourPreference } = this.order().scheduleData();
    const isAnswered = notHavehourPreference || (!!delivery_starts_at && !!delivery_ends_at);
    if (this.asksWindow() && this.isDelivery() && !isAnswered) {
      void this.toast.customToast('errorToast', 'Selecione o horário para entrega!', 'top', 3000);
    } else {
      this.changeNextStep.emit();
    }
  }
}

function dayAndMonth(date?: string | null): string {
  const [, month, day] = /^\d{4}-(\d\d)-(\d\d)/.exec(date ?? '') ?? [];
  return joined([day, month], '/');
}
