/**
 * A value as one step of a request's path. What comes from an address or a message may be anything, and an empty
 * step or one of dots would lead the request, with the customer's token, to another operation: those throw.
 */
export function pathSegment(value: string | number | null | undefined): string {
  const text = String(value ?? '');
  if (/^\.{0,2}$/.test(text)) throw new Error('Not a step of a path');
  return encodeURIComponent(text);
}
