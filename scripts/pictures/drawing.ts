import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

/** A picture as SVG. */
export interface Drawing {
  width: number;
  height: number;
  /** For a picture that moves: what it looks like at rest. */
  svg: string;
  /** For a picture that moves: what it looks like at a moment between 0, its begin, and 1, its end. */
  at?: (moment: number) => string;
  /** The picture moves once and then rests. Others begin again and again. */
  once?: boolean;
}

/** The colours of the app's stylesheet, which a picture can't read. */
export const ink = '#15181f';
export const white = '#ffffff';
export const blue = '#0366b3';
export const green = '#246b3a';
export const amber = '#f8b84e';
export const red = '#c4161d';
const grey = '#b9bdc9';
const shelf = '#e3e5ec';

export function drawing(
  width: number,
  height: number,
  body: string,
  viewBox = `0 0 ${width} ${height}`,
): Drawing {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}" width="${width}" height="${height}">${body}</svg>`;
  return { width, height, svg };
}

/** One of the icons that the screens use, as a picture of its own. */
export function icon(name: string, color = ink, size = 24): Drawing {
  const file = new URL(`svg/${name}.svg`, import.meta.resolve('ionicons'));
  const body = readFileSync(fileURLToPath(file), 'utf8')
    .replace(/^<svg[^>]*>|<\/svg>$/g, '')
    .replaceAll('currentColor', color);
  return drawing(size, size, `<g fill="${color}">${body}</g>`, '0 0 512 512');
}

/** A card brand, wallet or other maker whose own logo isn't ours to draw: its name on a white card. */
export function plate(name: string): Drawing {
  const size = Math.min(14, 68 / name.length);
  return drawing(
    48,
    32,
    `<rect x=".5" y=".5" width="47" height="31" rx="6" fill="${white}" stroke="${shelf}"/>${word(name, size, 24, 16)}`,
  );
}

/** Short letters on a coloured ground: a state, a mark on a product. */
export function letters(text: string, ground: string, color = ink): Drawing {
  return drawing(
    48,
    48,
    `<rect width="48" height="48" rx="14" fill="${ground}"/>${word(text, 18, 24, 24, color)}`,
  );
}

export function word(text: string, size: number, x: number, y: number, color = ink): string {
  const font = 'font-family="-apple-system,Roboto,system-ui,sans-serif" font-weight="700"';
  return `<text x="${x}" y="${y}" ${font} font-size="${size.toFixed(1)}" fill="${color}" text-anchor="middle" dominant-baseline="central">${text}</text>`;
}

/** Things on a shelf. Its texts are paths of an SVG. */
export interface Scene {
  /** What stands behind and around them, in grey. */
  behind?: string;
  /** In ink on white. */
  body: string;
  /** In grey, over the body. */
  details?: string;
  /** Whole elements of the SVG, for what has other colours or lines. */
  also?: string;
  /** Where the shelf's amber stroke begins and ends. */
  mark: [from: number, to: number];
}

/** `mark` is the path of the amber stroke. */
function scene({ behind = '', body, details = '', also = '' }: Scene, mark: string): string {
  const marked = `<path d="${mark}" stroke="${amber}" stroke-width="8"/>`;
  return (
    `<g fill="none" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">` +
    `<path d="M16 116H160" stroke="${shelf}" stroke-width="8"/>${marked}` +
    `<path d="${behind}" stroke="${grey}"/>` +
    `<path d="${body}" fill="${white}" stroke="${ink}"/>${also}<path d="${details}" stroke="${grey}"/></g>`
  );
}

/** What a page shows where it has nothing else to show. */
export function illustration(what: Scene): Drawing {
  const [from, to] = what.mark;
  return drawing(176, 132, scene(what, `M${from} 116H${to}`));
}

/** What a page shows while something loads: the amber stroke runs along the shelf. */
export function loading(what: Scene): Drawing {
  const at = (moment: number) => {
    // The stroke is 28 long, and comes and goes at the ends of the shelf.
    const onShelf = (x: number) => Math.min(160, Math.max(16, x));
    const from = onShelf(moment * 188 - 28);
    const to = onShelf(moment * 188);
    return frame(scene(what, from === to ? '' : `M${from.toFixed(1)} 116H${to.toFixed(1)}`));
  };
  return { width: 176, height: 132, svg: at(0.5), at };
}

/** A purchase is made: the green disc grows, its tick is drawn, sparks fly, and all rests. */
export function tick(): Drawing {
  const at = (moment: number) => {
    const disc = part(moment, 0, 0.4);
    const stroke = part(moment, 0.3, 0.65);
    const flight = part(moment, 0.45, 1);
    const spark = (angle: number, color: string) => {
      const from = 52 + 2 * flight;
      const to = 52 + 12 * flight;
      return `<path transform="rotate(${angle} 88 66)" d="M88 ${66 - from}V${66 - to}" stroke="${color}"/>`;
    };
    const colors = [amber, '#7abb88', amber, '#7abb88', amber, '#7abb88', amber, '#7abb88'];
    const sparks = flight > 0 ? colors.map((color, turn) => spark(turn * 45 + 22.5, color)).join('') : '';
    const line = `<path d="M69 67L82 80L108 53" stroke="${white}" stroke-width="8" pathLength="1" stroke-dasharray="${stroke} 1"/>`;
    return (
      `<g fill="none" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">${sparks}` +
      `<circle cx="88" cy="66" r="${44 * disc}" fill="#2a7843"/>${stroke > 0 ? line : ''}</g>`
    );
  };
  const { svg } = drawing(176, 132, at(1));
  return { width: 176, height: 132, svg, at: (moment) => frame(at(moment)), once: true };
}

/** How much of a movement is done that takes the time from `begin` to `end`. It slows down towards its end. */
function part(moment: number, begin: number, end: number): number {
  const done = Math.min(1, Math.max(0, (moment - begin) / (end - begin)));
  return Number((1 - (1 - done) ** 3).toFixed(3));
}

/** One picture of a film. It needs a ground, since a film can't be transparent. */
function frame(body: string): string {
  return drawing(176, 132, `<rect width="176" height="132" fill="${white}"/>${body}`).svg;
}
