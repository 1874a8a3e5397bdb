/** A postal code as "65000-101". The maps service may know only its first digits: zeros take the place of the others. */
export function padEndCep(text: string | null | undefined): string {
  const digits = (text ?? '').replace(/[^\d.]/g, '');
  if (!digits) return '';
  const code = digits.padEnd(8, '0');
  return `${code.slice(0, 5)}-${code.slice(5)}`;
}
