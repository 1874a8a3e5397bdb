import { Injectable, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import type { Parameters } from '../device/http-transport.service';
import { StorageService } from '../device/storage.service';
import type { StoredKey } from '../device/stored-keys';
import { HttpService } from '../shell/core/http.service';
import { isAnswerLost } from '../shell/core/is-answer-lost';
import { NewerWrites } from '../shell/core/newer-writes';
import { orNothing } from '../shell/core/or-nothing';
import { pathSegment } from '../shell/core/path-segment';
import { recordsOf, resultsIn, storedRecordOf } from '../shell/core/records-of';
import { sameValues } from '../shell/core/same-values';
import { untilAdded } from '../shell/core/until-added';
import { untilGone } from '../shell/core/until-gone';
import { untilKnown } from '../shell/core/until-known';
import { addressesOf, addressOf } from './address-of';
import type { Address, LocationDiscount, NewAddress } from './location.model';

type Id = number | string;

interface AddressList {
  results: Address[];
}

const addressesUrl = `${settings.apiUrl}/auth/me/shipping-address/`;

/** The signed-in customer's delivery addresses, and what the phone remembers while one is being added. */
@Injectable({ providedIn: 'root' })
export class AddressService {
  private readonly addresses = new BehaviorSubject<Address[]>([]);
  readonly currentAddressList = this.addresses.asObservable();
  private readonly selected = new BehaviorSubject<Address | null>(null);

  private readonly writes = signal(0);
  /** Counts what may have changed the addresses: whoever lists them reads them again. */
  readonly changes = this.writes.asReadonly();

  /** Each read of the list has a number. Answers to reads up to `newestRead` are out of date. */
  private reads = 0;
  private newestRead = 0;
  private selection?: ReturnType<typeof setTimeout>;
  /** Both the user's own list and those of his customers, each by its address. */
  private readonly written = new NewerWrites<AddressList>();

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
  ) {}

  /** The addresses read last; empty when they have to be read first. */
  get addressList(): Address[] {
    return this.addresses.value;
  }

  /** With a market, each address tells whether that market delivers to it. */
  async get(marketId?: Id | null): Promise<AddressList> {
    const read = ++this.reads;
    const list = await this.read(addressesUrl, marketId ? { market_id: marketId } : undefined);
    if (read > this.newestRead) {
      this.newestRead = read;
      this.addresses.next(list.results);
    }
    return list;
  }

  /** Null when the server accepts the address without telling its record: `find` reads that. */
  async add(address: NewAddress): Promise<Address | null> {
    const post = async () => addressOf(await this.http.post(addressesUrl, address));
    const added = await this.change(untilAdded(post, () => this.findAll(address, addressesUrl)));
    this.noteAdded(addressesUrl, address, added);
    return added;
  }

  /** What the server holds of an address that was sent to it, for the user or for a customer of his. */
  async find(sent: NewAddress, customerId?: Id): Promise<Address | null> {
    const url = customerId === undefined ? addressesUrl : customerAddressesUrl(customerId);
    return (await this.findAll(sent, url)).at(-1) ?? null;
  }

  async update(addressId: Id, changes: Partial<Address>): Promise<void> {
    const isIt = ({ id }: Address) => sameValues(id, addressId);
    const before = this.addressList.find(isIt);
    const update = () => this.http.patch(`${addressesUrl}${pathSegment(addressId)}/`, changes);
    const findHeld = async () =>
      (await this.read(addressesUrl)).results.find((held) => isIt(held) && says(held, changes));
    await this.change(untilKnown<unknown>(update, findHeld));
    if (!before || says(before, changes)) return;
    const names = Object.keys(changes) as (keyof Address)[];
    const former = Object.fromEntries(names.map((name) => [name, before[name]]));
    this.noteWritten(addressesUrl, (addresses) => addresses.some((held) => isIt(held) && says(held, former)));
  }

  async remove(addressId: Id): Promise<void> {
    const remove = () => this.http.delete(`${addressesUrl}${pathSegment(addressId)}/`);
    await this.change(untilGone(remove, addressId, async () => (await this.read(addressesUrl)).results));
    this.noteWritten(addressesUrl, (addresses) => addresses.some(({ id }) => sameValues(id, addressId)));
  }

  /** Reads the list again after an address was added or edited on the way to the checkout, and selects that one. */
  async checkoutAddressUpdate(marketId: Id | undefined, address: Address | Id): Promise<AddressList> {
    const list = await this.get(marketId);
    const wanted = String(typeof address === 'object' ? address.id : address);
    clearTimeout(this.selection);
    // By then the checkout has opened. No screen listens for the selected address yet.
    this.selection = setTimeout(() => {
      this.selectAddress(this.addressList.find(({ id }) => String(id) === wanted) ?? null);
    }, 300);
    return list;
  }

  /** No screen reads which address is selected. */
  selectAddress(address: Address | null): void {
    this.selected.next(address);
  }

  async checkForLocationDiscount(lat: number, lng: number): Promise<LocationDiscount[]> {
    const url = `${settings.apiUrl}/v2/campaigns/check-location-discount?lat=${lat}&lng=${lng}`;
    return recordsOf<LocationDiscount>(await this.http.get(url), 'id', {
      texts: ['location_name', 'description'],
    });
  }

  /** The addresses of a salesperson's customer. */
  async getCustomerAddress(customerId: Id): Promise<AddressList> {
    return this.read(customerAddressesUrl(customerId));
  }

  async addCustomerAddress(address: NewAddress & { customer: Id }, customerId: Id): Promise<Address | null> {
    const url = customerAddressesUrl(customerId);
    const post = async () => addressOf(await this.http.post(url, address));
    const added = await untilAdded(post, () => this.findAll(address, url));
    this.noteAdded(url, address, added);
    return added;
  }

  /** The id of the address that the customer chose for an external-sale market. */
  getExternalMarketAddress(marketId: Id): Promise<Address['id'] | null> {
    return this.storage.get(externalMarketKey(marketId));
  }

  setExternalMarketAddress(addressId: Address['id'], marketId: Id): void {
    void this.storage.set(externalMarketKey(marketId), addressId);
  }

  /** Where an external-sale market delivers: the address that was chosen for it, while it exists, or the principal one. */
  async getCurrentExternalMarketAddressData(marketId: Id): Promise<Address | null> {
    const chosen = await this.getExternalMarketAddress(marketId);
    const addresses = this.addressList.length ? this.addressList : (await this.get()).results;
    return addresses.find(({ id }) => id === chosen) ?? addresses.find((address) => address.default) ?? null;
  }

  /** The customer has left the address chooser of the store list to add an address. */
  getAddingAddressFromMarketList(): Promise<boolean | null> {
    return this.storage.get('isAddingAddressFromMarketList');
  }

  setAddingAddressFromMarketList(value: boolean): void {
    void this.storage.set('isAddingAddressFromMarketList', value);
  }

  removeAddingAddressFromMarketList(): void {
    void this.storage.remove('isAddingAddressFromMarketList');
  }

  /** The customer is on the way back to the store list, where the address chooser opens again. */
  getShowModalAddresListStorage(): Promise<boolean | null> {
    return this.storage.get('showModalAddresListStorage');
  }

  setShowModalAddresListStorage(value: boolean): void {
    void this.storage.set('showModalAddresListStorage', value);
  }

  removeShowModalAddresListStorage(): void {
    void this.storage.remove('showModalAddresListStorage');
  }

  private async findAll(sent: NewAddress, url: string): Promise<Address[]> {
    return (await this.read(url)).results.filter((held) => isMadeOf(held, sent));
  }

  /** For itself, it publishes nothing: whoever looks what has become of a change has a list of his own. */
  private read(url: string, params?: Parameters): Promise<AddressList> {
    return this.written.read(async () => listOf(await orNothing(this.http.get(url, params))), url);
  }

  private noteAdded(url: string, sent: NewAddress, added: Address | null): void {
    const isIt = (held: Address) => (added ? sameValues(held.id, added.id) : isMadeOf(held, sent));
    this.noteWritten(url, (addresses) => !addresses.some(isIt));
  }

  private noteWritten(url: string, isBehind: (addresses: Address[]) => boolean): void {
    this.written.note(url, ({ results }, of) => of === url && isBehind(results));
  }

  /** After a change nobody gets the old list any more: whoever needs the addresses reads them again. */
  private async change<T>(write: Promise<T>): Promise<T> {
    // Without an answer, the server may have changed the addresses all the same.
    const mayHaveChanged = await write.then(() => true, isAnswerLost);
    if (mayHaveChanged) {
      // The answers that are on their way may still hold the old list.
      this.newestRead = this.reads;
      this.addresses.next([]);
      this.writes.update((count) => count + 1);
    }
    return write;
  }

  // No screen calls what follows: the address picked last, and forgetting the one for an external-sale market.

  readonly currentAddress = this.selected.asObservable();

  /** The address that the customer picked last. */
  get SelectedAddress(): Address | null {
    return this.selected.value;
  }

  removeExternalMarketAddress(marketId: Id): void {
    void this.storage.remove(externalMarketKey(marketId));
  }
}

function listOf(answer: unknown): AddressList {
  return { ...storedRecordOf<AddressList>(answer), results: addressesOf(resultsIn(answer)) };
}

function isMadeOf(held: Address, sent: NewAddress): boolean {
  const { street, number, complement, district, nickname } = sent;
  return says(held, { street, number, complement, district, nickname });
}

/** Whether the server holds what was sent. It may keep a text without its blanks, and an empty one as null. */
function says(held: Address, sent: Partial<Address>): boolean {
  const kept = (value: unknown) => (typeof value === 'string' ? value.trim() : (value ?? ''));
  return (Object.keys(sent) as (keyof Address)[]).every((name) =>
    sameValues(kept(held[name]), kept(sent[name])),
  );
}

function customerAddressesUrl(customerId: Id): string {
  return `${settings.apiUrl}/api/accounts/sellers/customers/${customerId}/addresses/`;
}

function externalMarketKey(marketId: Id): StoredKey {
  return `extAdddress${marketId}`;
}
