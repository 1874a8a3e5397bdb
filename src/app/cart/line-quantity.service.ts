import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { CampaignProductPrice } from '../markets/campaign-prices.service';
import { basePrice } from '../products/current-price';
import { PriceVariationService } from '../products/price-variation.service';
import type { Product } from '../products/product.model';
import { boundsOf } from '../products/quantity-rules';
import { storedPriceOf } from '../products/stored-price';
import { logFailure } from '../shell/core/log-failure';
import { CartChangesService } from './cart-changes.service';
import { atStoredPrice, lineUpdate, thresholdEntry } from './cart-entries';
import { CartFailure, requestFailureOf } from './cart-failure';
import type { Cart, CartItem, CartLineUpdate, CartProductEntry } from './cart.model';
import { CartService } from './cart.service';
import { cartLine } from './change-subject';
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

/** The price that a line should get: that of a stored campaign, or the ordinary one below its minimum. */
type MissingPrice = CampaignProductPrice | 'ordinary';

/** The update that a screen sends to set a line's quantity. */
type UpdateOf = (quantity: number) => CartLineUpdate;

/**
 * A line that reaches the minimum of a stored campaign price gets that price, and below it the ordinary one
 * returns, whichever screen changes its quantity.
 */
@Injectable({ providedIn: 'root' })
export class LineQuantityService {
  constructor(
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly ownPrices: PriceVariationService,
  ) {}

  /** The stored price that a product can reach: none beside a seller's price or another campaign. */
  storedPriceFor(
    product: Offered,
    { market, campaignProducts }: Pick<Buyer, 'market' | 'campaignProducts'>,
    customPrice?: number,
  ): CampaignProductPrice | undefined {
    const hasStoredPrices = market?.is_wholesale || market?.is_external_sale;
    const hasCampaign =
      product.is_segmented_campaign ||
      product.is_vendaro_campaign ||
      product.campaignsData?.isSynthetic === false;
    if (!hasStoredPrices || hasCampaign || customPrice) return undefined;
    const stored = storedPriceOf(campaignProducts, product.sku);
    return stored && stored.price <= basePrice(product) ? stored : undefined;
  }

  /** An entry as it is added to these carts: its units count together with those that the product's line holds. */
  priced(entry: CartProductEntry, product: Product, buyer: Buyer, carts: Cart[]): CartProductEntry {
    const model = product.references?.find(({ id }) => String(id) === String(entry.reference));
    const line = lineOf(carts, product, { model: model ?? { id: product.id } })?.line;
    const units = (line?.quantity ?? 0) + entry.quantity;
    const stored = this.storedPriceFor(product, buyer, entry.price);
    const priced = stored && units >= stored.quantity ? atStoredPrice(entry, stored) : entry;
    // Once its way of delivery was chosen, the line holds another store's offer: more units are added to that.
    const holdsOffer = line && String(line.product.id) !== String(product.id) && !entry.delivery_type;
    if (!holdsOffer) return priced;
    return { ...priced, id: line.product.id, reference: line.reference?.id ?? null };
  }

  async set(held: Held, quantity: number, updateOf: UpdateOf): Promise<void> {
    const price = this.missingPrice(held, quantity);
    if (price) await this.setWithPrice(held, quantity, price, updateOf);
    else await this.cartService.update(held.cart.id, updateOf(quantity));
  }

  /** For lines that the server has filled by itself, at ordinary prices: those that reach a stored price get it. */
  async reprice(buyer: Buyer, carts: Cart[]): Promise<void> {
    for (const cart of carts) {
      for (const line of cart.items) {
        const held = { buyer, cart, line };
        const price = this.missingPrice(held, line.quantity);
        if (!price) continue;
        const setting = this.setWithPrice(held, line.quantity, price, (units) => lineUpdate(line, units));
        // When one line fails, the others still get their price.
        await setting.catch(logFailure('Price of a line'));
      }
    }
  }

  /** Undefined where a line of so many units has its right price. */
  private missingPrice({ buyer, cart, line }: Held, quantity: number): MissingPrice | undefined {
    // The add that would change the price opens a second line beside that of a salesperson's list or combo.
    if (line.campaign?.id) return undefined;
    const { sku, is_segmented_campaign, product } = line;
    const ownPrice = this.ownPrices.customPriceOf(product, [cart], buyer);
    const stored = this.storedPriceFor({ ...product, sku, is_segmented_campaign }, buyer, ownPrice);
    if (!stored) return undefined;
    if (quantity >= stored.quantity) return line.price > stored.price ? stored : undefined;
    const isStillLower = line.price === stored.price && stored.price < basePrice(product);
    return isStillLower ? 'ordinary' : undefined;
  }

  /**
   * Sets a line's quantity together with its price. Only an add gives or takes a stored price, and it adds its units
   * too, so an update has to set the quantity after it. When the update fails for good, the line goes back to a
   * quantity that fits its price.
   */
  private async setWithPrice(
    held: Held,
    quantity: number,
    price: MissingPrice,
    updateOf: UpdateOf,
  ): Promise<void> {
    const { buyer, cart, line } = held;
    const setQuantity = (units: number) => this.cartService.update(cart.id, updateOf(units));
    const entry = thresholdEntry(line, {
      quantity,
      isExternalSale: buyer.market?.is_external_sale,
      storedPrice: price === 'ordinary' ? undefined : price,
    });
    let isAdded = false;
    try {
      // Without an answer the add may have arrived or not: the update sets the right quantity in both cases.
      await this.cartService.add(buyer, { products: [entry] }).catch(throwRefusal);
      isAdded = true;
      await setQuantity(quantity).catch((reason: unknown) => {
        throwRefusal(reason);
        return setQuantity(quantity);
      });
    } catch (reason) {
      // The cart was closed elsewhere, and the add has begun a new one: the queue sends the change to that.
      if (requestFailureOf(reason).status === 404) throw reason;
      // Once the add has changed the price, only the lower of both quantities is certain to get its right price.
      const units = isAdded ? Math.min(line.quantity, quantity) : line.quantity;
      await setQuantity(units).catch(() => this.setLater(held, entry, () => setQuantity(units)));
      // The cause is left out, or the queue would take a cart that differs from before for a success.
      throw new CartFailure((reason as CartFailure).message);
    }
  }

  /** Has the queue try again, as long as the line holds what the add has made of it. */
  private setLater(
    { buyer, line }: Held,
    added: CartProductEntry,
    setQuantity: () => Promise<unknown>,
  ): void {
    const { stock, limit } = boundsOf(line.product);
    const left = Math.min(line.quantity + added.quantity, stock ?? Infinity, limit ?? Infinity);
    const about = cartLine(line);
    this.cartChanges.amend({ buyer, about }, async (_buyer, carts) => {
      const held = about.find?.(carts);
      if (held?.quantity === left) await setQuantity();
    });
  }
}

/** For a `catch` that goes on after a missing answer, as the request may have arrived. */
function throwRefusal(reason: unknown): void {
  if (!requestFailureOf(reason).unanswered) throw reason;
}
