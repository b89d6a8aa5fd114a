import { exec, execSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join, resolve } from 'node:path';
import { example } from '#tools/page-plan';

/** Writes a new page in a copy of the project, without these folders, and runs the checks there. */
const left = ['node_modules', 'dist', '.git', '.angular', 'test-results'];
const copy = mkdtempSync(join(tmpdir(), 'new-page-'));
const write = `node tools/new-page.ts ${example} --import`;

/** Runs a command, and prints its output. Resolves with whether it passed. */
function passes(command: string): Promise<boolean> {
  return new Promise((resolve) => {
    exec(command, { cwd: copy }, (error, output, faults) => {
      console.log(output + faults);
      resolve(!error);
    });
  });
}

try {
  cpSync('.', copy, { recursive: true, filter: (path) => !left.includes(basename(path)) });
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
  const told = execSync(write, { cwd: copy, encoding: 'utf8' });
  const files = told.split('\n').filter((line) => line.includes('/'));
  const code = files.filter((file) => file.endsWith('.ts'));
  const results = await Promise.all([
    // Of the tests that go through all pages or editors, only this page's rows run.
    passes(
      `ng test --watch=false --include 'features/communication/service-managers/*.spec.ts' --include 'app/manners/{admin,colleagues,untouched}.spec.ts' --filter '^(?!\\S+ (keeps|leaves|opens|reads|shows) )|services/managers'`,
    ),
    passes(`eslint ${code.join(' ')}`),
    passes(`prettier --check --log-level warn ${files.join(' ')}`),
    passes('node tools/check-texts.ts'),
  ]);
  if (results.includes(false)) process.exitCode = 1;
} finally {
  rmSync(copy, { recursive: true });
}
