import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';
import type { Point } from './position.service';

/** A place that the maps service offers for a typed text. */
export interface PlacePrediction {
  place_id: string;
  main_text: string;
  secondary_text?: string;
}

export interface AddressComponent {
  long_name: string;
  short_name: string;
  types: string[];
}

/** A place of the maps service, its position given as plain numbers. */
export interface MapsPlace {
  place_id?: string;
  address_components: AddressComponent[];
  formatted_address: string;
  geometry?: { location: Point };
}

/** A position in the library's own form. */
interface LibraryPoint {
  lat(): number;
  lng(): number;
}

/** An address as the library's geocoder gives it. */
interface GeocodedPlace extends Omit<MapsPlace, 'geometry'> {
  geometry?: { location?: LibraryPoint };
}

interface Suggestion {
  placePrediction?: {
    placeId: string;
    text: { text: string };
    mainText?: { text: string } | null;
    secondaryText?: { text: string } | null;
  } | null;
}

/** A place that is known by its id. It has only those details that were fetched. */
interface LibraryPlace {
  fetchFields(request: { fields: string[] }): Promise<unknown>;
  addressComponents?: { longText: string | null; shortText: string | null; types: string[] }[];
  formattedAddress?: string | null;
  location?: LibraryPoint | null;
}

/** What the app uses of the maps library. */
interface Library {
  Geocoder: new () => {
    geocode(
      request: { location: Point } | { address: string },
      answer: (places: GeocodedPlace[] | null, status: string) => void,
    ): unknown;
  };
  places: {
    AutocompleteSuggestion: {
      fetchAutocompleteSuggestions(request: {
        input: string;
        region: string;
      }): Promise<{ suggestions: Suggestion[] }>;
    };
    Place: new (which: { id: string; requestedRegion: string }) => LibraryPlace;
  };
}

interface PageWithLibrary {
  google?: { maps?: Partial<Library> };
  initMap?: () => void;
}

const region = 'BR';

/** Finds places by text, by id and by position. Every call waits for the maps library where it isn't there yet. */
@Injectable({ providedIn: 'root' })
export class MapsService {
  private library?: Promise<Library>;

  /** Fetches the library ahead of the first question. */
  prepare(): void {
    void this.loaded().catch(() => undefined);
  }

  /** The places that fit a typed text; none when nothing does. */
  async predictions(input: string): Promise<PlacePrediction[]> {
    const { AutocompleteSuggestion } = (await this.loaded()).places;
    const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({ input, region });
    return suggestions.flatMap(({ placePrediction: place }) =>
      place
        ? {
            place_id: place.placeId,
            main_text: (place.mainText ?? place.text).text,
            secondary_text: place.secondaryText?.text,
          }
        : [],
    );
  }

  /** Everything about one place. Rejects when the maps service doesn't know it. */
  async placeDetails(placeId: string): Promise<MapsPlace> {
    const { Place } = (await this.loaded()).places;
    const place = new Place({ id: placeId, requestedRegion: region });
    await place.fetchFields({ fields: ['addressComponents', 'formattedAddress', 'location'] });
    return {
      place_id: placeId,
      address_components: (place.addressComponents ?? []).map(({ longText, shortText, types }) => ({
        long_name: longText ?? '',
        short_name: shortText ?? '',
        types,
      })),
      formatted_address: place.formattedAddress ?? '',
      geometry: geometryOf(place.location),
    };
  }

  /** The addresses that fit a text, or those at a point: the nearest and most exact first, none at sea. */
  async geocode(asked: Point | string): Promise<MapsPlace[]> {
    const { Geocoder } = await this.loaded();
    return new Promise((resolve, reject) => {
      void new Geocoder().geocode(
        typeof asked === 'string' ? { address: asked } : { location: asked },
        (places, status) =>
          isAnswer(status) ? resolve((places ?? []).map(placeOf)) : reject(new Error(status)),
      );
    });
  }

  private loaded(): Promise<Library> {
    this.library ??= loadLibrary().catch((reason: unknown) => {
      // A start without network must not cost the maps for the rest of the day.
      this.library = undefined;
      throw reason;
    });
    return this.library;
  }
}

async function loadLibrary(): Promise<Library> {
  const page = globalThis as PageWithLibrary;
  const url = new URL(settings.mapsScriptUrl);
  url.searchParams.set('libraries', 'places');
  url.searchParams.set('region', region);
  url.searchParams.set('callback', 'initMap');
  // The library calls `initMap` when its parts are there, which may be later than its script.
  const complete = new Promise<void>((resolve) => (page.initMap = resolve));
  await loadOutsideScript(url.href);
  if (!page.google?.maps?.places) await complete;
  return page.google?.maps as Library;
}

/** An empty list is an answer too. */
function isAnswer(status: string): boolean {
  return status === 'OK' || status === 'ZERO_RESULTS';
}

function placeOf(place: GeocodedPlace): MapsPlace {
  return {
    place_id: place.place_id,
    address_components: place.address_components ?? [],
    formatted_address: place.formatted_address ?? '',
    geometry: geometryOf(place.geometry?.location),
  };
}

function geometryOf(location: LibraryPoint | null | undefined): MapsPlace['geometry'] {
  return location ? { location: { lat: location.lat(), lng: location.lng() } } : undefined;
}
