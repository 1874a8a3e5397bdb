import { Component, computed, input } from '@angular/core';
import { settings } from '../../../settings/settings';
import { BrowserService } from '../../device/browser.service';
import { PlatformService } from '../../device/platform.service';
import type { Point } from '../../device/position.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Asks which app shall show the way to a store. */
@Component({
  selector: 'vendaro-open-map',
  imports: [SheetComponent],
  templateUrl: './open-map.modal.html',
  styleUrl: './open-map.modal.scss',
})
export class OpenMapModal {
  readonly point = input.required<Point>();
  protected readonly apps = computed(() => {
    const place = `${this.point().lat},${this.point().lng}`;
    const apps = [
      {
        name: 'Abrir Google Maps',
        icon: 'googleMaps',
        url: `${settings.googleMapsUrl}/maps/search/?api=1&query=${place}`,
      },
      {
        name: 'Abrir com Waze',
        icon: 'wase',
        url: `${settings.wazeUrl}/ul?ll=${place}&navigate=yes&z=10`,
      },
    ];
    const apple = {
      name: 'Abrir com Apple Maps',
      icon: 'appleMap',
      url: `${settings.appleMapsUrl}/?q=${place}`,
    };
    return this.platform.isIos ? [...apps, apple] : apps;
  });

  constructor(
    private readonly browser: BrowserService,
    private readonly platform: PlatformService,
    private readonly modalController: ModalController,
  ) {}

  static open(modals: ModalController, point: Point): Promise<undefined> {
    return openModal(modals, {
      component: OpenMapModal,
      componentProps: { point },
      cssClass: 'map-borcelo-go',
    });
  }

  protected async openApp(url: string): Promise<void> {
    await this.browser.openOutside(url);
    await this.modalController.dismiss();
  }
}
