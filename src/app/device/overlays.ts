/** Closes the alerts and action sheets on the page, as their cancel button would. */
export function cancelQuestions(): void {
  for (const question of document.querySelectorAll<HTMLIonAlertElement>('ion-alert, ion-action-sheet')) {
    void question.dismiss(undefined, 'cancel');
  }
}

/**
 * Ionic hides the pages from screen readers under an overlay, and forgets to bring them back when the last two
 * overlays fade at the same time, such as a sheet and its list of choices.
 */
export function uncoverPagesAfterOverlays(): void {
  const uncover = ({ target }: Event) => {
    const overlays = document.querySelectorAll('ion-modal, ion-alert, ion-action-sheet, ion-popover');
    if ([...overlays].some((other) => other !== target && !other.matches('.overlay-hidden'))) return;
    document.querySelector('ion-router-outlet')?.removeAttribute('aria-hidden');
    document.body.classList.remove('backdrop-no-scroll');
  };
  for (const kind of ['Modal', 'Alert', 'ActionSheet', 'Popover']) {
    document.addEventListener(`ion${kind}DidDismiss`, uncover);
  }
}
