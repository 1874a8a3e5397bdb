import type { ModalOptions } from '@ionic/angular/common';
import type { ModalController } from './modal-controller';

/** By component; a modal that is still being made has no element. */
const open = new Map<unknown, HTMLIonModalElement | undefined>();

/**
 * Shows a modal and answers what it was closed with, or undefined when it was just closed. A second tap while
 * the same modal opens or stands open shows nothing more.
 */
export async function openModal<T>(modals: ModalController, options: ModalOptions): Promise<T | undefined> {
  const { component } = options;
  if (open.has(component)) return undefined;
  open.set(component, undefined);
  try {
    const modal = await modals.create(options);
    open.set(component, modal);
    await modal.present();
    nameDialog(modal);
    const { data } = await modal.onDidDismiss<T | undefined>();
    return data;
  } finally {
    open.delete(component);
  }
}

/** Screen readers say a modal's title when it opens. Ionic takes a name only before there is a title. */
function nameDialog(modal: HTMLIonModalElement): void {
  const title = modal.querySelector('h1, h2, ion-title')?.textContent?.trim();
  if (title) modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', title);
}

/** Closes what lies over the pages. Who opened it gets no answer. */
export function closeModals(): void {
  for (const modal of open.values()) void modal?.dismiss();
}
