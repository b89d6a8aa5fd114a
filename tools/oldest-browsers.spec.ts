/*
 * Runs the linter as a process of its own on code given as text, and compares the lines that the
 * browser rules refuse with those expected. Nothing is written to disk; the path only tells the
 * linter which file the text stands for.
 */
import { spawnSync } from 'node:child_process';
import type { ESLint } from 'eslint';

/** The lines that the rules refuse in a file with this text. */
function refused(path: string, lines: readonly string[]): readonly string[] {
  const eslint = 'node_modules/eslint/bin/eslint.js';
  const command = [eslint, '--stdin', '--stdin-filename', path, '--format', 'json'];
  const options = { input: lines.join('\n'), encoding: 'utf8', timeout: 120_000 } as const;
  const { stdout } = spawnSync(process.execPath, command, options);
  // The result has one entry for each file, so here just the first counts. Findings of other rules
  // are dropped below.
  const [{ messages } = { messages: [] }] = JSON.parse(stdout) as ESLint.LintResult[];
  const found = messages.filter(({ ruleId }) => ruleId?.startsWith('browsers/'));
  return found.map(({ line }) => lines[line - 1] ?? '');
}

it('refuses what the oldest browsers lack, and nothing else', () => {
  const lacking = [
    'export const a = (box: HTMLSelectElement) => box.showPicker();',
    'export const b = (part: HTMLDivElement) => part.computedStyleMap();',
    'export const { cookieStore: c } = window;',
    'export const d = () => requestIdleCallback(() => 1);',
    'export const e = /(?i:a)b/;',
    'export const j = { styles: `a { position-anchor: --field; }` };',
  ];
  const filledIn = 'export const g = URL.parse("x");'; // but not in the windows of courses
  // The third line asks for the method with `in` first, and the last one calls a method of its own
  // object, not the browser's.
  const known = [
    'export const f = Map.groupBy([1], String);',
    filledIn,
    "export const h = (box: HTMLSelectElement) => 'showPicker' in box && box.showPicker();",
    'export const i = { showPicker: () => 1 }.showPicker();',
  ];
  expect(refused('src/core/kept.ts', [...lacking, ...known])).toEqual(lacking);
  // The same line as above: the rule passes over names in the setting `filledIn`, which can differ
  // by path.
  expect(refused('launch/gate.ts', [filledIn])).toEqual([filledIn]);
  expect(refused('public/worker.js', ['using a = null;'])).toHaveLength(1);
  const newer = ['  position-anchor: --field;', '  color: light-dark(red, blue);'];
  expect(refused('src/styles/menu.css', ['a {', ...newer, '  color: red;', '}'])).toEqual(newer);
}, 300_000); // lint reads all types, each time
