/** Closes the alerts and action sheets on the page, as their cancel button would. */
export function cancelQuestions(): void {
  for (const question of document.querySelectorAll<HTMLIonAlertElement>('ion-alert, ion-action-sheet')) {
    void question.dismiss(undefined, 'cancel');
  }
}

const sheets = 'ion-modal, ion-alert, ion-action-sheet, ion-popover';

/** Where one sheet lies over another, screen readers find only the upper one. Ionic hides nothing but the pages. */
export function hideSheetsUnderSheets(): void {
  const others = (target: EventTarget | null) =>
    [...document.querySelectorAll(sheets)].filter((sheet) => sheet !== target);
  document.addEventListener('didPresent', ({ target }) => {
    if (!(target as Element).matches(sheets)) return;
    for (const sheet of others(target)) sheet.setAttribute('aria-hidden', 'true');
  });
  // Before the upper one has gone: the focus returns to the lower one then.
  document.addEventListener('willDismiss', ({ target }) => {
    if ((target as Element).matches(sheets)) others(target).at(-1)?.removeAttribute('aria-hidden');
  });
}

/**
 * Ionic hides the pages from screen readers under an overlay, and forgets to bring them back when the last two
 * overlays fade at the same time, such as a sheet and its list of choices.
 */
export function uncoverPagesAfterOverlays(): void {
  const uncover = ({ target }: Event) => {
    const overlays = document.querySelectorAll(sheets);
    if ([...overlays].some((other) => other !== target && !other.matches('.overlay-hidden'))) return;
    document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  };
  for (const kind of ['Modal', 'Alert', 'ActionSheet', 'Popover']) {
    document.addEventListener(`ion${kind}DidDismiss`, uncover);
  }
}
