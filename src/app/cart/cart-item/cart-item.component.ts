import { Component, computed, input, type OnInit } from '@angular/core';
import { HapticsService } from '../../device/haptics.service';
import { VisitService } from '../../markets/visit.service';
import { PriceVariationService } from '../../products/price-variation.service';
import { QuantityPromptService } from '../../products/quantity-prompt.service';
import { stepOf } from '../../products/quantity-rules';
import { ModalController } from '../../shell/core/modal-controller';
import { ToastService } from '../../shell/core/toast.service';
import { bulk } from '../../shell/widgets/bulk.pipe';
import { takeOff } from '../../shell/widgets/money';
import { NumberToBRLPipe } from '../../shell/widgets/number-to-brl.pipe';
import type { CartItem } from '../cart.model';
import { giftsOf } from '../gifts-of';
import { LinePictureComponent } from '../line-picture.component';
import { SellerPriceService } from '../seller-price.service';
import { CartLinesService } from './cart-lines.service';
import { lineAmount, packageText, priceText } from './line-amounts';
import { leavesCampaign, takepayCampaignDiscount } from './line-campaign';
import { lineStep } from './line-step';

/** A hundred lines can afford neither icon components nor masks, which are slow to paint. */
const icons = {
  plus: 'M12 5v14M5 12h14',
  minus: 'M5 12h14',
  trash: 'M4 6h16M9 6V3h6v3M6 6l1 15h10l1-15M10 10v7M14 10v7',
  box: 'M3 7l9-4 9 4v10l-9 4-9-4zl9 4 9-4M12 11v10',
  tag: 'M21 3v8L11 21l-8-8L13 3zM17 7h.1',
  caution: 'M12 3l10 18H2zM12 10v5M12 18h.1',
};

/** One line of the cart. Its amounts are always the server's; only the quantity runs ahead of them. */
@Component({
  selector: 'app-cart-item',
  imports: [LinePictureComponent, NumberToBRLPipe],
  templateUrl: './cart-item.component.html',
  styleUrl: './cart-item.component.scss',
  host: { class: 'v-item', role: 'group', '[attr.aria-label]': 'cartItem().product.name' },
})
export class CartItemComponent implements OnInit {
  readonly cartItem = input.required<CartItem>();
  /** The server's last check of the cart has changed this line. */
  readonly updated = input(false);

  protected readonly icons = icons;
  protected readonly isSeller = computed(() => this.visits.buyer().isSeller);
  protected readonly isExternalSale = computed(() => !!this.visits.buyer().market?.is_external_sale);
  protected readonly hasVariablePrice = computed(() =>
    this.priceVariationService.haveVariablePrice(this.cartItem().product),
  );

  protected readonly quantity = computed(() => this.lines.quantityOf(this.cartItem()));
  protected readonly quantityText = computed(() => {
    const { product } = this.cartItem();
    return product.bulk && !this.isExternalSale()
      ? bulk(this.quantity() * product.bulk_portion)
      : this.quantity();
  });
  protected readonly canType = computed(() => {
    const { product, bonus } = this.cartItem();
    return !product.bulk && !this.isExternalSale() && !Array.isArray(bonus);
  });
  /** One step down deletes the line. */
  protected readonly showRmBtn = computed(() => {
    const { product } = this.cartItem();
    return lineStep(product, this.quantity(), this.quantity() - stepOf(product)).quantity === 0;
  });

  protected readonly amount = computed(() => lineAmount(this.cartItem(), this.isExternalSale()));
  protected readonly priceText = computed(() => priceText(this.cartItem(), this.isExternalSale()));
  protected readonly packageText = computed(() => this.isExternalSale() && packageText(this.cartItem()));
  /** What the line costs after its campaign, if the server has granted one: its `bonus` tells. */
  protected readonly totalTakePayDiscount = computed(() => {
    const line = this.cartItem();
    const isGranted = Array.isArray(line.bonus) ? line.bonus.length > 0 : !!line.bonus;
    if (!isGranted) return null;
    const discount = takepayCampaignDiscount(line, this.campaignLimits());
    return discount > 0 ? takeOff(this.amount(), discount) : null;
  });
  protected readonly hasGifts = computed(
    () => giftsOf(this.cartItem()).length > 0 && Number(this.campaignLimits().QuantityLimit) > 0,
  );

  private readonly campaignLimits = computed(() => this.lines.limitsOf(this.cartItem()));

  constructor(
    private readonly lines: CartLinesService,
    private readonly visits: VisitService,
    private readonly priceVariationService: PriceVariationService,
    private readonly sellerPriceService: SellerPriceService,
    private readonly quantityPrompt: QuantityPromptService,
    private readonly modalController: ModalController,
    private readonly haptics: HapticsService,
    private readonly toast: ToastService,
  ) {}

  ngOnInit(): void {
    void this.lines.readLimits(this.cartItem());
  }

  protected add(): Promise<void> {
    return this.changeTo(this.quantity() + stepOf(this.cartItem().product));
  }

  protected remove(): Promise<void> {
    return this.changeTo(this.quantity() - stepOf(this.cartItem().product));
  }

  protected clearItem(): Promise<void> {
    return this.lines.clearItem(this.cartItem());
  }

  protected async presentQuantityPrompt(): Promise<void> {
    const { product } = this.cartItem();
    const typed = await this.quantityPrompt.presentQuantityPrompt({
      product,
      quantity: this.quantity(),
      stock: product.amount_in_stock,
      place: 'cart',
    });
    if (typed !== undefined && typed !== this.quantity()) await this.changeTo(typed);
  }

  protected async priceVariation(): Promise<void> {
    const line = this.cartItem();
    await this.sellerPriceService.priceVariation(line.product, line);
  }

  protected async openGiftList(): Promise<void> {
    const { CartGiftModal } = await import('../notices/cart-gift.modal');
    await CartGiftModal.open(this.modalController, giftsOf(this.cartItem()));
  }

  private async changeTo(wanted: number): Promise<void> {
    this.haptics.notification('success');
    const line = { ...this.cartItem(), quantity: this.quantity() };
    const { quantity, notice, refusal } = lineStep(line.product, line.quantity, wanted);
    if (notice) void this.toast.customToast('primaryToast', notice);
    if (refusal) void this.toast.customToast('errorToast', refusal, 'top', 3000);
    // At a limit the tap asks for nothing new, and doesn't put off what waits to be sent.
    if (quantity === undefined || quantity === line.quantity) return;
    const isLeaving = leavesCampaign(line, quantity, this.campaignLimits());
    if (isLeaving && !(await this.askTakePayCampaignRemove())) return;
    if (quantity === 0) await this.clearItem();
    else this.lines.setQuantity(line, quantity);
  }

  private async askTakePayCampaignRemove(): Promise<boolean> {
    const { ConfirmModal } = await import('../../shell/widgets/confirm.modal');
    const title = this.cartItem().campaign_data?.title ?? '';
    return ConfirmModal.open(this.modalController, {
      name: 'vendaro-take-pay-modal leave-take-pay-modal',
      image: 'assets/imgs/attention.svg',
      heading: `Você irá deixar de participar da campanha ${title}, tem certeza que quer continuar?`,
      yes: 'Sim, quero deletar',
      no: 'Cancelar',
      danger: true,
    });
  }
}
