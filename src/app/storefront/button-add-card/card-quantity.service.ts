import { Injectable } from '@angular/core';
import { AddingService } from '../../cart/adding.service';
import { CartChangesService, type Send } from '../../cart/cart-changes.service';
import { cardEntry, cardUpdate, type ProductChoice } from '../../cart/cart-entries';
import type { Cart, CartItem, CartProductEntry } from '../../cart/cart.model';
import { CartService } from '../../cart/cart.service';
import { productLine } from '../../cart/change-subject';
import { lineOf } from '../../cart/line-of';
import { LineQuantityService } from '../../cart/line-quantity.service';
import { HapticsService } from '../../device/haptics.service';
import type { Buyer } from '../../markets/buyer';
import { VisitService } from '../../markets/visit.service';
import { PriceVariationService } from '../../products/price-variation.service';
import type { Product } from '../../products/product.model';
import { QuantityPromptService } from '../../products/quantity-prompt.service';
import { capQuantity, capTexts, leastOf } from '../../products/quantity-rules';
import { atLinePrice, priceOfMany } from '../../products/stored-price';
import { failureText } from '../../shell/core/failure-text';
import { ToastService } from '../../shell/core/toast.service';

/** What the steppers of all cards do. A card may be gone long before its change is sent. */
@Injectable({ providedIn: 'root' })
export class CardQuantityService {
  constructor(
    private readonly visits: VisitService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly adding: AddingService,
    private readonly lines: LineQuantityService,
    private readonly priceVariationService: PriceVariationService,
    private readonly quantityPrompt: QuantityPromptService,
    private readonly haptics: HapticsService,
    private readonly toast: ToastService,
  ) {}

  /** What the customer asked for last, else what the cart holds; 0 for none. Reads signals. */
  quantityOf(product: Product): number {
    return this.cartChanges.quantityOf(productLine(product));
  }

  /** The product at the price of its line, or at the one that the line is about to have. Reads signals. */
  priced(product: Product, buyer: Buyer, customPrice?: number): Product {
    // Cards of these products name the campaign's prices, whatever the cart holds.
    if (product.is_segmented_campaign || product.is_vendaro_campaign) return product;
    const held = lineOf(this.cartService.carts(), product)?.line;
    const quantity = this.quantityOf(product);
    if (held?.quantity === quantity) return atLinePrice(product, held.price);
    const stored = this.lines.storedPriceFor(product, buyer, customPrice);
    return atLinePrice(product, priceOfMany(product, quantity, stored));
  }

  async updateQuantity(product: Product, wanted: number): Promise<void> {
    const buyer = this.visits.buyer();
    this.haptics.notification('success');
    if (wanted < leastOf(product)) return;
    const { quantity, by } = capQuantity(product, wanted);
    // What the tap asks for: while the customer reads the question about services, the carts may become known.
    const more = quantity - this.quantityOf(product);
    // Read now: a list that opens before the change is sent forgets the seller's prices of what is in no cart yet.
    const customPrice = this.priceVariationService.customPriceOf(product, this.cartService.carts());
    // Only added units can take services. Without the question nothing is awaited: a quick next tap counts from this one.
    const asks = product.additionals.length > 0 && wanted > this.quantityOf(product);
    const storedPrice = this.lines.storedPriceFor(product, buyer, customPrice);
    const terms = { customPrice, storedPrice };
    const additionals = asks ? await this.adding.askServices(product, quantity, buyer, terms) : [];
    if (!additionals) return;

    if (by) void this.toast.customToast('primaryToast', capTexts[by]);
    // At a limit the tap asks for nothing new, and doesn't put off what waits to be sent.
    if (quantity === 0 || more === 0) return;
    const send: Send = (carts, units) =>
      this.send(product, { quantity: units, additionals, customPrice }, buyer, carts);
    const about = productLine(product);
    // The units that get services are sent by themselves, at once: the next tap would replace a waiting quantity.
    if (additionals.length > 0) void this.cartChanges.once({ buyer, about, more }, [more, additionals], send);
    else this.cartChanges.later({ buyer, about, quantity: this.quantityOf(product) + more }, send);
  }

  async deleteItem(product: Product): Promise<void> {
    const buyer = this.visits.buyer();
    const remove: Send = async (carts, quantity) => {
      const found = lineOf(carts, product);
      // A card that has shown no line takes back only the units of its own taps: the line may hold more.
      if (found && quantity > 0) await this.send(product, { quantity }, buyer, carts);
      else if (found) await this.cartService.clearItem(found.cart.id, found.line.id, product.id);
    };
    try {
      await this.cartChanges.quietly({ buyer, about: productLine(product), quantity: 0 }, remove);
      // A seller's price ends with the line.
      if (this.quantityOf(product) === 0)
        await this.priceVariationService.removeCustomPriceProduct(product.id);
    } catch (reason) {
      const refused = 'Não foi possível remover o item do carrinho, tente novamente mais tarde.';
      await this.toast.customToast('primaryToast', failureText(reason, refused));
    }
  }

  async presentQuantityPrompt(product: Product): Promise<void> {
    const typed = await this.quantityPrompt.presentQuantityPrompt({
      product,
      quantity: this.quantityOf(product),
      stock: product.amount_in_stock,
      place: 'card',
    });
    if (typed === 0) await this.deleteItem(product);
    else if (typed) await this.updateQuantity(product, typed);
  }

  private async send(product: Product, choice: ProductChoice, buyer: Buyer, carts: Cart[]): Promise<void> {
    const { quantity, additionals = [] } = choice;
    const found = lineOf(carts, product);
    // The card may have shown a line that was ordered meanwhile: a new one starts at the least that can be bought.
    const missing = found ? quantity - found.line.quantity : Math.max(quantity, leastOf(product));
    // Only an add can give a line a service.
    const lacksService = additionals.some((id) => !found?.line.additionals.some((held) => held.id === id));
    if (!found || (lacksService && missing > 0)) {
      const entry = { ...cardEntry(product, { ...choice, quantity: missing }), ...modelOf(found?.line) };
      await this.cartService.add(buyer, { products: [this.lines.priced(entry, product, buyer, carts)] });
    } else {
      await this.lines.set({ buyer, ...found }, quantity, (units) => cardUpdate(product, found.line, units));
    }
  }
}

/** More units of a model's line are added under that model. */
function modelOf(line?: CartItem): Pick<CartProductEntry, 'reference'> {
  return line?.reference ? { reference: line.reference.id } : {};
}
