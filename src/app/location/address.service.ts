import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { TransportResponse } from '../device/http-transport.service';
import { StorageService } from '../device/storage.service';
import type { StoredKey } from '../device/stored-keys';
import { HttpService } from '../shell/core/http.service';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { settings } from '../../settings/settings';
import { recordsOf } from '../shell/core/records-of';
import type { Address, LocationDiscount, NewAddress } from './location.model';

type Id = number | string;

export interface AddressList {
  results: Address[];
}

const addressesUrl = `${settings.apiUrl}/auth/me/shipping-address/`;

/** The signed-in customer's delivery addresses, and what the phone remembers while one is being added. */
@Injectable({ providedIn: 'root' })
export class AddressService {
  /** The address that the customer picked last. */
  SelectedAddress: Address | null = null;
  private readonly addresses = new BehaviorSubject<Address[]>([]);
  readonly currentAddressList = this.addresses.asObservable();
  private readonly selected = new BehaviorSubject<Address | null>(null);
  readonly currentAddress = this.selected.asObservable();

  private requests = 0;
  private newestAnswer = 0;
  private selection?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => this.forget());
  }

  /** The addresses read last; empty when they have to be read first. */
  get addressList(): Address[] {
    return this.addresses.value;
  }

  /** With a market, each address tells whether that market delivers to it. */
  async get(marketId?: Id | null): Promise<AddressList> {
    const request = ++this.requests;
    const answer = await this.http.get<AddressList>(
      addressesUrl,
      marketId ? { market_id: marketId } : undefined,
    );
    const list = { ...answer, results: recordsOf<Address>(answer.results) };
    if (request > this.newestAnswer) {
      this.newestAnswer = request;
      this.addresses.next(list.results);
    }
    return list;
  }

  add(address: NewAddress): Promise<Address> {
    return this.http.post<Address>(addressesUrl, address);
  }

  async update(addressId: Id, changes: Partial<Address>): Promise<void> {
    await this.http.patch(`${addressesUrl}${addressId}/`, changes);
    this.forgetList();
  }

  async remove(addressId: Id): Promise<TransportResponse> {
    const answer = await this.http.delete(`${addressesUrl}${addressId}/`);
    this.forgetList();
    return answer;
  }

  /** Reads the list again after an address was added or edited on the way to the checkout, and selects that one. */
  async checkoutAddressUpdate(marketId: Id | undefined, address: Address | Id): Promise<AddressList> {
    const list = await this.get(marketId);
    const wanted = String(typeof address === 'object' ? address.id : address);
    const found = list.results.find(({ id }) => String(id) === wanted) ?? null;
    clearTimeout(this.selection);
    // The checkout that opens meanwhile is there to hear of it.
    this.selection = setTimeout(() => {
      this.SelectedAddress = found;
      this.selected.next(found);
    }, 300);
    return list;
  }

  selectAddress(address: Address | null): void {
    this.selected.next(address);
  }

  checkForLocationDiscount(lat: number, lng: number): Promise<LocationDiscount[]> {
    return this.http.get(`${settings.apiUrl}/v2/campaigns/check-location-discount?lat=${lat}&lng=${lng}`);
  }

  /** The addresses of a salesperson's customer. */
  getCustomerAddress(customerId: Id): Promise<AddressList> {
    return this.http.get(customerAddressesUrl(customerId));
  }

  addCustomerAddress(address: unknown, customerId: Id): Promise<Address> {
    return this.http.post(customerAddressesUrl(customerId), address);
  }

  /** The id of the address that the customer chose for an external-sale market. */
  getExternalMarketAddress(marketId: Id): Promise<Address['id'] | null> {
    return this.storage.get(externalMarketKey(marketId));
  }

  setExternalMarketAddress(addressId: Address['id'], marketId: Id): void {
    void this.storage.set(externalMarketKey(marketId), addressId);
  }

  removeExternalMarketAddress(marketId: Id): void {
    void this.storage.remove(externalMarketKey(marketId));
  }

  async getCurrentExternalMarketAddressData(marketId: Id): Promise<Address | null> {
    const chosen = await this.getExternalMarketAddress(marketId);
    if (chosen === null) return null;
    const addresses = this.addressList.length ? this.addressList : (await this.get()).results;
    return addresses.find(({ id }) => id === chosen) ?? null;
  }

  /** The address chooser's customer went to add an address. */
  getAddingAddressFromMarketList(): Promise<boolean | null> {
    return this.storage.get('isAddingAddressFromMarketList');
  }

  setAddingAddressFromMarketList(value: boolean): void {
    void this.storage.set('isAddingAddressFromMarketList', value);
  }

  removeAddingAddressFromMarketList(): void {
    void this.storage.remove('isAddingAddressFromMarketList');
  }

  /** That customer is on the way back, where the address chooser opens again. */
  getShowModalAddresListStorage(): Promise<boolean | null> {
    return this.storage.get('showModalAddresListStorage');
  }

  setShowModalAddresListStorage(value: boolean): void {
    void this.storage.set('showModalAddresListStorage', value);
  }

  removeShowModalAddresListStorage(): void {
    void this.storage.remove('showModalAddresListStorage');
  }

  /** A changed list is read again by whoever needs it. Answers on their way may still hold the old one. */
  private forgetList(): void {
    this.newestAnswer = this.requests;
    this.addresses.next([]);
  }

  private forget(): void {
    clearTimeout(this.selection);
    this.forgetList();
    this.SelectedAddress = null;
    this.selected.next(null);
  }
}

function customerAddressesUrl(customerId: Id): string {
  return `${settings.apiUrl}/api/accounts/sellers/customers/${customerId}/addresses/`;
}

function externalMarketKey(marketId: Id): StoredKey {
  return `extAdddress${marketId}`;
}
