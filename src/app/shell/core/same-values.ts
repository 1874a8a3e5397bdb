/**
 * Whether two values hold the same. Ids do so whether they came as numbers or as texts. As the `equal` of a
 * `computed`, it keeps a page from asking its servers again when a record is only replaced by one that says
 * the same.
 */
export function sameValues(one: unknown, other: unknown): boolean {
  return textOf(one) === textOf(other);
}

function textOf(value: unknown): string {
  return JSON.stringify(value, (_name, field: unknown) =>
    typeof field === 'number' ? String(field) : field,
  );
}
