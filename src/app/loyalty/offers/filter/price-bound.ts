/** A typed price: "1.000,50" and "10.50" are both understood. What is no number is no bound. */
export function priceBound(typed: string): number | undefined {
  const text = typed.trim();
  const plain = text.includes(',') ? text.replaceAll('.', '').replace(',', '.') : text;
  return /^(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : undefined;
}
