import { chromium, type Page } from '@playwright/test';
import { GifWriter } from 'omggif';
import { findChromium } from '../find-chromium.mjs';
import type { Drawing } from './drawing.ts';

/** Pixels for each unit of a drawing, so that it is sharp on phones. */
const scale = 3;
const frameCount = 24;
/** In hundredths of a second. */
const frameTime = 6;
/** Before a picture that moves only once: its page is still sliding in. */
const pause = 50;

export type Render = (drawing: Drawing, type: 'png' | 'jpeg' | 'gif') => Promise<Buffer>;

/** Lends a browser that turns drawings into the files that can't be SVG. */
export async function withRenderer(work: (render: Render) => Promise<void>): Promise<void> {
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    await work((drawing, type) => (type === 'gif' ? film(page, drawing) : photo(page, drawing, type)));
  } finally {
    await browser.close();
  }
}

async function photo(page: Page, { width, height, svg }: Drawing, type: 'png' | 'jpeg'): Promise<Buffer> {
  await page.setViewportSize({ width: width * scale, height: height * scale });
  await page.setContent(`<style>body{margin:0}svg{display:block;width:100vw;height:100vh}</style>${svg}`);
  return page.screenshot(type === 'png' ? { type, omitBackground: true } : { type, quality: 85 });
}

async function film(page: Page, drawing: Drawing): Promise<Buffer> {
  const width = drawing.width * scale;
  const height = drawing.height * scale;
  const frames: number[][] = [];
  for (let frame = 0; frame < frameCount; frame++) {
    // What moves for ever begins anew after the last frame; what moves once ends with it.
    const moment = frame / (drawing.once ? frameCount - 1 : frameCount);
    const svg = drawing.at?.(moment) ?? drawing.svg;
    const colours = await page.evaluate(coloursOf, { svg, width, height });
    frames.push(colours.split(',').map(Number));
  }
  const palette = mostUsed(frames, 256);
  const index = new Map<number, number>();
  const indexOf = (colour: number) => {
    if (!index.has(colour)) index.set(colour, nearest(colour, palette));
    return index.get(colour)!;
  };

  const file = new Uint8Array(width * height * frameCount);
  const writer = new GifWriter(file, width, height, { palette, loop: drawing.once ? undefined : 0 });
  frames.forEach((frame, at) => {
    // A later frame holds only the rows that differ from the one before.
    const before = frames[at - 1];
    const differs = (colour: number, pixel: number) => colour !== before?.[pixel];
    const top = Math.floor(Math.max(0, frame.findIndex(differs)) / width);
    const bottom = Math.floor(Math.max(0, frame.findLastIndex(differs)) / width);
    const pixels = frame.slice(top * width, (bottom + 1) * width).map(indexOf);
    writer.addFrame(0, top, width, bottom - top + 1, pixels, {
      delay: drawing.once && at === 0 ? pause : frameTime,
    });
  });
  return Buffer.from(file.subarray(0, writer.end()));
}

function mostUsed(frames: number[][], count: number): number[] {
  const uses = new Map<number, number>();
  for (const colour of frames.flat()) uses.set(colour, (uses.get(colour) ?? 0) + 1);
  const colours = [...uses].sort(([, a], [, b]) => b - a).map(([colour]) => colour);
  return Array.from({ length: count }, (_, at) => colours[at] ?? 0);
}

function nearest(colour: number, palette: number[]): number {
  const distance = (other: number) =>
    [16, 8, 0].reduce((sum, shift) => sum + (((colour >> shift) & 255) - ((other >> shift) & 255)) ** 2, 0);
  const distances = palette.map(distance);
  return distances.indexOf(Math.min(...distances));
}

/** Runs in the page: the picture's colours, pixel by pixel. */
async function coloursOf({ svg, width, height }: { svg: string; width: number; height: number }) {
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  const canvas = new OffscreenCanvas(width, height).getContext('2d')!;
  canvas.drawImage(image, 0, 0, width, height);
  const { data } = canvas.getImageData(0, 0, width, height);
  const colours: number[] = [];
  for (let at = 0; at < data.length; at += 4) {
    colours.push((data[at] << 16) | (data[at + 1] << 8) | data[at + 2]);
  }
  // One text travels much faster than its many numbers.
  return colours.join();
}
