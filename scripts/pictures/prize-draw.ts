/*
 * Holds the drawings of the prize draw. `gift` and `ticket` are only scenes, which `illustration`
 * still has to put on the shelf; the others are finished drawings. The regulation's text comes
 * from the app itself, so its pictures follow that text when they are drawn again.
 */
import { regulationText } from '../../src/app/loyalty/regulation-text.ts';
import { amber, type Drawing, drawing, icon, ink, type Scene, white, word } from './drawing.ts';

export const gift: Scene = {
  behind: 'M26 44H36M31 39V49M142 34H152M147 29V39',
  body: 'M56 66H120V110H56ZM50 48H126V66H50ZM88 48C58 48 64 14 88 48C112 14 118 48 88 48',
  also: `<path d="M88 53V106" stroke="${amber}" stroke-width="7"/>`,
  mark: [60, 116],
};

export const ticket: Scene = {
  body: 'M36 50H140V70A10 10 0 0 0 140 90V110H36V90A10 10 0 0 0 36 70Z',
  details: 'M110 58V64M110 77V83M110 96V102M60 74H94M60 88H80',
  mark: [60, 116],
};

/** A large picture with one icon in its middle. */
export function large(name: string, width: number, height: number, ground = 'none'): Drawing {
  const size = height / 2;
  // Only the first `<svg` is replaced, which is the icon's own outer tag. At 200 by 200 the icon
  // is 100 wide and sits at 50, 50.
  const placed = icon(name, ink, size).svg.replace('<svg', `<svg x="${(width - size) / 2}" y="${size / 2}"`);
  return drawing(
    width,
    height,
    `<circle cx="${width / 2}" cy="${size}" r="${size * 0.9}" fill="${ground}"/>${placed}`,
  );
}

export const scratchCover = drawing(
  280,
  280,
  `<rect width="280" height="280" fill="#b9bdc9"/>
   <path d="M70 150L120 84L104 164L166 84L152 164L210 100" fill="none" stroke="${white}" stroke-width="22" stroke-linecap="round" stroke-linejoin="round"/>${word('Raspe aqui', 24, 140, 216)}`,
);

export const confetti = drawing(
  360,
  240,
  Array.from({ length: 18 }, (_, index) => {
    // Fixed steps instead of chance, so each run draws the same dots. Index 3 gives 411 % 336 =
    // 75, so x is 87.
    const x = 12 + ((index * 137) % 336);
    const y = 12 + ((index * 83) % 216);
    return `<circle cx="${x}" cy="${y}" r="${3 + (index % 3)}" fill="${index % 2 ? amber : white}" fill-opacity=".6"/>`;
  }).join(''),
);

/** The regulation on a sheet of paper. The operator replaces this picture with the document that he has filed. */
export function regulationPaper(title: string): Drawing {
  const text = regulationText.map((paragraph) => `<p>${paragraph}</p>`).join('');
  // SVG text doesn't wrap by itself, so the paragraphs are HTML, which breaks its lines at 320
  // units.
  return drawing(
    360,
    520,
    `<rect width="360" height="520" fill="${white}"/>${word(title, 16, 180, 36)}
     <foreignObject x="20" y="52" width="320" height="460"><div xmlns="http://www.w3.org/1999/xhtml" style="font:12px/17px Roboto,system-ui,sans-serif;color:${ink}">${text}</div></foreignObject>`,
  );
}
