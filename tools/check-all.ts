import { type ChildProcess, spawn } from 'node:child_process';
import { existsSync, globSync } from 'node:fs';
import { text } from 'node:stream/consumers';

interface Check {
  readonly name: string;
  readonly command: string;
  /** Checks that need this one's result. */
  readonly then?: readonly Check[];
  /**
   * Whether the check has the machine to itself at the end, since it measures how long people wait.
   */
  readonly isLast?: boolean;
}

const types: Check = {
  name: 'types',
  command: 'tsc -p tsconfig.node.json && tsc -p tsconfig.spec.json',
};
const texts: Check = { name: 'texts', command: 'node tools/check-texts.ts' };

/** All that has to pass, what takes longest first. */
const checks: readonly Check[] = [
  {
    name: 'build',
    command: 'npm run build',
    then: [
      { name: 'browser', command: 'playwright test', isLast: true },
      { name: 'size', command: 'node tools/check-size.ts' },
    ],
  },
  // More processes would take longer, since each reads all types anew.
  { name: 'lint', command: 'eslint . --concurrency=2' },
  // Types are checked by "build" and "types".
  { name: 'tests', command: 'NG_BUILD_TYPE_CHECK=0 ng test --watch=false' },
  { name: 'new-page', command: 'node tools/try-new-page.ts' },
  types,
  { name: 'format', command: 'prettier --check --cache --log-level warn .' },
  { name: 'unused', command: 'knip' },
  texts,
];

/** The checks of some folders, for `npm test` with their names. */
function checksOf(folders: readonly string[]): readonly Check[] {
  const paths = folders.map((folder) => `src/${folder}`).join(' ');
  const tested = folders.filter((folder) => globSync(`src/${folder}/**/*.spec.ts`).length);
  const included = tested.map((folder) => `--include '${folder}/**/*.spec.ts'`).join(' ');
  return [
    ...(included ? [{ name: 'tests', command: `ng test --watch=false ${included}` }] : []),
    { name: 'lint', command: `eslint ${paths}` },
    { name: 'format', command: `prettier --check --log-level warn ${paths} texts` },
    types,
    texts,
  ];
}

let passed = 0;
let failed = 0;
const last: Check[] = [];

const running = new Set<ChildProcess>();

/** Ends a check with all processes that it has started. */
function stop(child: ChildProcess): void {
  try {
    if (child.pid) process.kill(-child.pid, 'SIGKILL');
  } catch {
    // the process has ended already
  }
}

for (const signal of ['SIGINT', 'SIGTERM']) {
  process.once(signal, () => {
    running.forEach(stop);
    process.exit(1);
  });
}

/** Milliseconds after which a check that still runs is ended as hanging. */
const patience = 40 * 60_000;

/** Runs a check, then those that need its result. Prints its output only if it has failed. */
async function run({ name, command, then = [] }: Check): Promise<void> {
  const start = performance.now();
  const child = spawn(`(${command}) 2>&1`, {
    detached: true, // in a group of its own
    shell: true,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  running.add(child);
  const limit = setTimeout(() => stop(child), patience);
  // What a check has left running would keep its output open.
  child.on('exit', () => stop(child));
  const [output, code] = await Promise.all([
    text(child.stdout),
    new Promise((resolve) => child.on('close', resolve)),
  ]);
  clearTimeout(limit);
  running.delete(child);
  const time = `${Math.round((performance.now() - start) / 1000)} s`;
  if (code === 0) {
    passed++;
    const tests = output.match(/\d+ passed/g)?.at(-1);
    const retried = /\d+ flaky\n(?: {4}.+\n)+|.+\(retry x\d+\).*\n/g;
    const unsteady = output.match(retried)?.join('') ?? '';
    console.log(`✓ ${name} (${time})${tests ? `: ${tests}` : ''}`);
    if (unsteady) console.log(`Only at the second try: ${unsteady}`);
    last.push(...then.filter(({ isLast }) => isLast));
    await Promise.all(then.filter(({ isLast }) => !isLast).map(run));
  } else {
    failed += 1 + then.length; // those that need its result can't run
    console.log(`\n✗ ${name} (${time}): ${command}\n\n${output}`);
  }
}

/** The named checks with those that they need; all if none is named. */
function choose(all: readonly Check[], names: readonly string[]): readonly Check[] {
  if (!names.length) return all;
  return all
    .map((check) => ({ ...check, then: check.then?.filter(({ name }) => names.includes(name)) }))
    .filter(({ name, then }) => names.includes(name) || then?.length);
}

/**
 * The folder below `src` with this name: that of a feature by its own name, others such as
 * "ui/tree".
 */
function folderOf(name: string): string | undefined {
  return [`features/${name}`, name].find((folder) => existsSync(`src/${folder}`));
}

const names = process.argv.slice(2);
const known = checks.flatMap(({ name, then = [] }) => [name, ...then.map((next) => next.name)]);
const places = names.filter((name) => !known.includes(name));
const folders = places.flatMap((name) => folderOf(name) ?? []);
if (folders.length < places.length) {
  throw new Error(`Name checks (${known.join(', ')}) or folders below src/features or src.`);
}
const chosen = names.filter((name) => known.includes(name));
await Promise.all(choose(folders.length ? checksOf(folders) : checks, chosen).map(run));
for (const check of last) await run(check);
console.log(`\nChecks: ${passed} passed, ${failed} failed`);
process.exitCode = failed || !passed ? 1 : 0;
