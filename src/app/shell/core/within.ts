/** What a request answers, or undefined when it takes longer than `milliseconds`. The request itself goes on. */
export function within<T>(milliseconds: number, request: Promise<T>): Promise<T | undefined> {
  return Promise.race([
    request,
    new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds, undefined)),
  ]);
}
