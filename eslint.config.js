/*
 * Sets the lint rules for the app, its launch pages, their HTML and styles. Shared pieces come
 * first: the list of scripts that are served as written, a processor that cuts scripts out of
 * pages, and the options of the typed parser. The config array then applies them by file pattern.
 * Several entries can match one file, and their settings are merged in order, so a later entry's
 * options for a rule replace an earlier one's.
 */
import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';
import { oldestBrowsers, oldestStyles, stylesheet } from './tools/oldest-browsers.js';
import { walls } from './tools/rooms.js';

/**
 * These pages hold scripts of their own; the processor below and the patterns of the next list
 * both depend on this one.
 */
const pagesWithScripts = ['public/player.html', 'src/index.html'];
const servedAsWritten = [
  'public/device-files.js',
  'public/sdks/*.js',
  'public/worker.js',
  ...pagesWithScripts.map((page) => `${page}/*.js`),
];
/** Has the scripts of a page linted as files below it, at the lines where they stand. */
const pageScripts = {
  preprocess: (page) => [
    page,
    ...Array.from(page.matchAll(/(?<=<script>).*?(?=<\/script>)/gs), ({ 0: script, index }) => ({
      text: page.slice(0, index).replace(/./g, '') + script,
      filename: 'script.js',
    })),
  ],
  // There is one list of messages for each part from above. Their lines are right already, so
  // joining the lists is enough.
  postprocess: (messages) => messages.flat(),
};
const browsers = { rules: { oldest: oldestBrowsers, styles: oldestStyles } };
/**
 * Rules that need types ask the project service for them; plain scripts that belong to no tsconfig
 * get a default project.
 */
const parserOptions = {
  projectService: { allowDefaultProject: servedAsWritten },
  tsconfigRootDir: import.meta.dirname,
};

/** Angular takes a handler's `false` for "prevent the default", which ends Space on a check box. */
const falsePrevents = 'A handler that gives false prevents the default: write "!is || act()".';

export default defineConfig([
  { ignores: ['dist', '.angular', '**/*.js', ...servedAsWritten.map((path) => `!${path}`)] },
  {
    files: ['src/**/*.ts', 'launch/**/*.ts', ...servedAsWritten],
    ignores: ['**/*.spec.ts', 'src/core/device/browser-files.ts'], // only for the simulated phone
    plugins: { browsers },
    languageOptions: { parser: tseslint.parser, parserOptions },
    rules: { 'browsers/oldest': 'error', 'browsers/styles': 'error' },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/protocol/**'], // course windows use it too, and nobody fills anything in there
    settings: { filledIn: ['URL.parse'] }, // by `protocol/older-browsers`
  },
  { files: pagesWithScripts, processor: pageScripts },
  {
    files: ['src/**/*.css'],
    plugins: { browsers },
    languageOptions: { parser: stylesheet },
    rules: { 'browsers/styles': 'error' },
  },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.strictTypeChecked, angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    plugins: { rooms: { rules: { walls } } },
    languageOptions: { parserOptions },
    linterOptions: { reportUnusedDisableDirectives: 'error' },
    rules: {
      'rooms/walls': 'error',
      eqeqeq: 'error',
      '@typescript-eslint/switch-exhaustiveness-check': [
        'error',
        { considerDefaultExhaustiveForUnions: true },
      ],
      '@typescript-eslint/no-confusing-void-expression': ['error', { ignoreArrowShorthand: true }],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true }],
      '@typescript-eslint/no-extraneous-class': [
        'error',
        { allowStaticOnly: true, allowWithDecorator: true },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { ignoreRestSiblings: true }],
      '@angular-eslint/no-output-on-prefix': 'off', // blocks tell their pages under names like onSubmit
      'max-lines': ['error', { max: 400, skipComments: true }],
    },
  },
  {
    files: ['src/**/*.ts'],
    ignores: ['src/core/load.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'Property[key.value=/^\\((?!focusout)/] > Literal[value=/ && /]',
          message: falsePrevents,
        },
      ],
      'no-restricted-imports': [
        'error',
        ...[
          ['@angular/core', 'resource'],
          ['@angular/core/rxjs-interop', 'rxResource'],
        ].map(([name, importName]) => ({
          name,
          importNames: [importName],
          message: 'Use page.load or load of #core/load: they log failures.',
        })),
      ],
    },
  },
  {
    files: ['**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'TextAttribute[name="href"][value=/^#?$/]',
          message: 'A link to a page has its address; what acts is a button.',
        },
        { selector: 'BoundEvent[handler.ast.operation="&&"]', message: falsePrevents },
      ],
    },
  },
]);
