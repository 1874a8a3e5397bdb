/** Where things are on a drawing of 32 by 32: the outline, what lies over it, and the middle and size of its label. */
interface Shape {
  outline: string;
  details: string;
  label: [x: number, y: number, size: number];
}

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
  },
};

/** Neighbours on a shelf differ, beside and below each other. */
const colours = ['#2f7fd1', '#f2a93b', '#2f9e62', '#d8453e', '#1f9aa8', '#7a5cc7', '#ec7a2f', '#d9629b'];

/** Puts a picture on the label of a packet. */
export function pack(shape: string, item: number, picture: string): string {
  const { outline, details, label } = shapes[shape];
  const [x, y, size] = label;
  const paper = shape === 'tray' ? '' : `<circle cx="${x}" cy="${y}" r="${size * 0.62}" fill="#fff"/>`;
  const placed = picture.replace(
    '<svg',
    `<svg x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"`,
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="1.5 1.5 29 29"><linearGradient id="light"><stop stop-color="#fff" stop-opacity=".35"/><stop offset=".4" stop-color="#fff" stop-opacity="0"/><stop offset="1" stop-opacity=".2"/></linearGradient><path d="${outline}" fill="${colours[item % colours.length]}"/><path d="${outline}" fill="url(#light)"/>${details}${paper}${placed}</svg>`;
}
