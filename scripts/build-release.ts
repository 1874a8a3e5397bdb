// Builds the app for the stores. The addresses and keys of the real servers come from a JSON file named in
// VENDARO_SETTINGS, or one by one from variables such as VENDARO_apiUrl; they are never committed.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { record, sameEverywhere } from '../src/settings/record.ts';
import { buildApp, releaseFolder } from './build-app.ts';

const recordFile = 'src/settings/release.ts';
const given = readSettingsFile();
const settings = readSettings();
const missing = Object.keys(settings).filter((key) => settings[key] === undefined);

if (missing.length > 0) {
  console.error(
    `The settings of this release lack ${missing.join(', ')}: name a JSON file in VENDARO_SETTINGS.`,
  );
  process.exit(1);
}

try {
  writeFileSync(
    recordFile,
    `import type { Settings } from './settings';\n\nexport const record: Settings = ${JSON.stringify(settings)};\n`,
  );
  if (!(await buildApp('production,release', releaseFolder))) process.exitCode = 1;
  else allowHosts();
} finally {
  rmSync(recordFile);
}

/** Every key that the app reads, with the builder's value where there is one. */
function readSettings(): Record<string, unknown> {
  const usual = { ...sameEverywhere, environmentName: 'PRODUCTION', production: true };
  return Object.fromEntries(
    Object.keys(record).map((key) => [key, givenValue(key) ?? usual[key as keyof typeof usual]]),
  );
}

function givenValue(key: string): unknown {
  return given[key] ?? process.env[`VENDARO_${key}`];
}

function readSettingsFile(): Record<string, unknown> {
  const file = process.env['VENDARO_SETTINGS'];
  if (!file) return {};
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>;
  } catch (reason) {
    console.error(`VENDARO_SETTINGS names no readable JSON file: ${(reason as Error).message}`);
    process.exit(1);
  }
}

/** The page may load from the hosts that the settings name, and from no others. */
function allowHosts(): void {
  const origins = (...keys: string[]) => keys.map((key) => new URL(settings[key] as string).origin).join(' ');
  const page = `${releaseFolder}/index.html`;
  // Outside scripts may load more from other hosts and report to them: "https://a.example https://*.b.example".
  const further = (givenValue('scriptHosts') ?? '') as string;
  const scripts = `${origins('mapsScriptUrl', 'pixelScriptUrl', 'screenRecordingScriptUrl')} ${further}`;
  const policy = readFileSync(page, 'utf8')
    .replace("script-src 'self'", `script-src 'self' ${scripts}`)
    .replace("connect-src 'self'", `connect-src 'self' ${scripts} ${origins('ticketUrl')}`)
    .replace("frame-src 'self'", `frame-src 'self' ${origins('chatBotUrl', 'siteUrl')}`);
  writeFileSync(page, policy);
}
