import { Component, computed, input } from '@angular/core';
import { MapAppsComponent } from '../../markets/map-apps.component';
import type { ModalController } from '../../shell/core/modal-controller';
import { openModal } from '../../shell/core/open-modal';
import { SheetComponent } from '../../shell/widgets/sheet.component';

/** Asks which app shall give directions to a store's address. */
@Component({
  selector: 'app-list-map-apps',
  imports: [MapAppsComponent, SheetComponent],
  template: '<app-sheet heading="Por onde deseja abrir"><app-map-apps [paths]="paths()" /></app-sheet>',
})
export class ListMapAppsModal {
  readonly place = input.required<string>();

  protected readonly paths = computed(() => {
    const place = encodeURIComponent(this.place());
    return {
      google: `/maps/dir/?api=1&destination=${place}`,
      waze: `/ul?q=${place}&navigate=yes`,
      apple: `/?daddr=${place}&dirflg=d`,
    };
  });

  static async open(modals: ModalController, place: string): Promise<void> {
    await openModal(modals, {
      component: ListMapAppsModal,
      componentProps: { place },
      cssClass: 'no-service-modal',
    });
  }
}
