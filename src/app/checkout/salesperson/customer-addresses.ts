import { computed, Injectable, resource, signal } from '@angular/core';
import { AddressService } from '../../location/address.service';
import type { Address, NewAddress } from '../../location/location.model';
import { isAnswerLost } from '../../shell/core/is-answer-lost';
import { lastValueOf } from '../../shell/core/read-value';
import { waitedFor } from '../../shell/core/waited-for';
import { CheckoutReads } from '../checkout-reads';

/** Where a salesperson's customer receives goods. */
@Injectable()
export class CustomerAddresses {
  private readonly customerId = computed(() => {
    const isSale = this.reads.isLoaded() && !!this.reads.market().is_salesforce_flow;
    return isSale ? this.reads.buyer().customer?.id : undefined;
  });
  readonly read = resource({
    params: this.customerId,
    loader: async ({ params }) => (await waitedFor(this.addressService.getCustomerAddress(params))).results,
  });
  private readonly lastRead = lastValueOf(this.read);
  private readonly saved = signal<Address[]>([]);
  private readonly hasAdded = signal(false);
  /** A save got no answer, so its address may be there: the next save looks for it first. */
  private mayBeSaved = false;

  /** Holds what was saved here, even if a read doesn't show it yet. */
  readonly list = computed(() => {
    const read = this.lastRead() ?? [];
    return [...read, ...this.saved().filter(({ id }) => !read.some((known) => known.id === id))];
  });

  /** The address that a sale starts with. None once the salesperson has added one: from then on he picks. */
  readonly usual = computed(() => {
    const list = this.hasAdded() ? [] : this.list();
    return list.find((address) => address.default) ?? list.at(0);
  });

  constructor(
    private readonly reads: CheckoutReads,
    private readonly addressService: AddressService,
  ) {}

  async add(address: NewAddress): Promise<void> {
    const customer = this.customerId() ?? '';
    this.hasAdded.set(true);
    try {
      const savedBefore = this.mayBeSaved ? await this.addressService.find(address, customer) : null;
      const add = () => this.addressService.addCustomerAddress({ ...address, customer }, customer);
      const saved = savedBefore ?? (await add());
      if (saved) this.saved.update((list) => [...list, saved]);
    } catch (reason) {
      this.mayBeSaved ||= isAnswerLost(reason);
      throw reason;
    } finally {
      // An address whose answer was lost may be there all the same.
      this.read.reload();
    }
  }
}
