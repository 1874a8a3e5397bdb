/** In milliseconds: how long a text stays on the screen at least, so that it can be read on the move. */
export function timeToRead({ length }: string): number {
  if (length > 100) return 8000;
  return length > 70 ? 4000 : 0;
}
