import type { AddressComponent, MapsPlace } from '../device/maps.service';

/** The address parts of a place; those that the maps service doesn't know are missing. */
export interface PlaceSummary {
  streetNumber?: string;
  streetName?: string;
  /** District. */
  neighboorhood?: string;
  city?: string;
  state?: string;
  postalCode?: string;
  country?: string;
}

interface Reading {
  /** The state by its two letters. */
  shortState?: boolean;
  /** Takes a part as the district also where the maps service names another of its types first. */
  anyDistrict?: boolean;
}

const fields: Record<string, keyof PlaceSummary | undefined> = {
  street_number: 'streetNumber',
  route: 'streetName',
  sublocality_level_1: 'neighboorhood',
  locality: 'city',
  administrative_area_level_2: 'city',
  administrative_area_level_1: 'state',
  postal_code: 'postalCode',
  postal_code_prefix: 'postalCode',
  country: 'country',
};

export function placeSummary(place: MapsPlace, reading: Reading = {}): PlaceSummary {
  const summary: PlaceSummary = {};
  if (!place.address_components.some(({ types }) => types.includes('route'))) {
    summary.streetName = place.formatted_address.split(',')[0];
  }
  for (const component of place.address_components) {
    const field = fieldOf(component, reading);
    if (!field || !component.long_name) continue;
    if (field === 'city' && summary.city) continue;
    const short = field === 'state' && reading.shortState;
    summary[field] = short ? component.short_name : component.long_name;
  }
  return summary;
}

function fieldOf({ types }: AddressComponent, { anyDistrict }: Reading): keyof PlaceSummary | undefined {
  if (anyDistrict && types.includes('sublocality_level_1')) return 'neighboorhood';
  return fields[types[0]];
}
