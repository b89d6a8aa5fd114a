/*
 * Turns a page's plan into source text: formFile writes an Angular component that edits one row,
 * and formTest writes the parts of a test for it. A field's kind chooses its control, its empty
 * value, its reader and the imports that go with them. The plan's first field is taken as the
 * row's id, so it gets no control and stands as 0 in a new row; the second is the one a person has
 * to fill in. Both functions return text and write nothing to disk.
 */
import {
  dashed,
  fieldKey,
  inWords,
  type PagePlan,
  type PlannedField,
  rowFile,
  rowsOf,
  titleKey,
} from '#tools/page-plan';

/** The empty value for each kind of field. */
const empty = { text: "''", number: '0', date: "''", html: "''", tick: 'false' } as const;

/** What reads these kinds, which the service writes in several ways. */
const readers = { date: 'storedDay', tick: 'isOn' } as const;

/**
 * For a field Count of kind number and the className ServiceManager, this gives a row labelled
 * SERVICE_MANAGER_COUNT around a number input with the id Count. The row's "for" has to equal that
 * id, so both come from the same name.
 */
function control(plan: PagePlan, { name, kind }: PlannedField): string {
  const bound = `id="${name}" [formField]="form.${name}"`;
  const key = fieldKey(plan, { name, kind });
  // Ticks leave early because their text stands inside the label and goes through the pipe here,
  // while app-form-row is handed the bare key. This also narrows kind, so controls below needs no
  // entry for tick.
  if (kind === 'tick') {
    return `
        <label class="whole">
          <input type="checkbox" ${bound} />
          {{ '${key}' | translate }}
        </label>`;
  }
  const controls = {
    text: `<input class="ant-input" autocomplete="off" ${bound} />`,
    number: `<input class="ant-input" type="number" ${bound} />`,
    date: `<app-day-field ${bound} />`,
    html: `<app-rich-text ${bound} />`,
  };
  // The space at the end keeps this attribute apart from label, which follows it directly.
  const look = kind === 'html' ? 'class="whole" ' : '';
  return `
        <app-form-row ${look}label="${key}" for="${name}" [field]="form.${name}">
          ${controls[kind]}
        </app-form-row>`;
}

/** The file of the form that takes the list's place. */
export function formFile(plan: PagePlan): Record<string, string> {
  const { className, fields, save } = plan;
  const file = dashed(className);
  const key = titleKey(plan);
  const [id, ...others] = fields;
  // Asks only the fields that get a control, so the id's kind never pulls in an import.
  const has = (kind: PlannedField['kind']) => others.some((field) => field.kind === kind);
  const read = others.flatMap(({ name, kind }) =>
    kind === 'date' || kind === 'tick' ? { name, reader: readers[kind] } : [],
  );
  const members = read.map(({ name, reader }) => `${name}: ${reader}(all.${name})`).join(', ');
  // Without dates and ticks, members is empty and the generated draftOf is a single expression,
  // whose parentheses keep the brace from opening a function body. With a date Start, members is
  // "Start: storedDay(all.Start)".
  const draft = members
    ? `{
  const all = { ...newRow, ...row };
  return { ...all, ${members} };
}`
    : '({ ...newRow, ...row })';
  const first = others[0]?.name ?? '';
  /** What nobody has changed goes back as it came. */
  const kept = read
    .map(
      ({ name, reader }) =>
        `${name}: value.${name} === ${reader}(stored.${name}) ? stored.${name} : value.${name},`,
    )
    .join('\n      ');
  const imports = [
    has('date') && 'DayField',
    'EditForm',
    'FormField',
    'FormRow',
    has('html') && 'RichText',
    has('tick') && 'TranslatePipe',
  ];
  // In the generated recordOver the order of the members counts: the spread of value comes first,
  // so that the typedText line and the lines of kept replace what it brought. For a new entry
  // latest is undefined, and stored is then simply newRow.
  return {
    [`${file}-form.ts`]: `
import { Component, inject, input, linkedSignal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
${has('tick') ? "import { TranslatePipe } from '@ngx-translate/core';" : ''}
import type { ReplyTable } from '#core/reply-table';
import { typedText } from '#core/typed-text';
import type { ${className}Row } from '#protocol/${rowFile(plan)}';
${has('date') ? "import { storedDay } from '#protocol/dates';" : ''}
${has('tick') ? "import { isOn } from '#protocol/is-on';" : ''}
${has('date') ? "import { DayField } from '#ui/day-field/day-field';" : ''}
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
${has('html') ? "import { RichText } from '#ui/rich-text/rich-text';" : ''}
import { ${className}Service } from './${file}.service';

/** The service leaves out what is empty. */
const newRow: ${className}Row = {
  ${[`${id?.name ?? ''}: 0`, ...others.map(({ name, kind }) => `${name}: ${empty[kind]}`)].join(',\n  ')},
};

/** What the form holds of a row. */
const draftOf = (row?: ${className}Row): ${className}Row => ${draft};

export const replies: ReplyTable = {
  SAVED: { type: 'success', text: '${key}_SAVED' },
};

@Component({
  selector: '${plan.selector}-form',
  template: \`
    <app-edit-form [title]="row() ? 'CHANGE_${key}' : 'NEW_${key}'" [form]="form">
      <div class="fields">
        ${others.map((field) => control(plan, field)).join('')}
      </div>
    </app-edit-form>
  \`,
  imports: [${imports.filter(Boolean).join(', ')}],
})
export class ${className}Form {
  private readonly list = inject(FormHost);
  private readonly service = inject(${className}Service);

  /** Nothing for a new one. */
  readonly row = input<${className}Row>();

  protected readonly form = form(
    linkedSignal(() => draftOf(this.row())),
    (field) => needed(field.${first}),
    { submission: { action: () => this.save() } },
  );

  /** The stored row as it is now, with what was changed here. */
  private recordOver(latest?: ${className}Row): ${className}Row {
    const stored = { ...newRow, ...latest };
    const value = overLatest(this.form().value(), draftOf(this.row()), draftOf(latest));
    return {
      ...value,
      ${first}: typedText(value.${first}, stored.${first}),
      ${kept}
    };
  }

  private save(): Promise<void> {
    const request = (latest?: ${className}Row) => this.service.${save?.operation ?? ''}(this.recordOver(latest));
    return this.list.save('${save?.operation ?? ''}', request, replies);
  }
}
`,
  };
}

/**
 * The caller supplies how the page is opened: open is put right after "client.", so it has to be a
 * method call such as openEntry('services/1').
 */
export function formTest(plan: PagePlan): {
  readonly imports: string;
  readonly test: (open: string) => string;
} {
  const { className, feature, fields } = plan;
  // The test leans on the demo's sample rows, which call the first row 'First' in this second
  // field.
  const [, name] = fields;
  const rows = rowsOf(plan);
  return {
    imports: `import { ${rows} } from '#demo-server/subjects/${feature}/${dashed(className)}';`,
    test: (open) => `
it('saves what was changed', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.${open};
  await client.click('First');
  await client.type('${inWords(name?.name ?? '')}', 'Changed');
  await client.click('Save');

  expect(client.text()).toContain('Changed');
  expect(${rows}(client.tenant)[0]?.${name?.name ?? ''}).toBe('Changed');
});`,
  };
}
