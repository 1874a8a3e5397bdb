import { Component, computed, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { unconfirmedText } from '../../checkout/purchase-texts';
import { leaveForOrders } from '../../checkout/success/after-order';
import { ModalController } from '../../shell/core/modal-controller';
import { ButtonEmptyComponent } from '../../shell/widgets/button-empty.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { AttentionComponent } from '../attention.component';
import type { CartPackage } from '../electronics.model';
import { PackageBadgeComponent } from '../package-badge.component';
import { pickupStoreOf, valueWithTax } from '../package-rules';
import { PackageTermsComponent } from '../package-terms.component';
import { ProductRowComponent } from '../product-row.component';
import { CartPackages } from './cart-packages';
import { ConfirmPayModal } from './confirm-pay.modal';
import { PackagePayments } from './package-payments';
import { SelectPaymentComponent } from './select-payment.component';

/** A package that is still to pay. */
@Component({
  selector: 'app-data-purchase',
  imports: [
    AttentionComponent,
    ButtonComponent,
    ButtonEmptyComponent,
    PackageBadgeComponent,
    PackageTermsComponent,
    ProductRowComponent,
    SelectPaymentComponent,
  ],
  templateUrl: './data-purchase.component.html',
  styleUrl: '../package.scss',
  host: { class: 'v-card v-stack', role: 'group', '[attr.aria-label]': 'item().package_name' },
})
export class DataPurchaseComponent {
  readonly item = input.required<CartPackage>();

  protected readonly state = computed(() => this.cartPackages.states()[this.item().id]);
  protected readonly total = computed(() => valueWithTax(this.item()));
  protected readonly store = computed(() => pickupStoreOf(this.item()));
  protected readonly unconfirmedText = unconfirmedText;

  constructor(
    protected readonly cartPackages: CartPackages,
    private readonly packagePayments: PackagePayments,
    private readonly modalController: ModalController,
    private readonly navController: NavController,
  ) {}

  protected async confirmPayments(): Promise<void> {
    // Whoever taps on two packages pays both, though one sheet shows.
    const paying = this.packagePayments.doCheckout(this.item());
    await ConfirmPayModal.open(this.modalController, this.item(), paying);
  }

  protected showOrders(): Promise<void> {
    return leaveForOrders(this.navController);
  }
}
