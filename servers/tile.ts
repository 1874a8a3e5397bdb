import { drawPng } from './png.ts';

const size = 256;
const blocksAcross = 4;
const blockSize = size / blocksAcross;

const houses = 0;
const park = 1;
const kerb = 2;
const street = 3;
const avenue = 4;
const colours = ['eeece6', 'd3e8cd', 'dcd9d1', 'ffffff', 'fdf0c4'];

/** A square of a road map, as PNG: blocks, parks and streets that go on in the squares around it. */
export function drawTile(column: number, row: number): Buffer<ArrayBuffer> {
  return drawPng(size, colours, (x, y) => colourAt(column * size + x, row * size + y));
}

/** The colour of a point of the whole map. Each block has a road along its left and its upper side. */
function colourAt(x: number, y: number): number {
  const column = Math.floor(x / blockSize);
  const row = Math.floor(y / blockSize);
  const lot = lotOf(column, row);
  const roads = [
    roadAt(x % blockSize, column % 7 === 0, lot % 5 === 0),
    roadAt(y % blockSize, row % 6 === 0, lot % 5 === 1),
  ];
  // Where two roads meet, the one whose colour comes later in `colours` lies on top.
  return Math.max(lot % 13 === 0 ? park : houses, ...roads);
}

function roadAt(offset: number, isAvenue: boolean, isBuiltOver: boolean): number {
  const width = isAvenue ? 11 : 7;
  if (offset > width || (isBuiltOver && !isAvenue)) return houses;
  if (offset === 0 || offset === width) return kerb;
  return isAvenue ? avenue : street;
}

/** A number that looks random, but is always the same for a block. */
function lotOf(column: number, row: number): number {
  return Math.imul(Math.imul(column, 73_856_093) ^ Math.imul(row, 19_349_663), 83_492_791) >>> 16;
}
