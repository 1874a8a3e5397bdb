import { Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { AddressService } from '../../location/address.service';
import type { Address, LocationDiscount, NewAddress } from '../../location/location.model';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { LoadingService } from '../../shell/core/loading.service';
import { logFailure } from '../../shell/core/log-failure';
import { ModalController } from '../../shell/core/modal-controller';
import { pageOfTap } from '../../shell/core/page-of-tap';
import { waitedFor } from '../../shell/core/waited-for';

/** The address is null when the server has accepted it, but its record can't be read. */
export interface Added {
  address: Address | null;
}

type Typed = NewAddress & { coordinates: [number, number] };

const adding = 'Adicionando Endereço...';

/** Adds one page's new address, and only once, however often the customer has to try. */
@Injectable()
export class AddressAdder {
  /** Once the address is added, another tap only leads the customer on. */
  private added?: Added;
  /** What was sent last, when neither an answer nor the list has told whether the server saved it. */
  private unconfirmed?: NewAddress;

  constructor(
    private readonly addressService: AddressService,
    private readonly modalController: ModalController,
    private readonly loading: LoadingService,
    private readonly router: Router,
  ) {}

  /** Undefined when the customer closes the question which of the place's discounts he wants. */
  async addOnce(typed: Typed): Promise<Added | undefined> {
    this.added ??= (await this.findUnconfirmed()) ?? (await this.add(typed));
    return this.added;
  }

  /** Before an address is sent again, the list tells what became of the last try. */
  private async findUnconfirmed(): Promise<Added | undefined> {
    const sent = this.unconfirmed;
    if (!sent) return undefined;
    const address = await this.loading.during(() => this.addressService.find(sent), adding);
    this.unconfirmed = undefined;
    return address ? { address } : undefined;
  }

  private async add(typed: Typed): Promise<Added | undefined> {
    const isHere = pageOfTap(this.router);
    const withoutDiscount = { ...typed, location_discount: undefined };
    const discounts = await this.findDiscounts(typed);
    if (discounts.length === 0) return this.send(withoutDiscount);
    const { LocationDiscountModal } =
      await import('../../location/location-discount/location-discount.modal');
    // Who has left the page meanwhile isn't asked on another one.
    if (!isHere()) return this.send(withoutDiscount);
    const answer = await LocationDiscountModal.open(this.modalController, discounts);
    return answer && this.send({ ...typed, location_discount: answer.discountSelected });
  }

  /** An address is worth more than its discount: when the discounts can't be read, it is added without one. */
  private async findDiscounts({ coordinates }: Typed): Promise<LocationDiscount[]> {
    const ask = () => this.addressService.checkForLocationDiscount(...coordinates);
    return (await this.loading.during(ask, adding).catch(logFailure('Location discounts'))) ?? [];
  }

  private async send(address: NewAddress): Promise<Added> {
    let saved: Address | null;
    try {
      saved = await this.loading.untilAnswered(() => this.addressService.add(address), adding);
    } catch (reason) {
      if (isAnswerLost(reason)) this.unconfirmed = address;
      throw reason;
    }
    return { address: saved ?? (await waitedFor(this.addressService.find(address)).catch(() => null)) };
  }
}
