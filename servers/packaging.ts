/*
 * Draws a product in its packet as one SVG string. The table gives for each shape an outline, the
 * details on top and the place of the label, and `pack` lays a ready-made picture on that label.
 * The shapes share one grid, centred on 16, to which the `viewBox` of the result is fitted.
 */
import { appliances, type Shape } from './appliances.ts';

const lid = 'fill="#fff" fill-opacity=".75"';
const fold = 'fill="#15181f" fill-opacity=".16"';

const shapes: Record<string, Shape> = {
  bag: {
    outline: 'M7 3h18l-.8 4c1.2 6 1.6 14 .8 20a2 2 0 0 1-2 2H9a2 2 0 0 1-2-2c-.8-6-.4-14 .8-20z',
    details: `<path d="M7 3h18l-.7 3.2H7.7z" ${fold}/>`,
    label: [16, 17.5, 13],
  },
  box: {
    outline: 'M5 8l3-4h16l3 4v19a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2z',
    details: `<path d="M5 8l3-4h16l3 4z" fill="#fff" fill-opacity=".3"/>`,
    label: [16, 18.5, 14],
  },
  carton: {
    outline: 'M8 10l2.5-5V3h11v2L24 10v17a2 2 0 0 1-2 2H10a2 2 0 0 1-2-2z',
    details: `<path d="M10.5 3h11v2h-11z" ${lid}/><path d="M8 10l2.5-5h11L24 10z" ${fold}/>`,
    label: [16, 19, 12],
  },
  bottle: {
    outline: 'M13 6h6v3c0 3 5 3.5 5 8v10a2 2 0 0 1-2 2H10a2 2 0 0 1-2-2V17c0-4.5 5-5 5-8z',
    details: `<rect x="12.5" y="2.5" width="7" height="4" rx="1" fill="#15181f" fill-opacity=".75"/>`,
    label: [16, 20.5, 12],
  },
  can: {
    outline: 'M8 6c0-3 16-3 16 0v20c0 3.5-16 3.5-16 0z',
    details: `<ellipse cx="16" cy="6" rx="8" ry="2.2" fill="#d5d8e0"/><ellipse cx="16" cy="6" rx="6" ry="1.3" fill="#aeb3c0"/>`,
    label: [16, 17.5, 13],
  },
  jar: {
    outline: 'M9 8h14c2 1 3 2.5 3 5v12a4 4 0 0 1-4 4H10a4 4 0 0 1-4-4V13c0-2.5 1-4 3-5z',
    details: `<rect x="8" y="3.5" width="16" height="5" rx="1.5" fill="#15181f" fill-opacity=".75"/>`,
    label: [16, 18.5, 13],
  },
  tray: {
    outline: 'M3 16h26l-1.6 8.6a3 3 0 0 1-3 2.4H7.6a3 3 0 0 1-3-2.4z',
    details: '',
    label: [16, 14, 21],
    paper: 'none',
  },
  sack: {
    outline:
      'M11 7c-5 4-7 9-7 14 0 6 3 8.5 12 8.5S28 27 28 21c0-5-2-10-7-14 1-1 2-2.5 2-4.5H9C9 4.5 10 6 11 7z',
    details: `<path d="M10.5 7.2h11" stroke="#fff" stroke-opacity=".8" stroke-width="1.6" stroke-linecap="round"/>`,
    label: [16, 19, 14],
  },
  pouch: {
    outline: 'M6 4h20l1 21c0 3-1.5 4.5-4 4.5H9C6.5 29.5 5 28 5 25z',
    details: `<path d="M6 4h20l.1 2.5H5.9z" ${fold}/><path d="M6 9.3h20.2" stroke="#fff" stroke-opacity=".7" stroke-width=".8" stroke-dasharray="1.5 1"/>`,
    label: [16, 18.5, 13],
  },
  brick: {
    outline: 'M8 6h16v22a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 8 28z',
    details: `<path d="M8 6l3-3h10l3 3z" fill="#fff" fill-opacity=".55"/><path d="M8 6h16v3.5H8z" ${fold}/>`,
    label: [16, 19, 12.5],
  },
  ...appliances,
};

/** In an order in which products beside or below each other on a shelf differ. */
const colours = ['#2f7fd1', '#f2a93b', '#2f9e62', '#d8453e', '#1f9aa8', '#7a5cc7', '#ec7a2f', '#d9629b'];

/** Puts a picture on the label of a packet. */
export function pack(shape: string, item: number, picture: string): string {
  // A shape may bring its own colour or paper. The tray sets `none`, so its picture stands above
  // it without a white circle behind.
  const { outline, details, label, colour, paper = '#fff' } = shapes[shape];
  // The label is given by its centre and the side of its square, hence half the size is taken off
  // below: for the bag, 16 - 6.5 = 9.5 and 17.5 - 6.5 = 11.
  const [x, y, size] = label;
  const ground = `<circle cx="${x}" cy="${y}" r="${size * 0.62}" fill="${paper}"/>`;
  // Only the first `<svg` is replaced, the picture's outer tag. That tag must not have a position
  // or size already, as XML forbids the same attribute twice.
  const placed = picture.replace(
    '<svg',
    `<svg x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"`,
  );
  // Later parts cover earlier ones: colour, light, details, paper, picture. The colour follows
  // from the item, so a product keeps it everywhere: item 135 gives 135 % 8 = 7, the last one.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="1.5 1.5 29 29"><linearGradient id="light"><stop stop-color="#fff" stop-opacity=".35"/><stop offset=".4" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-opacity=".2"/></linearGradient><path d="${outline}" fill="${colour ?? colours[item % colours.length]}"/><path d="${outline}" fill="url(#light)"/>${details}${ground}${placed}</svg>`;
}
