/** A packet or an appliance, drawn on a field of 32 by 32. */
export interface Shape {
  /**
   * Path data for the `d` attribute alone, without a tag, while `details` holds whole elements.
   * The fridge, for example, starts at 9,2, runs 14 to the right, rounds a corner to 25,4 and goes
   * down 24 to 25,28, so it fills x 7 to 25 and y 2 to 30. The outline need not be the whole
   * appliance: the blender's is just the base, and its jar is in the details.
   */
  outline: string;
  /** What lies over the outline, as SVG. */
  details: string;
  /** The middle of the label, and its size. */
  label: [x: number, y: number, size: number];
  /** When left out, each item gets one of the packets' colours. */
  colour?: string;
  /** The colour under the label, white when left out. */
  paper?: string;
}

/**
 * The fridge's body, and metal parts of others such as the mixer's bowl and the fryer's handle.
 */
const steel = '#c3c9d6';
/**
 * The body of the microwave, stove and washer. It is slightly darker than the #fff of the small
 * dots on the blender and mixer.
 */
const white = '#eef1f6';
/**
 * The body of the coffeemaker and the television, and also the microwave's window and the oven
 * door. Where such a shape has 'none' as its paper, the label's emoji lies straight on this
 * colour.
 */
const dark = '#2b303b';
/**
 * Used for the blender's jar, and as the washer's paper: its label shares the centre 16,19 with
 * the grey circle of the door, so the paper becomes the window.
 */
const glass = '#bfe0f5';
/**
 * Seams, buttons and the washer's door. The stove's row of dots is one line in this colour: dashes
 * of .1 with round ends and gaps of 3.7 put a dot at every 3.8, which makes four on a length of
 * 15.
 */
const shade = '#8d94a5';

/** There are no emoji of these appliances. Each is drawn here, and shows an emoji of what it is for on its label. */
export const appliances: Record<string, Shape> = {
  blender: {
    colour: '#d8453e',
    outline: 'M11 22h10l2 6a1 1 0 0 1-1 1.5H10A1 1 0 0 1 9 28z',
    details: `<path d="M8 5h15l-2 17H11z" fill="${glass}"/><path d="M23 8h3v8h-4" fill="none" stroke="${glass}" stroke-width="1.8"/><rect x="7.5" y="2.5" width="16" height="3.4" rx="1.2" fill="${dark}"/><circle cx="16" cy="26" r="1.5" fill="#fff"/>`,
    label: [15.7, 14.3, 10.5],
    paper: 'none',
  },
  coffeemaker: {
    colour: dark,
    outline: 'M7 3h17a2 2 0 0 1 2 2v5H13v14h13v3a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2z',
    details: `<path d="M17.5 10h5v2.5h-5z" fill="${shade}"/><path d="M8 8h2v12H8z" fill="${glass}"/><circle cx="20" cy="6.5" r="1.3" fill="#f2a93b"/>`,
    label: [20, 19, 10],
    paper: 'none',
  },
  fryer: {
    colour: '#3b4250',
    outline: 'M8 8c1-7 15-7 16 0l2 17a4 4 0 0 1-4 4.5H10A4 4 0 0 1 6 25z',
    details: `<path d="M7.5 12.5h17" stroke="${shade}" stroke-width=".8"/><circle cx="16" cy="7.8" r="2" fill="${steel}"/><rect x="13" y="26.3" width="6" height="1.8" rx=".9" fill="${steel}"/>`,
    label: [16, 19.3, 11],
    paper: '#fff3d6',
  },
  mixer: {
    colour: '#7a5cc7',
    outline: 'M6 4h16a4 4 0 0 1 0 8H12v13h14a2 2 0 0 1 2 2v2H4V8a4 4 0 0 1 2-4z',
    details: `<path d="M19 12v4M22 12v4" stroke="${shade}" stroke-width="1.3"/><path d="M13 16h15c0 6-3 9-7.5 9S13 22 13 16z" fill="${steel}"/><circle cx="8" cy="8" r="1.3" fill="#fff"/>`,
    label: [20.5, 19.8, 7.5],
    paper: 'none',
  },
  microwave: {
    colour: white,
    outline: 'M4 7h24a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2z',
    details: `<rect x="4" y="9.5" width="17.5" height="13" rx="1" fill="${dark}"/><rect x="23.5" y="10" width="4.5" height="2.6" rx=".5" fill="#7abb88"/><path d="M23.5 15h4.5M23.5 17.5h4.5M23.5 20h4.5" stroke="${shade}" stroke-width="1.1"/>`,
    label: [12.8, 16, 10.5],
    paper: 'none',
  },
  stove: {
    colour: white,
    outline: 'M5 12h22v15a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2z',
    details: `<path d="M4 11h24v2.2H4z" fill="${dark}"/><rect x="8" y="18" width="16" height="8.5" rx="1" fill="${dark}"/><path d="M8.5 15.6h15" stroke="${shade}" stroke-width="1.3" stroke-dasharray=".1 3.7" stroke-linecap="round"/>`,
    label: [16, 6.8, 11.5],
    paper: 'none',
  },
  fridge: {
    colour: steel,
    outline: 'M9 2h14a2 2 0 0 1 2 2v24a2 2 0 0 1-2 2H9a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2z',
    details: `<path d="M7 11h18" stroke="${shade}" stroke-width=".8"/><path d="M10 6v3M10 13v6" stroke="${dark}" stroke-width="1.3" stroke-linecap="round"/>`,
    label: [17.5, 21, 8],
    paper: 'none',
  },
  washer: {
    colour: white,
    outline: 'M7 3h18a2 2 0 0 1 2 2v22a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2z',
    details: `<path d="M5 9h22" stroke="${steel}" stroke-width=".8"/><rect x="7.5" y="5" width="7" height="2" rx="1" fill="${steel}"/><circle cx="23" cy="6" r="1.5" fill="#2f7fd1"/><circle cx="16" cy="19" r="8" fill="${shade}"/>`,
    label: [16, 19, 10.3],
    paper: glass,
  },
  tv: {
    colour: dark,
    outline:
      'M3 5h26a1.5 1.5 0 0 1 1.5 1.5v17A1.5 1.5 0 0 1 29 25H3a1.5 1.5 0 0 1-1.5-1.5v-17A1.5 1.5 0 0 1 3 5z',
    details: `<rect x="3" y="6.5" width="26" height="17" fill="#4aa5e0"/><path d="M3 19c6-4 10 1 15-1s8-3 11-1v6.5H3z" fill="#2f9e62"/><path d="M9 28.5l2-3.5M23 28.5L21 25" stroke="${dark}" stroke-width="1.8" stroke-linecap="round"/>`,
    label: [16, 15, 11],
    paper: 'none',
  },
};
