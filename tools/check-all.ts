import { spawn } from 'node:child_process';
import { text } from 'node:stream/consumers';

interface Check {
  readonly name: string;
  readonly command: string;
  /** What needs this one's result. */
  readonly then?: readonly Check[];
}

const checks: readonly Check[] = [
  {
    name: 'build',
    command: 'npm run build',
    then: [
      { name: 'size', command: 'node tools/check-size.ts' },
      { name: 'browser', command: 'playwright test' },
    ],
  },
  { name: 'tests', command: 'ng test --watch=false' },
  { name: 'lint', command: 'eslint .' },
  { name: 'types', command: 'tsc -p tsconfig.node.json && tsc -p tsconfig.spec.json' },
  { name: 'format', command: 'prettier --check --cache --log-level warn .' },
  { name: 'unused', command: 'knip' },
  { name: 'texts', command: 'node tools/check-texts.ts' },
  { name: 'new-page', command: 'node tools/try-new-page.ts' },
];

let passed = 0;
let failed = 0;

/** Runs a check, then what follows it. What it printed shows only if it failed. */
async function run({ name, command, then = [] }: Check): Promise<void> {
  const start = performance.now();
  const child = spawn(`(${command}) 2>&1`, { shell: true, stdio: ['ignore', 'pipe', 'inherit'] });
  const [output, code] = await Promise.all([
    text(child.stdout),
    new Promise((resolve) => child.on('close', resolve)),
  ]);
  const time = `${Math.round((performance.now() - start) / 1000)} s`;
  if (code === 0) {
    passed++;
    const tests = output.match(/\d+ passed/g)?.at(-1);
    console.log(`✓ ${name} (${time})${tests ? `: ${tests}` : ''}`);
    await Promise.all(then.map(run));
  } else {
    failed += 1 + then.length; // without it, those can't run
    console.log(`\n✗ ${name} (${time}): ${command}\n\n${output}`);
  }
}

/** The named checks, with what they need; all unless any is named. */
function choose(names: readonly string[]): readonly Check[] {
  if (!names.length) return checks;
  return checks
    .map((check) => ({ ...check, then: check.then?.filter(({ name }) => names.includes(name)) }))
    .filter(({ name, then }) => names.includes(name) || then?.length);
}

await Promise.all(choose(process.argv.slice(2)).map(run));
console.log(`\nChecks: ${passed} passed, ${failed} failed`);
process.exitCode = failed || !passed ? 1 : 0;
