/** What a request answers, or undefined when the customer would wait longer than this for it. */
export function within<T>(milliseconds: number, request: Promise<T>): Promise<T | undefined> {
  return Promise.race([
    request,
    new Promise<undefined>((resolve) => setTimeout(resolve, milliseconds, undefined)),
  ]);
}
