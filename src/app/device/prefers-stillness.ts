/** Whether the phone's owner asked for as little movement on the screen as possible. */
export function prefersStillness(): boolean {
  return window.matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/** For him sheets, toasts and alerts come and go without moving. The toolkit's own switch would end the swipe back. */
export function keepOverlaysStill(): void {
  document.addEventListener('willPresent', ({ target }) => {
    if (prefersStillness()) (target as HTMLIonModalElement).animated = false;
  });
}
