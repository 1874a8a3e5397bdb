import { buildAppIfChanged } from './build-app.ts';
import { run } from './run.ts';

const steps: [name: string, step: () => Promise<boolean>][] = [
  ['format', () => run('prettier --check --log-level warn .')],
  ['lint', () => run('eslint --cache --cache-location node_modules/.cache/eslint/ .')],
  [
    'types',
    async () => (await run('tsc -p tsconfig.node.json')) && run('tsc -p tsconfig.spec.json --noEmit'),
  ],
  ['build', buildAppIfChanged],
  ['unit tests', () => run('ng test')],
  ['browser tests', () => run('playwright test')],
];

const failed: string[] = [];
for (const [name, step] of steps) {
  console.log(`\n— ${name}`);
  if (!(await step())) failed.push(name);
}
console.log(failed.length > 0 ? `\nFailed: ${failed.join(', ')}.` : '\nAll is well.');
process.exitCode = failed.length > 0 ? 1 : 0;
