import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { StorageService } from '../device/storage.service';
import { HttpService } from '../shell/core/http.service';
import { ToastService } from '../shell/core/toast.service';
import { settings } from '../../settings/settings';
import type {
  City,
  DevicePlace,
  GeocodedAddress,
  Location,
  MarketLocationChange,
  Point,
  State,
} from './location.model';
import { convertLatLngStringIntoObject } from './point-of';

const defaultCityName = 'São Luís';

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
  /** Receivers load again unless the new location is the very record that was the old one. */
  readonly marketLocationChange = this.marketLocations.asObservable();

  constructor(
    private readonly http: HttpService,
    private readonly storage: StorageService,
    private readonly toast: ToastService,
  ) {}

  /** Finds the phone, and makes its place the market location too when asked. Null without a position. */
  async getCurrentLocation(notify = true, changeMarket = false): Promise<Location | null> {
    const market = this.marketCurrentLocation;
    let point: Point;
    try {
      point = await this.readPosition();
    } catch (reason) {
      console.warn('Position', reason);
      this.changeLocation(await this.getDefaultLocation(true));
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
      const place = { ...(result as DevicePlace), latLng: point };
      this.currentLocation = place;
      if (notify) this.currentLocations.next(place);
      if (changeMarket && market === this.marketCurrentLocation) this.changeMarketLocation(place);
    } catch (reason) {
      console.warn('get geocode error', reason);
    }
  }

  async getAddresFromCoordinates(_lat: number, _lng: number): Promise<unknown[]> {
    return Promise.reject(new Error('No geocoder'));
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

  /** Publishes as given: without an old location everybody loads again. */
  setMarketCurrentLocation(change: MarketLocationChange): void {
    this.marketLocations.next(change);
  }

  /** The city for whom nothing better is known; looked up once for the life of the installation. */
  async getDefaultLocation(storeCity = false): Promise<City | null> {
    const stored = await this.storage.get<City>('defaultLocation');
    if (stored) return stored;
    try {
      const city = (await this.readCities()).find(({ name }) => name === defaultCityName);
      if (!city) throw new Error(`The served cities lack ${defaultCityName}`);
      void this.storage.set('defaultLocation', city);
      if (storeCity) this.setStorageCity(city.id);
      return city;
    } catch (reason) {
      console.warn('Default city', reason);
      return null;
    }
  }

  /** The served cities, read from the server once a launch. */
  async getCities(): Promise<City[]> {
    const stored = await this.storage.get<City[]>('cities');
    if (Array.isArray(stored) && stored.length) return stored;
    const cities = [...(await this.readCities())].sort((a, b) =>
      a.state < b.state ? -1 : Number(a.state > b.state),
    );
    void this.storage.set('cities', cities);
    return cities;
  }

  /** The id of the city for which the customer shops. */
  getStorageCity(): Promise<City['id'] | null> {
    return this.storage.get('city');
  }

  setStorageCity(cityId: City['id']): void {
    void this.storage.set('city', cityId);
  }

  removeStorageCity(): void {
    void this.storage.remove('city');
  }

  /** The server's list, for forms. */
  getStates(): Promise<State[]> {
    return this.http.get(`${settings.apiUrl}/locations/state/`);
  }

  async getIosGeocodeLocation(_point: Point): Promise<GeocodedAddress[] | null> {
    return Promise.resolve(null);
  }

  async getGeocodeLocation(_point: Point, _street?: string): Promise<GeocodedAddress[] | null> {
    return Promise.resolve(null);
  }

  convertLatLngStringIntoObject(coordinates: string): City['latLng'] {
    return convertLatLngStringIntoObject(coordinates);
  }

  private readCities(): Promise<City[]> {
    return this.http.get(`${settings.apiUrl}/api/products/city/`);
  }

  private readPosition(): Promise<Point> {
    return Promise.reject(new Error('No position'));
  }
}
