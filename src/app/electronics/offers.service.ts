import { Injectable } from '@angular/core';
import { CartChangesService } from '../cart/cart-changes.service';
import type { Cart } from '../cart/cart.model';
import { CartService } from '../cart/cart.service';
import { cartLine } from '../cart/change-subject';
import type { Point } from '../device/position.service';
import { StorageService } from '../device/storage.service';
import { AddressService } from '../location/address.service';
import type { Address } from '../location/location.model';
import { MarketTermsService } from '../markets/market-terms.service';
import type { MarketId } from '../markets/market.model';
import { VisitService } from '../markets/visit.service';
import { Hindrance } from '../shell/core/failure-text';
import { LoadingService } from '../shell/core/loading.service';
import { logFailure } from '../shell/core/log-failure';
import { innerRecordsOf, recordOf, saysNothing, storedRecordOf } from '../shell/core/records-of';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import type {
  ChosenOffer,
  DeliveryOffer,
  MarketDelivery,
  OfferedItem,
  PickupOption,
} from './electronics.model';
import { deliveryFeeOf } from './offer-rules';

const swapFailedText = 'Ops! Não foi possível alterar a forma de entrega, tente novamente.';

/** What the product page and the checkout share: the address, what is offered there, and the swap of a line. */
@Injectable({ providedIn: 'root' })
export class OffersService {
  /** Of the last swap, in case it isn't made. */
  private swapFailure = swapFailedText;

  constructor(
    private readonly addressService: AddressService,
    private readonly marketTerms: MarketTermsService,
    private readonly cartService: CartService,
    private readonly cartChanges: CartChangesService,
    private readonly visits: VisitService,
    private readonly storage: StorageService,
    private readonly loading: LoadingService,
    private readonly toast: ToastService,
  ) {}

  /**
   * The address just added, else the one picked on a product's page, else the default. Always as the server has
   * it now: it may have been edited or deleted since.
   */
  async getAddress(marketId: MarketId, addedId?: string): Promise<Address | undefined> {
    const [{ results }, stored] = await Promise.all([
      waitedFor(this.addressService.get(marketId)),
      this.storage.get('vudureAddress'),
    ]);
    const listed = (wanted?: Address['id'] | string) =>
      results.find(({ id }) => String(id) === String(wanted));
    return (
      listed(addedId) ??
      listed(storedRecordOf<Address>(stored, 'id')?.id) ??
      results.find((address) => address.default) ??
      results.at(-1)
    );
  }

  /** A delivery with an odd fee counts as a failed read, never as a free one. */
  async getMarketDelivery(
    { lat: latitude, lng: longitude }: Point,
    lines: { product: { sku: string }; quantity: number }[],
  ): Promise<MarketDelivery> {
    const items = lines.map(({ product: { sku }, quantity }) => ({ sku, quantity }));
    const { delivery, pickup } = await waitedFor(
      this.marketTerms.getMarketDelivery({ coordinates: { latitude, longitude }, items }),
    );
    // Servers name an item that isn't delivered in many ways, but they offer nothing of it.
    const isDelivered = !saysNothing(delivery?.delivery_data?.content?.items ?? null);
    return {
      delivery: isDelivered
        ? recordOf<DeliveryOffer>(delivery, isDelivery, {
            records: { market: { texts: ['information_delivery'] } },
          })
        : {},
      pickup: {
        options: innerRecordsOf<PickupOption>(
          pickup?.options,
          ({ market, items }) => !!market && hasOffer(items),
          {
            records: {
              market: {
                texts: ['company_name', 'full_address', 'information_pickup'],
                records: { coordinates: { numbers: ['lat', 'lng'] } },
              },
            },
          },
        ),
      },
    };
  }

  /** For a caller who already has a turn in the queue of changes. */
  replaceBy(cartId: number | string, lineId: number, { id, delivery_type }: ChosenOffer): Promise<Cart> {
    return this.cartService.replaceBy(cartId, { origin_item_id: lineId, replace_by: id, delivery_type });
  }

  /** The cart after the swap. Undefined when it was refused or got no answer: only a new read tells then. */
  async swap(cartId: number | string, lineId: number, offer: ChosenOffer): Promise<Cart | undefined> {
    let swapped: Cart | undefined;
    const send = async () => {
      swapped = await this.replaceBy(cartId, lineId, offer);
    };
    const wish = { buyer: this.visits.buyer(), about: cartLine({ id: lineId }) };
    const change = () => this.cartChanges.quietly(wish, send);
    this.swapFailure = swapFailedText;
    await this.loading.untilAnswered(change).catch((reason: unknown) => {
      logFailure('Change of the delivery')(reason);
      if (reason instanceof Hindrance) this.swapFailure = reason.message;
    });
    return swapped;
  }

  tellSwapFailed(): void {
    void this.toast.customToast('errorToast', this.swapFailure);
  }
}

function isDelivery(delivery: DeliveryOffer): boolean {
  return Number.isFinite(deliveryFeeOf(delivery)) && hasOffer(delivery.delivery_data.content.items);
}

function hasOffer(items?: OfferedItem[]): boolean {
  return !!storedRecordOf<OfferedItem>(items?.[0], 'id');
}
