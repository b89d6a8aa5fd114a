/*
 * Makes the source texts of a new page from its plan, as a record from file names to contents;
 * writing them is left to the caller. The plan's side decides between a list of the
 * administration, with columns and perhaps a form and an import, and a plain page that prints its
 * rows. Both get a service and a test. The type of a list's rows is made apart, because its file
 * lies outside the page's folder. Parts that a plan doesn't ask for leave empty lines in the
 * texts, which are not yet formatted.
 */
import {
  catalogues,
  dashed,
  fieldKey,
  kinds,
  type PagePlan,
  type PlannedField,
  rowFile,
  sides,
  titleKey,
} from '#tools/page-plan';
import { formFile, formTest } from '#tools/page-form';
import { importBlock, importFile, importTest } from '#tools/page-import';

/**
 * What a column gets in addition to its field and title, by the field's kind. The texts start with
 * a comma, since they follow the title within an object. For `Start:date` the column ends in
 * `value: (row) => yearFirst(row.Start)`. The functions used here need their imports in
 * `listPage`, so a new kind has to be added there, too.
 */
const shownAs = {
  date: (name: string) => `, value: (row) => yearFirst(row.${name})`,
  tick: (name: string) => `, text: (row) => (isOn(row.${name}) ? 'Yes' : 'No')`,
};

/** The files for a list of the administration: component, template and columns in one. */
function listPage(plan: PagePlan): Record<string, string> {
  const { className, selector, load, save, fields, hasImport } = plan;
  const file = dashed(className);
  const key = titleKey(plan);
  // The first field identifies a row, and the second names it. If there were just one, it would do
  // both.
  const [id, first = id] = fields;
  // The identifying field gets no column, since it serves as the row's key. Fields of the kind
  // `html` are left out as well, but stay in the row's type.
  const columns = fields
    .slice(1)
    .filter(({ kind }) => kind !== 'html')
    .map((field) => {
      const { name, kind } = field;
      // Just the naming column opens the form, and only if there is an operation to save with. The
      // fields are compared as objects, so that `first` has to come from the same array.
      const opens = save && field === first ? ', opens: true' : '';
      const shown = kind === 'date' || kind === 'tick' ? shownAs[kind](name) : '';
      return `{ field: '${name}', title: '${fieldKey(plan, field)}'${shown}${opens} },`;
    });
  // Decides on the imports of `yearFirst` and `isOn`, so that a page without dates or ticks
  // doesn't import what it never uses.
  const has = (kind: PlannedField['kind']) => fields.some((field) => field.kind === kind);
  const form = `${selector}-form`;
  // Parts that are not wanted are undefined or false here and are filtered out before sorting.
  // With a form but no import, `ServiceManagers` gets `ListPage, ServiceManagersForm`.
  const imports = [
    'ListPage',
    save && `${className}Form`,
    hasImport && `${className}Import`,
    hasImport && 'TranslatePipe',
  ];
  // The escaped backticks belong to the generated component, while the placeholders are filled in
  // now. The closing of `app-list-page` depends on the form: with one, the tag stays open for the
  // import and the form's template; without, it closes itself.
  return {
    [`${file}.component.ts`]: `
import { Component, inject } from '@angular/core';
${hasImport ? "import { TranslatePipe } from '@ngx-translate/core';" : ''}
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
${has('date') ? "import { yearFirst } from '#protocol/dates';" : ''}
${has('tick') ? "import { isOn } from '#protocol/is-on';" : ''}
import type { ${className}Row } from '#protocol/${rowFile(plan)}';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import { ListPage } from '#ui/list-page/list-page';
${save ? `import { ${className}Form } from './${file}-form';` : ''}
${hasImport ? `import { ${className}Import } from './${file}-import';` : ''}
import { ${className}Service } from './${file}.service';

@Component({
  selector: '${selector}',
  template: \`
    <app-list-page
      title="${key}"
      ${save ? `add="NEW_${key}"` : ''}
      rowKey="${id?.name ?? ''}"
      exportedBy="${first?.name ?? ''}"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
    ${
      save
        ? `>${hasImport ? importBlock(plan) : ''}
      <ng-template #form let-row>
        <${form} [row]="row" />
      </ng-template>
    </app-list-page>`
        : '/>'
    }
  \`,
  imports: [${imports.filter(Boolean).sort().join(', ')}],
})
export class ${className}Component extends BaseComponent {
  private readonly service = inject(${className}Service);

  protected readonly page = openPage('${className.toLowerCase()}');
  protected readonly rows = this.page.load(
    '${load.operation}',
    () => this.service.${load.operation}(this.page.visitor.domainID),
    [],
  );
  protected readonly columns: readonly GridColumn<${className}Row>[] = [
    ${columns.join('\n    ')}
  ];
}
`,
    ...(save ? formFile(plan) : {}),
    ...(hasImport ? importFile(plan) : {}),
    [`${file}.service.ts`]: `
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
${catalogues(load, save)}
import { queryText } from '#protocol/query-text';
import type { ${className}Row } from '#protocol/${rowFile(plan)}';

@Service()
export class ${className}Service extends BaseService {
  ${load.operation}(DomainID: number): Observable<${className}Row[]> {
    return this.api.get(queryText(${load.path}, { DomainID }));
  }
  ${
    save
      ? `
  ${save.operation}(record: ${className}Row): Observable<unknown> {
    return this.api.post(${save.path}, record);
  }`
      : ''
  }
}
`,
  };
}

/** The files for any other page, which shows its rows as they come. */
function plainPage(plan: PagePlan): Record<string, string> {
  // The fields play no part here: rows are of unknown type and shown as JSON, so that the page
  // runs before its layout is written. Unlike a list's service, this one sends no `DomainID`.
  const { className, load } = plan;
  // The path goes into the service without quotes, as an expression such as `managers.list`, so
  // `catalogues` has to provide the import for it.
  const { operation, path } = load;
  const file = dashed(className);
  return {
    [`${file}.component.ts`]: `
import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { Waiting } from '#ui/load-failed/waiting';
import { ${className}Service } from './${file}.service';

@Component({
  selector: '${plan.selector}',
  templateUrl: './${file}.component.html',
  imports: [JsonPipe, TranslatePipe, Waiting],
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
    <h1>{{ '${titleKey(plan)}' | translate }}</h1>
  </div>
</div>
@if (!rows.isReady()) {
  <app-waiting titled lines="3" [of]="rows" />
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
    [`${file}.service.ts`]: `
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
${catalogues(load)}

@Service()
export class ${className}Service extends BaseService {
  ${operation}(): Observable<unknown[]> {
    return this.api.get(${path});
  }
}
`,
  };
}

/** The new files by their names, below the feature's folder. */
export function pageFiles(plan: PagePlan): Record<string, string> {
  const { className, address, side, load, save } = plan;
  const file = dashed(className);
  const { user, above } = sides[side];
  // The test needs an address that can be opened, so parameters get a value: `courses/:id/edit`
  // becomes `courses/1/edit`.
  const words = address.replace(/:\w+/g, '1');
  // Code for the test, not a call made here. Pages of the administration are opened through their
  // menu entry, others by their address below that of their side.
  const open = side === 'admin' ? `openEntry('${words}')` : `open('${above}${words}')`;
  // The test's fault holds for one request. The first load therefore fails, and the click on `Try
  // again` has to bring the title and remove the message. The tests of form and import follow in
  // the same file if the plan has these.
  return {
    ...(side === 'admin' ? listPage(plan) : plainPage(plan)),
    [`${file}.component.spec.ts`]: `
${catalogues(load, plan.hasImport ? save : undefined)}
${save ? formTest(plan).imports : ''}
${plan.hasImport ? "import { workbook } from '#demo-server/workbook';" : ''}
import { TestClient } from '#testing/test-client';

it('offers another try when the server fails', async () => {
  const client = new TestClient(${user ? `{ user: '${user}' }` : ''});
  client.world.faults.push({ path: ${load.path}, times: 1, status: 500, delay: 0 });
  await client.${open};
  expect(client.text()).toContain('This could not be loaded');

  await client.click('Try again');

  expect(client.text()).toContain('${plan.title}');
  expect(client.text()).not.toContain('This could not be loaded');
});
${save ? formTest(plan).test(open) : ''}
${plan.hasImport ? importTest(plan) : ''}
`,
  };
}

/** The type of a list's rows, which client and demo server share. */
export function rowType(plan: PagePlan): string {
  // The identifying field is a number whatever kind the plan gives it; the others take the type
  // that `kinds` has for theirs. `ID,Name` thus gives `ID: number` first and then `Name` with the
  // type of a text.
  const [id, ...others] = plan.fields;
  return `
export interface ${plan.className}Row {
  readonly ${id?.name ?? ''}: number;
  ${others.map(({ name, kind }) => `readonly ${name}: ${kinds[kind]};`).join('\n  ')}
}
`;
}
