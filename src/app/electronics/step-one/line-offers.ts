import { computed, Injectable, signal } from '@angular/core';
import type { Cart, CartItem } from '../../cart/cart.model';
import { CartChangesService } from '../../cart/cart-changes.service';
import { CartService } from '../../cart/cart.service';
import type { Point } from '../../device/position.service';
import type { Address } from '../../location/location.model';
import { pointOf } from '../../location/point-of';
import { failureOf } from '../../shell/core/http-failure';
import { logFailure } from '../../shell/core/log-failure';
import { waitedFor } from '../../shell/core/waited-for';
import { CheckoutDoverService } from '../checkout-dover.service';
import type { ChosenOffer, ItemDelivery } from '../electronics.model';
import { holdsOffer, isOutOfRange, isSettled, offerFor, offerOutOfRange } from '../offer-rules';
import { OffersService } from '../offers.service';

type OfferOf = (form: ItemDelivery) => ChosenOffer | undefined;

/** The cart with the offers of each line. One change runs at a time, and ends with what the server then holds. */
@Injectable({ providedIn: 'root' })
export class LineOffers {
  private readonly phase = signal<'loading' | 'changing' | 'ready' | 'failed' | 'closed'>('loading');
  /** While 'changing' the former offers still show, and can't be chosen. 'closed': the cart is no more. */
  readonly state = this.phase.asReadonly();
  readonly forms = this.checkoutDoverService.marketDeliveryData.asReadonly();
  /** Every line gets to the customer in a way that is offered at his address. */
  readonly areSettled = computed(
    () => this.state() === 'ready' && this.forms().length > 0 && this.forms().every(isSettled),
  );

  private addedId?: string;

  constructor(
    private readonly checkoutDoverService: CheckoutDoverService,
    private readonly offersService: OffersService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
  ) {}

  /** `addedId` names the address that the customer has just saved, if any. */
  open(addedId?: string): Promise<void> {
    this.addedId = addedId;
    return this.retry();
  }

  retry(): Promise<void> {
    return this.run('loading', async () => {
      const address =
        this.checkoutDoverService.chooseAddress() ??
        (await this.checkoutDoverService.answerOf(
          this.offersService.getAddress(this.checkoutDoverService.marketId(), this.addedId),
        ));
      this.checkoutDoverService.chooseAddress.set(address);
      await this.load();
    });
  }

  selectAddress(address: Address): void {
    if (this.state() !== 'ready') return;
    const replace_by = isOutOfRange(address);
    this.checkoutDoverService.chooseAddress.set({ ...address, replace_by });
    void this.change(() => (replace_by ? this.processReplacesBy() : this.load()));
  }

  /** For a line whose offers couldn't be read. */
  readAgain(): Promise<void> {
    return this.change(() => this.load());
  }

  replaceBy(lineId: number, offer: ChosenOffer): Promise<void> {
    return this.change(() => this.swap(({ item_id }) => (item_id === lineId ? offer : undefined)));
  }

  private async change(work: () => Promise<unknown>): Promise<void> {
    if (this.state() === 'ready') await this.run('changing', work);
  }

  private async run(phase: 'loading' | 'changing', work: () => Promise<unknown>): Promise<void> {
    this.phase.set(phase);
    try {
      await work();
      this.phase.set(this.checkoutDoverService.cart()?.items.length ? 'ready' : 'closed');
    } catch (reason) {
      logFailure('Electronics cart')(reason);
      this.phase.set(failureOf(reason).status === 404 ? 'closed' : 'failed');
    }
  }

  private async load(): Promise<void> {
    await this.processArrayOfProducts(await this.getCart());
    await this.verifyAllowedAddress();
  }

  /** The new address is out of range, so the lines change by the offers of the former one, which are still held. */
  private async processReplacesBy(): Promise<void> {
    if (await this.swap(offerOutOfRange)) await this.verifyAllowedAddress();
    else await this.load();
  }

  private async verifyAllowedAddress(): Promise<void> {
    if (!isOutOfRange(this.checkoutDoverService.chooseAddress())) return;
    await this.swap((form) => (form.delivery_type === 'pickup' ? undefined : offerFor(form, 'pickup')));
  }

  /** Swaps one line after the other, so that the last answer holds all swaps. False when there was nothing to swap. */
  private async swap(offerOf: OfferOf): Promise<boolean> {
    const swaps = this.forms().flatMap((form) => {
      const offer = form && offerOf(form);
      return offer ? [{ lineId: form.item_id, offer }] : [];
    });
    if (swaps.length === 0) return false;

    let answer: Cart | undefined;
    const unanswered: typeof swaps = [];
    for (const swap of swaps) {
      const cartId = this.checkoutDoverService.cartId();
      answer = await this.checkoutDoverService.answerOf(
        this.offersService.swap(cartId, swap.lineId, swap.offer),
      );
      if (!answer) unanswered.push(swap);
    }
    const cart = answer ?? (await this.getCart());
    // A swap whose answer was lost may have been made all the same.
    const areMade = unanswered.every(({ lineId, offer }) => {
      const line = cart.items.find(({ id }) => id === lineId);
      return holdsOffer(line, offer);
    });
    if (!areMade) this.offersService.tellSwapFailed();
    await this.processArrayOfProducts(cart);
    return true;
  }

  private getCart(): Promise<Cart> {
    const marketId = this.checkoutDoverService.marketId();
    const cartId = this.checkoutDoverService.cartId();
    // A swap of a checkout that was left may still be on its way.
    const read = this.cartChanges
      .settled()
      .then(() => this.cartService.get(marketId, { cartId, onlyMain: true }));
    return this.checkoutDoverService.answerOf(waitedFor(read));
  }

  private async processArrayOfProducts(cart: Cart): Promise<void> {
    const address = this.checkoutDoverService.chooseAddress();
    const point = address && pointOf(address);
    const lookups = point ? cart.items.map((line) => this.formOf(line, point)) : [];
    const forms = await this.checkoutDoverService.answerOf(Promise.all(lookups));
    this.checkoutDoverService.cart.set(cart);
    this.checkoutDoverService.marketDeliveryData.set(forms);
  }

  /** Undefined where the line's offers can't be read. */
  private async formOf(line: CartItem, point: Point): Promise<ItemDelivery | undefined> {
    const offers = await this.offersService.getMarketDelivery(point, [line]).catch(logFailure('Offers'));
    if (!offers) return undefined;
    const { id: item_id, delivery_type, product, price, total_discount, quantity } = line;
    return { ...offers, item_id, delivery_type, product, price, total_discount, quantity };
  }
}
