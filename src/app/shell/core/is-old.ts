/** In milliseconds: by then stores have closed, and prices have changed. */
const oldAfter = 5 * 60_000;

/**
 * Whether a list is to be read again when the customer comes back to it. `readAt` is a `Date.now()`: a clock that was
 * set back makes it old, too.
 */
export function isOld(readAt: number): boolean {
  return Math.abs(Date.now() - readAt) > oldAfter;
}
