import { Component, input, output } from '@angular/core';
import { settings } from '../../settings/settings';
import { BrowserService } from '../device/browser.service';
import { PlatformService } from '../device/platform.service';

const apps = [
  { key: 'google', name: 'Abrir Google Maps', icon: 'googleMaps', host: settings.googleMapsUrl },
  { key: 'waze', name: 'Abrir com Waze', icon: 'wase', host: settings.wazeUrl },
  { key: 'apple', name: 'Abrir com Apple Maps', icon: 'appleMap', host: settings.appleMapsUrl },
] as const;

type MapApp = (typeof apps)[number];

/** The apps of this phone that can show the way to a store. */
@Component({
  selector: 'app-map-apps',
  template: `
    @for (app of apps; track app.key) {
      <button type="button" class="v-line" (click)="open(app)">
        <img [src]="'assets/imgs/icons/' + app.icon + '.png'" alt="" />
        {{ app.name }}
      </button>
    }
  `,
  styles: `
    img {
      width: 48px;
      height: 32px;
      object-fit: contain;
    }
  `,
})
export class MapAppsComponent {
  /** What each app is asked: its address without the host. */
  readonly paths = input.required<Record<MapApp['key'], string>>();
  readonly opened = output();

  protected readonly apps = apps.filter(({ key }) => key !== 'apple' || this.platform.isIos);

  constructor(
    private readonly browser: BrowserService,
    private readonly platform: PlatformService,
  ) {}

  protected async open({ key, host }: MapApp): Promise<void> {
    await this.browser.openOutside(host + this.paths()[key]);
    this.opened.emit();
  }
}
