import { Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Address, City, Location } from '../location/location.model';
import { pointOf } from '../location/point-of';
import { logFailure } from '../shell/core/log-failure';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { within } from '../shell/core/within';
import { MarketAlgoliaService } from './market-algolia.service';
import type { MarketCategory } from './market.model';
import { MarketService } from './market.service';

/** How long stores wait for the phone's position, in milliseconds. */
const patience = 2000;

/** Decides for which place stores are listed, as long as the customer chooses none himself. */
@Injectable({ providedIn: 'root' })
export class MarketPlaceService {
  private phone?: Promise<Location | null>;
  /** The default address that was made the market location last. */
  private readonly settledFor = this.personalData.keptSignal<Address['id'] | null>(null);

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly locations: CurrentLocationService,
    private readonly marketAlgoliaService: MarketAlgoliaService,
    private readonly personalData: PersonalDataService,
  ) {}

  /**
   * Lists stores for the default address, else for the place of the phone, else for the default city. An address
   * for which they are listed already is followed when it was moved, and given up when it was deleted.
   */
  async settle(): Promise<void> {
    const addresses = await this.addresses();
    const favoriteCity = await firstValueFrom(this.marketService.favoriteMarketCity$);
    const main = addresses?.find((address) => address.default);
    const current = this.locations.marketCurrentLocation;
    if (main && !favoriteCity && (main.id !== this.settledFor() || !current)) {
      this.settledFor.set(main.id);
      return this.locations.changeMarketLocation(placeOf(main));
    }
    if (!current) return this.settleForPhone();
    if (!addresses || !('default' in current)) return;
    const address = addresses.find(({ id }) => id === current.id) ?? main;
    if (!address) return this.settleForPhone();
    if (whereabouts(address) !== whereabouts(current)) this.locations.changeMarketLocation(placeOf(address));
  }

  /** Reads the stores that the list will most likely begin with. It asks the customer nothing and settles nothing. */
  async readAhead(categoryId: string): Promise<void> {
    if (this.locations.marketCurrentLocation) return;
    const main = this.addressService.addressList.find((address) => address.default);
    // Then the list will begin where the phone is, which nobody knows yet.
    if (!main && (await this.locations.isLocationAvailable())) return;
    const location = main ? placeOf(main) : await this.locations.getDefaultLocation(true);
    const city = location && (await this.cityOf(location));
    if (city) await this.marketAlgoliaService.readAhead({ categoryId, cityId: city.id, location });
  }

  /** Wholesale prices go by where the phone is, also for a customer whose stores go by his address. Once a launch. */
  findPhone(): void {
    if (this.addressService.addressList.some((address) => address.default)) void this.readPhone();
  }

  async cityOf(location: Location): Promise<City | undefined> {
    return location.code ? location : findCity(await this.locations.getCities(), location);
  }

  /** Publishes the kinds of store of a new market location. None are known of a city that isn't served. */
  async readCategories(location: Location): Promise<MarketCategory[] | undefined> {
    const city = await this.cityOf(location);
    if (!city) return undefined;
    if ((await this.locations.getStorageCity()) === null) this.locations.setStorageCity(city.id);
    const market = await this.marketService.getCityCategories(city.code);
    if (location === this.locations.marketCurrentLocation) {
      this.marketService.setMarketCategories({ loading: false, market });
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

  private readPhone(): Promise<Location | null> {
    this.phone ??= this.locations.getCurrentLocation();
    return this.phone;
  }

  private async settleForPhone(): Promise<void> {
    const former = this.locations.marketCurrentLocation;
    const allowed = await this.locations.isLocationAvailable();
    const phone = this.readPhone();
    // No list waits for a customer who reads the phone's question.
    const soon = allowed ? await within(patience, phone) : undefined;
    const place = soon ?? this.locations.currentLocation ?? (await this.locations.getDefaultLocation(true));
    // Meanwhile the customer may have chosen a place.
    if (!place || this.locations.marketCurrentLocation !== former) return;
    this.locations.changeMarketLocation(place);
    if (soon) return;
    const late = await phone;
    if (late && late !== place && this.locations.marketCurrentLocation === place)
      this.locations.changeMarketLocation(late);
  }
}

function placeOf(address: Address): Address {
  return { ...address, latLng: pointOf(address) };
}

function whereabouts({ id, coordinates, street, district, city, state }: Address): string {
  return JSON.stringify([id, coordinates, street, district, city, state]);
}
