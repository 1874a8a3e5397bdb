import { Injectable } from '@angular/core';
import { GeocoderService } from '../../device/geocoder.service';
import { type MapsPlace, MapsService } from '../../device/maps.service';
import { type Point, PositionService } from '../../device/position.service';
import { joined } from '../../location/address-lines';
import { CurrentLocationService, longestLookup } from '../../location/current-location.service';
import type { GeocodedAddress } from '../../location/location.model';
import { positionFailureText } from '../../location/position-failure-text';
import { AlertsService } from '../../shell/core/alerts.service';
import { logFailure } from '../../shell/core/log-failure';
import { ToastService } from '../../shell/core/toast.service';
import { waitedFor } from '../../shell/core/waited-for';
import { placeSummary, type PlaceSummary } from '../place-summary';

/** The place where the phone is, as the maps service knows it. */
export interface CurrentPlace {
  address: GeocodedAddress & { place_id: string };
  details: MapsPlace;
  summary: PlaceSummary;
}

/** Finds the address at which the phone is. The customer is told of a failure, but not when no street is found. */
@Injectable({ providedIn: 'root' })
export class CurrentPlaceService {
  constructor(
    private readonly position: PositionService,
    private readonly geocoder: GeocoderService,
    private readonly maps: MapsService,
    private readonly locationService: CurrentLocationService,
    private readonly alertsService: AlertsService,
    private readonly toast: ToastService,
  ) {}

  /** Undefined when there is no position, or no known street at it. */
  async find(): Promise<CurrentPlace | undefined> {
    const point = await this.readPosition();
    if (!point) return undefined;
    try {
      return await waitedFor(this.placeAt(point), longestLookup);
    } catch (reason) {
      logFailure('Current place')(reason);
      void this.toast.customToast('errorToast', 'Erro ao buscar endereço', 'top', 3000);
      return undefined;
    }
  }

  /** The position, or undefined after the customer was told why there is none. */
  async readPosition(): Promise<Point | undefined> {
    try {
      return await this.position.currentPosition();
    } catch (reason) {
      const explanation = positionFailureText(reason);
      if (explanation) void this.alertsService.showToast(explanation);
      return undefined;
    }
  }

  private async placeAt(point: Point): Promise<CurrentPlace | undefined> {
    const [result] = await this.geocoder.reverseGeocode(point);
    if (!result) return undefined;
    // The nearest address may be a park's, without a street: so the street is looked up around it.
    const [street] = await this.locationService.getIosGeocodeLocation({
      lat: result.latitude,
      lng: result.longitude,
    });
    return street && this.placeOf(street);
  }

  private async placeOf(street: GeocodedAddress): Promise<CurrentPlace | undefined> {
    const text = joined([street.thoroughfare, street.subThoroughfare], ' , ');
    const [prediction] = await this.maps.predictions(`${text} -, Brasil`);
    if (!prediction) return undefined;
    const details = await this.maps.placeDetails(prediction.place_id);
    const summary = placeSummary(details, { anyDistrict: true });
    const address = {
      ...street,
      subThoroughfare: summary.streetNumber ?? null,
      place_id: prediction.place_id,
    };
    return { address, details, summary };
  }
}
