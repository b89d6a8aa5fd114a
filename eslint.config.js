import angular from 'angular-eslint';
import { defineConfig } from 'eslint/config';
import tseslint from 'typescript-eslint';

/** The rooms of src, lowest first. Each may import from those before it, by `#room/…`. */
const rooms = ['protocol', 'core', 'data', 'ui', 'features', 'app'];

const message = 'This room may not use that one.';
const wall = (files, ...ways) => ({
  files,
  rules: {
    'no-restricted-imports': ['error', { patterns: ways.map((regex) => ({ regex, message })) }],
    'no-restricted-syntax': [
      'error',
      ...ways.map((way) => ({ selector: `ImportExpression > [value=/${way}/]`, message })),
    ],
  },
});
const walls = rooms.flatMap((room, height) => {
  const closed = `^#(${rooms.slice(height).join('|')})`;
  return [
    wall([`src/${room}/**/*.ts`], closed, '^\\.\\.\\/\\.\\.\\/'),
    wall([`src/${room}/*.ts`], closed, '^\\.\\.\\/'),
  ];
});

export default defineConfig([
  { ignores: ['dist', '.angular', 'eslint.config.js'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.strictTypeChecked, angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    languageOptions: {
      parserOptions: { projectService: true, tsconfigRootDir: import.meta.dirname },
    },
    linterOptions: { reportUnusedDisableDirectives: 'error' },
    rules: {
      '@typescript-eslint/no-confusing-void-expression': ['error', { ignoreArrowShorthand: true }],
      '@typescript-eslint/restrict-template-expressions': ['error', { allowNumber: true }],
      '@typescript-eslint/no-extraneous-class': [
        'error',
        { allowStaticOnly: true, allowWithDecorator: true },
      ],
      'max-lines': ['error', 400],
    },
  },
  ...walls,
  wall(['src/features/*/*.ts'], '^#(features|app)', '^\\.\\.\\/'),
  // Node runs these two as they stand, and finds only what is imported by `#…`.
  wall(['src/protocol/**/*.ts'], '^#(?!protocol)', '^\\.'),
  wall(['demo-server/**/*.ts'], '^#(?!protocol|demo-server)', '^\\.'),
  {
    files: ['**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
]);
