/** Whether an installed version such as "2.13.5" is older than the minimal one. Odd texts never lock anybody out. */
export function isOutdated(installed: unknown, minimal: unknown): boolean {
  const ours = numbers(installed);
  const theirs = numbers(minimal);
  if (ours.length !== 3 || theirs.length !== 3) return false;
  for (const [place, needed] of theirs.entries()) {
    if (needed > ours[place]) return true;
    if (needed < ours[place]) return false;
  }
  return false;
}

/** A part that is no number is NaN: neither more nor less than any other. */
function numbers(version: unknown): number[] {
  if (typeof version !== 'string') return [];
  return version.split('.').map((part) => (/^\s*\d*\s*$/.test(part) ? Number(part) : NaN));
}
