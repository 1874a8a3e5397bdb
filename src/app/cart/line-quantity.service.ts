import { Injectable } from '@angular/core';
import type { Buyer } from '../markets/buyer';
import type { CampaignProductPrice } from '../markets/campaign-prices.service';
import { basePrice } from '../products/current-price';
import { PriceVariationService } from '../products/price-variation.service';
import type { Product } from '../products/product.model';
import { startQuantity, stepOf } from '../products/quantity-rules';
import { storedPriceOf } from '../products/stored-price';
import { logFailure } from '../shell/core/log-failure';
import { CartChangesService, type Send } from './cart-changes.service';
import { atStoredPrice, lineUpdate, thresholdEntry } from './cart-entries';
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

  async set({ buyer, cart, line }: Held, quantity: number, updateOf: UpdateOf): Promise<void> {
    const setQuantity = (units: number) => this.cartService.update(cart.id, updateOf(units));
    const price = this.missingPrice({ buyer, cart, line }, quantity);
    if (!price) return void (await setQuantity(quantity));

    // Only an add changes a line's price, and it adds units. Room is made for them first: should the connection break
    // in between, the customer doesn't pay for more than he has asked for.
    const step = stepOf(line.product);
    const least = startQuantity(line.product, 'card');
    const kept = Math.min(line.quantity, Math.max(least, quantity - step));
    const entry = thresholdEntry(
      line,
      Math.max(step, quantity - kept),
      price === 'ordinary' ? undefined : price,
    );
    await setQuantity(kept);
    const adding = this.cartService.add(buyer, { products: [entry] });
    // A line that doesn't grow gets its quantity even where its price stays.
    await (quantity > line.quantity ? adding : adding.catch(logFailure('Price of a line')));
    await setQuantity(quantity);
  }

  /** For lines that the server has filled by itself, at ordinary prices: those that reach a stored price get it. */
  reprice(buyer: Buyer, carts: Cart[]): void {
    for (const cart of carts) {
      for (const line of cart.items) {
        const { quantity } = line;
        if (!this.missingPrice({ buyer, cart, line }, quantity)) continue;
        const send = whileHeld(buyer, line, (held, units) =>
          this.set(held, units, (wanted) => lineUpdate(held.line, wanted)),
        );
        this.cartChanges.later({ buyer, about: cartLine(line), quantity }, send);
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
}

/** Sends nothing when the line is gone by the time the change has its turn. */
export function whileHeld(
  buyer: Buyer,
  { id }: CartItem,
  change: (held: Held, quantity: number) => Promise<unknown>,
): Send {
  return async (carts, quantity) => {
    for (const cart of carts) {
      const line = cart.items.find((held) => held.id === id);
      if (line) await change({ buyer, cart, line }, quantity);
    }
  };
}
