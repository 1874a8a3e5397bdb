/** In place of an answer that nobody must hear of any more: the code that waits for it goes no further. */
export function never(): Promise<never> {
  return new Promise(() => undefined);
}
