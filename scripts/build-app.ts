import { existsSync, globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { brotliCompressSync } from 'node:zlib';
import { joinScripts } from './join-scripts.ts';
import { run } from './run.ts';

export const appFolder = 'dist/browser';
/** The app for the stores, with the addresses of the real servers: never started or tested here. */
export const releaseFolder = 'dist/release';

/** What a phone loads before the first screen, compressed. */
const budget = 220_000;

/** Builds the app as phones get it, and refuses a start that grew too heavy. */
export async function buildApp(configuration = 'production', folder = appFolder): Promise<boolean> {
  if (!(await run(`ng build --configuration ${configuration}`))) return false;
  await joinScripts(folder);
  startScripts(folder).forEach(tuneForStart);
  const bytes = startScripts(folder).reduce((sum, file) => sum + compressedSize(file), 0);
  console.log(`Start bundle: ${kilobytes(bytes)} of JavaScript, at most ${kilobytes(budget)}.`);
  if (bytes <= budget) return true;
  console.error('The start bundle is too heavy: load what the first screen can do without on its own route.');
  return false;
}

/** Builds only when something changed since the last time. */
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

function startScripts(folder: string): string[] {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  return [...page.matchAll(/(?:src|href)="([^"]+\.js)"/g)].map(([, file]) => join(folder, file));
}

function tuneForStart(file: string): void {
  // Angular makes two errors as mere marks while it is read. Where a debugger listens, their stack traces have the
  // whole script parsed once more; made without their constructor they are the same marks.
  const script = readFileSync(file, 'utf8').replace(
    /static (IDLE|LOADING)=new ([\w$]+)\(`\1`\)/g,
    'static $1=Object.create($2.prototype)',
  );
  // Most of a start script runs at once: told so, Android compiles it while it loads, beside the page's own work.
  writeFileSync(file, `//# allFunctionsCalledOnLoad\n${script}`);
}

function compressedSize(file: string): number {
  return brotliCompressSync(readFileSync(file)).length;
}

function kilobytes(bytes: number): string {
  return `${Math.round(bytes / 1000)} kB`;
}
