import { Injectable, signal, untracked } from '@angular/core';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import { PriceVariationService } from '../../products/price-variation.service';
import type { CampaignLimits } from '../../products/product.model';
import { ProductService } from '../../products/product.service';
import { basePrice } from '../../products/current-price';
import { minimumOf } from '../../products/quantity-rules';
import { isExpired } from '../../products/stored-price';
import { VerifySegmentedCampaignService } from '../../products/verify-segmented-campaign.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { numberIn } from '../../shell/core/number-in';
import { SharedWork } from '../../shell/core/shared-work';
import { patience, waitedFor } from '../../shell/core/waited-for';
import { within } from '../../shell/core/within';
import { CartChangesService } from '../cart-changes.service';
import { campaignRefresh, lineUpdate } from '../cart-entries';
import type { Cart, CartItem } from '../cart.model';
import { CartService } from '../cart.service';
import { cartLine } from '../change-subject';
import { LineQuantityService, whileHeld } from '../line-quantity.service';
import { campaignLimitOf, nothingLeft } from './line-campaign';

/** Sends the changes of one cart page's lines. What waits in the queue outlives the page. */
@Injectable()
export class CartLinesService {
  /** By line id, as far as they could be read. */
  private readonly limits = signal<Partial<Record<number, CampaignLimits>>>({});
  private readonly readingLimits = new SharedWork<number, CampaignLimits | undefined>();
  /** The cart's lines, each with the customer's own campaign that holds for it today. */
  private withOwnCampaigns = Promise.resolve<CartItem[]>([]);
  /** Lines that `dropUnsellable` has tried to delete. A failure is not tried again with each read of the cart. */
  private readonly dropped = new Set<number>();

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly quantities: LineQuantityService,
    private readonly ownPrices: PriceVariationService,
    private readonly visits: VisitService,
    private readonly productService: ProductService,
    private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService,
    private readonly loading: LoadingService,
    private readonly alertsService: AlertsService,
  ) {}

  /** What the customer asked for on whichever screen, else what the cart holds. Reads signals. */
  quantityOf(line: CartItem): number {
    return this.cartChanges.quantityOf(cartLine(line));
  }

  /** What the line's campaign still grants the customer; nothing as long as that isn't known. Reads a signal. */
  limitsOf({ id }: CartItem): CampaignLimits {
    return this.limits()[id] ?? nothingLeft;
  }

  /** Undefined where they can't be read: then the next change asks for them again. Never fails. */
  async readLimits({ id, barcode, campaign_data }: CartItem): Promise<CampaignLimits | undefined> {
    if (!campaign_data) return nothingLeft;
    const known = untracked(this.limits)[id];
    if (known) return known;
    return this.readingLimits.run(id, async () => {
      const reading = this.productService.getCampaignUserLimit(barcode, campaign_data.campaignNumber);
      const limits = await waitedFor(reading).catch(logFailure('Campaign limits'));
      if (limits) this.limits.update((others) => ({ ...others, [id]: limits }));
      return limits;
    });
  }

  /** Each change of a line names the customer's own campaign, whose terms may have changed since the line was added. */
  readOwnCampaigns({ items }: Cart): void {
    const code = this.visits.buyer().market?.external_code;
    this.withOwnCampaigns = this.verifySegmentedCampaignService.getSegmentedCampaign(code, items);
  }

  setQuantity(line: CartItem, quantity: number): void {
    const buyer = this.visits.buyer();
    const send = whileHeld(buyer, line, async (held, wanted) => {
      const isOfCampaign = campaignLimitOf(held.line, nothingLeft) !== undefined;
      const limits = await within(patience, this.readLimits(held.line));
      const limit = limits && campaignLimitOf(held.line, limits);
      const known = await this.withOwnCampaign(held.line);
      await this.quantities.set(held, wanted, (units) =>
        isOfCampaign ? campaignRefresh(known, units, limit) : lineUpdate(known, units),
      );
    });
    this.cartChanges.later({ buyer, about: cartLine(line), quantity }, send);
  }

  /** With a condition, the line is deleted only if that is true of what the server holds by then. */
  async clearItem(line: CartItem, condition?: (held: CartItem) => boolean): Promise<void> {
    const buyer = this.visits.buyer();
    const send = whileHeld(buyer, line, async ({ cart, line: held }) => {
      if (!condition || condition(held)) await this.cartService.clearItem(cart.id, held.id, held.product.id);
    });
    const wish = { buyer, about: cartLine(line), quantity: condition ? undefined : 0 };
    const remove = async () => {
      await this.cartChanges.quietly(wish, send);
      if (this.quantityOf(line) === 0) await this.ownPrices.removeCustomPriceProduct(line.product.id);
    };
    try {
      await this.loading.untilAnswered(remove, 'Deletando item...');
    } catch (reason) {
      const refused = 'Não foi possível remover o item do carrinho, tente novamente mais tarde.';
      await this.alertsService.showToast(failureText(reason, refused), 'errorToast');
    }
  }

  /** Deletes the lines below their minimum, and those at a campaign price that has expired. */
  dropUnsellable({ items }: Cart): void {
    const isUnsellable = (line: CartItem) =>
      line.quantity < minimumOf(line.product) || hasExpiredPrice(line, this.visits.buyer());
    for (const line of items) {
      if (this.dropped.has(line.id) || !isUnsellable(line)) continue;
      this.dropped.add(line.id);
      void this.clearItem(line, isUnsellable);
    }
  }

  private async withOwnCampaign(line: CartItem): Promise<CartItem> {
    const own = (await this.withOwnCampaigns).find(({ id }) => id === line.id);
    if (!own) return line;
    // Without a campaign of the customer's, the line's token is that of a loyalty offer, and stays.
    const loyaltyToken = line.is_segmented_campaign ? null : line.validation;
    return { ...own, validation: loyaltyToken ?? own.validation };
  }
}

/** Whether the line was added at a campaign price that has ended, and would cost something else today. */
function hasExpiredPrice(line: CartItem, { market, campaignProducts }: Buyer): boolean {
  if (!market?.is_wholesale && !market?.is_external_sale) return false;
  const stored = campaignProducts?.[line.sku];
  if (!stored || !isExpired(stored)) return false;
  return line.price === numberIn(stored.price) && line.price !== basePrice(line.product);
}
