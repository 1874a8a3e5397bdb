import { chromium, type Page } from '@playwright/test';
import { GifWriter } from 'omggif';
import { findChromium } from '../find-chromium.mjs';
import type { Drawing } from './drawing.ts';

/** How many pixels a unit of a drawing gets, so that it is sharp on phones. */
const scale = 3;
/** A film's pictures, and how long each one stays, in hundredths of a second. */
const frameCount = 24;
const frameTime = 6;
/** How long a picture that moves only once waits before it moves, since its page is still sliding in. */
const pause = 50;

export type Render = (drawing: Drawing, type: 'png' | 'jpeg' | 'gif') => Promise<Buffer>;

/** Opens a browser that turns drawings into other files than SVG, and closes it after the work. */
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
  return gifOf(frames, width, height, drawing.once ?? false);
}

/** A frame holds one colour for each pixel. */
function gifOf(frames: number[][], width: number, height: number, once: boolean): Buffer {
  const palette = mostUsed(frames, 256);
  const places = new Map<number, number>();
  const placeInPalette = (colour: number) => {
    if (!places.has(colour)) places.set(colour, nearest(colour, palette));
    return places.get(colour)!;
  };

  const file = new Uint8Array(width * height * frames.length);
  const writer = new GifWriter(file, width, height, { palette, loop: once ? undefined : 0 });
  frames.forEach((frame, at) => {
    // A later frame holds only the rows that differ from the one before.
    const before = frames[at - 1];
    const differs = (colour: number, pixel: number) => colour !== before?.[pixel];
    const top = Math.floor(Math.max(0, frame.findIndex(differs)) / width);
    const bottom = Math.floor(Math.max(0, frame.findLastIndex(differs)) / width);
    const pixels = frame.slice(top * width, (bottom + 1) * width).map(placeInPalette);
    writer.addFrame(0, top, width, bottom - top + 1, pixels, {
      delay: once && at === 0 ? pause : frameTime,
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

/** The place of the colour in the palette that is most like this one. */
function nearest(colour: number, palette: number[]): number {
  const [red, green, blue] = partsOf(colour);
  const differences = palette.map((other) => {
    const [otherRed, otherGreen, otherBlue] = partsOf(other);
    return (red - otherRed) ** 2 + (green - otherGreen) ** 2 + (blue - otherBlue) ** 2;
  });
  return differences.indexOf(Math.min(...differences));
}

/** Red, green and blue, each from 0 to 255. */
function partsOf(colour: number): [number, number, number] {
  return [(colour >> 16) & 255, (colour >> 8) & 255, colour & 255];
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
  // The browser hands over one text much faster than many numbers.
  return colours.join();
}
