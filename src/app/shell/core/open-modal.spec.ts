import type { ModalController } from './modal-controller';
import { closeModals, openModal } from './open-modal';

/** Modals that take a moment to rise and to go, and a diary of what they did. */
function screen() {
  const diary: string[] = [];
  const moment = () => new Promise((resolve) => setTimeout(resolve, 5));
  const create = async ({ component }: { component: string }) => {
    let closed!: (result: object) => void;
    const result = new Promise((resolve) => (closed = resolve));
    const modal = Object.assign(document.createElement('div'), {
      onDidDismiss: () => result,
      present: () => moment().then(() => diary.push(`${component} is open`)),
      async dismiss() {
        diary.push(`${component} goes`);
        await moment();
        modal.remove();
        diary.push(`${component} is gone`);
        closed({});
      },
    });
    return document.body.appendChild(modal);
  };
  const open = (component: string) => openModal({ create } as unknown as ModalController, { component });
  return { open, diary };
}

it('opens one sheet for two taps, and another once that has closed', async () => {
  const { open, diary } = screen();
  await Promise.all([open('a'), open('a'), closeModals()]);
  await Promise.all([open('a'), closeModals()]);
  expect(diary.filter((line) => line === 'a is open')).toHaveLength(2);
});

it('closes sheets from the top, one after the other, also those that still rise', async () => {
  const { open, diary } = screen();
  await Promise.all([open('a'), open('b'), closeModals()]);
  expect(diary).toEqual(['a is open', 'b is open', 'b goes', 'b is gone', 'a goes', 'a is gone']);
});
