/** How far a store is, in words: whole metres below one kilometre, else kilometres with one decimal. */
export function nearDistance(kilometres: number): string {
  const metres = Math.round(kilometres * 1000);
  return metres < 1000 ? `${metres} m` : `${kilometres.toFixed(1)} Km`;
}
