/** "65000-101", also from a code that lacks its last digits; nothing stays nothing. */
export function padEndCep(text: string | null | undefined): string {
  const digits = (text ?? '').replace(/[^\d.]/g, '');
  if (!digits) return '';
  const code = digits.padEnd(8, '0');
  return `${code.slice(0, 5)}-${code.slice(5)}`;
}
