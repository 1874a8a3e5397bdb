import type { ModalOptions } from '@ionic/core/components';
import { cancelQuestions } from '../../device/overlays';
import type { ModalController } from './modal-controller';

/** The modals that stand open or are about to, by component, the topmost last. */
const open = new Map<unknown, Promise<HTMLIonModalElement>>();

/**
 * Shows a modal and answers what it was closed with; undefined when the customer just closed it, or when the
 * same modal is open already, as after a double tap. An answer that leads to another page needn't wait until
 * the modal is gone: it comes while the modal is still `closing`.
 *
 * A `cssClass` only names the modal in the page: its look comes from `app-sheet` and the shared styles. One that isn't
 * `animated` is there at once, and leaves like any other.
 */
export async function openModal<T>(
  modals: ModalController,
  options: ModalOptions,
  until: 'closed' | 'closing' = 'closed',
): Promise<T | undefined> {
  const { component } = options;
  if (open.has(component)) return undefined;
  const created = modals.create(options);
  const shown = created.then(show);
  open.set(component, shown);
  const answer = created.then((modal) =>
    until === 'closed' ? modal.onDidDismiss<T | undefined>() : modal.onWillDismiss<T | undefined>(),
  );
  try {
    const [{ data }] = await Promise.all([answer, shown]);
    return data;
  } finally {
    open.delete(component);
  }
}

/** Closes whatever lies over the pages, as if the customer had closed it from the top, one by one. */
export async function closeModals(): Promise<void> {
  const topmostFirst = [...open.values()].reverse();
  cancelQuestions();
  for (const shown of topmostFirst) {
    const modal = await shown.catch(() => undefined);
    if (modal?.isConnected) await modal.dismiss();
  }
}

async function show(modal: HTMLIonModalElement): Promise<HTMLIonModalElement> {
  await modal.present();
  modal.animated = true;
  nameByTitle(modal);
  return modal;
}

/** Lets screen readers say the modal's title when it opens. Ionic takes a name only before the title is there. */
function nameByTitle(modal: HTMLIonModalElement): void {
  const title = modal.querySelector('h1, h2, ion-title');
  if (!title) return;
  const setName = () => {
    const text = title.textContent.replace(/\s+/g, ' ').trim();
    if (text) modal.shadowRoot?.querySelector('[role=dialog]')?.setAttribute('aria-label', text);
  };
  setName();
  // The title may hold an amount that is still on its way.
  new MutationObserver(setName).observe(title, { childList: true, characterData: true, subtree: true });
}
