import { execFileSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Texts } from '#tools/join-texts';
import { dashed, pageFiles, type PagePlan, pageTexts, sides } from '#tools/page-files';

const usage = `Writes a page with its service, route, texts and test.

  npm run new-page -- FEATURE FOLDER --load OPERATION=CATALOGUE.PATH [options]

  npm run new-page -- content banner-list --load getBannerList=bannerModule.bannerList \\
    --fields refBannerID,bannerHeader,bannerStatus \\
    --class ModifyDeleteBanner --address modifydeletebanner --title Banners

  --load      the service's first operation, and its path in src/protocol
  --fields    what a list of the administration shows; the first identifies a row  (ID,Name)
  --class     the page's class without "Component"  (BannerList)
  --address   below the menu entry, the business model or the root  (banner-list)
  --selector  (app-banner-list)
  --title     (Banner list)
  --side      admin, learner or entry  (admin)`;

function readPlan(): PagePlan {
  const text = { type: 'string' } as const;
  const { positionals, values } = parseArgs({
    allowPositionals: true,
    options: {
      load: text,
      fields: text,
      class: text,
      address: text,
      selector: text,
      title: text,
      side: text,
    },
  });
  const [feature = '', folder = ''] = positionals;
  const [operation = '', path = ''] = values.load?.split('=') ?? [];
  const side = (values.side ?? 'admin') as PagePlan['side'];
  if (!folder || !path || !(side in sides)) throw new Error(usage);
  const words = folder.split('-');
  const title = words.join(' ');
  return {
    feature,
    folder,
    side,
    operation,
    path,
    fields: (values.fields ?? 'ID,Name').split(','),
    className: values.class ?? words.map(capital).join(''),
    address: values.address ?? folder,
    selector: values.selector ?? `app-${folder}`,
    title: values.title ?? capital(title),
  };
}

function capital(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}

/** The feature's route file with one more row. */
function withRoute(
  routes: string,
  { side, className, address, folder, feature }: PagePlan,
): string {
  const file = `./${folder}/${dashed(className)}.component`;
  const row = `{
    path: '${address}',
    loadComponent: () => import('${file}').then((file) => file.${className}Component),
  },`;
  const table = new RegExp(`(export const ${side}Routes\\b[^=]*= \\[[\\s\\S]*?)(\\];)`);
  if (!table.test(routes)) throw new Error(`${feature}.routes.ts has no ${side}Routes yet`);
  const comma = (rows: string) => (/[[,]\s*$/.test(rows) ? '' : ',');
  return routes.replace(table, (_, rows: string, end: string) => rows + comma(rows) + row + end);
}

function write(plan: PagePlan): string[] {
  const home = `src/features/${plan.feature}`;
  const routeFile = `${home}/${plan.feature}.routes.ts`;
  const folder = `${home}/${plan.folder}`;
  if (!existsSync(routeFile)) throw new Error(`No feature "${plan.feature}": ${routeFile}`);
  if (existsSync(folder)) throw new Error(`${folder} exists`);
  const titleKey = dashed(plan.className).replaceAll('-', '_').toUpperCase();
  const textFile = `texts/en/${plan.feature}.json`;
  const texts = existsSync(textFile) ? (JSON.parse(readFileSync(textFile, 'utf8')) as Texts) : {};
  const files = Object.entries({
    ...Object.fromEntries(
      Object.entries(pageFiles(plan, titleKey)).map(([name, text]) => [`${folder}/${name}`, text]),
    ),
    [routeFile]: withRoute(readFileSync(routeFile, 'utf8'), plan),
    [textFile]: JSON.stringify({ ...texts, ...pageTexts(plan, titleKey) }),
  });
  mkdirSync(folder);
  for (const [name, text] of files) writeFileSync(name, text.trimStart());
  const names = files.map(([name]) => name);
  execFileSync('prettier', ['--write', '--log-level', 'warn', ...names], { stdio: 'inherit' });
  return names;
}

try {
  const plan = readPlan();
  console.log(write(plan).join('\n'));
  console.log(
    `\nNext: answer ${plan.path} in demo-server/, and move the rows' type to src/protocol.`,
  );
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
