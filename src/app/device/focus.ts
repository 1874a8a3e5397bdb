import { pagesAt } from './page-entries';

/** An element and what it stands in, up to its page, each with its position among its siblings. */
type Place = { element: HTMLElement; position: number }[];

/** What takes the focus without bringing up a phone's keyboard. */
const controls =
  'a[href], button:enabled, ion-button:not([disabled]), ion-back-button, ion-select, [tabindex="0"]';
const title = 'h1, [role=heading][aria-level="1"]';
const shownPage = '.ion-page:not(.ion-page-hidden, .ion-page-hidden *)';
const overlays = 'ion-modal, ion-alert, ion-action-sheet, ion-loading, ion-popover';

/** Where the focus was last on each page and sheet. */
const places = new WeakMap<Element, Place>();
/** Whether the customer uses a real keyboard: only then he has to see where the focus is. Unknown until he does something. */
let byKeys: boolean | undefined;

/**
 * Lets whoever uses a keyboard or a screen reader go on where he is. A new page gives the focus to its title, and a page
 * to which he comes back to the element by which he left it. Where the focused element goes away, such as the line of
 * a cart, what stands in its place gets the focus.
 */
export function keepFocus(): void {
  // Who taps sees no focus: there the new screen comes first.
  const soon = (entered?: Element) => setTimeout(() => goOn(entered), byKeys === false ? 300 : 0);
  // The one event that tells in every browser that the focused element has gone away.
  const size = new ResizeObserver(() => soon());
  const state = new MutationObserver(() => soon());

  document.addEventListener('pointerdown', () => (byKeys = false), true);
  document.addEventListener(
    'keydown',
    ({ key }) => {
      if (key !== 'Tab') return;
      byKeys = true;
      // The field that he leaves may say first what is wrong with it, and push the next one down.
      setTimeout(uncoverFocus, 100);
    },
    true,
  );
  const follow = (element: HTMLElement) => {
    const page = element.closest('.ion-page');
    if (!page) return;
    places.set(page, placeOf(element, page));
    size.disconnect();
    size.observe(element);
    state.disconnect();
    // A busy button loses the focus, and gets it back.
    state.observe(element, { attributeFilter: ['disabled'] });
  };
  document.addEventListener('focusin', ({ target }) => {
    const element = target as HTMLElement;
    if (byKeys === false) hideRing(element);
    follow(element);
  });
  document.addEventListener(
    'click',
    ({ target }) => {
      // A screen reader clicks without a finger, and on an iPhone a button gets no focus by that.
      byKeys ??= false;
      const control = (target as Element).closest<HTMLElement>(controls);
      if (control) follow(control);
    },
    true,
  );
  pagesAt('ionViewDidEnter').subscribe(soon);
  // The toolkit gives the focus back first, if the element is still there.
  document.addEventListener('didDismiss', () => soon());
}

/** Gives the focus to where the customer is, unless it is there: on the page that he has entered, else on the top one. */
function goOn(entered?: Element): void {
  // He may have gone on meanwhile.
  if (entered && !isShown(entered)) return;
  const { activeElement, body } = document;
  const isLost = !activeElement || activeElement === body || !isShown(activeElement);
  if (!isLost && (!entered || entered.contains(activeElement) || activeElement.closest(overlays))) return;
  const page = entered ?? [...document.querySelectorAll(shownPage)].at(-1);
  if (!page || byKeys === undefined) return;
  const place = places.get(page);
  // A sheet that rises gets the focus from the toolkit.
  const sheet = [...document.querySelectorAll(`:is(${overlays}):not(.overlay-hidden)`)].at(-1);
  if (sheet && !(place && sheet.contains(page))) return;
  const element = place && nearest(place, page);
  // A phone's keyboard would come up.
  const isTyped = !byKeys && element?.matches('input, textarea');
  if (isTyped && !entered) return;
  focus((!isTyped && element) || titleOf(page));
}

function focus(element: HTMLElement): void {
  const isControl = element.matches(`${controls}, input, textarea`);
  if (!isControl) {
    element.tabIndex = -1;
    // A tap on a title is to mean nothing again.
    element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  }
  const options = { preventScroll: true, focusVisible: byKeys };
  innerControl(element).focus(options);
}

/**
 * For who taps. Older phones don't know `focusVisible`, and to all of them the Enter of their own keyboard is a key like any
 * other: they would draw a ring around what gets the focus next. Only a text shows where it is typed.
 */
function hideRing(element: HTMLElement): void {
  if (element.matches('input, textarea')) return;
  const control = innerControl(element);
  control.style.setProperty('outline', 'none', 'important');
  control.addEventListener('blur', () => control.style.removeProperty('outline'), { once: true });
}

/** The toolkit's buttons hold the real ones. */
function innerControl(element: HTMLElement): HTMLElement {
  return element.shadowRoot?.querySelector<HTMLElement>('button, a') ?? element;
}

/** What a page begins with: its title, else its header. */
function titleOf(page: Element): HTMLElement {
  const all = page.querySelectorAll<HTMLElement>(`${title}, ion-header`);
  const shown = [...all].filter(isShown);
  return shown.find((one) => one.matches(title)) ?? shown.at(0) ?? (page as HTMLElement);
}

function placeOf(element: HTMLElement, page: Element): Place {
  const place: Place = [];
  for (let one = element; one !== page && one.parentElement; one = one.parentElement) {
    place.push({ element: one, position: [...one.parentElement.children].indexOf(one) });
  }
  return place;
}

/** The element itself, else the control that stands where it stood, else the title of what was replaced as a whole. */
function nearest(place: Place, page: Element): HTMLElement | undefined {
  const gone = place.findLastIndex(({ element }) => !isShown(element));
  if (gone < 0) return place.at(0)?.element;
  for (let level = gone; level < place.length; level++) {
    const around = place.at(level + 1)?.element ?? page;
    if (around.querySelector(title)) return undefined;
    const siblings = [...around.children];
    const { position } = place[level];
    const next = siblings.slice(position).flatMap(controlsIn).at(0);
    const found = next ?? siblings.slice(0, position).flatMap(controlsIn).at(-1);
    // Who taps hasn't reached a choice that stands next: left by his next tap, it would say that it is empty.
    if (found) return !byKeys && found.matches('ion-select') ? (found.parentElement ?? found) : found;
  }
  return undefined;
}

function controlsIn(element: Element): HTMLElement[] {
  const all = [element, ...element.querySelectorAll<HTMLElement>(controls)];
  return all.filter((one): one is HTMLElement => one.matches(controls) && isShown(one));
}

/** An element without a box of its own shows by what is in it. */
function isShown(element: Element): boolean {
  return element.getClientRects().length > 0 || [...element.children].some(isShown);
}

/** Scrolls until no bar lies over the focus, such as a cart's total. The browser itself only minds the window's edge. */
function uncoverFocus(): void {
  const element = document.activeElement ?? document.body;
  for (const block of ['center', 'start', 'end'] as const) {
    const { left, width, top, height } = element.getBoundingClientRect();
    const isSeen = [0.25, 0.75].every((part) => {
      const seen = document.elementFromPoint(left + width / 2, top + height * part);
      return element.contains(seen) || seen?.contains(element);
    });
    if (isSeen) return;
    element.scrollIntoView({ block });
  }
}
