import angular from 'angular-eslint';
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript';
import importX from 'eslint-plugin-import-x';
import rxjsX from 'eslint-plugin-rxjs-x';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** Who may know whom: start → screens → services and records → shell/core, shell/widgets → device. */
const layers = [
  { target: './src/app/device', from: './src/app', except: ['./device'] },
  { target: './src/app/shell/core', from: './src/app', except: ['./device', './shell/core'] },
  {
    target: './src/app/shell/widgets',
    from: './src/app',
    except: ['./device', './shell/core', './shell/widgets'],
  },
  { target: './src/app/!(shell)/**', from: './src/app/shell/start' },
  { target: './servers', from: './src' },
];

const areas =
  'account|location|markets|storefront|products|cart|checkout|orders|profile|loyalty|seller|electronics|partner|help';

const phoneOnly = 'Only device/ talks to the phone and the page: ask one of its classes.';

export default defineConfig(
  { ignores: ['dist/', '.angular/', 'android/', 'ios/', 'test-results/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommendedTypeChecked, tseslint.configs.stylisticTypeChecked],
    plugins: { 'import-x': importX, 'rxjs-x': rxjsX },
    languageOptions: { parserOptions: { projectService: true, tsconfigRootDir: import.meta.dirname } },
    settings: { 'import-x/resolver-next': [createTypeScriptImportResolver()] },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/unbound-method': 'off',
      // A refused request rejects with the server's record, as its callers read it.
      '@typescript-eslint/only-throw-error': 'off',
      '@typescript-eslint/prefer-promise-reject-errors': 'off',
      '@typescript-eslint/restrict-template-expressions': [
        'error',
        { allowNumber: true, allowBoolean: true },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      'import-x/no-cycle': ['error', { allowUnsafeDynamicCyclicDependency: true }],
      'import-x/no-restricted-paths': ['error', { zones: layers }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      '@angular-eslint/prefer-inject': 'off',
      '@angular-eslint/component-selector': 'off',
      '@angular-eslint/component-class-suffix': 'off',
      'rxjs-x/no-async-subscribe': 'error',
      'rxjs-x/no-nested-subscribe': 'error',
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          patterns: [
            {
              regex: `^(\\.\\./)+(${areas})/[^/]+/`,
              allowTypeImports: true,
              message: "Another area's screens are reached by their route, their modals by import().",
            },
            { regex: '^@ionic/angular$', message: 'Import one by one: @ionic/angular/ion-item.' },
            {
              regex: '^@ionic/angular/modal-controller$',
              message: "The app's own of shell/core keeps modals out of the start bundle.",
            },
          ],
        },
      ],
    },
  },
  {
    // The first screen comes with the first bundle, so its route names it.
    files: ['src/app/shell/start/**/*.ts'],
    rules: { '@typescript-eslint/no-restricted-imports': 'off' },
  },
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/device/**', '**/*.spec.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...['window', 'localStorage', 'sessionStorage', 'navigator', 'location', 'fetch'].map((name) => ({
          name,
          message: phoneOnly,
        })),
      ],
    },
  },
  {
    files: ['**/*.spec.ts'],
    rules: { '@typescript-eslint/no-unsafe-assignment': 'off', '@typescript-eslint/require-await': 'off' },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
);
