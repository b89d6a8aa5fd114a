/*
 * Writes the source of a component that creates rows from a spreadsheet, the template block that
 * places it in a list, and a test for it. A column's heading is the field's name in words, and
 * this heading ties together the empty template, the reading of cells and the messages about
 * faults. In the generated component a reading step turns the sheet into records and faults and
 * keeps the records; a second step sends them, then emits imported, on which the block reloads the
 * list. The component takes its replies from the generated form's file, so it can't do without
 * that form.
 */
import {
  dashed,
  inWords,
  type PagePlan,
  type PlannedField,
  rowFile,
  rowsOf,
  titleKey,
} from '#tools/page-plan';

/** What a spreadsheet's cell means, by the field's kind. */
const read = {
  // These functions take and return source text, not values: cell is the expression that will read
  // the cell in the generated code.
  text: (cell: string) => cell,
  // Number('') is 0, so an empty cell counts as 0, and only a text such as 'many' becomes NaN,
  // which check looks for.
  number: (cell: string) => `Number(${cell})`,
  date: (cell: string) => `typedDay(${cell}, '') ?? ''`,
  html: (cell: string) => cell,
  // Whatever isn't 1, true or yes, in either case of letters, means false. An empty cell does too,
  // so a tick can't be unreadable and check has no line for it.
  tick: (cell: string) => `/^(1|true|yes)$/i.test(${cell})`,
} as const;

/** A line that refuses a row whose cell can't be read, for fields of these kinds. */
function check({ name, kind }: PlannedField): string {
  const title = inWords(name);
  if (kind === 'number')
    return `if (Number.isNaN(record.${name})) return '${title} is no number.';`;
  // The empty string stands for no check; importFile filters it out before it joins the lines.
  if (kind !== 'date') return '';
  // An empty cell and an unreadable one both leave '' in the record, so the raw cell has to be
  // looked at as well: empty is allowed, but filled without a resulting day is refused.
  return `if (row['${title}']?.trim() && !record.${name}) return '${title} is no day such as 31/12/2026.';`;
}

/** The part of a list's template that imports a spreadsheet: its rows become new entries. */
export function importBlock(plan: PagePlan): string {
  // The names page and rows are resolved in the list's own class, so the list that takes this
  // block needs both.
  return `
      <details>
        <summary>{{ 'IMPORT_${titleKey(plan)}' | translate }}</summary>
        <${plan.selector}-import [page]="page" (imported)="rows.reload()" />
      </details>`;
}

export function importFile(plan: PagePlan): Record<string, string> {
  const { className, fields, save } = plan;
  const file = dashed(className);
  // The id has no column and is sent as 0. The generated demo server has no sample row with that
  // id, so it appends the record and numbers it itself.
  const [id, ...others] = fields;
  const [first] = others;
  // The same words are the keys by which cells are looked up, so this list and the lookups in
  // members and check must all go through inWords.
  const titles = others.map(({ name }) => inWords(name));
  // A column that the sheet lacks reads as an empty cell. Count of kind number becomes "Count:
  // Number((row['Count'] ?? '').trim()),".
  const members = others.map(({ name, kind }) => {
    return `${name}: ${read[kind](`(row['${inWords(name)}'] ?? '').trim()`)},`;
  });
  // Escaped placeholders survive into the generated code; the others are filled in now. Faults are
  // numbered from i + 2 because the headings take the sheet's row 1, so the first record is row 2.
  // Records are sent one after the other, which keeps messages and progress in the sheet's order,
  // and send turns a failure into a line instead of throwing, so the loop goes on.
  return {
    [`${file}-import.ts`]: `
import { Component, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { readReply } from '#core/reply-table';
import { injectSay } from '#core/say';
${others.some(({ kind }) => kind === 'date') ? "import { typedDay } from '#protocol/dates';" : ''}
import type { ${className}Row } from '#protocol/${rowFile(plan)}';
import type { MessageLine } from '#ui/message-lines/message-lines';
import { type ImportStep, type Progress, readingStep, rowFailure, type StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { SheetExportService } from '#ui/sheets/excel-export.service';
import type { SheetRow } from '#ui/sheets/read-sheets';
import { replies } from './${file}-form';
import { ${className}Service } from './${file}.service';

const columns = ${JSON.stringify(titles)};

@Component({
  selector: '${plan.selector}-import',
  template: \`
    <app-sheet-import makesTemplate [page]="page()" [steps]="steps" (templateAsked)="makeTemplate()" />
  \`,
  imports: [SheetImport],
})
export class ${className}Import {
  private readonly exporter = inject(SheetExportService);
  private readonly say = injectSay();
  private readonly service = inject(${className}Service);

  readonly page = input.required<PageVisit>();
  readonly imported = output();

  private records: readonly ${className}Row[] = [];
  protected readonly steps: readonly ImportStep[] = [
    readingStep<${className}Row>({
      read: ({ rows }) => ({
        records: rows.map(recordOf),
        faults: rows.map((row, i) => {
          const fault = faultIn(row);
          return fault && \`Row \${i + 2}: \${fault}\`;
        }),
      }),
      keep: (records) => (this.records = records),
    }),
    { name: '${save?.operation ?? ''}', button: 'SAVE', run: (_, progress) => this.save(progress) },
  ];

  protected makeTemplate(): Promise<void> {
    const row = Object.fromEntries(columns.map((column) => [column, '']));
    return this.exporter.exportAsExcelFile([row], '${className}');
  }

  private async save(progress: Progress): Promise<StepResult> {
    const lines: MessageLine[] = [];
    for (const record of this.records) {
      lines.push(await this.send(record));
      progress(lines.length, this.records.length);
    }
    this.imported.emit();
    return { isPassed: lines.every(({ isRefusal }) => !isRefusal), lines };
  }

  /** Saves a row, and says what became of it. The others follow even if it fails. */
  private async send(record: ${className}Row): Promise<MessageLine> {
    const told = (text: string) => \`\${record.${first?.name ?? ''}}: \${this.say(text)}\`;
    const wasOnline = navigator.onLine;
    try {
      const reply = await firstValueFrom(this.service.${save?.operation ?? ''}(record));
      const { meaning, word } = readReply(reply, replies);
      return { text: told(meaning.text ?? word), isRefusal: meaning.type !== 'success' };
    } catch (error) {
      this.page().report(error, '${save?.operation ?? ''}');
      return { text: told(rowFailure(error, wasOnline)), isRefusal: true };
    }
  }
}

function recordOf(row: SheetRow): ${className}Row {
  return {
    ${id?.name ?? ''}: 0,
    ${members.join('\n    ')}
  };
}

/** Why a row can't be taken. */
function faultIn(row: SheetRow): string | undefined {
  const record = recordOf(row);
  if (!record.${first?.name ?? ''}) return '${titles[0] ?? ''} is missing.';
  ${others.map(check).filter(Boolean).join('\n  ')}
  return undefined;
}
`,
  };
}

export function importTest(plan: PagePlan): string {
  const [, first] = plan.fields;
  // Each parameter in the address becomes 1, so courses/:id/people is opened as courses/1/people.
  const open = `openEntry('${plan.address.replace(/:\w+/g, '1')}')`;
  // The fault is added only after the check and counts once, so it hits the first row's save and
  // the second row still ends up last in the demo's rows. The save path is inserted without
  // quotes, as an expression, so the spec that holds this test has to import its catalogue.
  return `
it('takes new entries from a spreadsheet, also after one that the server refuses', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.${open};
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  const sheet = workbook('New', [['${inWords(first?.name ?? '')}'], ['Refused one'], ['From the sheet']]);
  const file = new File([new Uint8Array(sheet)], 'new.xlsx');
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain('new.xlsx');
  await client.settle();
  await client.click('Check the sheet');
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.settle();
  client.world.faults.push({ path: ${plan.save?.path ?? ''}, times: 1, status: 500, delay: 0 });
  await client.click('Save');
  await expect.poll(() => client.text()).toContain('Refused one: ');
  expect(${rowsOf(plan)}(client.tenant).at(-1)?.${first?.name ?? ''}).toBe('From the sheet');
});`;
}
