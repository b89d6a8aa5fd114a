import { spawn } from 'node:child_process';
import { text } from 'node:stream/consumers';

interface Check {
  readonly name: string;
  readonly command: string;
  /** What needs this one's result; it runs afterwards. */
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
  { name: 'format', command: 'prettier --check --log-level warn .' },
  { name: 'unused', command: 'knip' },
  { name: 'texts', command: 'node tools/check-texts.ts' },
];

const wanted = process.argv.slice(2);
const results: boolean[] = [];

/** Runs a check and what follows it; what it printed shows only if it failed. */
async function run({ name, command, then = [] }: Check): Promise<void> {
  const isWanted = !wanted.length || [name, ...then.map((next) => next.name)].some((one) => wanted.includes(one));
  if (!isWanted) return;
  const start = performance.now();
  const child = spawn(`${command} 2>&1`, { shell: true, stdio: ['ignore', 'pipe', 'inherit'] });
  const [output, code] = await Promise.all([
    text(child.stdout),
    new Promise((resolve) => child.on('close', resolve)),
  ]);
  const seconds = Math.round((performance.now() - start) / 1000);
  const passed = code === 0;
  results.push(passed);
  console.log(passed ? `✓ ${name} (${seconds} s)` : `\n✗ ${name} (${seconds} s): ${command}\n${output}`);
  if (passed) await Promise.all(then.map(run));
  else results.push(...then.map(() => false)); // they could not run
}

await Promise.all(checks.map(run));
const failed = results.filter((passed) => !passed).length;
console.log(`\nChecks: ${results.length - failed} passed, ${failed} failed`);
if (failed) process.exitCode = 1;
