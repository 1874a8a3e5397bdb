import { filter, fromEvent, map, merge, type Observable } from 'rxjs';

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
  pagesAt('ionViewWillEnter').subscribe((page) => {
    entering = page;
    tell(page);
  });
  pagesAt('ionViewDidEnter').subscribe((page) => (onTop = page));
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

/** Tells when the page that holds an element is about to show, and when the customer comes back to it from another app. */
export function returnsTo(element: Element): Observable<unknown> {
  const entries = pagesAt('ionViewWillEnter').pipe(filter((page) => page.contains(element)));
  return merge(entries, appReturnsTo(element));
}

/** Tells when the customer comes back from another app, and finds the element on the screen. */
export function appReturnsTo(element: Element): Observable<unknown> {
  return fromEvent(document, 'visibilitychange').pipe(
    filter(() => document.visibilityState === 'visible' && isOnScreen(element)),
  );
}

/** Whether the page that holds an element is the one that shows. */
export function isOnScreen(element: Element): boolean {
  return !element.closest('.ion-page-hidden');
}

function pagesAt(event: string): Observable<Element> {
  return fromEvent(document, event, { capture: true }).pipe(
    map(({ target }) => target),
    // The tabs are a page too, which only holds others.
    filter((page): page is Element => page instanceof Element && !page.querySelector('ion-router-outlet')),
  );
}

function next(event: string): Promise<void> {
  return new Promise((resolve) =>
    document.addEventListener(event, () => resolve(), { capture: true, once: true }),
  );
}

/** Taps on what still shows mean nothing, until the returned function is called. */
export function ignoreTaps(): () => void {
  const ignore = (tap: Event) => {
    tap.stopPropagation();
    tap.preventDefault();
  };
  document.addEventListener('click', ignore, { capture: true });
  return () => document.removeEventListener('click', ignore, { capture: true });
}
