/*
 * Builds the welcome illustration as one SVG drawing of 320 by 252. Each object is a constant with
 * its own SVG fragment, and the exported scene joins the fragments in a single group. That group
 * sets no fill, a line width of 4 and round line ends, so a path names just what differs. SVG
 * paints in document order, so the order in the last template decides what covers what: the basket
 * comes after the groceries and hides their lower ends.
 */
import { amber, drawing, ink, white } from './drawing.ts';

const grey = '#b9bdc9';
const red = '#dd2027';
const leaf = '#7abb88';
const blue = '#0582df';

/**
 * Leans to the left, seven degrees round the point 104,96. The carton reaches down to y 150, below
 * the basket's upper edge at 140, so its turned foot stays hidden.
 */
const milk = `<g transform="rotate(-7 104 96)">
  <path d="M84 62L92 44H118L126 62V150H84Z" fill="${white}"/><path d="M84 62L92 44H118L126 62Z" fill="${blue}"/>
  <path d="M92 36H118V44H92Z" fill="${white}"/><path d="M84 88H126V112H84Z" fill="#e0effb"/></g>`;

const bread = `<g transform="rotate(16 204 84)">
  <path d="M188 40A17 24 0 0 1 222 40V160H188Z" fill="${amber}"/>
  <path d="M196 46L214 36M196 68L214 58M196 90L214 80M196 112L214 102" stroke="${white}"/></g>`;

const greens = `<path d="M146 140C128 116 128 92 142 82C136 62 152 46 164 54C176 42 194 56 188 74C204 86 200 116 180 140Z" fill="${leaf}"/>
  <path d="M164 140V76M164 104L148 92M164 104L180 92M164 124L150 114M164 124L178 114" stroke="#e2f2e5"/>`;

/**
 * Ends at y 136, above the basket's body. The rim, 18 wide round y 138, covers everything from y
 * 129 and so hides the apple's lower edge.
 */
const apple = `<path d="M126 136C103 136 101 98 122 96C131 95 133 99 137 99C141 99 143 95 152 96C173 98 171 136 148 136Z" fill="${red}"/>
  <path d="M137 98C137 90 139 86 143 82" stroke="${ink}"/><path d="M141 90C146 80 156 80 160 83C156 92 148 94 141 90Z" fill="${white}"/>`;

const basket = `<path d="M70 140H250L235 226A14 14 0 0 1 221 240H99A14 14 0 0 1 85 226Z" fill="${white}"/>
  <path d="M106 162L113 214M142 162L144 214M178 162L176 214M214 162L207 214" stroke="${grey}"/>
  <path d="M66 138H254" stroke="${white}" stroke-width="18"/><path d="M78 147H242" stroke="${grey}" stroke-width="3"/>`;

/** A price tag that hangs from the basket's rim. */
const discount = `<path d="M226 140C230 154 236 160 244 166" stroke="${ink}" stroke-width="3"/>
  <g transform="rotate(18 252 192)"><path d="M252 162L272 177V220H232V177Z" fill="${amber}" stroke="${amber}"/>
  <circle cx="252" cy="175" r="3.5" fill="${ink}"/><path d="M243 211L261 189" stroke="${ink}"/>
  <circle cx="243" cy="192" r="4.5" stroke="${ink}"/><circle cx="261" cy="208" r="4.5" stroke="${ink}"/></g>`;

/** The way to the customer's door. */
const delivery = `<path d="M262 96C286 92 292 78 290 66" stroke="${grey}" stroke-dasharray="1 9"/>
  <path d="M288 56C276 42 271 35 271 26A17 17 0 0 1 305 26C305 35 300 42 288 56Z" fill="${blue}"/><circle cx="288" cy="26" r="6" fill="${white}"/>`;

/** Groceries, a discount and the way home: what the app is about, on the dark ground of the welcome page. */
export const welcomeScene = drawing(
  320,
  252,
  `<g fill="none" stroke-width="4" stroke-linecap="round" stroke-linejoin="round">
  <path d="M24 246H296" stroke="#343944" stroke-width="8"/><path d="M84 246H200" stroke="${amber}" stroke-width="8"/>
  ${delivery}${milk}${bread}${greens}${apple}${basket}${discount}</g>`,
);
