// Installs what is missing. Runs before every script, on whichever Node.js started npm, so it needs no package.
import { execSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { findChromium } from './find-chromium.mjs';

const stamp = 'node_modules/.installed';
const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');

if (!existsSync(stamp) || readFileSync(stamp, 'utf8') !== wanted) {
  console.log('Installing packages …');
  try {
    execSync('npm ci --no-audit --no-fund --loglevel=error', { stdio: 'inherit' });
  } catch {
    console.error('The packages could not be installed, for the reason that npm tells above.');
    process.exit(1);
  }
  writeFileSync(stamp, wanted);
}

if (process.argv.includes('--browser') && !findChromium()) installChromium();

function installChromium() {
  console.log('Installing Chromium for the browser tests …');
  try {
    const asRoot = process.getuid?.() === 0 ? '' : 'sudo -n ';
    execSync(`${asRoot}apt-get update -qq && ${asRoot}apt-get install -y -qq chromium`, { stdio: 'pipe' });
  } catch {
    // Without apt-get, or the right to use it, the message below asks for the browser.
  }
  if (findChromium()) return;
  console.error(
    'The browser tests need Chromium or Chrome: install one, or name it in CHROMIUM=/path/to/it.',
  );
  process.exit(1);
}
