/** In milliseconds: by then stores have closed, and prices have changed. */
const oldAfter = 5 * 60_000;

/** Whether a list that was read then, as `Date.now()` told it, is to be read again for who comes back to it. */
export function isOld(readAt: number): boolean {
  return Date.now() - readAt > oldAfter;
}
