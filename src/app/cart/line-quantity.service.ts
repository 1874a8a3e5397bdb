import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { CampaignProductPrice } from '../markets/campaign-prices.service';
import { basePrice } from '../products/current-price';
import { PriceVariationService } from '../products/price-variation.service';
import type { Product } from '../products/product.model';
import { boundsOf } from '../products/quantity-rules';
import { storedPriceOf } from '../products/stored-price';
import { failureOf } from '../shell/core/http-failure';
import { logFailure } from '../shell/core/log-failure';
import { CartChangesService } from './cart-changes.service';
import { atStoredPrice, lineUpdate, thresholdEntry } from './cart-entries';
import { CartFailure } from './cart-failure';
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

type BodyOf = (quantity: number) => CartLineUpdate;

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
    const { campaignsData, is_segmented_campaign, is_vendaro_campaign } = product;
    const hasOther = [
      customPrice,
      is_segmented_campaign,
      is_vendaro_campaign,
      campaignsData?.isSynthetic === false,
    ].some(Boolean);
    if (hasOther || !(market?.is_wholesale || market?.is_external_sale)) return undefined;
    const stored = storedPriceOf(campaignProducts, product.sku);
    return stored && stored.price <= basePrice(product) ? stored : undefined;
  }

  /** An entry as it goes into these carts: to the line that the product has, whose units count together with its own. */
  priced(entry: CartProductEntry, product: Product, buyer: Buyer, carts: Cart[]): CartProductEntry {
    const { id = product.id, reference_description } =
      product.references?.find((model) => String(model.id) === String(entry.reference)) ?? {};
    const held = lineOf(carts, product, { model: { id, reference_description } })?.line;
    const stored = this.storedPriceFor(product, buyer, entry.price);
    const isDue = stored && (held?.quantity ?? 0) + entry.quantity >= stored.quantity;
    const due = isDue ? atStoredPrice(entry, stored) : entry;
    // Once its way of delivery was chosen, the line holds another store's offer.
    const isSwapped = held && String(held.product.id) !== String(product.id) && !entry.delivery_type;
    return isSwapped ? { ...due, id: held.product.id, reference: held.reference?.id ?? null } : due;
  }

  /** Sets a line's quantity, with the update that the screen sends for it. */
  async set(held: Held, quantity: number, bodyOf: BodyOf): Promise<void> {
    const due = this.priceChange(held, quantity);
    if (due) await this.crossThreshold(held, quantity, due.price, bodyOf);
    else await this.cartService.update(held.cart.id, bodyOf(quantity));
  }

  /** Lines that the server has filled by itself know no stored prices: those that reach one get it. */
  async reprice(buyer: Buyer, carts: Cart[]): Promise<void> {
    for (const cart of carts) {
      for (const line of cart.items) {
        const held = { buyer, cart, line };
        const due = this.priceChange(held, line.quantity);
        if (!due) continue;
        // One that can't be changed keeps none of the others.
        await this.crossThreshold(held, line.quantity, due.price, (units) => lineUpdate(line, units)).catch(
          logFailure('Price of a line'),
        );
      }
    }
  }

  /** The price that a line of so many units lacks: a stored one, or none for the ordinary one. */
  private priceChange(
    { buyer, cart, line }: Held,
    quantity: number,
  ): { price?: CampaignProductPrice } | undefined {
    // An add would open a second line beside that of a salesperson's list or combo.
    if (line.campaign?.id) return undefined;
    const { sku, is_segmented_campaign, product } = line;
    const ownPrice = this.ownPrices.customPriceOf(product, [cart], buyer);
    const price = this.storedPriceFor({ ...product, sku, is_segmented_campaign }, buyer, ownPrice);
    if (!price) return undefined;
    if (quantity >= price.quantity) return line.price > price.price ? { price } : undefined;
    return line.price === price.price && price.price < basePrice(product) ? {} : undefined;
  }

  /** The add that changes the price adds its units too: however it ends, an update puts the quantity right. */
  private async crossThreshold(
    held: Held,
    quantity: number,
    storedPrice: CampaignProductPrice | undefined,
    bodyOf: BodyOf,
  ): Promise<void> {
    const { buyer, cart, line } = held;
    const entry = thresholdEntry(line, {
      quantity,
      isExternalSale: buyer.market?.is_external_sale,
      storedPrice,
    });
    const set = (units: number) => this.cartService.update(cart.id, bodyOf(units));
    let isAdded = false;
    try {
      await this.cartService.add(buyer, { products: [entry] }).catch(unlessUnanswered);
      isAdded = true;
      await set(quantity).catch((reason: unknown) => {
        unlessUnanswered(reason);
        return set(quantity);
      });
    } catch (reason) {
      // The cart was closed elsewhere, so the add has begun a new one: the queue goes on with that.
      if (failureOf((reason as CartFailure).cause).status === 404) throw reason;
      // Once the add has changed the price, only the lower of both quantities is certain to have its own.
      const units = isAdded ? Math.min(line.quantity, quantity) : line.quantity;
      await set(units).catch(() => this.takeBack(held, entry, () => set(units)));
      // Without its cause: a cart that differs from before proves no success here.
      throw new CartFailure((reason as CartFailure).message);
    }
  }

  /** Later, unless somebody has changed the line by then. */
  private takeBack({ buyer, line }: Held, { quantity }: CartProductEntry, set: () => Promise<unknown>): void {
    const { stock, limit } = boundsOf(line.product);
    const left = Math.min(line.quantity + quantity, stock ?? Infinity, limit ?? Infinity);
    const about = cartLine(line);
    this.cartChanges.amend({ buyer, about }, async (_buyer, carts) => {
      const held = about.find?.(carts);
      if (held?.quantity === left) await set();
    });
  }
}

function unlessUnanswered(reason: unknown): void {
  if (!failureOf((reason as CartFailure).cause).unanswered) throw reason;
}
