import type { ModalOptions } from '@ionic/angular/common';
import type { ModalController } from '@ionic/angular/modal-controller';

const open = new Set<unknown>();

/**
 * Shows a modal and answers what it was closed with, or undefined when it was just closed. A second tap while
 * the same modal opens or stands open shows nothing more.
 */
export async function openModal<T>(modals: ModalController, options: ModalOptions): Promise<T | undefined> {
  if (open.has(options.component)) return undefined;
  open.add(options.component);
  try {
    const modal = await modals.create(options);
    await modal.present();
    const { data } = await modal.onDidDismiss<T | undefined>();
    return data;
  } finally {
    open.delete(options.component);
  }
}
