// Builds the app for the stores and puts it into both native projects. The addresses and keys of the real servers
// come from settings.json, from another file named in VENDARO_SETTINGS, or one by one from variables such as
// VENDARO_apiUrl; they are never committed.
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { record, sameEverywhere } from '../src/settings/record.ts';
import { buildApp, releaseFolder } from './build-app.ts';
import { syncPhones } from './sync-phones.ts';

const recordFile = 'src/settings/release.ts';
const given = readSettingsFile();
const settings = readSettings();
/** Further hosts with which the outside scripts talk: "https://a.example https://*.b.example". */
const scriptHosts = (givenValue('scriptHosts') ?? '') as string;

const missing = Object.keys(settings).filter((key) => settings[key] === undefined);
if (missing.length > 0) {
  refuse(`The settings of this release lack ${missing.join(', ')}: see settings.example.json.`);
}

const unsafe = [
  ...Object.keys(settings).filter((key) => /url/i.test(key) && !isHttps(settings[key])),
  ...scriptHosts.split(' ').filter((host) => host && !isHttps(host)),
];
if (unsafe.length > 0) refuse(`A release takes https addresses only, unlike ${unsafe.join(', ')}.`);

try {
  writeFileSync(
    recordFile,
    `import type { Settings } from './settings';\n\nexport const record: Settings = ${JSON.stringify(settings)};\n`,
  );
  const built = await buildApp('production,release', releaseFolder);
  if (built) allowHosts();
  if (!built || !(await syncPhones())) process.exitCode = 1;
} finally {
  rmSync(recordFile);
}

/** Every key that the app reads, with the given value or the usual one. A key that has neither is undefined. */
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
  const file = process.env['VENDARO_SETTINGS'] ?? (existsSync('settings.json') ? 'settings.json' : '');
  if (!file) return {};
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>;
  } catch (reason) {
    refuse(`${file} is no readable JSON file: ${(reason as Error).message}`);
  }
}

function isHttps(address: unknown): boolean {
  return URL.parse(String(address))?.protocol === 'https:';
}

function refuse(reason: string): never {
  console.error(reason);
  process.exit(1);
}

/** Writes the hosts that the settings name into the page's content policy. The page may load from no others. */
function allowHosts(): void {
  const origins = (...keys: string[]) => keys.map((key) => new URL(settings[key] as string).origin).join(' ');
  const page = `${releaseFolder}/index.html`;
  const scripts = `${origins('mapsScriptUrl', 'pixelScriptUrl', 'screenRecordingScriptUrl')} ${scriptHosts}`;
  const policy = readFileSync(page, 'utf8')
    .replace("script-src 'self'", `script-src 'self' ${scripts}`)
    .replace("connect-src 'self'", `connect-src 'self' ${scripts} ${origins('ticketUrl')}`)
    .replace("frame-src 'self'", `frame-src 'self' ${origins('chatBotUrl', 'siteUrl')}`);
  writeFileSync(page, policy);
}
