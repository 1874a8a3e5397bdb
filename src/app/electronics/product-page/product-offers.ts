import {
  computed,
  effect,
  Injectable,
  linkedSignal,
  resource,
  type ResourceRef,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { debounceTime } from 'rxjs';
import { CartChangesService } from '../../cart/cart-changes.service';
import { CartService } from '../../cart/cart.service';
import type { DeliveryType } from '../../cart/checkout-request.model';
import { StorageService } from '../../device/storage.service';
import type { Address } from '../../location/location.model';
import { pointOf } from '../../location/point-of';
import type { MarketId } from '../../markets/market.model';
import { ProductPurchase } from '../../product-pages/product-purchase';
import { oneAtATime } from '../../shell/core/one-at-a-time';
import { valueOf } from '../../shell/core/read-value';
import { patience, waitedFor } from '../../shell/core/waited-for';
import type { MarketDelivery, PickupOption } from '../electronics.model';
import { holdsOffer, offerFor, storeWithId } from '../offer-rules';
import { OffersService } from '../offers.service';

/** In milliseconds after the last change of the quantity. */
const pause = 600;

/** What is offered of the page's product at the customer's address, and which of it he has chosen. */
@Injectable()
export class ProductOffers {
  private readonly sku = computed(() => this.purchase.product().sku);
  private readonly askedQuantity = linkedSignal({
    source: this.sku,
    computation: () => untracked(this.purchase.quantity),
  });
  private readonly picked = linkedSignal<string, { type?: DeliveryType; storeId?: MarketId }>({
    source: this.sku,
    computation: () => ({}),
  });
  /** The address is new: as soon as its offers are read, the cart's line changes to one of them. */
  private readonly swapDue = linkedSignal({ source: this.sku, computation: () => false });
  private readonly swapping = oneAtATime();

  readonly address: ResourceRef<Address | undefined> = resource({
    loader: () => {
      const read = this.offersService.getAddress(this.purchase.product().market);
      const known = valueOf(this.address);
      return known ? waitedFor(read, patience).catch(() => known) : read;
    },
  });
  readonly chooseAddress = computed(() => valueOf(this.address));

  /** Nothing is offered to an address that isn't on the map. */
  private readonly subject = computed(() => {
    const address = this.chooseAddress();
    const point = address && pointOf(address);
    return point && { point, sku: this.sku() };
  });
  readonly lookup = resource({
    params: () => {
      const subject = this.subject();
      return subject && { ...subject, quantity: this.askedQuantity() };
    },
    loader: ({ params: { point, sku, quantity } }) =>
      // The counter shows 0 of a product that has run out, and nobody can offer 0 units.
      this.offersService.getMarketDelivery(point, [{ product: { sku }, quantity: Math.max(1, quantity) }]),
  });
  /** The offers stay while another quantity is asked for, and go with their address or their product. */
  readonly marketDeliveryData = linkedSignal<
    { subject: unknown; answer?: MarketDelivery },
    MarketDelivery | undefined
  >({
    source: () => ({ subject: this.subject(), answer: valueOf(this.lookup) }),
    computation: ({ subject, answer }, held) =>
      answer ?? (held?.source.subject === subject ? held?.value : undefined),
  }).asReadonly();

  /** A cart line keeps its way until the customer takes another. Without a line, he sees a way that is offered. */
  readonly deliveryType = computed<DeliveryType>(() => {
    const line = this.purchase.line();
    const offers = this.marketDeliveryData();
    const { type } = this.picked();
    if (line) return type ?? line.delivery_type ?? 'pickup';
    const wanted = type ?? 'delivery';
    const ways = [wanted, 'delivery', 'pickup'] as const;
    return ways.find((way) => offerFor(offers, way)) ?? wanted;
  });
  readonly chooseStore = computed(() => {
    const line = this.purchase.line();
    const ofLine = line?.delivery_type === 'pickup' ? line.product.market_id : undefined;
    const offers = this.marketDeliveryData();
    return storeWithId(offers, this.picked().storeId) ?? storeWithId(offers, ofLine);
  });
  readonly isSwapping = computed(() => this.swapDue() || this.swapping.busy());
  /** What a tap on a button would buy. */
  readonly offer = computed(() => {
    const type = this.deliveryType();
    const store = this.chooseStore();
    if (this.isSwapping() || (type === 'pickup' && !store)) return undefined;
    return offerFor(this.marketDeliveryData(), type, store);
  });

  constructor(
    private readonly purchase: ProductPurchase,
    private readonly offersService: OffersService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly storage: StorageService,
  ) {
    toObservable(purchase.quantity)
      .pipe(debounceTime(pause), takeUntilDestroyed())
      .subscribe((quantity) => this.askedQuantity.set(quantity));
    effect(() => {
      if (!this.swapDue() || this.lookup.isLoading() || this.swapping.busy()) return;
      this.swapDue.set(false);
      untracked(() => void this.replaceBy());
    });
  }

  selectType(type: DeliveryType): void {
    this.picked.update((picked) => ({ ...picked, type }));
  }

  selectStore({ market }: PickupOption): Promise<void> {
    this.picked.set({ type: 'pickup', storeId: market.id });
    return this.replaceBy();
  }

  selectAddress(address: Address): void {
    this.address.set(address);
    void this.storage.set('vudureAddress', address);
    this.swapDue.set(true);
  }

  private async replaceBy(): Promise<void> {
    const cart = this.cartService.carts().at(0);
    const line = this.purchase.line();
    const offer = offerFor(this.marketDeliveryData(), this.deliveryType(), this.chooseStore());
    if (!cart || !line || !offer) return;
    await this.swapping.run(async () => {
      this.purchase.ownLineId.set(line.id);
      const swapped = await this.offersService.swap(cart.id, line.id, offer);
      await this.cartChanges.settled();
      const held = this.cartService.carts().at(0);
      const heldLine = held?.items.find(({ id }) => id === line.id);
      if (swapped || holdsOffer(heldLine, offer)) return;
      this.picked.set({});
      this.offersService.tellSwapFailed();
    });
  }
}
