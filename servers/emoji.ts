import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';

const source = 'node_modules/@iconify-json/fluent-emoji/icons.json';
const cacheFolder = 'node_modules/.cache/vendaro';

/**
 * The named pictures as SVG. Their package keeps thousands in one file of 100 MB, so the few in use are cut out
 * once and kept beside the packages.
 */
export function readEmoji(names: string[]): Record<string, string> {
  const cache = `${cacheFolder}/emoji.json`;
  if (existsSync(cache)) {
    const cut = JSON.parse(readFileSync(cache, 'utf8')) as Record<string, string>;
    if (names.every((name) => name in cut)) return cut;
  }
  const file = readFileSync(source);
  const cut = Object.fromEntries(names.map((name) => [name, cutOut(file, name)]));
  mkdirSync(cacheFolder, { recursive: true });
  // Other test workers may read or write it at the same time.
  writeFileSync(`${cache}.${process.pid}`, JSON.stringify(cut));
  renameSync(`${cache}.${process.pid}`, cache);
  return cut;
}

function cutOut(file: Buffer, name: string): string {
  const entry = file.indexOf(`\t\t"${name}": {`);
  if (entry < 0) throw new Error(`There is no emoji called ${name}.`);
  const start = file.indexOf('"body": "', entry) + '"body": '.length;
  const text = file.toString('utf8', start, file.indexOf('\n', start)).replace(/,$/, '');
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${JSON.parse(text)}</svg>`;
}
