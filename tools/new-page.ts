import { execFileSync } from 'node:child_process';
import { existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Texts } from '#tools/join-texts';

const usage = `Writes a page with its service, route, texts and test.

  npm run new-page -- FEATURE FOLDER --load OPERATION=CATALOGUE.PATH [options]

  npm run new-page -- content banner-list --load getBannerList=bannerModule.bannerList \\
    --class ModifyDeleteBanner --address modifydeletebanner --title Banners

  --load      the service's first operation, and its path in src/protocol
  --class     the page's class without "Component"  (BannerList)
  --address   below the menu entry, the business model or the root  (banner-list)
  --selector  (app-banner-list)
  --title     (Banner list)
  --side      admin, learner or entry  (admin)`;

/** Who opens a page of each table, where he comes from, and where it lies. */
const sides = {
  admin: { user: 'admin', home: '/admin', above: '/admin/subpagelist/1/' },
  learner: { user: 'learner', home: '/b2b/index', above: '/b2b/' },
  entry: { user: undefined, home: '/404', above: '/' },
} as const;

interface Plan {
  readonly feature: string;
  readonly folder: string;
  readonly side: keyof typeof sides;
  readonly className: string;
  readonly address: string;
  readonly selector: string;
  readonly title: string;
  readonly operation: string;
  /** The path by its name in a catalogue, such as bannerModule.bannerList. */
  readonly path: string;
}

function readPlan(): Plan {
  const text = { type: 'string' } as const;
  const { positionals, values } = parseArgs({
    allowPositionals: true,
    options: { load: text, class: text, address: text, selector: text, title: text, side: text },
  });
  const [feature = '', folder = ''] = positionals;
  const [operation = '', path = ''] = values.load?.split('=') ?? [];
  const side = (values.side ?? 'admin') as Plan['side'];
  if (!folder || !path || !(side in sides)) throw new Error(usage);
  const words = folder.split('-');
  const title = words.join(' ');
  return {
    feature,
    folder,
    side,
    operation,
    path,
    className: values.class ?? words.map(capital).join(''),
    address: values.address ?? folder,
    selector: values.selector ?? `app-${folder}`,
    title: values.title ?? capital(title),
  };
}

function capital(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}

function dashed(name: string): string {
  return name.replace(/(?<=[a-z0-9])(?=[A-Z])/g, '-').toLowerCase();
}

/** The file of `protocol` that has this catalogue. */
function homeOf(catalogue: string): string {
  const start = `export const ${catalogue} = {`;
  const file = globSync('src/protocol/*.ts').find((name) =>
    readFileSync(name, 'utf8').includes(start),
  );
  if (!file) throw new Error(`No "${catalogue}" in src/protocol`);
  return file.replace('src/protocol/', '').replace('.ts', '');
}

/** The new files by their names, below the feature's folder. */
function pageFiles(plan: Plan, titleKey: string): Record<string, string> {
  const { className, operation, path, address, side } = plan;
  const file = dashed(className);
  const [catalogue = ''] = path.split('.');
  const { user, home, above } = sides[side];
  const opened = above + address.replace(/:\w+/g, '1');
  return {
    [`${file}.service.ts`]: `
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { ${catalogue} } from '#protocol/${homeOf(catalogue)}';

@Service()
export class ${className}Service extends BaseService {
  ${operation}(): Observable<unknown[]> {
    return this._baseServiceHelper._apiService.get(${path});
  }
}
`,
    [`${file}.component.ts`]: `
import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { NzSkeletonModule } from 'ng-zorro-antd/skeleton';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { ${className}Service } from './${file}.service';

@Component({
  selector: '${plan.selector}',
  templateUrl: './${file}.component.html',
  imports: [JsonPipe, LoadFailed, NzSkeletonModule, TranslatePipe],
})
export class ${className}Component extends BaseComponent {
  private readonly service = inject(${className}Service);

  protected readonly page = openPage('${className.toLowerCase()}'${side === 'entry' ? ", { side: 'anybody' }" : ''});
  protected readonly rows = rxResource({
    stream: () => this.service.${operation}(),
    defaultValue: [],
  });
}
`,
    [`${file}.component.html`]: `
<div class="page-head">
  <div>
    <h1>{{ '${titleKey}' | translate }}</h1>
  </div>
</div>
@if (rows.error()) {
  <app-load-failed (retry)="rows.reload()" />
} @else if (rows.status() === 'loading') {
  <nz-skeleton nzActive />
} @else {
  <ul class="rows">
    @for (row of rows.value(); track $index) {
      <li>{{ row | json }}</li>
    } @empty {
      <li>{{ 'NORECORDFOUND' | translate }}</li>
    }
  </ul>
}
`,
    [`${file}.component.spec.ts`]: `
import { TestClient } from '#testing/test-client';

it('offers another try when the server cannot be reached', async () => {
  const client = new TestClient(${user ? `{ user: '${user}' }` : ''});
  await client.open('${home}');
  client.online = false;
  await client.open('${opened}');
  expect(client.text()).toContain('This could not be loaded');

  client.online = true;
  await client.click('Try again');

  expect(client.text()).toContain('${plan.title}');
  expect(client.text()).not.toContain('This could not be loaded');
});
`,
  };
}

/** The feature's route file with one more row. */
function withRoute(routes: string, { side, className, address, folder, feature }: Plan): string {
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

function write(plan: Plan): string[] {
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
    [textFile]: JSON.stringify({ ...texts, [titleKey]: plan.title }),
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
  console.log(`\nNext: answer ${plan.path} in demo-server/, and give the rows their type.`);
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}
