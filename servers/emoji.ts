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
  const cut = cutOut(readFileSync(source), [...new Set(names)].sort());
  mkdirSync(cacheFolder, { recursive: true });
  // Other test workers may read or write it at the same time.
  writeFileSync(`${cache}.${process.pid}`, JSON.stringify(cut));
  renameSync(`${cache}.${process.pid}`, cache);
  return cut;
}

/** The names are sorted, as in the file, so each is found after the one before. */
function cutOut(file: Buffer, names: string[]): Record<string, string> {
  let end = 0;
  const entries = names.map((name) => {
    const entry = file.indexOf(`\t\t"${name}": {`, end);
    if (entry < 0) throw new Error(`There is no emoji called ${name}.`);
    const start = file.indexOf('"body": "', entry) + '"body": '.length;
    end = file.indexOf('\n', start);
    const body = JSON.parse(file.toString('utf8', start, end).replace(/,$/, '')) as string;
    return [name, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${body}</svg>`];
  });
  return Object.fromEntries(entries) as Record<string, string>;
}
