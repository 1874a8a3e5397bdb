import type { Point } from '../device/position.service';
import type { City, Location } from './location.model';

/** Where a location lies, in numbers whatever its kind; undefined when it doesn't say. */
export function pointOf(location: Location): Point | undefined {
  const { latLng, coordinates } = location as Partial<City> & { coordinates?: unknown };
  if (latLng) return validPoint(latLng.lat, latLng.lng);
  if (Array.isArray(coordinates)) return validPoint(coordinates[0], coordinates[1]);
  const texts = typeof coordinates === 'string' ? convertLatLngStringIntoObject(coordinates) : undefined;
  return texts && validPoint(texts.lat, texts.lng);
}

/** The texts of a "POINT (longitude latitude)". */
export function convertLatLngStringIntoObject(coordinates: City['coordinates']): City['latLng'] {
  const [, lng, lat] = /POINT \(([-\d.]+) ([-\d.]+)\)/.exec(coordinates ?? '') ?? [];
  return lat && lng ? { lat, lng } : undefined;
}

/** Undefined unless both are numbers, or texts that hold one. */
export function validPoint(lat: unknown, lng: unknown): Point | undefined {
  const point = { lat: Number.parseFloat(String(lat)), lng: Number.parseFloat(String(lng)) };
  return Number.isFinite(point.lat) && Number.isFinite(point.lng) ? point : undefined;
}
