/** The colour of text that can be read on a colour from a server ("#rgb" or "#rrggbb"); white on any other. */
export function inkOn(background?: string | null): string {
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(background ?? '')?.[1];
  if (!hex) return '#fff';
  const pairs = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex;
  const luminance = [0.2126, 0.7152, 0.0722].reduce((sum, weight, index) => {
    const share = parseInt(pairs.slice(index * 2, index * 2 + 2), 16) / 255;
    return sum + weight * (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4);
  }, 0);
  return luminance <= 0.18 ? '#fff' : '#000';
}
