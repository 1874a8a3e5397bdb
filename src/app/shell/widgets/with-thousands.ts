/** A count as the customer reads it: 1234.5 is "1.234,5". The phone's own formatter takes long to start. */
export function withThousands(count: number | string | null): string {
  const [whole, fraction] = String(Number((Number(count) || 0).toFixed(3))).split('.');
  return whole.replace(/\B(?=(\d{3})+$)/g, '.') + (fraction ? `,${fraction}` : '');
}
