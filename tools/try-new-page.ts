import { execSync } from 'node:child_process';
import { cpSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join, resolve } from 'node:path';

/** Writes a page in a copy of the project, where it has to pass the checks as it stands. */
const left = ['node_modules', 'dist', '.git', '.angular', 'test-results'];
const copy = mkdtempSync(join(tmpdir(), 'new-page-'));
const page = 'src/features/communication/new-page';
const commands = [
  'node tools/new-page.ts communication new-page --load getKeys=Communication.GetTemplateKeys --save saveKey=Communication.CreateUpdateTemplateKeys --fields Key_ID,Name,Start:date,Count:number,IsActive:tick,Text:html',
  'prettier --check --log-level warn src/features texts',
  `eslint ${page} src/features/communication/*.ts demo-server/subjects`,
  'node tools/check-texts.ts',
  `ng test --watch=false --include '${page}/*.spec.ts'`,
];
try {
  cpSync('.', copy, { recursive: true, filter: (path) => !left.includes(basename(path)) });
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
  for (const command of commands) execSync(command, { cwd: copy, stdio: 'inherit' });
} finally {
  rmSync(copy, { recursive: true });
}
