import type { Point } from '../device/position.service';

/**
 * The current location, or the one for which the customer shops. A served city has a `code`, the other two kinds
 * have a `street`. Receivers compare locations by identity, so a record is handed on, never copied.
 */
export type Location = DevicePlace | City | Address;

/** Where the phone is, as far as the geocoder knows. */
export interface DevicePlace {
  city: string | null;
  state: string | null;
  district: string | null;
  street: string | null;
  number: string | null;
  zipcode: string | null;
  country: string | null;
  latLng: Point;
  code?: undefined;
  name?: undefined;
}

/** A city that the group serves. */
export interface City {
  id: number;
  name: string;
  /** Two letters. */
  state: string;
  code: string;
  /** "POINT (-44.3028 -2.5307)": longitude first. */
  coordinates?: string | null;
  /** Set by the app once the city is used as a location, unless it has no coordinates. */
  latLng?: { lat: string; lng: string };
  city?: undefined;
  street?: undefined;
  district?: undefined;
}

/** One of the signed-in customer's delivery addresses. */
export interface Address {
  id: number;
  street: string;
  /** Null for a house without number. */
  number: string | null;
  complement: string | null;
  district: string;
  city: string;
  /** Two letters. */
  state: string;
  zipcode: string;
  /** Latitude first. */
  coordinates: [number, number];
  /** The customer's principal address. */
  default: boolean;
  nickname: string | null;
  location_discount?: LocationDiscount['id'];
  /** Whether the market for which the list was read delivers here, and what to say about it. */
  within_range?: { allowed: boolean; msg: string };
  place_id?: string;
  thoroughfare?: string;
  /** Set by the app once the address is used as a location. */
  latLng?: Point;
  code?: undefined;
  name?: undefined;
}

/** What the server stores of an address that the customer adds. */
export type NewAddress = Pick<
  Address,
  | 'city'
  | 'street'
  | 'number'
  | 'complement'
  | 'district'
  | 'zipcode'
  | 'coordinates'
  | 'default'
  | 'nickname'
> &
  Partial<Pick<Address, 'state' | 'location_discount'>>;

/** A discount that the server offers to addresses around a point. */
export interface LocationDiscount {
  id: number;
  location_name: string;
  description: string;
}

/** A federative unit as the server lists it. */
export interface State {
  uf: string;
  name: string;
}

/** The market location changed. Lists load again unless both are the very same record. */
export interface MarketLocationChange {
  newLocation: Location;
  /** The location before; an empty record when the publisher doesn't know it. */
  oldLocation: Location | null | Record<string, never>;
}

/** A place of the maps service, near a point that it was asked for. */
export interface GeocodedAddress {
  /** House number. */
  subThoroughfare: string | null;
  /** Street. */
  thoroughfare: string | null;
  /** City. */
  subAdminArea: string | null;
  /** State. */
  adminArea: string | null;
  country: string | null;
  postalCode: string | null;
  /** District. */
  subLocality: string | null;
  geometry: { latitude: number; longitude: number } | null;
  /** Kilometres from the point asked for. */
  distance?: number;
  latitude?: string;
  longitude?: string;
}
