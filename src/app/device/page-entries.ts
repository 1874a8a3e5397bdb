import { filter, fromEvent, map, merge, type Observable } from 'rxjs';

/** Ends once another page has come in and stands on the screen. */
export function nextPage(): Promise<void> {
  return next('ionViewDidEnter');
}

/** Ends once another modal has risen. */
export function nextModal(): Promise<void> {
  return next('ionModalDidPresent');
}

/**
 * Calls `prepare` with each page that is about to show, before the page itself hears of it. A customer may
 * begin a swipe back and give it up: the page below was prepared then, and `prepare` is called again with the
 * one that stays on top.
 */
export function beforePagesEnter(prepare: (page: Element) => void): void {
  let prepared: Element | undefined;
  let onTop: Element | undefined;
  const prepareFor = (page: Element) => {
    prepared = page;
    prepare(page);
  };
  pagesAt('ionViewWillEnter').subscribe(prepareFor);
  pagesAt('ionViewDidEnter').subscribe((page) => (onTop = page));
  const afterChange = () => {
    if (onTop && prepared !== onTop) prepareFor(onTop);
  };
  document.addEventListener('ionNavDidChange', afterChange, { capture: true });
}

/**
 * Emits when the page that holds an element is about to show, and when the customer comes back to it from
 * another app.
 */
export function returnsTo(element: Element): Observable<unknown> {
  const entries = pagesAt('ionViewWillEnter').pipe(filter((page) => page.contains(element)));
  return merge(entries, appReturnsTo(element));
}

/** Emits when the customer comes back from another app and the element is on the screen. */
export function appReturnsTo(element: Element): Observable<unknown> {
  return fromEvent(document, 'visibilitychange').pipe(
    filter(() => document.visibilityState === 'visible' && isOnScreen(element)),
  );
}

/** Whether the page that holds an element is the one that shows. */
export function isOnScreen(element: Element): boolean {
  return !element.closest('.ion-page-hidden');
}

/** Emits each page to which the toolkit tells an event of its life. */
export function pagesAt(event: string): Observable<Element> {
  return fromEvent(document, event, { capture: true }).pipe(
    map(({ target }) => target),
    // To the toolkit the tabs are a page as well, but they only hold the real ones.
    filter((page): page is Element => page instanceof Element && !page.querySelector('ion-router-outlet')),
  );
}

function next(event: string): Promise<void> {
  return new Promise((resolve) =>
    document.addEventListener(event, () => resolve(), { capture: true, once: true }),
  );
}

/** Makes taps on the screen mean nothing, until the returned function is called. */
export function ignoreTaps(): () => void {
  const ignore = (tap: Event) => {
    tap.stopPropagation();
    tap.preventDefault();
  };
  document.addEventListener('click', ignore, { capture: true });
  return () => document.removeEventListener('click', ignore, { capture: true });
}
