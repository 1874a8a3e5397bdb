import type { ModalOptions } from '@ionic/core/components';
import { cancelQuestions } from '../../device/overlays';
import type { ModalController } from './modal-controller';

/** By component, the topmost last; each comes true once it stands open. */
const open = new Map<unknown, Promise<HTMLIonModalElement>>();

/**
 * Shows a modal and answers what it was closed with, or undefined when it was just closed. A second tap while
 * the same modal opens or stands open shows nothing more. Where the answer leads to another page, it may come
 * while the modal is still `closing`.
 */
export async function openModal<T>(
  modals: ModalController,
  options: ModalOptions,
  until: 'closed' | 'closing' = 'closed',
): Promise<T | undefined> {
  const { component } = options;
  if (open.has(component)) return undefined;
  const made = modals.create(options);
  const shown = made.then(show);
  open.set(component, shown);
  const answer = made.then((modal) =>
    until === 'closed' ? modal.onDidDismiss<T | undefined>() : modal.onWillDismiss<T | undefined>(),
  );
  try {
    const [{ data }] = await Promise.all([answer, shown]);
    return data;
  } finally {
    open.delete(component);
  }
}

/** Closes what lies over the pages. Who opened it gets no answer. */
export async function closeModals(): Promise<void> {
  const modals = [...open.values()].reverse();
  cancelQuestions();
  // From the top, one by one, as a customer would close them.
  for (const shown of modals) {
    const modal = await shown.catch(() => undefined);
    if (modal?.isConnected) await modal.dismiss();
  }
}

async function show(modal: HTMLIonModalElement): Promise<HTMLIonModalElement> {
  await modal.present();
  // Screen readers say a modal's title when it opens. Ionic takes a name only before there is a title.
  const title = modal.querySelector('h1, h2, ion-title');
  if (!title) return modal;
  const name = () => {
    const text = title.textContent.replace(/\s+/g, ' ').trim();
    if (text) modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', text);
  };
  name();
  // An amount in it may still be on its way.
  new MutationObserver(name).observe(title, { childList: true, characterData: true, subtree: true });
  return modal;
}
