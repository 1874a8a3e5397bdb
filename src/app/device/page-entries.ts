/** Ends once another page stands on the screen, its way in over. */
export function nextPage(): Promise<void> {
  return next('ionViewDidEnter');
}

/** The same for a modal. */
export function nextModal(): Promise<void> {
  return next('ionModalDidPresent');
}

/**
 * Tells of each page that is about to show, before the page hears of it itself. A swipe back that is given up
 * leaves the former page on top: then it is told again.
 */
export function beforePagesEnter(tell: (page: Element) => void): void {
  let entering: Element | undefined;
  let onTop: Element | undefined;
  const follow = (event: string, step: (page: Element) => void) =>
    document.addEventListener(
      event,
      ({ target }) => {
        // The tabs are a page too, which only holds others.
        if (target instanceof Element && !target.querySelector('ion-router-outlet')) step(target);
      },
      { capture: true },
    );

  follow('ionViewWillEnter', (page) => {
    entering = page;
    tell(page);
  });
  follow('ionViewDidEnter', (page) => (onTop = page));
  document.addEventListener(
    'ionNavDidChange',
    () => {
      if (!onTop || entering === onTop) return;
      entering = onTop;
      tell(onTop);
    },
    { capture: true },
  );
}

function next(event: string): Promise<void> {
  return new Promise((resolve) =>
    document.addEventListener(event, () => resolve(), { capture: true, once: true }),
  );
}
