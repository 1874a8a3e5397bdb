import { Injectable } from '@angular/core';
import { type MapsPlace, MapsService } from './maps.service';
import type { Point } from './position.service';

/** An address as a phone names its parts; a part that is unknown is missing. */
export interface GeocoderResult {
  latitude: number;
  longitude: number;
  thoroughfare?: string;
  subThoroughfare?: string;
  subLocality?: string;
  locality?: string;
  subAdministrativeArea?: string;
  administrativeArea?: string;
  postalCode?: string;
  countryName?: string;
}

/** Tells the address of a position, and the position of an address. */
@Injectable({ providedIn: 'root' })
export class GeocoderService {
  constructor(private readonly maps: MapsService) {}

  /** At most `most` addresses at a point, the most exact first; none where nobody lives. */
  async reverseGeocode(point: Point, most = 1): Promise<GeocoderResult[]> {
    const places = await this.maps.geocode(point);
    return places.slice(0, most).map((place) => resultOf(place, point));
  }

  /** Undefined for an address that isn't on the map. */
  async forwardGeocode(address: string): Promise<Point | undefined> {
    return (await this.maps.geocode(address)).at(0)?.geometry?.location;
  }
}

function resultOf(place: MapsPlace, asked: Point): GeocoderResult {
  const part = (type: string) =>
    place.address_components.find((one) => one.long_name && one.types.includes(type))?.long_name;
  const { lat, lng } = place.geometry?.location ?? asked;
  return {
    latitude: lat,
    longitude: lng,
    thoroughfare: part('route'),
    subThoroughfare: part('street_number'),
    subLocality: part('sublocality_level_1') ?? part('sublocality'),
    locality: part('locality'),
    subAdministrativeArea: part('administrative_area_level_2'),
    administrativeArea: part('administrative_area_level_1'),
    postalCode: part('postal_code'),
    countryName: part('country'),
  };
}
