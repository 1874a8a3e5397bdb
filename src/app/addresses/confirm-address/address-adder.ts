import { Injectable } from '@angular/core';
import { AddressService } from '../../location/address.service';
import type { Address, LocationDiscount, NewAddress } from '../../location/location.model';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { waitedFor } from '../../shell/core/waited-for';

/** The address is null where the server took it, but didn't tell its record. */
export interface Added {
  address: Address | null;
}

type Typed = NewAddress & { coordinates: [number, number] };

const adding = 'Adicionando Endereço...';

/** Adds one page's new address, and only once, however often the customer has to try. */
@Injectable()
export class AddressAdder {
  /** Saved already: another tap only leads on. */
  private added?: Added;
  /** The server may have saved it: nobody could tell. */
  private unconfirmed?: NewAddress;

  constructor(
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
  ) {}

  /** Undefined when the customer left the place's discounts without an answer. */
  async addOnce(typed: Typed): Promise<Added | undefined> {
    this.added ??= (await this.findUnconfirmed()) ?? (await this.add(typed));
    return this.added;
  }

  /** Nothing is sent again before it is known what became of the last try. */
  private async findUnconfirmed(): Promise<Added | undefined> {
    const sent = this.unconfirmed;
    if (!sent) return undefined;
    const address = await this.loading.during(() => this.addressService.find(sent), adding);
    this.unconfirmed = undefined;
    return address ? { address } : undefined;
  }

  private async add(typed: Typed): Promise<Added | undefined> {
    const discounts = await this.findDiscounts(typed);
    let discount: LocationDiscount['id'] | undefined;
    if (discounts.length) {
      const { LocationDiscountModal } =
        await import('../../location/location-discount/location-discount.modal');
      const answer = await LocationDiscountModal.open(this.modalController, discounts);
      if (!answer) return undefined;
      discount = answer.discountSelected;
    }
    const sent = { ...typed, location_discount: discount };
    const address = await this.loading
      .untilAnswered(() => this.addressService.add(sent), adding)
      .catch((reason: unknown) => {
        if (isAnswerLost(reason)) this.unconfirmed = sent;
        throw reason;
      });
    return { address: address ?? (await waitedFor(this.addressService.find(sent)).catch(() => null)) };
  }

  /** An address is worth more than its discount: a failed question doesn't hold it up. */
  private async findDiscounts({ coordinates }: Typed): Promise<LocationDiscount[]> {
    const ask = () => this.addressService.checkForLocationDiscount(...coordinates);
    return (await this.loading.during(ask, adding).catch(logFailure('Location discounts'))) ?? [];
  }
}
