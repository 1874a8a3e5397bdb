import type { Mask } from './mask.directive';

/** A CPF or, from the twelfth digit on, a CNPJ. */
export const documentMask: Mask = {
  typed: /\d/,
  format: (digits) =>
    digits.length > 11 ? fill('00.000.000/0000-00', digits) : fill('000.000.000-00', digits),
};

/** Writes digits over the zeros of a pattern, up to the last digit. */
export function fill(pattern: string, digits: string): string {
  let text = '';
  let next = 0;
  for (const sign of pattern) {
    if (next === digits.length) break;
    text += sign === '0' ? digits[next++] : sign;
  }
  return text;
}
