import {
  afterNextRender,
  Component,
  DestroyRef,
  effect,
  ElementRef,
  input,
  output,
  signal,
  untracked,
  ViewEncapsulation,
} from '@angular/core';
import { circle, control, icon, type Map as LeafletMap, map, marker, tileLayer } from 'leaflet';
import { settings } from '../../settings/settings';
import type { Point } from '../device/position.service';

/** For a popup that always stays open and never moves the map. */
const quiet = { closeButton: false, closeOnClick: false, autoClose: false, autoPan: false };
const placeIcon = icon({ iconUrl: 'assets/imgs/icons/pin4.png', iconSize: [44, 44], iconAnchor: [22, 42] });
const zoomLimits = { minZoom: 10, maxZoom: 21 };

/** A mark on the map that can be tapped, such as a store. */
export interface MapPlace {
  name: string;
  point: Point;
}

/**
 * A road map that moves under a pin. The pin stays in the middle, but never leaves the circle around the point
 * on which the map opened.
 */
@Component({
  selector: 'app-map',
  template: '',
  styleUrls: ['../../../node_modules/leaflet/dist/leaflet.css', './map.component.scss'],
  encapsulation: ViewEncapsulation.None,
  // Its arrow keys move the map.
  host: { role: 'application', 'aria-label': 'Mapa' },
})
export class MapComponent {
  readonly center = input.required<Point>();
  readonly zoom = input(17);
  /** Of the circle, in metres; by default there is none. At 0, or while it is undefined, the pin stays where it is. */
  readonly radius = input<number | undefined>(Infinity);
  /** Shown over the pin when the map rests. */
  readonly hint = input<HTMLElement>();
  readonly places = input<MapPlace[]>([]);
  /** The map moves, and the pin can't follow. */
  readonly held = output();
  readonly choosePlace = output<MapPlace>();

  private readonly map = signal<LeafletMap | undefined>(undefined);
  private readonly pin = marker([0, 0], {
    icon: icon({ iconUrl: 'assets/imgs/icons/icon-pin1.png', iconSize: [57, 57], popupAnchor: [0, -24] }),
    alt: '',
    interactive: false,
    keyboard: false,
  });

  constructor(host: ElementRef<HTMLElement>, destroyRef: DestroyRef) {
    afterNextRender(() => {
      const drawn = this.draw(host.nativeElement);
      destroyRef.onDestroy(() => drawn.remove());
      this.map.set(drawn);
    });
    effect((onCleanup) => {
      const drawn = this.map();
      const radius = this.radius();
      if (!drawn || radius === undefined) return;
      if (radius > 0 && radius < Infinity) {
        const area = circle(this.center(), { radius, color: '#0582DF', weight: 5, interactive: false });
        area.addTo(drawn);
        onCleanup(() => area.remove());
      }
      untracked(() => this.follow());
    });
    effect((onCleanup) => {
      const drawn = this.map();
      if (!drawn) return;
      const marks = this.places().map((place) =>
        marker(place.point, { icon: placeIcon, alt: place.name, title: place.name })
          .on('click', () => this.choosePlace.emit(place))
          .addTo(drawn),
      );
      onCleanup(() => marks.forEach((mark) => mark.remove()));
    });
  }

  /** Where the pin stands. */
  pinned(): Point {
    const { lat, lng } = this.pin.getLatLng();
    return { lat, lng };
  }

  /** Back to the point on which the map opened. */
  flyToCenter(): void {
    this.map()?.flyTo(this.center(), 18);
  }

  private draw(element: HTMLElement): LeafletMap {
    const drawn = map(element, { ...zoomLimits, attributionControl: false, zoomControl: false });
    drawn.setView(this.center(), this.zoom());
    control.zoom({ position: 'topright', zoomInTitle: 'Aproximar', zoomOutTitle: 'Afastar' }).addTo(drawn);
    tileLayer(settings.tilesUrl, { ...zoomLimits, subdomains: ['mt0', 'mt1', 'mt2', 'mt3'] }).addTo(drawn);
    this.pin.setLatLng(this.center()).addTo(drawn);
    drawn.on('move', () => this.follow());
    const hint = this.hint();
    if (hint) {
      this.pin.bindPopup(hint, { ...quiet, className: 'popupCustom' }).openPopup();
      drawn.on('moveend', () => this.pin.openPopup());
    }
    return drawn;
  }

  private follow(): void {
    const drawn = this.map();
    const radius = this.radius();
    if (!drawn) return;
    const middle = drawn.getCenter();
    if (radius !== undefined && drawn.distance(middle, this.center()) <= radius) this.pin.setLatLng(middle);
    else this.held.emit();
  }
}
