import angular from 'angular-eslint';
import prettier from 'eslint-config-prettier';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';
import { datesRule } from './scripts/eslint-dates.js';
import { layersRule } from './scripts/eslint-layers.js';

/** In the compiler's DOM library, but not in the oldest web views of the build: iOS 17.0 and Chromium 114. */
const tooNew = [
  { object: 'URL', property: 'canParse' },
  { object: 'URL', property: 'parse' },
  { object: 'AbortSignal', property: 'any' },
  { property: 'checkVisibility' },
  { property: 'setHTMLUnsafe' },
  { property: 'startViewTransition' },
];
const message = 'The oldest phones that the build is made for lack it.';

const imports = [
  { name: '@ionic/angular', message: 'Import each component from its own entry.' },
  {
    name: '@angular/common',
    importNames: ['DatePipe'],
    message: 'It throws on a bad date: take ShortDatePipe.',
  },
  ...['alert', 'loading', 'modal'].map((kind) => ({
    name: `@ionic/angular/${kind}-controller`,
    message: 'It would come with the first page: take the one of core/navigation/overlay-controllers.',
  })),
];
const navigation = 'Pages change through NavigationService only.';

export default defineConfig([
  {
    ignores: [
      'dist/',
      'android/',
      'ios/',
      'coverage/',
      'src/generated/',
      '.angular/',
      'test-results/',
      'playwright-report/',
    ],
  },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.recommended],
    languageOptions: { parserOptions: { projectService: true } },
    rules: {
      '@typescript-eslint/consistent-type-imports': ['error', { fixStyle: 'inline-type-imports' }],
      '@typescript-eslint/no-floating-promises': [
        'error',
        { allowForKnownSafeCalls: [{ from: 'package', name: ['test', 'describe'], package: 'node:test' }] },
      ],
      '@typescript-eslint/no-unnecessary-type-conversion': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      'no-restricted-imports': ['error', { paths: imports }],
      eqeqeq: ['error', 'smart'],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { app: { rules: { dates: datesRule, layers: layersRule } } },
    rules: {
      'app/layers': 'error',
      '@angular-eslint/component-selector': [
        'error',
        { type: 'element', prefix: ['app', 'page'], style: 'kebab-case' },
      ],
      '@angular-eslint/component-class-suffix': 'off',
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/app/core/utils/dates.ts', '**/*.spec.ts'],
    rules: { 'app/dates': 'error' },
  },
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/core/navigation/**', '**/*.spec.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [
            ...imports,
            { name: '@angular/router', importNames: ['Router'], message: navigation },
            { name: '@ionic/angular/nav-controller', message: navigation },
          ],
        },
      ],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/core/**', '**/alerts.service.ts', '**/sign-in-alerts.service.ts', '**/*.spec.ts'],
    rules: {
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: '@app/core/navigation/overlay-controllers',
          importNames: ['AlertController'],
          message: 'Alerts open through AlertsService.',
          allowTypeImports: true,
        },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['**/*.spec.ts'],
    rules: {
      'no-restricted-properties': ['error', ...tooNew.map((member) => ({ ...member, message }))],
      'no-restricted-globals': ['error', { name: 'requestIdleCallback', message }],
    },
  },
  {
    files: ['src/app/**/*.ts'],
    ignores: ['src/app/platform/**', '**/*.spec.ts'],
    rules: {
      'no-restricted-properties': [
        'error',
        ...tooNew.map((member) => ({ ...member, message })),
        { object: 'window', property: 'open', message: 'Links to the outside go through openOutside.' },
      ],
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/app/core/navigation/toast.ts', '**/*.spec.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: ':matches(ImportDeclaration, ImportExpression)[source.value=/^@ionic.*toast/]',
          message: 'Toasts are made in core/navigation/toast, which keeps them off the lock: call showToast.',
        },
        {
          selector: 'BinaryExpression[operator="instanceof"][right.name="File"]',
          message: 'On a phone a plug-in puts a class of its own in the place of File: ask for Blob.',
        },
      ],
    },
  },
  { files: ['**/*.html'], extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility] },
  prettier,
]);
