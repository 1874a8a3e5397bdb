/** Tells of each page that is about to show, before the page hears of it itself. */
export function beforePagesEnter(tell: (page: Element) => void): void {
  document.addEventListener(
    'ionViewWillEnter',
    ({ target }) => {
      // The tabs are a page too, which only holds others.
      if (target instanceof Element && !target.querySelector('ion-router-outlet')) tell(target);
    },
    { capture: true },
  );
}
