/*
 * Offers map apps for a point in a sheet and closes once one was opened. The point comes in
 * through `open`, `paths` turns it into one link path per app, and `MapAppsComponent` reports back
 * through `opened`.
 */
import { Component, computed, input } from '@angular/core';
import type { Point } from '../../device/position.service';
import { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';
import { MapAppsComponent } from '../map-apps.component';

/** Asks which app shall show the way to a store. */
@Component({
  selector: 'vendaro-open-map',
  imports: [MapAppsComponent, SheetComponent],
  template: `
    <app-sheet heading="Por onde deseja abrir:">
      <app-map-apps [paths]="paths()" (opened)="close()" />
    </app-sheet>
  `,
})
export class OpenMapModal {
  readonly point = input.required<Point>();
  /**
   * A point with lat 1.5 and lng 2.5 gives "1.5,2.5", latitude first, in each of the three paths.
   * They start with a slash and name no host.
   */
  protected readonly paths = computed(() => {
    const place = `${this.point().lat},${this.point().lng}`;
    return {
      google: `/maps/search/?api=1&query=${place}`,
      waze: `/ul?ll=${place}&navigate=yes&z=10`,
      apple: `/?q=${place}`,
    };
  });

  constructor(private readonly modalController: ModalController) {}

  static open(modals: ModalController, point: Point): Promise<undefined> {
    return openModal(modals, {
      component: OpenMapModal,
      componentProps: { point },
      cssClass: 'map-borcelo-go',
    });
  }

  /**
   * Dismisses without a value, in line with the `undefined` that `open` promises.
   */
  protected async close(): Promise<void> {
    await this.modalController.dismiss();
  }
}
