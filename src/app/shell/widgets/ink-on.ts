/** The colour of text that can be read on a colour from a server ("#rgb" or "#rrggbb"); white on any other. */
export function inkOn(background?: string | null): string {
  const hex = /^#([\da-f]{3}|[\da-f]{6})$/i.exec(background ?? '')?.[1];
  if (!hex) return '#fff';
  const pairs = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex;
  const [red, green, blue] = [0, 2, 4].map((at) => brightness(parseInt(pairs.slice(at, at + 2), 16) / 255));
  const luminance = 0.2126 * red + 0.7152 * green + 0.0722 * blue;
  return luminance <= 0.18 ? '#fff' : '#000';
}

/** How bright a share of red, green or blue looks: screens don't raise the light in step with the number. */
function brightness(share: number): number {
  return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
}
