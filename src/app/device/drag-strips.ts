/** In pixels: a hand that moves less meant a click. */
const slack = 5;

/** Lets a mouse pull whatever scrolls sideways, as a finger does: strips and sliders show no scroll bar. */
export function dragStrips(): void {
  document.addEventListener('pointerdown', (press) => {
    if (press.pointerType !== 'mouse' || press.button !== 0) return;
    const strip = stripAround(press.target as HTMLElement);
    if (strip) drag(strip, press.clientX);
  });
}

function stripAround(element: HTMLElement | null): HTMLElement | null {
  if (!element) return null;
  const scrolls = element.scrollWidth > element.clientWidth && getComputedStyle(element).overflowX === 'auto';
  return scrolls ? element : stripAround(element.parentElement);
}

function drag(strip: HTMLElement, from: number): void {
  const { scrollLeft } = strip;
  const held = new AbortController();
  const listen = <K extends keyof DocumentEventMap>(name: K, react: (event: DocumentEventMap[K]) => void) =>
    document.addEventListener(name, react, { capture: true, signal: held.signal });
  let moved = false;

  const release = () => {
    strip.classList.remove('is-dragged');
    // The click that ends a pull comes right after it.
    setTimeout(() => held.abort());
  };
  listen('pointermove', ({ clientX, buttons }) => {
    moved ||= Math.abs(clientX - from) > slack;
    if (!moved || !buttons) return;
    strip.classList.add('is-dragged');
    strip.scrollLeft = scrollLeft + from - clientX;
  });
  listen('pointerup', release);
  listen('pointercancel', release);
  listen('dragstart', (event) => event.preventDefault());
  listen('selectstart', (event) => event.preventDefault());
  listen('click', (click) => {
    held.abort();
    if (!moved) return;
    click.preventDefault();
    click.stopPropagation();
  });
}
