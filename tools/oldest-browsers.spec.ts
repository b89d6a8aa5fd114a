import { ESLint } from 'eslint';

/** What the rule says to a piece of code in this file. */
async function refused(path: string, lines: readonly string[]): Promise<readonly string[]> {
  const [result] = await new ESLint().lintText(lines.join('\n'), { filePath: path });
  const found = result?.messages.filter(({ ruleId }) => ruleId === 'browsers/oldest') ?? [];
  return found.map(({ line }) => lines[line - 1] ?? '');
}

it('refuses what the oldest browsers lack, and nothing else', async () => {
  const lacking = [
    'export const a = (box: HTMLSelectElement) => box.showPicker();',
    'export const b = (part: HTMLDivElement) => part.computedStyleMap();',
    'export const { cookieStore: c } = window;',
    'export const d = () => requestIdleCallback(() => 1);',
    'export const e = /(?i:a)b/;',
  ];
  const known = [
    'export const f = Map.groupBy([1], String);',
    'export const g = URL.parse("x");',
    'export const h = (box: HTMLSelectElement) => "showPicker" in box;',
    "export const i = (box: HTMLSelectElement) => 'showPicker' in box && box.showPicker();",
    'export const j = { showPicker: () => 1 }.showPicker();',
  ];
  expect(await refused('src/core/kept.ts', [...lacking, ...known])).toEqual(lacking);
  expect(await refused('public/worker.js', ['var a = 1;'])).toEqual([]);
  expect(await refused('public/worker.js', ['using a = null;'])).toHaveLength(1);
}, 60_000);
