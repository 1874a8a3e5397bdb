/** In milliseconds: by then stores have closed, and prices have changed. */
const oldAfter = 5 * 60_000;

/** Whether a list is to be read again when the customer comes back to it. `readAt` is a `Date.now()`. */
export function isOld(readAt: number): boolean {
  return Date.now() - readAt > oldAfter;
}
