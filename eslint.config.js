import angular from 'angular-eslint';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import rxjsX from 'eslint-plugin-rxjs-x';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** The app's areas, the lowest floor first. An area imports values from lower floors only, types from anywhere. */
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

/** What these files may not import, not even as types: the shell knows no area, and the servers nothing of the app. */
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
  // The root route imports the first screen, which must be in the start bundle.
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
      // `nickname || street` is right where an empty text must give way as well.
      '@typescript-eslint/prefer-nullish-coalescing': ['error', { ignorePrimitives: true }],
      'no-restricted-syntax': ['error', oneThoughtALine],
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true }],
      'import-x/no-restricted-paths': ['error', { zones: foundations }],
    },
  },
  {
    files: ['servers/**/*.ts'],
    // Here not even types may form a circle: records know nothing of the functions that change them.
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
      // The content of this component, which is a button, stands in its own template.
      '@angular-eslint/template/elements-content': ['error', { allowList: ['app-department'] }],
    },
  },
);
