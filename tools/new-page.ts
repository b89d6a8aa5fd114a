/*
 * Turns the command line into a plan and the plan into source files, which it writes into the
 * project. The arguments are checked and completed first, then the text of each file is put
 * together in memory, and after that the files are written and formatted. Routes, texts and the
 * table of editors are existing files that get an addition; the rest is new. Paths are relative,
 * so it has to run in the project's root. An error on the way ends as a message and the exit code
 * 1.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { parseArgs } from 'node:util';
import { folders } from '#demo-server/subjects/tenant-settings/menu-pages';
import type { Texts } from '#tools/join-texts';
import { pageFiles, rowType } from '#tools/page-files';
import {
  capital,
  dashed,
  example,
  kinds,
  type PagePlan,
  pageTexts,
  type PlannedField,
  type PlannedRequest,
  rowFile,
  sides,
  titleKey,
} from '#tools/page-plan';
import { subjectFiles } from '#tools/page-subject';

/**
 * Also the message of the error for wrong arguments. The values in brackets are the defaults of
 * `readPlan`; those for class, address, selector and title are what a folder named
 * service-managers gives.
 */
const usage = `Writes a page with its service, route, texts and test. A list of the administration also gets
the demo server's replies, an entry in its menu and, with --save, a form.

  npm run new-page -- FEATURE FOLDER --load OPERATION=CATALOGUE.PATH [options]

  npm run new-page -- ${example}

  --load      the service's first operation, and its path in src/protocol
  --save      the operation that the form sends its record with, and its path
  --import    lets a spreadsheet fill the list, too; needs --save
  --fields    of a row: the first identifies it, the second names it; each may tell its kind,
              ${Object.keys(kinds).join(', ')}  (ID,Name)
  --class     the page's class without "Component"  (ServiceManagers)
  --address   below the menu entry, the business model or the root  (service-managers)
  --selector  (app-service-managers)
  --title     (Service managers)
  --menu      the demo menu's folder  (Tenant)
  --side      admin, learner or entry  (admin)`;

/** The table of pages on which a test checks that an untouched form saves what was stored. */
const editorTable = 'testing/editors.ts';

/**
 * Splits at the equals sign: `getManagers=managers.list` gives the operation `getManagers` and the
 * path `managers.list`. A text without a path counts as no request, which `readPlan` refuses for
 * --load.
 */
function requestIn(text: string | undefined): PlannedRequest | undefined {
  const [operation = '', path = ''] = text?.split('=') ?? [];
  return path ? { operation, path } : undefined;
}

/**
 * `Start:date` gives the name `Start` and the kind `date`; `Name` alone is a text. The check
 * against `kinds` comes before the cast, since later steps look the kind up there.
 */
function fieldIn(text: string): PlannedField {
  const [name = '', kind = 'text'] = text.split(':');
  if (!(kind in kinds)) throw new Error(`No kind "${kind}"\n\n${usage}`);
  return { name, kind: kind as PlannedField['kind'] };
}

/**
 * Options that are not listed here make `parseArgs` throw, and the message reaches the user
 * through the same catch as the errors below.
 */
function readPlan(): PagePlan {
  const text = { type: 'string' } as const;
  const { positionals, values } = parseArgs({
    allowPositionals: true,
    options: {
      load: text,
      save: text,
      fields: text,
      class: text,
      address: text,
      selector: text,
      title: text,
      menu: text,
      side: text,
      import: { type: 'boolean' },
    },
  });
  const [feature = '', folder = ''] = positionals;
  const load = requestIn(values.load);
  const side = (values.side ?? 'admin') as PagePlan['side'];
  // The import is refused without --save, because the list's template has a place for it just in
  // the branch that also holds the form.
  const isAlone = values.import && !values.save;
  if (!folder || !load || !(side in sides) || isAlone) throw new Error(usage);
  const fields = (values.fields ?? 'ID,Name').split(',').map(fieldIn);
  // `--fields ID` fails here too, since there is no second field then. In a list with a form, the
  // second field's column is the one that opens it.
  if (fields[1]?.kind !== 'text') throw new Error(`The second field has to be a text\n\n${usage}`);
  const menu = values.menu ?? 'Tenant';
  if (!(menu in folders)) {
    throw new Error(`No menu folder "${menu}". There are: ${Object.keys(folders).join(', ')}`);
  }
  // The folder's words give the defaults: `service-managers` becomes the words `service` and
  // `managers`, joined without a space for the class and with one for the title.
  const words = folder.split('-');
  return {
    feature,
    folder,
    side,
    load,
    save: requestIn(values.save),
    hasImport: values.import ?? false,
    fields,
    className: values.class ?? words.map(capital).join(''),
    address: values.address ?? folder,
    selector: values.selector ?? `app-${folder}`,
    title: values.title ?? capital(words.join(' ')),
    menu,
  };
}

/** The feature's route file with one more row. */
function withRoute(
  routes: string,
  { side, className, address, folder, feature }: PagePlan,
): string {
  // Relative to the route file, which lies in the feature's folder next to the page's own.
  const file = `./${folder}/${dashed(className)}.component`;
  const row = `{
    path: '${address}',
    loadComponent: () => import('${file}').then((file) => file.${className}Component),
  },`;
  // The first group takes the table from its declaration to the first `];` after it, so no row may
  // contain these two characters. `[^=]*` skips a type between the name and the equals sign.
  const table = new RegExp(`(export const ${side}Routes\\b[^=]*= \\[[\\s\\S]*?)(\\];)`);
  if (!table.test(routes)) throw new Error(`${feature}.routes.ts has no ${side}Routes yet`);
  // An empty table ends in `[` and others may end in a comma; a second comma would leave a hole in
  // the array.
  const comma = (rows: string) => (/[[,]\s*$/.test(rows) ? '' : ',');
  return routes.replace(table, (_, rows: string, end: string) => rows + comma(rows) + row + end);
}

/** The table of editors with one more row, in its order. */
function withEditor(table: string, address: string): string {
  // Finds rows that take one line and are indented by two spaces; their places in the text are
  // needed below.
  const rows = [...table.matchAll(/^  \['([^']+)'.*\],\n/gm)];
  const next = rows.find(([, other = '']) => other > address);
  const last = rows.at(-1);
  // Before the first row with a greater address, else behind the last row, else at the end of the
  // text. With rows for `a` and `c`, `b` goes before `c`.
  const at = next?.index ?? (last ? last.index + last[0].length : table.length);
  return `${table.slice(0, at)}  ['${address}'],\n${table.slice(at)}`;
}

/**
 * Refuses an unknown feature and a folder that exists, so that a page which somebody has worked on
 * is not overwritten. Gives the names of the files written.
 */
function write(plan: PagePlan): string[] {
  const home = `src/features/${plan.feature}`;
  const routeFile = `${home}/${plan.feature}.routes.ts`;
  const folder = `${home}/${plan.folder}`;
  if (!existsSync(routeFile)) throw new Error(`No feature "${plan.feature}": ${routeFile}`);
  if (existsSync(folder)) throw new Error(`${folder} exists`);
  const textFile = `texts/en/${plan.feature}.json`;
  const texts = existsSync(textFile) ? (JSON.parse(readFileSync(textFile, 'utf8')) as Texts) : {};
  const isList = plan.side === 'admin';
  // A function, so that the row type and the demo server's files are made just for a list of the
  // administration.
  const list = () => ({
    [`src/protocol/${rowFile(plan)}.ts`]: rowType(plan),
    ...subjectFiles(plan),
  });
  // The texts are complete before the first file is written. If a step here throws, as `withRoute`
  // does for a missing table, the project stays as it was.
  const files = Object.entries({
    ...Object.fromEntries(
      Object.entries(pageFiles(plan)).map(([name, text]) => [`${folder}/${name}`, text]),
    ),
    ...(isList ? list() : {}),
    ...(isList && plan.save
      ? { [editorTable]: withEditor(readFileSync(editorTable, 'utf8'), plan.address) }
      : {}),
    [routeFile]: withRoute(readFileSync(routeFile, 'utf8'), plan),
    [textFile]: JSON.stringify({ ...texts, ...pageTexts(plan) }),
  });
  for (const [name, text] of files) {
    mkdirSync(dirname(name), { recursive: true });
    // An import that this page doesn't need has left an empty line.
    writeFileSync(name, text.trimStart().replaceAll(/;\n{2,}(?=import )/g, ';\n'));
  }
  const names = files.map(([name]) => name);
  // Runs last, as the generated code is unevenly indented. If it fails, it throws, but the files
  // stay written.
  execFileSync('prettier', ['--write', '--log-level', 'warn', ...names], { stdio: 'inherit' });
  return names;
}

try {
  const plan = readPlan();
  console.log(write(plan).join('\n'));
  // Pages for other sides get no replies in the demo server from `write`, so that their hint names
  // the path to answer.
  console.log(
    plan.side === 'admin'
      ? '\nNext: the words that the server answers, and what is special about this page.'
      : `
Next: answer ${plan.load.path} in demo-server/subjects, and write ${titleKey(plan)} in all languages.`,
  );
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
