import { Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { UserService } from '../account/user.service';
import { AddressService } from '../location/address.service';
import { CurrentLocationService } from '../location/current-location.service';
import { findCity } from '../location/find-city';
import type { Address, City, Location } from '../location/location.model';
import { pointOf } from '../location/point-of';
import { PersonalDataService } from '../shell/core/personal-data.service';
import { within } from '../shell/core/within';
import type { MarketCategory } from './market.model';
import { MarketService } from './market.service';

/** How long stores wait for the phone's position, in milliseconds. */
const patience = 2000;

/** Decides for which place stores are listed, as long as the customer chooses none himself. */
@Injectable({ providedIn: 'root' })
export class MarketPlaceService {
  private phone?: Promise<Location | null>;
  /** The default address that was made the market location last. */
  private settledFor?: Address['id'];

  constructor(
    private readonly marketService: MarketService,
    private readonly userService: UserService,
    private readonly addressService: AddressService,
    private readonly locations: CurrentLocationService,
    personalData: PersonalDataService,
  ) {
    personalData.forgotten$.subscribe(() => (this.settledFor = undefined));
  }

  /** Lists stores for the default address, else for the place of the phone, else for the default city. */
  async settle(): Promise<void> {
    if (await firstValueFrom(this.marketService.favoriteMarketCity$)) return;
    const address = await this.defaultAddress();
    const { marketCurrentLocation } = this.locations;
    if (address && (address.id !== this.settledFor || !marketCurrentLocation)) {
      this.settledFor = address.id;
      this.locations.changeMarketLocation({ ...address, latLng: pointOf(address) });
    } else if (!marketCurrentLocation) {
      await this.settleForPhone();
    }
  }

  /** Reads where the phone is, once a launch, without a question to a customer who has an address. */
  async findPhone(): Promise<void> {
    if (!this.phone && (await this.locations.isLocationAvailable())) await this.readPhone();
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

  private async defaultAddress(): Promise<Address | undefined> {
    if (!(await this.userService.getCurrentUser())) return undefined;
    if (!this.addressService.addressList.length) await this.addressService.get().catch(() => undefined);
    return this.addressService.addressList.find((address) => address.default);
  }

  private readPhone(): Promise<Location | null> {
    this.phone ??= this.locations.getCurrentLocation();
    return this.phone;
  }

  private async settleForPhone(): Promise<void> {
    const phone = this.readPhone();
    const soon = await within(patience, phone);
    const place = soon ?? this.locations.currentLocation ?? (await this.locations.getDefaultLocation(true));
    // Meanwhile the customer may have chosen a place.
    if (!place || this.locations.marketCurrentLocation) return;
    this.locations.changeMarketLocation(place);
    if (soon) return;
    const late = await phone;
    if (late && this.locations.marketCurrentLocation === place) this.locations.changeMarketLocation(late);
  }
}
