import { readFileSync, writeFileSync } from 'node:fs';
import { run } from './run.ts';

/** Puts the built release, its plugins and the version of package.json into both native projects. */
export function syncPhones(): Promise<boolean> {
  const { version } = JSON.parse(readFileSync('package.json', 'utf8')) as { version: string };
  // Android's store wants one number that grows with each release.
  const code = version.split('.').reduce((sum, part) => sum * 1000 + parseInt(part), 0);
  replaceIn('android/app/build.gradle', /(?<=versionName ).*/, `"${version}"`);
  replaceIn('android/app/build.gradle', /(?<=versionCode ).*/, String(code));
  replaceIn('ios/App/App.xcodeproj/project.pbxproj', /(?<=MARKETING_VERSION = )[^;]*/g, version);
  // A release never loads its pages from a developer's machine, whatever his shell still holds.
  return run('cap sync', { VENDARO_SERVER: '' });
}

function replaceIn(file: string, old: RegExp, text: string): void {
  writeFileSync(file, readFileSync(file, 'utf8').replace(old, text));
}
