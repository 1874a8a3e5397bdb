/** An amount rounded to whole cents as the servers round, halves up: 1.005 is 1.01, whatever its binary dust. */
export function toCents(amount: number): number {
  return Math.round(Number((amount * 100).toFixed(4))) / 100;
}
