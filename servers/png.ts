import { crc32, deflateSync } from 'node:zlib';

/** A square picture as PNG. `colours` are written "fdf0c4"; `colourAt` says which of them a point has, by its index. */
export function drawPng(
  size: number,
  colours: string[],
  colourAt: (x: number, y: number) => number,
): Buffer<ArrayBuffer> {
  const rows = Array.from({ length: size }, (_, y) =>
    Uint8Array.from({ length: size }, (_, x) => colourAt(x, y)),
  );

  // Each row begins with the number of its filter; 0 is none.
  const pixels = Buffer.concat(rows.flatMap((row) => [Buffer.of(0), row]));
  const head = Buffer.alloc(13);
  head.writeUInt32BE(size, 0);
  head.writeUInt32BE(size, 4);
  head.set([8, 3], 8); // 8 bits a pixel, from a palette
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', head),
    chunk('PLTE', Buffer.from(colours.join(''), 'hex')),
    chunk('IDAT', deflateSync(pixels, { level: 1 })),
    chunk('IEND', Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const check = Buffer.alloc(4);
  check.writeUInt32BE(crc32(body));
  return Buffer.concat([length, body, check]);
}
