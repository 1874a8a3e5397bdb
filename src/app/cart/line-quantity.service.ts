import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import { type CampaignProductPrice, CampaignPricesService } from '../markets/campaign-prices.service';
import { basePrice } from '../products/current-price';
import { PriceVariationService } from '../products/price-variation.service';
import type { Product } from '../products/product.model';
import { storedPriceOf } from '../products/stored-price';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { atStoredPrice, thresholdEntry } from './cart-entries';
import { CartFailure } from './cart-failure';
import type { Cart, CartItem, CartLineUpdate, CartProductEntry } from './cart.model';
import { CartService } from './cart.service';
import { lineOf } from './line-of';

type Offered = Pick<
  Product,
  | 'id'
  | 'sku'
  | 'price'
  | 'low_price'
  | 'is_low_price'
  | 'campaignsData'
  | 'is_segmented_campaign'
  | 'is_vendaro_campaign'
>;

/** A line as the server holds it when its change has its turn. */
export interface Held {
  buyer: Buyer;
  cart: Cart;
  line: CartItem;
}

/**
 * A line that reaches the minimum of a stored campaign price gets that price, and below it the ordinary one
 * returns, whichever screen changes its quantity.
 */
@Injectable({ providedIn: 'root' })
export class LineQuantityService {
  constructor(
    private readonly cartService: CartService,
    private readonly campaignPrices: CampaignPricesService,
    private readonly ownPrices: PriceVariationService,
  ) {}

  /** The stored price that a product can reach: none beside a seller's price or another campaign. Reads signals. */
  storedPriceFor(
    product: Offered,
    { market }: Pick<Buyer, 'market'>,
    customPrice?: number,
  ): CampaignProductPrice | undefined {
    const { campaignsData, is_segmented_campaign, is_vendaro_campaign } = product;
    const hasOther = [
      customPrice,
      is_segmented_campaign,
      is_vendaro_campaign,
      campaignsData?.isSynthetic === false,
    ].some(Boolean);
    if (hasOther || !(market?.is_wholesale || market?.is_external_sale)) return undefined;
    const stored = storedPriceOf(this.campaignPrices.campaignProducts(), product.sku);
    return stored && stored.price <= basePrice(product) ? stored : undefined;
  }

  /** An entry as it goes into these carts: its units count together with those that its line holds. */
  priced(entry: CartProductEntry, product: Product, buyer: Buyer, carts: Cart[]): CartProductEntry {
    const stored = this.storedPriceFor(product, buyer, entry.price);
    const model = { id: entry.reference ?? product.id };
    const held = lineOf(carts, product, { model })?.line.quantity ?? 0;
    return stored && held + entry.quantity >= stored.quantity ? atStoredPrice(entry, stored) : entry;
  }

  /** Sets a line's quantity, with the update that the screen sends for it. */
  async set(held: Held, quantity: number, bodyOf: (quantity: number) => CartLineUpdate): Promise<void> {
    const { buyer, cart, line } = held;
    const ownPrice = this.ownPrices.customPriceOf(line.product, [cart], buyer);
    const stored = this.storedPriceFor(
      { ...line.product, sku: line.sku, is_segmented_campaign: line.is_segmented_campaign },
      buyer,
      ownPrice,
    );
    const isDue = !!stored && quantity >= stored.quantity;
    const differs = stored && (isDue ? line.price > stored.price : line.price === stored.price);
    // An add would open a second line beside that of a salesperson's list or combo.
    if (!differs || line.campaign?.id) await this.cartService.update(cart.id, bodyOf(quantity));
    else await this.crossThreshold(held, quantity, isDue ? stored : undefined, bodyOf);
  }

  /** The add that changes the price adds its units too: however it ends, an update puts the quantity right. */
  private async crossThreshold(
    { buyer, cart, line }: Held,
    quantity: number,
    storedPrice: CampaignProductPrice | undefined,
    bodyOf: (quantity: number) => CartLineUpdate,
  ): Promise<void> {
    const entry = thresholdEntry(line, {
      quantity,
      isExternalSale: buyer.market?.is_external_sale,
      storedPrice,
    });
    const set = (units: number) => this.cartService.update(cart.id, bodyOf(units));
    try {
      await this.cartService.add(buyer, { products: [entry] }).catch(unlessUnanswered);
      await set(quantity).catch((reason: unknown) => {
        unlessUnanswered(reason);
        return set(quantity);
      });
    } catch (reason) {
      await set(line.quantity).catch(logFailure('Former quantity'));
      // Without its cause: a cart that differs from before proves no success here.
      throw new CartFailure((reason as CartFailure).message);
    }
  }
}

function unlessUnanswered(reason: unknown): void {
  if (!failureOf((reason as CartFailure).cause).unanswered) throw reason;
}
