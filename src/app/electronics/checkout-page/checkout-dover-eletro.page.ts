import { Component, computed, input, type OnDestroy, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDownOutline, chevronUpOutline } from 'ionicons/icons';
import { discountOf } from '../../cart/cart-totals';
import { CheckoutFrameComponent } from '../../checkout/checkout-frame.component';
import { StepBarComponent, type WayStep } from '../../checkout/step-bar.component';
import { ButtonComponent } from '../../shell/widgets/button.component';
import { takeOff } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { CheckoutDoverService } from '../checkout-dover.service';
import { LineOffers } from '../step-one/line-offers';
import { StepOneComponent } from '../step-one/step-one.component';
import { PackagePayments } from '../step-three/package-payments';
import { StepThreeComponent } from '../step-three/step-three.component';

addIcons({ chevronDownOutline, chevronUpOutline });

/** The current one gives the page its title. */
const steps: WayStep[] = [
  { label: 'Entrega', icon: 'cube-outline' },
  { label: 'Pagamento', icon: 'card-outline' },
];

/** Settles how each line of an electronics cart gets to the customer, then has each package paid on its own. */
@Component({
  selector: 'app-checkout-dover-eletro',
  imports: [
    ButtonComponent,
    CheckoutFrameComponent,
    IonContent,
    IonFooter,
    IonIcon,
    NumberToBRLPipe,
    StepBarComponent,
    StepOneComponent,
    StepThreeComponent,
  ],
  templateUrl: './checkout-dover-eletro.page.html',
  styles: `
    :host {
      justify-content: flex-start;
    }
    /* The step's ground runs on under the band's curve. */
    :host:has(> app-step-three) {
      background: var(--v-ground);
    }
    .v-dock {
      padding-top: var(--v-1);
    }
    .v-total {
      flex-wrap: wrap;
      row-gap: 0;
    }
    .v-icon-btn {
      margin-inline: auto -10px;
    }
  `,
})
export class CheckoutDoverEletroPage implements OnDestroy {
  /** From the address. */
  readonly id = input.required<string>();
  readonly cartId = input.required<string>();
  /** The id of the address that the customer has just saved, if any. */
  readonly addressAdded = input<string>();

  /** Ionic keeps a page alive under the next one, while the shared state may be another checkout's. */
  protected readonly isShown = signal(false);
  protected readonly state = computed(() => {
    const state = this.isShown() ? this.lines.state() : 'loading';
    return state === 'changing' ? 'ready' : state;
  });
  protected readonly steps = steps;
  /** Counted from 0. */
  protected readonly step = signal(0);
  /** The total shows. */
  protected readonly infoCart = signal(true);
  protected readonly total = computed(() => {
    const cart = this.checkoutDoverService.cart();
    return cart && takeOff(cart.total_price, discountOf(cart));
  });

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    protected readonly lines: LineOffers,
    private readonly packagePayments: PackagePayments,
  ) {}

  ionViewWillEnter(): void {
    if (this.isShown()) return;
    this.isShown.set(true);
    this.checkoutDoverService.begin(this.id(), this.cartId());
    void this.lines.open(this.addressAdded());
  }

  ionViewDidLeave(): void {
    if (this.isShown()) this.checkoutDoverService.end();
    this.isShown.set(false);
    this.step.set(0);
  }

  ngOnDestroy(): void {
    this.ionViewDidLeave();
  }

  protected goToCheckout(): void {
    if (!this.lines.areSettled() || this.step() === 1) return;
    this.step.set(1);
    void this.packagePayments.open();
  }
}
