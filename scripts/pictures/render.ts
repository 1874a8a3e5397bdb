import { chromium, type Page } from '@playwright/test';
import { GifWriter } from 'omggif';
import { findChromium } from '../find-chromium.mjs';
import type { Drawing } from './drawing.ts';

/** Pixels for each unit of a drawing, so that it is sharp on phones. */
const scale = 3;
const frameCount = 24;
/** In hundredths of a second. */
const frameTime = 6;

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
  const [width, height] = [drawing.width * scale, drawing.height * scale];
  const frames: number[][] = [];
  for (let frame = 0; frame < frameCount; frame++) {
    const svg = drawing.at?.(frame / frameCount) ?? drawing.svg;
    frames.push(await page.evaluate(coloursOf, { svg, width, height }));
  }
  const palette = [...new Set(frames.flatMap((frame) => [...new Set(frame)]))];
  const index = new Map(palette.map((colour, at) => [colour, at]));
  while (palette.length < 256) palette.push(0);

  const file = new Uint8Array(width * height * frameCount);
  const writer = new GifWriter(file, width, height, { palette, loop: 0 });
  frames.forEach((frame, at) => {
    // A later frame holds only the rows that differ from the one before.
    const before = frames[at - 1];
    const differs = (colour: number, pixel: number) => colour !== before?.[pixel];
    const top = Math.floor(Math.max(0, frame.findIndex(differs)) / width);
    const bottom = Math.floor(Math.max(0, frame.findLastIndex(differs)) / width);
    const pixels = frame.slice(top * width, (bottom + 1) * width).map((colour) => index.get(colour)!);
    writer.addFrame(0, top, width, bottom - top + 1, pixels, { delay: frameTime });
  });
  return Buffer.from(file.subarray(0, writer.end()));
}

/** Runs in the page. Sixteen levels a channel: flat drawings then fit a GIF's 256 colours. */
async function coloursOf({ svg, width, height }: { svg: string; width: number; height: number }) {
  const image = new Image();
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
  await image.decode();
  const canvas = new OffscreenCanvas(width, height).getContext('2d')!;
  canvas.drawImage(image, 0, 0, width, height);
  const { data } = canvas.getImageData(0, 0, width, height);
  const level = (at: number) => Math.round(data[at] / 17) * 17;
  return Array.from({ length: width * height }, (_, pixel) => {
    const at = pixel * 4;
    return (level(at) << 16) | (level(at + 1) << 8) | level(at + 2);
  });
}
