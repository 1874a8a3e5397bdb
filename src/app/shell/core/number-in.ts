/**
 * A server's number, which some write as a text: "1250.50", "1250,50" and "1.250,50" are the same. A point alone is a
 * decimal one: "1.250" is one and a quarter. NaN for what is no number.
 */
export function numberIn(value: unknown): number {
  if (typeof value === 'number') return value;
  const text = typeof value === 'string' ? value.trim() : '';
  const plain = /^-?\d[\d.]*,\d+$/.test(text) ? text.replaceAll('.', '').replace(',', '.') : text;
  return text ? Number(plain) : NaN;
}
