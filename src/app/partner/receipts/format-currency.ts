import { digitsOf } from '../../shell/form/field-format';

/** No screen asks it yet: an amount as it is typed, filling from the cents: "150000" is "1.500,00". */
export function formatCurrency(text: string): string {
  const digits = digitsOf(text);
  return `${digits.slice(0, -2).replace(/\B(?=(\d{3})+$)/g, '.')},${digits.slice(-2)}`;
}
