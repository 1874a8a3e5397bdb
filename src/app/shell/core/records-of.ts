/**
 * The usable entries of a server's list: an odd one, or one without the texts that name it, costs its line and
 * not the screen. What is no list at all counts as a failed read, never as an empty one.
 */
export function recordsOf<T extends object>(list: T[], ...texts: (keyof T)[]): T[] {
  if (!Array.isArray(list)) throw new Error('The server answered with no list');
  return list.filter(
    (entry) => !!entry && typeof entry === 'object' && texts.every((name) => typeof entry[name] === 'string'),
  );
}
