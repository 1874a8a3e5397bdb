/**
 * For `computed`, so that a store's record, completed, asks nothing again. Ids count as the same whether they
 * came as numbers or as texts.
 */
export function sameValues(one: unknown, other: unknown): boolean {
  return textOf(one) === textOf(other);
}

function textOf(value: unknown): string {
  return JSON.stringify(value, (_name, field: unknown) =>
    typeof field === 'number' ? String(field) : field,
  );
}
