import { Injectable } from '@angular/core';
import { settings } from '../../settings/settings';
import { loadOutsideScript } from './outside-script';
import type { Point } from './position.service';

/** A place that the maps service offers for a typed text. */
export interface PlacePrediction {
  place_id: string;
  structured_formatting: { main_text: string; secondary_text?: string };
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

interface LibraryPlace extends Omit<MapsPlace, 'geometry'> {
  geometry?: { location?: { lat(): number; lng(): number } };
}

/** What the app uses of the maps library. */
interface Library {
  Geocoder: new () => {
    geocode(
      request: { location: Point } | { address: string },
      answer: (places: LibraryPlace[] | null, status: string) => void,
    ): unknown;
  };
  places: {
    AutocompleteService: new () => {
      getPlacePredictions(
        request: { input: string },
        answer: (predictions: PlacePrediction[] | null, status: string) => void,
      ): unknown;
    };
    PlacesService: new (attributions: HTMLElement) => {
      getDetails(
        request: { placeId: string },
        answer: (place: LibraryPlace | null, status: string) => void,
      ): void;
    };
  };
}

interface PageWithLibrary {
  google?: { maps?: Partial<Library> };
  initMap?: () => void;
}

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
    const { places } = await this.loaded();
    return new Promise((resolve, reject) => {
      new places.AutocompleteService().getPlacePredictions({ input }, (predictions, status) =>
        isAnswer(status) ? resolve(predictions ?? []) : reject(new Error(status)),
      );
    });
  }

  /** Everything about one place, or null when the maps service doesn't know it. */
  async placeDetails(placeId: string): Promise<MapsPlace | null> {
    const { places } = await this.loaded();
    return new Promise((resolve) => {
      new places.PlacesService(document.createElement('div')).getDetails({ placeId }, (place) =>
        resolve(place && placeOf(place)),
      );
    });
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
  url.searchParams.set('region', 'BR');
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

function placeOf(place: LibraryPlace): MapsPlace {
  const location = place.geometry?.location;
  return {
    place_id: place.place_id,
    address_components: place.address_components ?? [],
    formatted_address: place.formatted_address ?? '',
    geometry: location && { location: { lat: location.lat(), lng: location.lng() } },
  };
}
