import { computed, Injectable, signal } from '@angular/core';
import { CartChangesService } from '../../../cart/cart-changes.service';
import { CartService } from '../../../cart/cart.service';
import { VisitService } from '../../../markets/visit.service';
import type { Product } from '../../../products/product.model';
import type { ComboProduct, ProgressiveCombo } from '../../discount.model';
import {
  type ChosenProduct,
  type ComboStep,
  findLastCompleteIndex,
  sumTotal,
  verifyAllComboIsIncomplete,
  verifyCombos,
} from './combo-rules';

/** What the salesperson has chosen of one combo. Its modal provides it, so the next combo starts with nothing. */
@Injectable()
export class ProgressiveDiscountService {
  private readonly steps = signal<ComboStep[]>([]);
  private readonly selection = signal<ChosenProduct[]>([]);

  readonly comboList = this.steps.asReadonly();
  /** In the order of the request: the product that was changed last stands last. */
  readonly productsInCart = this.selection.asReadonly();
  /** The highest complete step; -1 for none. */
  readonly completeIndex = computed(() => findLastCompleteIndex(this.steps()));
  readonly hasDiscount = computed(() => !verifyAllComboIsIncomplete(this.steps()));
  readonly resume = computed(() =>
    sumTotal(this.selection(), this.hasDiscount() ? this.steps()[this.completeIndex()].discount_percent : 0),
  );

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly visits: VisitService,
  ) {}

  setComboList(steps: ComboStep[]): void {
    this.steps.set(verifyCombos(steps, this.selection()));
  }

  /** Opens that step alone, or closes it. */
  toggleCombo(position: number): void {
    this.steps.update((steps) =>
      steps.map((step, index) => ({ ...step, active: index === position && !step.active })),
    );
  }

  getItemQuantity({ id }: Product): number {
    return this.selection().find((chosen) => chosen.id === id)?.quantity ?? 0;
  }

  changeItemQuantity({ id, price, untaxed }: ComboProduct, quantity: number): void {
    const before = this.selection();
    const others = before.filter((chosen) => chosen.id !== id);
    this.selection.set(quantity > 0 ? [...others, { id, price, untaxed, quantity }] : others);
    // A step counts products, not units. Checked at each unit, a complete step that was opened again would close.
    if (this.selection().length !== before.length) this.setComboList(this.steps());
  }

  /** True when the cart holds the selection. If not, the salesperson has been told. */
  addTocart({ id: campaign_id, campaign_type }: ProgressiveCombo): Promise<boolean> {
    const products = this.selection().map(({ id, quantity }) => ({
      id,
      quantity,
      additionals: [],
      reference: '',
    }));
    const buyer = this.visits.buyer();
    const wish = { buyer, about: { name: `combo ${campaign_id}` } };
    return this.cartChanges.once(wish, products, () =>
      this.cartService.add(buyer, {
        campaign_id,
        campaign_type,
        price_table: buyer.customer?.state,
        products,
      }),
    );
  }
}
