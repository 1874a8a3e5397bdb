/** Whether the phone's owner asked for as little movement on the screen as possible. */
export function prefersStillness(): boolean {
  return window.matchMedia('(prefers-reduced-motion: reduce)').matches;
}

/**
 * Lets sheets, toasts and alerts come and go without moving where the phone's owner asked for stillness. The
 * toolkit's own switch would take the swipe back away, too.
 */
export function keepOverlaysStill(): void {
  for (const moment of ['willPresent', 'willDismiss']) {
    document.addEventListener(moment, ({ target }) => {
      if (prefersStillness()) (target as HTMLIonModalElement).animated = false;
    });
  }
}
