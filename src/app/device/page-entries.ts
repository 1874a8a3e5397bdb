import { filter, firstValueFrom, fromEvent, map, merge, type Observable, startWith } from 'rxjs';

/** The page that comes in next, once it stands on the screen. */
export function nextPage(): Promise<Element> {
  return firstValueFrom(pagesAt('ionViewDidEnter'));
}

/** The modal that rises next, once it stands. */
export function nextModal(): Promise<Element> {
  return firstValueFrom(targetsOf('ionModalDidPresent'));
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

/** Tells at once whether the customer has the app before him, and again whenever he leaves it or comes back. */
export function appIsShown(): Observable<boolean> {
  return fromEvent(document, 'visibilitychange').pipe(
    startWith(undefined),
    map(() => document.visibilityState === 'visible'),
  );
}

/** Whether an element still stands, and the page that holds it is the one that shows. */
export function isOnScreen(element: Element): boolean {
  return element.isConnected && !element.closest('.ion-page-hidden');
}

/** Emits each page to which the toolkit tells an event of its life. */
export function pagesAt(event: string): Observable<Element> {
  // To the toolkit the tabs are a page as well, but they only hold the real ones.
  return targetsOf(event).pipe(filter((page) => !page.querySelector('ion-router-outlet')));
}

function targetsOf(event: string): Observable<Element> {
  return fromEvent(document, event, { capture: true }).pipe(
    map(({ target }) => target),
    filter((target) => target instanceof Element),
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
