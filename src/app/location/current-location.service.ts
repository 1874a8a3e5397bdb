import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { settings } from '../../settings/settings';
import { type GeocoderResult, GeocoderService } from '../device/geocoder.service';
import { MapsService } from '../device/maps.service';
import { PlatformService } from '../device/platform.service';
import { type Point, PositionService } from '../device/position.service';
import { StorageService } from '../device/storage.service';
import { HttpService } from '../shell/core/http.service';
import { logFailure } from '../shell/core/log-failure';
import { recordsOf, storedRecordOf } from '../shell/core/records-of';
import { ToastService } from '../shell/core/toast.service';
import { waitedFor } from '../shell/core/waited-for';
import { devicePlace } from './device-place';
import { nearest, streetsAround } from './geocoded-address';
import type { City, GeocodedAddress, Location, MarketLocationChange } from './location.model';
import { convertLatLngStringIntoObject } from './point-of';

const defaultCityName = 'São Luís';
/** In milliseconds. The phone looks for its position first, and the customer waits for both. */
export const longestLookup = 20_000;
const cityNeeds = ['id', 'name', 'state'] as const;

/** Where the customer is, and for which place he shops. */
@Injectable({ providedIn: 'root' })
export class CurrentLocationService {
  /** Where the phone is, or the default city. */
  currentLocation: Location | null = null;
  /** The place whose markets are listed. */
  marketCurrentLocation: Location | null = null;
  private readonly currentLocations = new BehaviorSubject<Location | null>(null);
  readonly locationChange = this.currentLocations.asObservable();
  private readonly marketLocations = new BehaviorSubject<MarketLocationChange | null>(null);
  /** Receivers load again, unless the new location and the old one are the same record. */
  readonly marketLocationChange = this.marketLocations.asObservable();
  private citiesRead?: Promise<City[]>;

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
    private readonly position: PositionService,
    private readonly geocoder: GeocoderService,
    private readonly maps: MapsService,
    private readonly platform: PlatformService,
    private readonly toast: ToastService,
  ) {}

  /** Finds the phone, and makes its place the market location too when asked. Null without a position. */
  async getCurrentLocation(notify = true, changeMarket = false): Promise<Location | null> {
    const market = this.marketCurrentLocation;
    const known = this.currentLocation;
    let point: Point;
    try {
      point = await this.position.currentPosition();
    } catch (reason) {
      logFailure('Position')(reason);
      const city = await this.getDefaultLocation(true);
      // Another search may have found the phone meanwhile.
      if (this.currentLocation === known) this.changeLocation(city);
      void this.toast.customToast('errorToast', 'Localização não disponível no dispositivo.', 'top', 3000);
      return null;
    }
    // A place chosen by hand while the phone was still searching stays chosen.
    await this.getGeocode(point, notify, changeMarket && market === this.marketCurrentLocation);
    return this.currentLocation;
  }

  async getGeocode(point: Point, notify = true, changeMarket = true): Promise<void> {
    const market = this.marketCurrentLocation;
    try {
      const [result] = await this.getAddresFromCoordinates(point.lat, point.lng);
      if (!result) throw new Error('No address is known at this point');
      const place = devicePlace(result, point);
      this.currentLocation = place;
      if (notify) this.currentLocations.next(place);
      if (changeMarket && market === this.marketCurrentLocation) this.changeMarketLocation(place);
    } catch (reason) {
      logFailure('get geocode error')(reason);
    }
  }

  async getAddresFromCoordinates(lat: number, lng: number): Promise<GeocoderResult[]> {
    try {
      return await waitedFor(this.geocoder.reverseGeocode({ lat, lng }, 5), longestLookup);
    } catch (reason) {
      void this.toast.customToast('errorToast', 'Erro ao buscar endereço', 'top', 3000);
      throw reason;
    }
  }

  changeLocation(location: Location | null): void {
    this.currentLocation = location;
    this.currentLocations.next(location);
  }

  changeMarketLocation(location: Location): void {
    const oldLocation = this.marketCurrentLocation;
    this.marketCurrentLocation = location;
    this.marketLocations.next({ newLocation: location, oldLocation });
  }

  /** The city for customers whose place isn't known. It is looked up once and then stays on the phone. */
  async getDefaultLocation(storeCity = false): Promise<City | null> {
    const stored = storedRecordOf<City>(await this.storage.get('defaultLocation'), ...cityNeeds);
    if (stored) return stored;
    try {
      const city = await this.findServed((cities) => cities.find(({ name }) => name === defaultCityName));
      if (!city) throw new Error(`The served cities lack ${defaultCityName}`);
      void this.storage.set('defaultLocation', city);
      if (storeCity) this.setStorageCity(city.id);
      return city;
    } catch (reason) {
      logFailure('Default city')(reason);
      return null;
    }
  }

  /** The served cities as the phone knows them. Once a launch the server tells them anew, for those who ask later. */
  async getCities(): Promise<City[]> {
    const known = await this.storedCities();
    const reading = this.newCities();
    return known.length > 0 ? known : reading;
  }

  /** One of the served cities. Where the phone's own list lacks it, the one that is being read decides. */
  async findServed(find: (cities: City[]) => City | undefined): Promise<City | undefined> {
    const known = await this.storedCities();
    const reading = this.newCities();
    return find(known) ?? find(await reading);
  }

  /** The id of the city for which the customer shops. */
  getStorageCity(): Promise<City['id'] | null> {
    return this.storage.get('city');
  }

  setStorageCity(cityId: City['id']): void {
    void this.storage.set('city', cityId);
  }

  async isLocationAvailable(): Promise<boolean> {
    return this.position.isLocationAvailable().catch(() => false);
  }

  /** The street at a point: one place of the maps service, or none. */
  async getIosGeocodeLocation(point: Point): Promise<GeocodedAddress[]> {
    const streets = await this.streetsAround(point);
    // On iPhones the service's own order is the better one.
    return listOf(this.platform.isIos ? streets[0] : nearest(streets));
  }

  convertLatLngStringIntoObject(coordinates: City['coordinates']): City['latLng'] {
    return convertLatLngStringIntoObject(coordinates);
  }

  private async servedCities(): Promise<City[]> {
    const answer = await waitedFor(this.http.get(`${settings.apiUrl}/api/products/city/`));
    return recordsOf<City>(answer, ...cityNeeds);
  }

  private async storedCities(): Promise<City[]> {
    const stored = await this.storage.get('cities');
    return Array.isArray(stored) ? recordsOf<City>(stored, ...cityNeeds) : [];
  }

  private newCities(): Promise<City[]> {
    if (!this.citiesRead) {
      this.citiesRead = this.readCities();
      this.citiesRead.catch(logFailure('Served cities'));
    }
    return this.citiesRead;
  }

  private async readCities(): Promise<City[]> {
    let cities: City[] = [];
    try {
      cities = await this.servedCities();
    } finally {
      // After a read that brought nothing, the next who asks begins another one.
      if (cities.length === 0) this.citiesRead = undefined;
    }
    cities.sort((one, other) => one.state.localeCompare(other.state));
    if (cities.length > 0) void this.storage.set('cities', cities);
    return cities;
  }

  private async streetsAround(point: Point): Promise<GeocodedAddress[]> {
    try {
      return streetsAround(point, await this.maps.geocode(point));
    } catch (reason) {
      logFailure('Maps geocoder')(reason);
      return [];
    }
  }

  // No screen calls what follows: the chosen city as a place, the street at a point by its name.

  /** Publishes a change without keeping it. With an empty old location, every receiver loads again. */
  setMarketCurrentLocation(change: MarketLocationChange): void {
    this.marketLocations.next(change);
  }

  removeStorageCity(): void {
    void this.storage.remove('city');
  }

  /** The chosen city with its position; without one the default city, unless that is to be skipped. */
  async getStorageCityLocationData(skipDefault = false): Promise<City | null> {
    try {
      const chosen = await this.getStorageCity();
      const cities = await this.servedCities();
      const defaultCity = skipDefault ? undefined : cities.find(({ name }) => name === defaultCityName);
      const city = chosen === null ? defaultCity : cities.find(({ id }) => id === chosen);
      return city ? { ...city, latLng: convertLatLngStringIntoObject(city.coordinates) } : null;
    } catch (reason) {
      logFailure('Chosen city')(reason);
      return null;
    }
  }

  /** The place of a point that lies on the given street, or the nearest one. */
  async getGeocodeLocation(point: Point, street?: string): Promise<GeocodedAddress[]> {
    const streets = await this.streetsAround(point);
    return listOf(street ? streets.find(({ thoroughfare }) => thoroughfare === street) : streets[0]);
  }
}

function listOf(address: GeocodedAddress | undefined): GeocodedAddress[] {
  return address ? [address] : [];
}
