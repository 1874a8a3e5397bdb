import { Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import type { CampaignLimits } from '../../products/product.model';
import { ProductService } from '../../products/product.service';
import { basePrice } from '../../products/current-price';
import { minimumOf } from '../../products/quantity-rules';
import { isExpired } from '../../products/stored-price';
import { VerifySegmentedCampaignService } from '../../products/verify-segmented-campaign.service';
import { AlertsService } from '../../shell/core/alerts.service';
import { failureText } from '../../shell/core/failure-text';
import { LoadingService } from '../../shell/core/loading.service';
import { PersonalDataService } from '../../shell/core/personal-data.service';
import { waitedFor } from '../../shell/core/waited-for';
import { CartChangesService, type Send } from '../cart-changes.service';
import { campaignRefresh, lineUpdate } from '../cart-entries';
import type { Cart, CartItem } from '../cart.model';
import { CartService } from '../cart.service';
import { cartLine } from '../change-subject';
import { type Held, LineQuantityService } from '../line-quantity.service';
import { campaignLimitOf, noLimits } from './line-campaign';

/** Sends the changes of one cart page's lines. What waits in the queue outlives the page. */
@Injectable()
export class CartLinesService {
  private readonly limits = new Map<number, Promise<CampaignLimits>>();
  /** The cart's lines, each with the customer's own campaign that holds for it today. */
  private withOwnCampaigns = Promise.resolve<CartItem[]>([]);
  /** Lines that `dropUnsellable` has tried to delete. A failure is not tried again with each read of the cart. */
  private readonly dropped = new Set<number>();

  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly quantities: LineQuantityService,
    private readonly visits: VisitService,
    private readonly productService: ProductService,
    private readonly verifySegmentedCampaignService: VerifySegmentedCampaignService,
    private readonly loading: LoadingService,
    private readonly alertsService: AlertsService,
    personalData: PersonalDataService,
  ) {
    // The page may outlive a sign-out, after which a read that still runs is never answered.
    personalData.forgotten$.pipe(takeUntilDestroyed()).subscribe(() => this.limits.clear());
  }

  /** What the customer asked for on whichever screen, else what the cart holds. Reads signals. */
  quantityOf(line: CartItem): number {
    return this.cartChanges.quantityOf(cartLine(line));
  }

  /** Read once for each line. Never fails: limits that can't be read grant nothing. */
  limitsOf({ id, barcode, campaign_data }: CartItem): Promise<CampaignLimits> {
    if (!campaign_data) return Promise.resolve(noLimits);
    const limits =
      this.limits.get(id) ??
      waitedFor(this.productService.getCampaignUserLimit(barcode, campaign_data.campaignNumber)).catch(
        () => noLimits,
      );
    this.limits.set(id, limits);
    return limits;
  }

  /** Each change of a line names the customer's own campaign, whose terms may have changed since the line was added. */
  readOwnCampaigns({ items }: Cart): void {
    const code = this.visits.buyer().market?.external_code;
    this.withOwnCampaigns = this.verifySegmentedCampaignService.getSegmentedCampaign(code, items);
  }

  setQuantity(line: CartItem, quantity: number): void {
    const send = whileHeld(line, async (held) => {
      const limit = campaignLimitOf(held.line, await this.limitsOf(held.line));
      const known = await this.withOwnCampaign(held.line);
      await this.quantities.set(held, quantity, (units) =>
        limit === undefined ? lineUpdate(known, units) : campaignRefresh(known, units, limit),
      );
    });
    this.cartChanges.later({ buyer: this.visits.buyer(), about: cartLine(line), quantity }, send);
  }

  /** With a condition, the line is deleted only if that is true of what the server holds by then. */
  async clearItem(line: CartItem, condition: (held: CartItem) => boolean = () => true): Promise<void> {
    const send = whileHeld(line, async ({ cart, line: held }) => {
      if (condition(held)) await this.cartService.clearItem(cart.id, held.id, held.product.id);
    });
    const wish = { buyer: this.visits.buyer(), about: cartLine(line) };
    const remove = () => this.cartChanges.quietly(wish, send);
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
  return line.price === Number(stored.price) && line.price !== basePrice(line.product);
}

/** Sends nothing when the line is gone by the time the change has its turn. */
function whileHeld({ id }: CartItem, change: (held: Held) => Promise<void>): Send {
  return async (buyer, carts) => {
    for (const cart of carts) {
      const line = cart.items.find((held) => held.id === id);
      if (line) await change({ buyer, cart, line });
    }
  };
}
