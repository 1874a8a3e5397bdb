/** The nearest hundredth of a number's exact stored value, half a hundredth away from zero: "1234.50". */
export function twoDecimals(value: number): string {
  const text = Math.abs(value).toFixed(2);
  return value < 0 ? `-${text}` : text;
}
