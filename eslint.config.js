import angular from 'angular-eslint';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import rxjsX from 'eslint-plugin-rxjs-x';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** From the ground up. Values are imported from lower floors only; routes, `import()` and types go anywhere. */
const floors = [
  ['device'],
  ['shell'],
  ['account'],
  ['location'],
  ['markets'],
  ['products'],
  ['cart'],
  ['storefront', 'product-pages', 'addresses'],
  ['orders'],
  ['checkout'],
  ['seller', 'electronics', 'loyalty'],
  ['home', 'profile', 'partner', 'help'],
  ['start'],
];

/** These know no area at all, not even its types. */
const foundations = [
  { target: './src/app/device', from: './src/app', except: ['./device'] },
  { target: './src/app/shell', from: './src/app', except: ['./device', './shell'] },
  { target: './servers', from: './src' },
];

const oneThoughtALine = {
  selector: "VariableDeclarator[id.type='ArrayPattern'][init.type='ArrayExpression']",
  message: 'Give each its own const: one thought a line.',
};

const phoneOnly = 'Only device/ talks to the phone and the page: ask one of its classes.';

/** What the files of one area may not import. */
function fencesOf(area, floor) {
  const notBelow = floors
    .slice(floor)
    .flat()
    .filter((other) => other !== area);
  const patterns = [
    {
      regex: `^(\\.\\./)+(${notBelow.join('|')})/`,
      allowTypeImports: true,
      message: 'Values come from lower floors only: move it down, or use a route or import().',
    },
    { regex: '^@ionic/angular$', message: 'Import one by one: @ionic/angular/ion-item.' },
    {
      regex: '^@ionic/angular/modal-controller$',
      message: "The app's own of shell/core keeps modals out of the start bundle.",
    },
  ];
  const others = floors.flat().filter((other) => other !== area && other !== 'shell');
  const screens = {
    regex: `^(\\.\\./)+(${others.join('|')})/.*\\.(page|modal)$`,
    allowTypeImports: true,
    message: "Another area's screens are reached by their route, their modals by import().",
  };
  const plugins = { regex: 'capacitor|cordova', message: phoneOnly };
  // The first screen comes with the first bundle, so its route names it.
  if (area !== 'start') patterns.push(screens);
  if (area !== 'device') patterns.push(plugins);
  return {
    files: [`src/app/${area}/**/*.ts`],
    rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
  };
}

export default defineConfig(
  { ignores: ['dist/', '.angular/', 'android/', 'ios/', 'test-results/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommendedTypeChecked, tseslint.configs.stylisticTypeChecked],
    plugins: { 'import-x': importX, 'rxjs-x': rxjsX },
    languageOptions: { parserOptions: { projectService: true, tsconfigRootDir: import.meta.dirname } },
    settings: {
      'import-x/extensions': ['.ts'],
      'import-x/resolver-next': [createTypeScriptImportResolver()],
    },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      // Angular's validators are static methods that are handed over unbound.
      '@typescript-eslint/unbound-method': 'off',
      // A failure is often passed on as it came, and nobody knows its type then.
      '@typescript-eslint/only-throw-error': 'off',
      '@typescript-eslint/prefer-promise-reject-errors': 'off',
      '@typescript-eslint/restrict-template-expressions': [
        'error',
        { allowNumber: true, allowBoolean: true },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // An empty text or a zero gives way as well: `nickname || street`.
      '@typescript-eslint/prefer-nullish-coalescing': ['error', { ignorePrimitives: true }],
      'no-restricted-syntax': ['error', oneThoughtALine],
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true }],
      'import-x/no-restricted-paths': ['error', { zones: foundations }],
    },
  },
  {
    files: ['servers/**/*.ts'],
    // Records and the parts of the world come first, what changes them later.
    rules: { 'import-x/no-cycle': ['error', { includeTypes: true }] },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      // Collaborators come through the constructor, so that a test can pass them with plain `new`.
      '@angular-eslint/prefer-inject': 'off',
      // Elements have several prefixes, and a class ends in what it is: Page, Modal or Component.
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      'rxjs-x/no-async-subscribe': 'error',
      'rxjs-x/no-nested-subscribe': 'error',
    },
  },
  floors.flatMap((areas, floor) => areas.map((area) => fencesOf(area, floor))),
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/device/**', '**/*.spec.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...[
          'window',
          'document',
          'globalThis',
          'localStorage',
          'sessionStorage',
          'navigator',
          'location',
          'fetch',
        ].map((name) => ({
          name,
          message: phoneOnly,
        })),
      ],
      'no-restricted-syntax': [
        'error',
        oneThoughtALine,
        { selector: 'ImportExpression[source.value=/capacitor|cordova/]', message: phoneOnly },
      ],
    },
  },
  {
    files: ['**/*.spec.ts'],
    // Matchers such as `expect.any` have no type, and a played collaborator is `async` without waiting.
    rules: { '@typescript-eslint/no-unsafe-assignment': 'off', '@typescript-eslint/require-await': 'off' },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
    rules: {
      // A button that is a component has its content in that component's template.
      '@angular-eslint/template/elements-content': ['error', { allowList: ['app-department'] }],
    },
  },
);
