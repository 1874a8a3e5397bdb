import { amber, type Drawing, drawing, ink, white } from './drawing.ts';

/** The strokes of both names, letter by letter. */
const vendaro =
  'M59 41H97A19 19 0 1 0 92 54M114 60V22M114 39A17 17 0 0 1 148 39V60M203 41A19 19 0 1 0 165 41A19 19 0 1 0 203 41M203 4V60M258 41A19 19 0 1 0 220 41A19 19 0 1 0 258 41M258 22V60M275 60V22M275 40A18 18 0 0 1 293 23M341 41A19 19 0 1 0 303 41A19 19 0 1 0 341 41';
const borcelo =
  'M46 41A19 19 0 1 0 8 41A19 19 0 1 0 46 41M8 4V60M99 41A19 19 0 1 0 61 41A19 19 0 1 0 99 41M116 60V22M116 40A18 18 0 0 1 134 23M177 28A19 19 0 1 0 177 54M190 41H228A19 19 0 1 0 223 54M245 4V60M300 41A19 19 0 1 0 262 41A19 19 0 1 0 300 41';
const tick = `<path stroke="${amber}" d="M8 28L24 60L54 4"/>`;
const pen = 'fill="none" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"';

export function vendaroLogo(color: string): Drawing {
  return drawing(174, 36, `<g ${pen}>${tick}<path stroke="${color}" d="${vendaro}"/></g>`, '0 -4 349 72');
}

export function borceloLogo(color: string): Drawing {
  return drawing(200, 40, `<g ${pen} stroke="${color}"><path d="${borcelo}"/></g>`, '0 -14 453 91');
}

/** The app's icon in a browser's tab: its tick alone. */
export const appIcon = drawing(
  16,
  16,
  `<rect width="96" height="96" rx="22" fill="${ink}"/><g ${pen} transform="translate(17 16)">${tick}</g>`,
  '0 0 96 96',
);

/** The ground of the welcome page: the logo's tick, so large that the screen holds only a part of it. */
export const welcomeGround = drawing(
  412,
  892,
  `<rect width="412" height="892" fill="${ink}"/><path d="M-40 420L150 760L560 40" fill="none" stroke="${white}" stroke-opacity=".05" stroke-width="120" stroke-linecap="round" stroke-linejoin="round"/>`,
);
