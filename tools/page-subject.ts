/*
 * Builds the demo server's side of a new page: a subject with two sample rows and its replies, and
 * the index files that make it known. subjectFiles returns whole file contents by path, worked out
 * from what lies on disk at that moment, and leaves the writing to its caller. A request that is
 * found in another subject ends the run with an error before any content is returned.
 */
import { existsSync, globSync, readFileSync } from 'node:fs';
import { catalogues, dashed, type PagePlan, rowFile, rowsOf } from '#tools/page-plan';

/**
 * Serves both as a folder relative to the working directory and, after a #, as the start of import
 * paths.
 */
const home = 'demo-server/subjects';

function camel(name: string): string {
  return name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());
}

/** Two rows for the demo, with dates as the service writes them. */
function sampleRows({ fields }: PagePlan): string {
  // These are pieces of source, which is why the texts carry quotes of their own.
  const samples = {
    text: "''",
    number: '5',
    date: "'2026-03-09T00:00:00'",
    html: "''",
    tick: 'false',
  };
  const [id, name, ...others] = fields;
  const rest = others.map((field) => `${field.name}: ${samples[field.kind]}`);
  // With the fields Key_ID, Name and Count:number the first line is { Key_ID: 1, Name: 'First',
  // Count: 5 },. The generated tests look for the word 'First'.
  return ['First', 'Second']
    .map((word, i) => [`${id?.name ?? ''}: ${i + 1}`, `${name?.name ?? ''}: '${word}'`, ...rest])
    .map((row) => `{ ${row.join(', ')} },`)
    .join('\n  ');
}

/** Refuses a request that another subject answers already: the demo server wouldn't start. */
function checkNew(request: string): void {
  // Compares source text, so the request has to come with its placeholder unresolved, just as a
  // subject's file spells it between backticks.
  const file = globSync(`${home}/**/*.ts`).find((name) =>
    readFileSync(name, 'utf8').includes(`\`${request}\``),
  );
  if (file) throw new Error(`${file} answers ${request} already; load by another path first`);
}

/** The demo server's file for the page: its replies, and its entry in the menu. */
function subjectFile(plan: PagePlan): string {
  const { className, fields, load, save, address, menu, title } = plan;
  const [id] = fields;
  const rows = rowsOf(plan);
  const key = id?.name ?? '';
  const subject = rows.replace(/Of$/, '');
  checkNew(`GET \${${load.path}}`);
  if (save) checkNew(`POST \${${save.path}}`);
  // The generated POST compares ids as strings, so 2 and '2' are the same row, and a known row
  // keeps its stored id. An unknown id is appended: with two rows, a sent 0 gives place -1, at 2
  // and the new id 3.
  const file = `
import { perTenant } from '#demo-server/memory';
import { page } from '#demo-server/subjects/tenant-settings/menu-pages';
import { onPages } from '#demo-server/subjects/tenant-settings/menu-rights';
import type { Subject } from '#demo-server/world';
${catalogues(load, save)}
import type { ${className}Row } from '#protocol/${rowFile(plan)}';

const pages = [page('${address}', '${menu}', '${title}')];

export const ${rows} = perTenant((): ${className}Row[] => [
  ${sampleRows(plan)}
]);

export const ${subject}: Subject = {
  pages,
  administrators: {
    [\`GET \${${load.path}}\`]: onPages('view', pages, ({ tenant }) => ${rows}(tenant)),
    ${
      save
        ? `[\`POST \${${save.path}}\`]: onPages('edit', pages, ({ tenant, body }) => {
      const rows = ${rows}(tenant);
      const sent = body as ${className}Row;
      const place = rows.findIndex(({ ${key} }) => String(${key}) === String(sent.${key}));
      const at = place < 0 ? rows.length : place;
      rows[at] = { ...sent, ${key}: rows[at]?.${key} ?? at + 1 };
      return [{ message: 'SAVED' }];
    }),`
        : ''
    }
  },
};
`;
  // A catalogue may have the same name as the subject.
  return file
    .replace(
      new RegExp(`^(import .*)\\b${subject}\\b(?=.* from '#protocol)`, 'm'),
      `$1${subject} as paths`,
    )
    .replaceAll(`\${${subject}.`, '${paths.');
}

/** The subject's new file, and the changed lists that name all subjects. */
export function subjectFiles(plan: PagePlan): Record<string, string> {
  const { feature, className } = plan;
  const folder = `${home}/${feature}`;
  const file = dashed(className);
  const subject = rowsOf(plan).replace(/Of$/, '');
  const index = `${folder}/index.ts`;
  const isNew = !existsSync(index);
  const known = isNew
    ? `import type { Subject } from '#demo-server/world';

export const ${camel(feature)}: readonly Subject[] = [];
`
    : readFileSync(index, 'utf8');
  // Works on the end of the file, so the list of subjects has to be the last thing in the index.
  // An empty [] keeps its bracket and gets no comma; after other entries a comma is put in,
  // replacing one that already stands there.
  const withSubject = known.replace(
    /(\[?),?\s*\];\s*$/,
    (_, start: string) => `${start || ','} ${subject}];\n`,
  );
  const folders = `${home}/index.ts`;
  // Appended only for a new feature, since an existing one is already exported there.
  const line = `export { ${camel(feature)} } from '#${home}/${feature}/index';\n`;
  return {
    [`${folder}/${file}.ts`]: subjectFile(plan),
    [index]: `import { ${subject} } from '#${home}/${feature}/${file}';\n${withSubject}`,
    ...(isNew ? { [folders]: readFileSync(folders, 'utf8') + line } : {}),
  };
}
