import type { MapsPlace } from '../device/maps.service';
import type { Point } from '../device/position.service';
import { greatCircleDistance } from '../shell/widgets/great-circle-distance';
import type { GeocodedAddress } from './location.model';

export function convertGeolocationToAddress(place: MapsPlace): GeocodedAddress {
  const part = (...types: string[]) => {
    const parts = types.map((type) => place.address_components.find((one) => one.types.includes(type)));
    return parts.find((one) => one?.long_name)?.long_name ?? null;
  };
  const location = place.geometry?.location;
  return {
    subThoroughfare: part('street_number'),
    thoroughfare: part('route') ?? place.formatted_address.split(',')[0],
    subAdminArea: part('locality', 'administrative_area_level_2'),
    adminArea: part('administrative_area_level_1'),
    country: part('country'),
    postalCode: part('postal_code', 'postal_code_prefix'),
    subLocality: part('sublocality_level_1'),
    geometry: location ? { latitude: location.lat, longitude: location.lng } : null,
  };
}

/** The places with a street and a position, each with its distance from a point. */
export function streetsAround(point: Point, places: MapsPlace[]): GeocodedAddress[] {
  return places.map(convertGeolocationToAddress).flatMap((address) => {
    if (!address.thoroughfare || !address.geometry) return [];
    const { latitude, longitude } = address.geometry;
    const distance = greatCircleDistance(point.lat, point.lng, latitude, longitude, 'K');
    return { ...address, distance, latitude: String(latitude), longitude: String(longitude) };
  });
}

/** The nearest address. Of several at one point, the maps service names the best one first. */
export function nearest(addresses: GeocodedAddress[]): GeocodedAddress | undefined {
  const least = Math.min(...addresses.map(({ distance }) => distance ?? Infinity));
  return addresses.find(({ distance }) => distance === least);
}
