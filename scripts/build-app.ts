import { existsSync, globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { joinScripts } from './join-scripts.ts';
import { run } from './run.ts';

export const appFolder = 'dist/browser';
/** The app for the stores, with the addresses of the real servers: never started or tested here. */
export const releaseFolder = 'dist/release';

/** How much JavaScript a phone may load before the first screen, in compressed bytes. */
const budget = 220_000;

/** Builds the app as phones get it, and refuses a start that grew too heavy. */
export async function buildApp(configuration = 'production', folder = appFolder): Promise<boolean> {
  if (!(await run(`ng build --configuration ${configuration}`))) return false;
  await joinScripts(folder);
  let bytes = 0;
  for (const file of startScripts(folder)) {
    compileWhileLoading(file);
    bytes += compressedSize(file);
  }
  console.log(`Start bundle: ${kilobytes(bytes)} of JavaScript, at most ${kilobytes(budget)}.`);
  if (bytes <= budget) return true;
  console.error('The start bundle is too heavy: load what the first screen can do without on its own route.');
  return false;
}

export async function buildAppIfChanged(): Promise<boolean> {
  const built = join(appFolder, 'index.html');
  const sources = [
    'angular.json',
    'package-lock.json',
    'tsconfig.json',
    'scripts/build-app.ts',
    'scripts/join-scripts.ts',
    ...globSync('src/**/*'),
  ];
  if (existsSync(built)) {
    const time = statSync(built).mtimeMs;
    if (sources.every((file) => statSync(file).mtimeMs <= time)) return true;
  }
  return buildApp();
}

/** The scripts that the page names, and so loads at once. */
function startScripts(folder: string): string[] {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  return [...page.matchAll(/(?:src|href)="([^"]+\.js)"/g)].map(([, file]) => join(folder, file));
}

/** Most functions of a start script run at once. With this line Android compiles them while the script loads. */
function compileWhileLoading(file: string): void {
  writeFileSync(file, `//# allFunctionsCalledOnLoad\n${readFileSync(file, 'utf8')}`);
}

function compressedSize(file: string): number {
  return brotliCompressSync(readFileSync(file)).length;
}

function kilobytes(bytes: number): string {
  return `${Math.round(bytes / 1000)} kB`;
}
