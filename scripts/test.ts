import { exec } from 'node:child_process';
import { buildAppIfChanged } from './build-app.ts';
import { run } from './run.ts';

const checks = {
  format: 'prettier --check --log-level warn .',
  lint: 'eslint --cache --cache-location node_modules/.cache/eslint/ .',
  types: 'tsc -p tsconfig.node.json && tsc -p tsconfig.spec.json --noEmit',
  'unit tests': 'ng test --no-watch',
};

const failed: string[] = [];

// All checks run at once, beside the build. What each one prints is kept until its turn.
const running = Object.entries(checks).map(([name, command]) => ({ name, ended: runQuietly(command) }));
const built = await step('build', buildAppIfChanged);
for (const { name, ended } of running) {
  await step(name, async () => {
    const { passed, output } = await ended;
    process.stdout.write(output);
    return passed;
  });
}
// The browser tests run last and alone, since they use every core. They need the new build.
if (built) await step('browser tests', () => run('playwright test'));

console.log(failed.length > 0 ? `\nFailed: ${failed.join(', ')}.` : '\nAll is well.');
process.exitCode = failed.length > 0 ? 1 : 0;

async function step(name: string, work: () => Promise<boolean>): Promise<boolean> {
  console.log(`\n— ${name}`);
  const passed = await work();
  if (!passed) failed.push(name);
  return passed;
}

/** Runs a command and gives back what it prints. */
function runQuietly(command: string): Promise<{ passed: boolean; output: string }> {
  return new Promise((resolve) => {
    exec(`(${command}) 2>&1`, { maxBuffer: Infinity }, (error, output) =>
      resolve({ passed: !error, output }),
    );
  });
}
