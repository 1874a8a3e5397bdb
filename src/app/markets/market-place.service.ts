import { Injectable } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Address, City, Location } from '../location/location.model';
import { pointOf } from '../location/point-of';
import { logFailure } from '../shell/core/log-failure';
import { within } from '../shell/core/within';
import { MarketAlgoliaService } from './market-algolia.service';
import type { MarketCategory } from './market.model';
import { MarketService } from './market.service';

/** How long stores wait for the phone's position, in milliseconds. */
const patience = 2000;

/** Decides for which place stores are listed, as long as the customer chooses none himself. */
@Injectable({ providedIn: 'root' })
export class MarketPlaceService {
  /** The place of the phone, read once a launch. */
  private phone?: Promise<Location | null>;
  /** The default address for which stores were listed last. */
  private settledFor?: Address['id'];
  private readonly hasFavoriteCity = toSignal(this.marketService.favoriteMarketCity$, { requireSync: true });

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly locations: CurrentLocationService,
    private readonly marketAlgoliaService: MarketAlgoliaService,
  ) {}

  /** Lists stores for the default address, else for the place of the phone, else for the default city. */
  async settle(): Promise<void> {
    const addresses = await this.addresses();
    const current = this.locations.marketCurrentLocation;
    const main = this.addressDue(addresses);
    if (main) {
      this.settledFor = main.id;
      return this.locations.changeMarketLocation(placeOf(main));
    }
    if (!current) return this.settleForPhone();
    if (addresses && 'default' in current) await this.followAddress(current, addresses);
  }

  /** The place for which stores are listed next, once they were listed for `settled`. */
  placeAfter(settled: Location, addresses: Address[]): Location {
    const sameAddress = 'default' in settled ? newestOf(settled, addresses) : undefined;
    return this.addressDue(addresses) ?? sameAddress ?? settled;
  }

  /**
   * The default address, unless stores were listed for it before: it counts once, and afterwards the customer may look
   * at the stores of another place.
   */
  private addressDue(addresses?: Address[]): Address | undefined {
    const main = addresses?.find((address) => address.default);
    const isNew = !this.locations.marketCurrentLocation || main?.id !== this.settledFor;
    return isNew && !this.hasFavoriteCity() ? main : undefined;
  }

  /** Reads the stores that the list will most likely begin with. It asks the customer nothing and settles nothing. */
  async readAhead(categoryId: string): Promise<void> {
    if (this.locations.marketCurrentLocation) return;
    const main = this.addressService.addressList.find((address) => address.default);
    // Without a default address the list begins where the phone is, which is yet to be found.
    if (!main && (await this.locations.isLocationAvailable())) return;
    const location = main ? placeOf(main) : await this.locations.getDefaultLocation(true);
    const city = location && (await this.cityOf(location));
    if (city) await this.marketAlgoliaService.readAhead({ categoryId, cityId: city.id, location });
  }

  /**
   * Finds the phone, once a launch, also for a customer whose stores are listed for his address: wholesale prices go by
   * where the phone is.
   */
  findPhone(): void {
    if (this.addressService.addressList.some((address) => address.default)) void this.readPhone();
  }

  async cityOf(location: Location): Promise<City | undefined> {
    return location.code ? location : this.locations.findServed((cities) => findCity(cities, location));
  }

  /** Publishes the categories of stores at a new market location. A city that isn't served has none. */
  async readCategories(location: Location): Promise<MarketCategory[]> {
    const city = await this.cityOf(location);
    if (!city) return [];
    if ((await this.locations.getStorageCity()) === null) this.locations.setStorageCity(city.id);
    const market = await this.marketService.getCityCategories(city.code);
    if (location === this.locations.marketCurrentLocation) {
      this.marketService.setMarketCategories({ loading: false, market, cityCode: city.code });
    }
    return market;
  }

  /** Undefined when they can't be read. */
  private async addresses(): Promise<Address[] | undefined> {
    if (!(await this.userService.getCurrentUser())) return [];
    const { addressList } = this.addressService;
    if (addressList.length) return addressList;
    return (await this.addressService.get().catch(logFailure('Addresses')))?.results;
  }

  /** The customer may have moved or deleted the address for which stores are listed. */
  private async followAddress(listed: Address, addresses: Address[]): Promise<void> {
    const address = newestOf(listed, addresses);
    if (!address) return this.settleForPhone();
    if (whereabouts(address) !== whereabouts(listed)) this.locations.changeMarketLocation(placeOf(address));
  }

  private readPhone(): Promise<Location | null> {
    this.phone ??= this.locations.getCurrentLocation();
    return this.phone;
  }

  private async settleForPhone(): Promise<void> {
    const former = this.locations.marketCurrentLocation;
    const isAllowed = await this.locations.isLocationAvailable();
    const readingPhone = this.readPhone();
    // Without a permission the phone first asks the customer, and the list doesn't wait for his answer.
    const phone = isAllowed ? await within(patience, readingPhone) : undefined;
    const place = phone ?? this.locations.currentLocation ?? (await this.locations.getDefaultLocation(true));
    const hasChosenMeanwhile = this.locations.marketCurrentLocation !== former;
    if (!place || hasChosenMeanwhile) return;
    this.locations.changeMarketLocation(place);
    if (!phone) await this.replaceByPhone(place, readingPhone);
  }

  /** The stores of a stand-in are listed until the phone is found, unless the customer chooses a place before. */
  private async replaceByPhone(standIn: Location, readingPhone: Promise<Location | null>): Promise<void> {
    const phone = await readingPhone;
    const isStillListed = this.locations.marketCurrentLocation === standIn;
    if (phone && phone !== standIn && isStillListed) this.locations.changeMarketLocation(phone);
  }
}

/** The address as it is now; the default one in place of one that was deleted. */
function newestOf(listed: Address, addresses: Address[]): Address | undefined {
  return addresses.find(({ id }) => id === listed.id) ?? addresses.find((other) => other.default);
}

function placeOf(address: Address): Address {
  return { ...address, latLng: pointOf(address) };
}

function whereabouts({ id, coordinates, street, district, city, state }: Address): string {
  return JSON.stringify([id, coordinates, street, district, city, state]);
}
