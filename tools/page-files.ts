import { globSync, readFileSync } from 'node:fs';
import type { Texts } from '#tools/join-texts';

/** Who opens a page of each table, and where. */
export const sides = {
  admin: { user: 'admin', above: '/admin/subpagelist/1/' },
  learner: { user: 'learner', above: '/b2b/' },
  entry: { user: undefined, above: '/' },
} as const;

/** What a new page is to be. */
export interface PagePlan {
  readonly feature: string;
  readonly folder: string;
  readonly side: keyof typeof sides;
  readonly className: string;
  readonly address: string;
  readonly selector: string;
  readonly title: string;
  readonly fields: readonly string[];
  readonly operation: string;
  /** The path by its name in a catalogue, such as bannerModule.bannerList. */
  readonly path: string;
}

export function dashed(name: string): string {
  return name.replace(/(?<=[a-z0-9])(?=[A-Z])/g, '-').toLowerCase();
}

/** The file of `protocol` that has this catalogue. */
function homeOf(catalogue: string): string {
  const start = `export const ${catalogue} = {`;
  const file = globSync('src/protocol/**/*.ts').find((name) =>
    readFileSync(name, 'utf8').includes(start),
  );
  if (!file) throw new Error(`No "${catalogue}" in src/protocol`);
  return file.replace('src/protocol/', '').replace('.ts', '');
}

/** A list of the administration: component, template and columns in one file. */
function listPage(
  { className, selector, operation, fields }: PagePlan,
  titleKey: string,
): Record<string, string> {
  const file = dashed(className);
  const [key = '', first = key] = fields;
  const columns = fields
    .slice(1)
    .map((field) => `{ field: '${field}', title: '${columnKey(titleKey, field)}' },`);
  return {
    [`${file}.component.ts`]: `
import { Component, inject } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
import { ${className}Service, type ${className}Row } from './${file}.service';

@Component({
  selector: '${selector}',
  template: \`
    <app-list-page
      title="${titleKey}"
      rowKey="${key}"
      exportedBy="${first}"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
    />
  \`,
  imports: [ListPage],
})
export class ${className}Component extends BaseComponent {
  private readonly service = inject(${className}Service);

  protected readonly page = openPage('${className.toLowerCase()}');
  protected readonly rows = this.page.load('${operation}', () => this.service.${operation}(), []);
  protected readonly columns: readonly GridColumn<${className}Row>[] = [
    ${columns.join('\n    ')}
  ];
}
`,
  };
}

function columnKey(titleKey: string, field: string): string {
  return `${titleKey}_${field.toUpperCase()}`;
}

/** Any other page: its rows as they come, to start from. */
function plainPage(plan: PagePlan, titleKey: string): Record<string, string> {
  const { className, operation } = plan;
  const file = dashed(className);
  return {
    [`${file}.component.ts`]: `
import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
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

  protected readonly page = openPage('${className.toLowerCase()}');
  protected readonly rows = this.page.load('${operation}', () => this.service.${operation}(), []);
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
} @else if (!rows.isReady()) {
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
  };
}

/** The new files by their names, below the feature's folder. */
export function pageFiles(plan: PagePlan, titleKey: string): Record<string, string> {
  const { className, operation, path, address, side } = plan;
  const file = dashed(className);
  const [catalogue = ''] = path.split('.');
  const { user, above } = sides[side];
  const opened = above + address.replace(/:\w+/g, '1');
  const isList = side === 'admin';
  const [key = '', ...texts] = plan.fields;
  const row = `
export interface ${className}Row {
  readonly ${key}: number;
  ${texts.map((field) => `readonly ${field}: string;`).join('\n  ')}
}
`;
  return {
    [`${file}.service.ts`]: `
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { ${catalogue} } from '#protocol/${homeOf(catalogue)}';
${isList ? row : ''}
@Service()
export class ${className}Service extends BaseService {
  ${operation}(): Observable<${isList ? `${className}Row` : 'unknown'}[]> {
    return this._baseServiceHelper._apiService.get(${path});
  }
}
`,
    ...(isList ? listPage(plan, titleKey) : plainPage(plan, titleKey)),
    [`${file}.component.spec.ts`]: `
import { ${catalogue} } from '#protocol/${homeOf(catalogue)}';
import { TestClient } from '#testing/test-client';

it('offers another try when the server fails', async () => {
  const client = new TestClient(${user ? `{ user: '${user}' }` : ''});
  client.world.faults.push({ path: ${path}, times: 1, status: 500, delay: 0 });
  await client.open('${opened}');
  expect(client.text()).toContain('This could not be loaded');

  await client.click('Try again');

  expect(client.text()).toContain('${plan.title}');
  expect(client.text()).not.toContain('This could not be loaded');
});
`,
  };
}

export function pageTexts({ side, title, fields }: PagePlan, titleKey: string): Texts {
  const columns = side === 'admin' ? fields.slice(1) : [];
  const names = columns.map((field) => [columnKey(titleKey, field), field.replaceAll('_', ' ')]);
  return { [titleKey]: title, ...(Object.fromEntries(names) as Texts) };
}
