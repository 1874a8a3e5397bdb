/*
 * Turns steps of the counter, tapped packages and typed numbers into a wished quantity, and sends
 * each through updateQuantity, where quantityChange accepts, cuts or refuses it. The outcome
 * leaves only as events: the quantity input changes once the host hands the new number back, and
 * until then a further step starts from the old one. Total, step and unit are computed from the
 * inputs and, for a product, the buyer, so they follow without any call.
 */
import { booleanAttribute, Component, computed, input, output, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, remove } from 'ionicons/icons';
import { quote, type Terms } from '../../cart/quote';
import { HapticsService } from '../../device/haptics.service';
import { VisitService } from '../../markets/visit.service';
import type { Product } from '../../products/product.model';
import { QuantityPromptService } from '../../products/quantity-prompt.service';
import { stepOf } from '../../products/quantity-rules';
import { roundMoney } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import { CampaignPanelComponent } from './campaign-panel.component';
import type { Standing } from './goals';
import { quantityChange } from './quantity-change';

addIcons({ add, remove });

/**
 * Lets the customer choose how much of a product he takes, and shows what that costs. The host keeps the quantity:
 * it hears of each one that is accepted, and hands it back. What it puts inside stands beside the counter.
 */
@Component({
  selector: 'orvo-quantity-selector',
  imports: [CampaignPanelComponent, IonIcon, NumberToBRLPipe],
  templateUrl: './quantity-selector.component.html',
  styleUrl: './quantity-selector.component.scss',
})
export class QuantitySelectorComponent {
  /** A pack has none: it gives its price as `value`. */
  readonly product = input<Product>();
  readonly value = input(0);
  readonly quantity = input.required<number>();
  readonly terms = input<Terms>({});
  /** The stock. */
  readonly maxQuantity = input<number | null>();
  readonly orderPurchaseLimit = input<number | null>();
  /** Counts units only, and shows a total only for a customer's own campaign. */
  readonly eletro = input(false, { transform: booleanAttribute });

  readonly quantityEvent = output<number>();
  readonly maxQuantityEvent = output<boolean>();
  readonly orderPurchaseLimitEvent = output<boolean>();
  /** A quantity below the product's minimum, which was refused. */
  readonly wholesaleQuantityEvent = output<number>();

  /**
   * Undefined for a pack, which makes total and unit use their fallbacks. For a product, the price
   * is quoted anew when the product, quantity, terms or buyer changes.
   */
  protected readonly standing = computed<Standing | undefined>(() => {
    const product = this.product();
    const quantity = this.quantity();
    const terms = this.terms();
    const buyer = this.visits.buyer();
    return product && { product, quantity, buyer, terms, quote: quote(product, quantity, buyer, terms) };
  });
  /**
   * For a pack, a quantity of 2 at a value of 9.99 gives 19.98. A product's toPay of 0 stands, as
   * only null or undefined leads to the fallback.
   */
  protected readonly total = computed(
    () => this.standing()?.quote.toPay ?? roundMoney(this.value() * this.quantity()),
  );
  protected readonly step = computed(() => {
    const product = this.product();
    return product ? stepOf(product) : 1;
  });
  protected readonly unit = computed(() => {
    const standing = this.standing();
    if (!standing) return '';
    const { is_bulk, is_wholesale, use_portion_in_wholesale } = standing.product;
    const several = standing.quantity > 1;
    // Bulk goods outside wholesale count in portions, and so does whatever has
    // use_portion_in_wholesale. The check below drops portions for eletro and for an external-sale
    // market, which leaves kilograms or units.
    const portions = (is_bulk && !is_wholesale) || use_portion_in_wholesale;
    if (portions && !this.eletro() && !standing.buyer.market?.is_external_sale) {
      return several ? 'porções' : 'porção';
    }
    return (is_bulk && !this.eletro() ? 'kg' : 'unidade') + (several ? 's' : '');
  });
  /** The number of packages that was tapped last. */
  protected readonly tapped = signal(0);

  constructor(
    private readonly visits: VisitService,
    private readonly prompt: QuantityPromptService,
    private readonly taptic: HapticsService,
  ) {}

  protected add(): void {
    this.taptic.notification('success');
    this.updateQuantity(this.quantity() + this.step());
  }

  protected remove(): void {
    this.taptic.notification('success');
    this.updateQuantity(this.quantity() - this.step());
  }

  protected onQuantityIncrement(packages: number): void {
    this.tapped.set(packages);
    // Packages are counted in steps: with a step of 6, two packages raise a quantity of 6 to a
    // wish of 18, before the bounds are applied.
    this.updateQuantity(this.quantity() + packages * this.step());
  }

  protected async presentQuantityPrompt(): Promise<void> {
    const typed = await this.prompt.presentQuantityPrompt({
      product: this.product(),
      quantity: this.quantity(),
      stock: this.maxQuantity(),
      place: 'page',
      corrected: (quantity) => this.updateQuantity(quantity),
    });
    // Undefined leaves the quantity as it is and emits nothing. A typed number passes the same
    // bounds as a tap.
    if (typed !== undefined) this.updateQuantity(typed);
  }

  /**
   * A refusal emits no quantity, so the host keeps the old one. The flags go out before the
   * quantity, and false is sent too, so the host hears that a bound isn't reached. At 9, with a
   * step of 1, a stock of 10 and no limit, add emits true for the stock, false for the limit and
   * then 10.
   */
  private updateQuantity(wanted: number): void {
    const { quantity, belowMinimum, atStock, atLimit } = quantityChange(wanted, this.quantity(), {
      product: this.product(),
      stock: this.maxQuantity(),
      limit: this.orderPurchaseLimit(),
    });
    if (belowMinimum) this.wholesaleQuantityEvent.emit(wanted);
    if (atStock !== undefined) this.maxQuantityEvent.emit(atStock);
    if (atLimit !== undefined) this.orderPurchaseLimitEvent.emit(atLimit);
    if (quantity !== undefined) this.quantityEvent.emit(quantity);
  }
}
