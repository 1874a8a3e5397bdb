import { crc32, deflateSync } from 'node:zlib';

const size = 256;
const blocksAcross = 4;
const blockSize = size / blocksAcross;

const [houses, park, kerb, street, avenue] = [0, 1, 2, 3, 4];
const colours = Buffer.from(['eeece6', 'd3e8cd', 'dcd9d1', 'ffffff', 'fdf0c4'].join(''), 'hex');

/** A square of a road map, as PNG: blocks, parks and streets that go on in the squares around it. */
export function drawTile(column: number, row: number): Buffer<ArrayBuffer> {
  const rows = Array.from({ length: size }, (_, y) =>
    Uint8Array.from({ length: size }, (_, x) => colourAt(column * size + x, row * size + y)),
  );

  // Each row begins with the kind of its filter: none.
  const pixels = Buffer.concat(rows.flatMap((row) => [Buffer.of(0), row]));
  const head = Buffer.alloc(13);
  head.writeUInt32BE(size, 0);
  head.writeUInt32BE(size, 4);
  head.set([8, 3], 8); // 8 bits a pixel, from a palette
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head),
    chunk('PLTE', colours),
    chunk('IDAT', deflateSync(pixels, { level: 1 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

/** By a point's place on the whole map. Each block has a road along its left and its upper side. */
function colourAt(x: number, y: number): number {
  const [column, row] = [Math.floor(x / blockSize), Math.floor(y / blockSize)];
  const lot = lotOf(column, row);
  const roads = [
    roadAt(x % blockSize, column % 7 === 0, lot % 5 === 0),
    roadAt(y % blockSize, row % 6 === 0, lot % 5 === 1),
  ];
  // Where two meet, the later colour of the palette lies on top.
  return Math.max(lot % 13 === 0 ? park : houses, ...roads);
}

function roadAt(offset: number, isAvenue: boolean, isBuiltOver: boolean): number {
  const width = isAvenue ? 11 : 7;
  if (offset > width || (isBuiltOver && !isAvenue)) return houses;
  if (offset === 0 || offset === width) return kerb;
  return isAvenue ? avenue : street;
}

/** A number that looks drawn by lot, and is always the same for a block. */
function lotOf(column: number, row: number): number {
  return Math.imul(Math.imul(column, 73_856_093) ^ Math.imul(row, 19_349_663), 83_492_791) >>> 16;
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}
