import type { GeocoderResult } from '../device/geocoder.service';
import type { Point } from '../device/position.service';
import type { DevicePlace } from './location.model';

/** The place of a position that was read, as far as the phone's geocoder could name it. */
export function devicePlace(result: GeocoderResult, latLng: Point): DevicePlace {
  // Some phones write "(null)" for a part that they don't know.
  const known = (...texts: (string | undefined)[]) => texts.find((text) => text && text !== '(null)') ?? null;
  return {
    city: known(result.locality, result.subAdministrativeArea),
    state: known(result.administrativeArea),
    district: known(result.subLocality),
    street: known(result.thoroughfare),
    number: known(result.subThoroughfare),
    zipcode: known(result.postalCode),
    country: known(result.countryName),
    latLng,
  };
}
