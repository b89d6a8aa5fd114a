import { dashed, inWords, type PagePlan, rowFile, titleKey } from '#tools/page-plan';

/** Functions that turn a spreadsheet's cell into a value, by the field's kind. */
const read = {
  text: (cell: string) => cell,
  number: (cell: string) => `Number(${cell})`,
  date: (cell: string) => cell,
  html: (cell: string) => cell,
  tick: (cell: string) => `/^(1|true|yes)$/i.test(${cell})`,
} as const;

/** The part of a list's template that imports a spreadsheet: its rows become new entries. */
export function importBlock(plan: PagePlan): string {
  return `
      <details>
        <summary>{{ 'IMPORT_${titleKey(plan)}' | translate }}</summary>
        <${plan.selector}-import [page]="page" (imported)="rows.reload()" />
      </details>`;
}

export function importFile(plan: PagePlan): Record<string, string> {
  const { className, fields, save } = plan;
  const file = dashed(className);
  const [id, ...others] = fields;
  const [first] = others;
  const titles = others.map(({ name }) => inWords(name));
  const members = others.map(({ name, kind }) => {
    return `${name}: ${read[kind](`(row['${inWords(name)}'] ?? '').trim()`)},`;
  });
  return {
    [`${file}-import.ts`]: `
import { Component, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { replyText } from '#protocol/reply-text';
import type { ${className}Row } from '#protocol/${rowFile(plan)}';
import { type ImportStep, readingStep, refused, type StepResult } from '#ui/sheet-import/import-step';
import { SheetImport } from '#ui/sheet-import/sheet-import';
import { SheetExportService } from '#ui/sheets/excel-export.service';
import type { SheetRow } from '#ui/sheets/read-sheets';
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
  private readonly service = inject(${className}Service);

  readonly page = input.required<PageVisit>();
  readonly imported = output();

  private records: readonly ${className}Row[] = [];
  protected readonly steps: readonly ImportStep[] = [
    readingStep<${className}Row>({
      read: ({ rows }) => ({
        records: rows.map(recordOf),
        faults: rows.map((row, i) =>
          row['${titles[0] ?? ''}']?.trim() ? undefined : \`Row \${i + 2}: ${titles[0] ?? ''} is missing.\`,
        ),
      }),
      keep: (records) => (this.records = records),
    }),
    { name: '${save?.operation ?? ''}', button: 'SAVE', run: (_, progress) => this.save(progress) },
  ];

  protected makeTemplate(): Promise<void> {
    const row = Object.fromEntries(columns.map((column) => [column, '']));
    return this.exporter.exportAsExcelFile([row], '${className}');
  }

  private async save(progress: (done: number, count: number) => void): Promise<StepResult> {
    const refusals: string[] = [];
    for (const [i, record] of this.records.entries()) {
      const word = replyText(await firstValueFrom(this.service.${save?.operation ?? ''}(record)));
      if (word !== 'SAVED') refusals.push(\`\${record.${first?.name ?? ''}}: \${word}\`);
      progress(i + 1, this.records.length);
    }
    this.imported.emit();
    return refusals.length
      ? refused(refusals)
      : { isPassed: true, lines: [{ text: '${titleKey(plan)}_SAVED' }] };
  }
}

function recordOf(row: SheetRow): ${className}Row {
  return {
    ${id?.name ?? ''}: 0,
    ${members.join('\n    ')}
  };
}
`,
  };
}

export function importTest(plan: PagePlan): string {
  const [, first] = plan.fields;
  const open = `openEntry('${plan.address.replace(/:\w+/g, '1')}')`;
  return `
it('takes new entries from a spreadsheet', async () => {
  const client = new TestClient({ user: 'admin' });
  await client.${open};
  const field = client.element().querySelector('[type=file]') as HTMLInputElement;
  const sheet = workbook('New', [['${inWords(first?.name ?? '')}'], ['From the sheet']]);
  const file = new File([new Uint8Array(sheet)], 'new.xlsx');
  Object.defineProperty(field, 'files', { value: [file], configurable: true });
  field.dispatchEvent(new Event('change'));
  await expect.poll(() => client.text()).toContain('new.xlsx');
  await client.settle();
  await client.click('Check the sheet');
  await expect.poll(() => client.text()).toContain('The sheet has no mistakes.');
  await client.settle();
  await client.click('Save');
  await expect.poll(() => client.text()).toContain('From the sheet');
});`;
}
