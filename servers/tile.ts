import { crc32, deflateSync } from 'node:zlib';

const size = 256;
const ground = 0;
const road = 1;
const ink = 2;
/** Red, green, blue of each. */
const colours = [0xed, 0xf0, 0xeb, 0xff, 0xff, 0xff, 0x8a, 0x92, 0xa3];

/** Digits of 3 × 5 points, a row to a number. */
const digitRows = ['75557', '26227', '71747', '71717', '55711', '74717', '74757', '71111', '75757', '75717'];

/** A square of a road map: a grid of streets and its own numbers, as PNG. */
export function drawTile(label: string): Buffer<ArrayBuffer> {
  const rows = Array.from({ length: size }, (_, y) =>
    Uint8Array.from({ length: size }, (_, x) => (x % 64 < 5 || y % 64 < 5 ? road : ground)),
  );
  [...label].forEach((character, index) => write(rows, character, 84 + index * 8, 92));

  // Each row begins with the kind of its filter: none.
  const pixels = Buffer.concat(rows.flatMap((row) => [Buffer.of(0), row]));
  const head = Buffer.alloc(13);
  head.writeUInt32BE(size, 0);
  head.writeUInt32BE(size, 4);
  head.set([8, 3], 8); // 8 bits a pixel, from a palette
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head),
    chunk('PLTE', Buffer.from(colours)),
    chunk('IDAT', deflateSync(pixels, { level: 1 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function write(rows: Uint8Array[], character: string, left: number, top: number): void {
  [...(digitRows[Number(character)] ?? '')].forEach((row, y) => {
    for (let x = 0; x < 3; x++) {
      if (character === ' ' || !(Number(row) & (4 >> x))) continue;
      for (const [dx, dy] of [
        [0, 0],
        [1, 0],
        [0, 1],
        [1, 1],
      ])
        rows[top + y * 2 + dy][left + x * 2 + dx] = ink;
    }
  });
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}
